using System.Numerics;

namespace Pellorin.Engine;

/// <summary>A picture that fills its box; one with borders stretches in its middle. Without a picture nothing shows.</summary>
public class Picture(Sprite? sprite = null) : Graphic, IContent
{
    bool isPlain;

    /// <summary>A plain rectangle.</summary>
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

    /// <summary>Shows the picture whole and unstretched, in the middle of the box.</summary>
    public bool PreservesAspect { get; set; }

    /// <summary>Shows a part of the picture. In a mirrored box what began at the left begins at the right.</summary>
    public Fill? Fill { get; set; }

    /// <summary>How much of the picture shows, from 0 to 1; from the left, if <see cref="Fill"/> does not say otherwise.</summary>
    public float FillAmount
    {
        get => Fill?.Amount ?? 1;
        set => Fill = (Fill ?? new(FillMethod.Horizontal, 1)) with { Amount = value };
    }

    public float AskedWidth => sprite == null ? 0 : sprite.Borders.Any ? sprite.Borders.Left + sprite.Borders.Right : sprite.Size.X;

    public float AskedHeight(float width) =>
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

    /// <summary>Plain rectangles fill along a line only.</summary>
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
