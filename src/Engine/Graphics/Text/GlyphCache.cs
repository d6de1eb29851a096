using System.Numerics;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>
/// Renders letters and keeps their images in the texture atlas, one for each size, style and outline that is currently drawn.
/// </summary>
sealed class GlyphCache(Atlas atlas)
{
    /// <summary>
    /// The number of images that are cached for a small letter, each shifted to the right by another fraction of a pixel.
    /// </summary>
    /// <remarks>They keep letters evenly spaced and still sharp.</remarks>
    const int Places = 4;

    /// <summary>
    /// The largest font size, in pixels, at which letters can be placed between two pixels. Larger letters start at a whole pixel.
    /// </summary>
    const float LargestPlaced = 40;

    readonly Dictionary<Key, GlyphPicture> pictures = [];
    int generation;

    /// <summary>
    /// Rounds the horizontal position of a letter to the nearest position for which images are cached. Returns the whole pixel, and the
    /// index (Place) of the position within this pixel.
    /// </summary>
    public static (float Pixel, int Place) Snap(float x, float size)
    {
        if (size > LargestPlaced)
            return (MathF.Round(x), 0);
        var place = (int)MathF.Floor(x * Places + 0.5f);
        var pixel = (int)MathF.Floor(place / (float)Places);
        return (pixel, place - pixel * Places);
    }

    /// <summary>Returns the image of a letter, and renders it if it is not cached yet.</summary>
    /// <param name="isTranslucent">
    /// Whether the letter will be drawn in a translucent color. Joined letters then have images that do not overlap, because each overlap
    /// would look like a dark dot.
    /// </param>
    public GlyphPicture Get(Glyph glyph, float size, bool isItalic, int place = 0, float outline = 0, bool isTranslucent = false)
    {
        if (generation != atlas.Generation)
        {
            pictures.Clear();
            generation = atlas.Generation;
        }
        var key = new Key(glyph, size, outline, place, isItalic, isTranslucent && glyph.IsJoined);
        if (!pictures.TryGetValue(key, out var picture))
            pictures[key] = picture = Draw(key);
        return picture;
    }

    GlyphPicture Draw(in Key key)
    {
        using var font = key.Glyph.Face.CreateFont(key.Size, key.IsItalic);
        var ink = key.Glyph.Ink;
        var slant = key.IsItalic ? 0.2f : 0;
        var shift = key.Place / (float)Places;
        // The soft edges of a letter need one more pixel on each side.
        var left = (int)MathF.Floor((ink.Left - slant * Math.Max(0, ink.Bottom)) * key.Size + shift - key.Outline) - 1;
        var right = (int)MathF.Ceiling((ink.Right - slant * Math.Min(0, ink.Top)) * key.Size + shift + key.Outline) + 1;
        var top = (int)MathF.Floor(ink.Top * key.Size - key.Outline) - 1;
        var bottom = (int)MathF.Ceiling(ink.Bottom * key.Size + key.Outline) + 1;

        using var bitmap = new SKBitmap(new SKImageInfo(right - left, bottom - top, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        if (key.IsCut)
        {
            // Letters are joined just above the baseline. Other parts, such as the tail of the letter ain, may extend to the right.
            // Keep a small part of the overlap. Otherwise, rounding the positions of the letters could leave a gap between them.
            var end = shift - left + key.Glyph.Advance * key.Size + (key.Size > LargestPlaced ? 1 : 1f / Places);
            canvas.ClipRect(new(end, -top - 0.2f * key.Size, bitmap.Width, -top + 0.05f * key.Size), SKClipOperation.Difference, true);
        }
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        if (key.Outline > 0)
        {
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.StrokeWidth = key.Outline * 2;
            paint.StrokeJoin = SKStrokeJoin.Round;
        }
        using var text = SKTextBlob.Create(BitConverter.GetBytes(key.Glyph.Id), SKTextEncoding.GlyphId, font);
        if (text != null)
            canvas.DrawText(text, shift - left, -top, paint);

        var (texture, x, y) = atlas.Add(bitmap.Width, bitmap.Height, bitmap.GetPixelSpan());
        var scale = new Vector2(1f / texture.Width, 1f / texture.Height);
        // Leave out the outer half pixel of the transparent border. Otherwise, a scaled letter would show traces of its neighbors in the
        // texture.
        const float Inset = 0.5f;
        var uvMin = new Vector2(x + Inset, y + Inset) * scale;
        var uvMax = new Vector2(x + bitmap.Width - Inset, y + bitmap.Height - Inset) * scale;
        return new(texture, new(left + Inset, Inset - bottom), new(right - Inset, -top - Inset), uvMin, uvMax);
    }

    /// <param name="IsCut">Whether the image leaves out the part that overlaps the letter on the right.</param>
    readonly record struct Key(Glyph Glyph, float Size, float Outline, int Place, bool IsItalic, bool IsCut);
}

/// <summary>The position of a letter's image in a texture, and the pixels that the letter covers when it is drawn.</summary>
/// <remarks>The pixels are measured from the letter's position on the baseline, with y upwards.</remarks>
readonly record struct GlyphPicture(ITexture Texture, Vector2 Min, Vector2 Max, Vector2 UvMin, Vector2 UvMax);
