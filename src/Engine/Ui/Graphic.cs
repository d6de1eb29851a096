using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Base class of components that draw something in a box, such as an image or a text.</summary>
public abstract class Graphic : Widget, IFading
{
    /// <summary>The color of a text or rectangle, or the tint of an image.</summary>
    public Color Color { get; set; } = Color.White;

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>Whether this graphic receives touches. If false, touches go through to the objects behind it.</summary>
    public bool CatchesTouches { get; set; } = true;

    /// <summary>Draws this graphic on the screen.</summary>
    /// <param name="placement">
    /// The transformation to the screen from design units that are measured from the box's bottom left corner.
    /// </param>
    /// <param name="color">The color of the graphic, after groups have changed its opacity and a disabled control has tinted it.</param>
    protected internal abstract void Draw(Painter painter, in Matrix3x2 placement, in Color color);

    internal virtual bool Catches(Vector2 point) => CatchesTouches && IsActive && Box.Contains(point);
}
