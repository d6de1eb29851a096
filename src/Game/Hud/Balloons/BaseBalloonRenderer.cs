namespace Pellorin.Hud;

/// <summary>The base class for balloons that appear above a building, for example to show that the player can collect something.</summary>
public abstract class BaseBalloonRenderer : DravelObject
{
    /// <summary>Releases the resources that the balloon needs only while it is visible.</summary>
    /// <remarks>The balloon can be shown again later.</remarks>
    internal void Release() => OnDestroyed();
}
