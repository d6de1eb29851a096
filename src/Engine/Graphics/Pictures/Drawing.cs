using System.Numerics;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>The source from which a sprite can be rendered in any size: vector shapes, or the pixels of an image file.</summary>
sealed class Drawing(Vector2 size, Action<SKCanvas> draw)
{
    /// <summary>The width of the white outline around an image in the variant <see cref="Look.Outline"/>, in design units.</summary>
    const float OutlineWidth = 4;

    /// <summary>The maximum width and height of a rendered image in pixels, which ensures that the image fits into a texture.</summary>
    const float MaxPixels = 2000;

    public Vector2 Size => size;
    public Vector2 Pivot { get; init; } = size / 2;
    public Edges Borders { get; init; }

    /// <summary>
    /// The factor by which the image is rendered smaller than it is displayed. Images without fine details, such as a sky, need fewer
    /// pixels.
    /// </summary>
    public float Softness { get; init; } = 1;

    /// <summary>Whether transparent edges are cut off after rendering.</summary>
    /// <remarks>Images that are stretched need their edges.</remarks>
    public bool Trims { get; init; }

    /// <summary>Renders the image to pixels in the given resolution and variant. Can be called on any thread.</summary>
    /// <param name="scale">The number of pixels for each design unit.</param>
    /// <param name="name">The name of the image for the log, if it cannot be drawn.</param>
    public RasterPicture Rasterise(float scale, Look look, string name)
    {
        var margin = look == Look.Outline ? new Vector2(OutlineWidth) : Vector2.Zero;
        var area = size + 2 * margin;
        scale = Math.Min(scale / Softness, MaxPixels / Math.Max(area.X, area.Y));
        var (width, height) = (CountPixels(area.X), CountPixels(area.Y));

        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            canvas.Scale(scale);
            canvas.Translate(margin.X, margin.Y);
            using var paint = PaintFor(look);
            if (paint != null)
                canvas.SaveLayer(paint);
            try
            {
                draw(canvas);
            }
            catch (Exception error)
            {
                Log.Error(error, $"drawing {name}");
            }
            if (paint != null)
                canvas.Restore();
        }

        var pixels = new Pixels(bitmap);
        if (Trims)
            pixels = pixels.Trim();
        // The image may cover only a part of the last column and row of pixels, so its exact size is calculated here.
        var (right, bottom) = (Math.Min(pixels.X + pixels.Width, area.X * scale), Math.Min(pixels.Y + pixels.Height, area.Y * scale));
        // In the bitmap y points down, in the sprite it points up.
        var min = new Vector2(pixels.X, area.Y * scale - bottom) / scale - margin - Pivot;
        return new(pixels.CopyWithEdge(), pixels.Width, pixels.Height, new(right - pixels.X, bottom - pixels.Y), min, scale);

        int CountPixels(float length) => Math.Max(1, (int)MathF.Ceiling(length * scale - 0.01f));
    }

    static SKPaint? PaintFor(Look look)
    {
        var filter = look switch
        {
            Look.Grey => SKColorFilter.CreateColorMatrix([
                0.30f, 0.59f, 0.11f, 0, 0,
                0.30f, 0.59f, 0.11f, 0, 0,
                0.30f, 0.59f, 0.11f, 0, 0,
                0, 0, 0, 1, 0]),
            Look.Sepia => SKColorFilter.CreateColorMatrix([
                0.39f, 0.77f, 0.19f, 0, 0,
                0.35f, 0.69f, 0.17f, 0, 0,
                0.27f, 0.53f, 0.13f, 0, 0,
                0, 0, 0, 1, 0]),
            Look.White or Look.Outline => SKColorFilter.CreateBlendMode(SKColors.White, SKBlendMode.SrcIn),
            _ => null,
        };
        if (filter == null)
            return null;
        return new() { ColorFilter = filter, ImageFilter = look == Look.Outline ? Grow(OutlineWidth) : null };
    }

    /// <summary>Returns a filter that enlarges a shape by the given width on all sides and rounds its corners.</summary>
    /// <remarks>The filter blurs the shape and then makes slightly visible pixels opaque.</remarks>
    static SKImageFilter Grow(float width) => SKImageFilter.CreateColorFilter(
        SKColorFilter.CreateColorMatrix([1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 20, -1]),
        SKImageFilter.CreateBlur(width / 1.64f, width / 1.64f));

    /// <summary>A rectangular part of a bitmap.</summary>
    readonly record struct Pixels(SKBitmap Bitmap, int X, int Y, int Width, int Height)
    {
        public Pixels(SKBitmap bitmap) : this(bitmap, 0, 0, bitmap.Width, bitmap.Height) { }

        /// <summary>Returns the smallest rectangle of the bitmap that contains all visible pixels.</summary>
        public Pixels Trim()
        {
            var pixels = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(Bitmap.GetPixelSpan());
            var (left, top, right, bottom) = (Width, Height, -1, -1);
            for (var y = 0; y < Height; y++)
            {
                var row = pixels.Slice(y * Width, Width);
                var first = row.IndexOfAnyExcept(0u);
                if (first < 0)
                    continue;
                left = Math.Min(left, first);
                right = Math.Max(right, row.LastIndexOfAnyExcept(0u));
                top = Math.Min(top, y);
                bottom = y;
            }
            return right < 0 ? this with { Width = 1, Height = 1 } : new(Bitmap, left, top, right - left + 1, bottom - top + 1);
        }

        /// <summary>Returns a copy of the pixels, with a transparent edge of one pixel around them.</summary>
        public byte[] CopyWithEdge()
        {
            var all = Bitmap.GetPixelSpan();
            var copy = new byte[(Width + 2) * (Height + 2) * 4];
            for (var y = 0; y < Height; y++)
                all.Slice(((Y + y) * Bitmap.Width + X) * 4, Width * 4).CopyTo(copy.AsSpan(((y + 1) * (Width + 2) + 1) * 4));
            return copy;
        }
    }
}

/// <summary>The pixels of an image that was rendered in a certain size, with a transparent edge of one pixel around it.</summary>
/// <param name="Pixels">The premultiplied RGBA pixels, including the edge.</param>
/// <param name="Width">The width in pixels, without the edge.</param>
/// <param name="Height">The height in pixels, without the edge.</param>
/// <param name="Covered">The part of the width and height that the image covers, in pixels.</param>
/// <param name="Min">The bottom left corner, in design units from the pivot.</param>
/// <param name="Scale">The number of pixels for each design unit.</param>
sealed record RasterPicture(byte[] Pixels, int Width, int Height, Vector2 Covered, Vector2 Min, float Scale)
{
    /// <summary>
    /// Whether the image is more than half opaque at the given point, which is measured in design units from the image's pivot.
    /// </summary>
    public bool IsSolidAt(Vector2 point)
    {
        var place = (point - Min) * Scale;
        var (x, y) = ((int)MathF.Floor(place.X), (int)MathF.Floor(Covered.Y - place.Y));
        return x >= 0 && y >= 0 && x < Width && y < Height && Pixels[((y + 1) * (Width + 2) + x + 1) * 4 + 3] > 127;
    }

    /// <summary>Copies the rendered image into the texture atlas and returns its position there.</summary>
    public TexturePart Enter(Atlas atlas)
    {
        var (texture, x, y) = atlas.Add(Width + 2, Height + 2, Pixels);
        var size = new Vector2(texture.Width, texture.Height);
        var start = new Vector2(x + 1, y + 1);
        return new(texture, Min, Min + Covered / Scale, start / size, (start + Covered) / size);
    }
}
