using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>A font in one weight, regular or bold, that measures characters and creates fonts for drawing.</summary>
/// <remarks>Characters can be measured without a window.</remarks>
sealed class FontFace
{
    /// <summary>The font size in which the widths of characters are measured.</summary>
    /// <remarks>The widths are not rounded to pixels, so that a text has the same layout on all screens.</remarks>
    const float MeasuringSize = 1000;

    readonly SKTypeface typeface;
    readonly SKFont measuring;
    readonly bool isThickened;

    public FontFace(SKTypeface typeface, bool bold)
    {
        this.typeface = typeface;
        isThickened = bold && typeface.FontWeight < (int)SKFontStyleWeight.SemiBold;
        measuring = CreateFont(MeasuringSize, isItalic: false);
        measuring.LinearMetrics = true;
        measuring.Hinting = SKFontHinting.None;
    }

    /// <summary>Returns the id of the glyph (the shape) of a character, or 0 if the font does not contain the character.</summary>
    public ushort GlyphOf(int character) => measuring.GetGlyph(character);

    /// <summary>
    /// Returns the distance from a glyph to the next one and the rectangle that the glyph covers, both as fractions of the font size.
    /// </summary>
    public (float Advance, SKRect Ink) Measure(ushort glyph)
    {
        Span<float> width = stackalloc float[1];
        Span<SKRect> ink = stackalloc SKRect[1];
        measuring.GetGlyphWidths([glyph], width, ink);
        const float Share = 1 / MeasuringSize;
        var box = ink[0];
        return (width[0] * Share, new(box.Left * Share, box.Top * Share, box.Right * Share, box.Bottom * Share));
    }

    /// <summary>Creates a font for drawing text in the given size, in pixels.</summary>
    public SKFont CreateFont(float size, bool isItalic) => new(typeface, size)
    {
        Subpixel = true,
        Hinting = SKFontHinting.None,
        Edging = SKFontEdging.Antialias,
        Embolden = isThickened,
        SkewX = isItalic ? -0.2f : 0,
    };
}
