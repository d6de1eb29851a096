using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Draws texts, with one cached image for each character.</summary>
sealed class TextPainter(Painter painter)
{
    /// <summary>The largest font size, in pixels, in which letters are rendered. For larger texts, these letters are enlarged.</summary>
    const float LargestSize = 240;

    readonly GlyphCache glyphs = new(painter.Atlas);

    public void Draw(TextLayout text, in Matrix3x2 placement, in Color color)
    {
        var letters = text.Letters;
        var end = text.ShownLength;
        if (text.Shadow is { } shadow)
        {
            var moved = Matrix3x2.CreateTranslation(shadow.Offset) * placement;
            Draw(letters, moved, shadow.Color.WithAlpha(shadow.Color.A * color.A), true, text.Outline?.Width ?? 0, end);
        }
        if (text.Outline is { } outline)
            Draw(letters, placement, outline.Color.WithAlpha(outline.Color.A * color.A), true, outline.Width, end);
        Draw(letters, placement, color, false, 0, end);
    }

    void Draw(ReadOnlySpan<Letter> letters, in Matrix3x2 placement, in Color color, bool isOneColor, float outline, int end)
    {
        var normal = painter.Atlas.Scale;
        var scale = Painter.ScaleOf(placement) / normal;
        // Text at its normal scale is drawn pixel by pixel. Rotated, growing or shrinking text uses the next larger of a few sizes, so that
        // few images have to be cached.
        var rests = placement is { M12: 0, M21: 0 }
            && MathF.Abs(placement.M11 / normal - 1) < 0.005f && MathF.Abs(placement.M22 / normal - 1) < 0.005f;
        var step = rests ? normal : normal * MathF.Pow(2, MathF.Ceiling(MathF.Log2(scale) * 2) / 2);
        var plain = color.Premultiplied;
        foreach (ref readonly var letter in letters)
        {
            if (!letter.Glyph.IsVisible || letter.Index >= end)
                continue;
            var tint = letter.Color is { } own && !isOneColor ? own.WithAlpha(own.A * color.A).Premultiplied : plain;
            var size = Math.Min(letter.Size * step, LargestSize);
            if (rests && size < LargestSize)
            {
                var at = Vector2.Transform(letter.Position, placement);
                var (pixel, place) = GlyphCache.Snap(at.X, size);
                var picture = glyphs.Get(letter.Glyph, size, letter.IsItalic, place, outline * step, outline == 0 && color.A < 1);
                painter.Add(picture.Texture, picture.Min, picture.Max, picture.UvMin, picture.UvMax,
                    Matrix3x2.CreateTranslation(pixel, MathF.Round(at.Y)), tint);
            }
            else
            {
                var pixel = letter.Size / size;
                var picture = glyphs.Get(letter.Glyph, size, letter.IsItalic, 0, outline / pixel);
                painter.Add(picture.Texture, picture.Min * pixel + letter.Position, picture.Max * pixel + letter.Position,
                    picture.UvMin, picture.UvMax, placement, tint);
            }
        }
    }
}
