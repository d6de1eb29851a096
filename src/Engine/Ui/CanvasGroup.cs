namespace Pellorin.Engine;

/// <summary>Changes the opacity of everything in a box together, and can exclude all of it from touches.</summary>
public sealed class CanvasGroup : Widget, IFading
{
    public float Alpha { get; set; } = 1;

    /// <summary>Whether the content of this group gets touches. If false, they go through to what lies behind it.</summary>
    public bool CatchesTouches { get; set; } = true;

    /// <summary>Whether buttons and other controls in this group react to touches. If false, they still catch them.</summary>
    public bool Interactable { get; set; } = true;
}
