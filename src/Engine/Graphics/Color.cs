namespace Pellorin.Engine;

/// <summary>A color whose red, green, blue and alpha values range from 0 to 1.</summary>
/// <remarks>The values are not premultiplied by alpha. As a tint, white leaves an image unchanged.</remarks>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(1, 1, 1, 0);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color operator *(in Color a, in Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Color Mix(in Color from, in Color to, float share) => new(
        from.R + (to.R - from.R) * share, from.G + (to.G - from.G) * share,
        from.B + (to.B - from.B) * share, from.A + (to.A - from.A) * share);

    /// <summary>
    /// The color as the graphics card expects it: premultiplied by alpha, with one byte for each channel and red in the lowest byte.
    /// </summary>
    public uint Premultiplied
    {
        get
        {
            var alpha = Math.Clamp(A, 0, 1);
            return Byte(R * alpha) | Byte(G * alpha) << 8 | Byte(B * alpha) << 16 | Byte(alpha) << 24;
        }
    }

    /// <summary>
    /// Reads a color such as "#ff0000", "#ff000080" (with alpha), "#f00" or "red". Returns false if the text is not a color.
    /// </summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        if (text is not ['#', .. var digits])
        {
            var known = System.Drawing.Color.FromName(text.Trim().ToString());
            color = new(known.R / 255f, known.G / 255f, known.B / 255f, known.A / 255f);
            return known is { IsKnownColor: true, IsSystemColor: false };
        }
        if (digits.Length is not (3 or 6 or 8) || !uint.TryParse(digits, System.Globalization.NumberStyles.HexNumber, null, out var value))
            return false;
        color = digits.Length switch
        {
            3 => new((value >> 8) / 15f, (value >> 4 & 15) / 15f, (value & 15) / 15f),
            6 => new((value >> 16) / 255f, (value >> 8 & 255) / 255f, (value & 255) / 255f),
            _ => new((value >> 24) / 255f, (value >> 16 & 255) / 255f, (value >> 8 & 255) / 255f, (value & 255) / 255f),
        };
        return true;
    }

    public static Color Parse(string text) =>
        TryParse(text, out var color) ? color : throw new FormatException($"\"{text}\" is no color.");

    static uint Byte(float part) => (uint)(Math.Clamp(part, 0, 1) * 255 + 0.5f);
}
