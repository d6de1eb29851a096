using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Displays an image that fills its box.</summary>
/// <remarks>If the image has borders, only the part between them is stretched. Without an image, nothing is drawn.</remarks>
public class Picture(Sprite? sprite = null) : Graphic, IContent
{
    bool isPlain;

    /// <summary>Creates a rectangle of a single color instead of an image.</summary>
    public Picture(in Color color) : this()
    {
        Color = color;
        isPlain = true;
    }

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (sprite == value)
                return;
            sprite = value;
            isPlain = false;
            if (SceneObject != null)
                Box.ContentResized();
        }
    }

    /// <summary>Whether the image keeps its proportions, in the middle of the box. If false, it is stretched to fill the box.</summary>
    public bool PreservesAspect { get; set; }

    /// <summary>The part of the image that is visible, as in a progress bar. Null shows the whole image.</summary>
    /// <remarks>In a box for right-to-left text, left and right are swapped.</remarks>
    public Fill? Fill { get; set; }

    /// <summary>
    /// The visible fraction of the image, from 0 to 1. It is measured from the left, unless <see cref="Fill"/> sets another direction.
    /// </summary>
    public float FillAmount
    {
        get => Fill?.Amount ?? 1;
        set => Fill = (Fill ?? new(FillMethod.Horizontal, 1)) with { Amount = value };
    }

    public float PreferredWidth => sprite == null ? 0 : sprite.Borders.Any ? sprite.Borders.Left + sprite.Borders.Right : sprite.Size.X;

    public float PreferredHeight(float width) =>
        sprite == null ? 0 : sprite.Borders.Any ? sprite.Borders.Top + sprite.Borders.Bottom : sprite.Size.Y;

    protected internal override void Draw(Painter painter, in Matrix3x2 placement, in Color color)
    {
        var size = Box.ActualSize;
        if (size.X <= 0 || size.Y <= 0)
            return;
        var fill = Fill;
        if (fill is { Method: FillMethod.Horizontal } && Box.IsRightToLeft)
            fill = fill.Value with { Reversed = !fill.Value.Reversed };

        if (isPlain)
            DrawPlain(painter, size, fill, placement, color);
        if (sprite == null)
            return;
        var place = placement;
        if (PreservesAspect)
        {
            var whole = size;
            size = sprite.Size * Math.Min(whole.X / sprite.Size.X, whole.Y / sprite.Size.Y);
            place = Matrix3x2.CreateTranslation((whole - size) / 2) * placement;
        }
        if (fill is { Amount: < 1 } part)
            painter.Draw(sprite, size, part, place, color);
        else
            painter.Draw(sprite, size, place, color);
    }

    /// <summary>Draws a rectangle of a single color, or only a part of it, as in a progress bar.</summary>
    /// <remarks>
    /// The rectangle can be cut off horizontally or vertically. Other types of fill, such as around the middle, draw all of it.
    /// </remarks>
    static void DrawPlain(Painter painter, Vector2 size, Fill? fill, in Matrix3x2 placement, in Color color)
    {
        var part = Math.Clamp(fill?.Amount ?? 1, 0, 1);
        var shown = fill?.Method switch
        {
            FillMethod.Horizontal => size with { X = size.X * part },
            FillMethod.Vertical => size with { Y = size.Y * part },
            _ => size,
        };
        var place = fill is { Reversed: true } ? Matrix3x2.CreateTranslation(size - shown) * placement : placement;
        painter.DrawRectangle(shown, place, color);
    }
}
