namespace Pellorin.Hud;

/// <summary>A balloon over a building.</summary>
public abstract class BaseBalloonRenderer : DravelObject
{
    /// <summary>Ends what it does for the building; it may be shown again.</summary>
    internal void LetGo() => OnDestroyed();
}
