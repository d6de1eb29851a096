namespace Pellorin.Engine;

/// <summary>Fades and blocks everything in a box together.</summary>
public sealed class CanvasGroup : Widget, IFading
{
    public float Alpha { get; set; } = 1;

    /// <summary>Off: touches go through all that is in here.</summary>
    public bool CatchesTouches { get; set; } = true;

    /// <summary>Off: buttons and other controls in here do not answer, but catch touches.</summary>
    public bool Interactable { get; set; } = true;
}
