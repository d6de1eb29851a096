namespace Pellorin.Engine;

/// <summary>Sets the opacity of a box and all its content, and can disable touches for all of it.</summary>
public sealed class CanvasGroup : Widget, IFading
{
    public float Alpha { get; set; } = 1;

    /// <summary>Whether the content of this group receives touches. If false, touches go through to the objects behind the group.</summary>
    public bool CatchesTouches { get; set; } = true;

    /// <summary>
    /// Whether buttons and other controls in this group react to touches. If false, they still block touches for the objects behind them.
    /// </summary>
    public bool Interactable { get; set; } = true;
}
