namespace Pellorin.Hud;

/// <summary>The base class for balloons that appear above a building, for example to show that the player can collect something.</summary>
public abstract class BaseBalloonRenderer : DravelObject
{
    /// <summary>Releases everything that the balloon uses while it is visible. The balloon can be shown again later.</summary>
    internal void Release() => OnDestroyed();
}
