using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>One font file in one weight. It measures without a window.</summary>
sealed class FontFace
{
    /// <summary>Widths are taken at this size, without fitting to pixels, so that a text is laid out alike on all screens.</summary>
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

    public ushort GlyphOf(int character) => measuring.GetGlyph(character);

    /// <summary>The way from this glyph to the next, and the box of its ink, as shares of the font size.</summary>
    public (float Advance, SKRect Ink) Measure(ushort glyph)
    {
        Span<float> width = stackalloc float[1];
        Span<SKRect> ink = stackalloc SKRect[1];
        measuring.GetGlyphWidths([glyph], width, ink);
        const float Share = 1 / MeasuringSize;
        var box = ink[0];
        return (width[0] * Share, new(box.Left * Share, box.Top * Share, box.Right * Share, box.Bottom * Share));
    }

    /// <summary>A font to draw with, in pixels.</summary>
    public SKFont CreateFont(float size, bool isItalic) => new(typeface, size)
    {
        Subpixel = true,
        Hinting = SKFontHinting.None,
        Edging = SKFontEdging.Antialias,
        Embolden = isThickened,
        SkewX = isItalic ? -0.2f : 0,
    };
}
