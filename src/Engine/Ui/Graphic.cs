using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Something painted in a box.</summary>
public abstract class Graphic : Widget, IFading
{
    /// <summary>The colour itself, or the tint of a picture.</summary>
    public Color Color { get; set; } = Color.White;

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>Whether touches end here, or go through to what lies below.</summary>
    public bool CatchesTouches { get; set; } = true;

    /// <param name="painter">Draws.</param>
    /// <param name="placement">Takes the box's bottom left corner and its design units to the screen.</param>
    /// <param name="color">The colour as it shows here, in a faded group or on a disabled button.</param>
    protected internal abstract void Draw(Painter painter, in Matrix3x2 placement, in Color color);

    internal virtual bool Catches(Vector2 point) => CatchesTouches && IsActive && Box.Contains(point);
}
