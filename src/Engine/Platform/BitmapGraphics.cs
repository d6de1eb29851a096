/*
 * Draws textured quads on the CPU with SkiaSharp into one RGBA bitmap, which `ReadScreen` and
 * `Save` then expose. Textures come from `CreateTexture` or `CopyBlurred` and are bitmaps too, and
 * `DrawQuads` accepts only those. Positions and clip rectangles count y upward from the bottom,
 * while the bitmap's rows run downward, so drawing flips y. Drawing accumulates on the screen
 * until the next `Clear`, which also restarts the count of draw calls.
 */
using System.Numerics;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>Graphics that draw into a bitmap in memory, so that tests and tools without a window can check or save the image.</summary>
public sealed class BitmapGraphics : IGraphics, IDisposable
{
    readonly SKBitmap screen;
    readonly SKCanvas canvas;

    public BitmapGraphics(int width = 1280, int height = 720)
    {
        ScreenSize = (width, height);
        screen = new(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        canvas = new(screen);
        Clear(Color.Black);
    }

    public (int Width, int Height) ScreenSize { get; }

    /// <summary>The number of calls of <see cref="DrawQuads"/> since the last <see cref="Clear"/>.</summary>
    /// <remarks>A graphics card would need about as many draw calls.</remarks>
    public int DrawCalls { get; private set; }

    public void Clear(in Color color)
    {
        // The casts cut off fractions, so 0.5 becomes 127. Alpha is ignored and the screen becomes
        // opaque.
        var (r, g, b) = ((byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255));
        canvas.Clear(new SKColor(r, g, b));
        DrawCalls = 0;
    }

    public ITexture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels)
    {
        var texture = new BitmapTexture(width, height);
        if (pixels.IsEmpty)
            // A graphics card leaves random pixels here. Magenta makes them noticeable in tests.
            texture.Bitmap.Erase(SKColors.Magenta);
        else
            texture.Update(0, 0, width, height, pixels);
        return texture;
    }

    public void DrawQuads(ITexture texture, ReadOnlySpan<Corner> corners, in ClipRectangle clip)
    {
        DrawCalls++;
        // Four corners form a quad, and leftover corners are ignored.
        var quads = corners.Length / 4;
        var points = new SKPoint[quads * 6];
        var uvs = new SKPoint[points.Length];
        var colors = new SKColor[points.Length];
        ReadOnlySpan<int> order = [0, 1, 2, 0, 2, 3];
        for (var i = 0; i < points.Length; i++)
        {
            // Each quad becomes two triangles that share corners 0 and 2. For example, i = 7 gives
            // 7 / 6 * 4 + order[1] = 5, the second corner of the second quad.
            var corner = corners[i / 6 * 4 + order[i % 6]];
            points[i] = new(corner.Position.X, ScreenSize.Height - corner.Position.Y);
            // Skia expects texture coordinates in pixels here, not in the range from 0 to 1.
            uvs[i] = new(corner.Uv.X * texture.Width, corner.Uv.Y * texture.Height);
            colors[i] = Unpremultiplied(corner.Color);
        }

        // Wraps the texture's current memory without copying it, so the bitmap must stay alive
        // until the quads are drawn.
        using var image = SKImage.FromPixels(((BitmapTexture)texture).Bitmap.PeekPixels());
        using var shader = image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear));
        using var paint = new SKPaint { Shader = shader, IsAntialias = false };
        using var vertices = SKVertices.CreateCopy(SKVertexMode.Triangles, points, uvs, colors);
        // Saving and restoring keeps this call's clip from limiting later calls.
        canvas.Save();
        if (clip != ClipRectangle.None)
            canvas.ClipRect(new(clip.Left, ScreenSize.Height - clip.Top, clip.Right, ScreenSize.Height - clip.Bottom));
        // Modulate multiplies the texture by the corner colors.
        canvas.DrawVertices(vertices, SKBlendMode.Modulate, paint);
        canvas.Restore();
    }

    public ITexture CopyBlurred(bool replaces)
    {
        var copy = new BitmapTexture(ScreenSize.Width, ScreenSize.Height);
        using var blurred = new SKCanvas(copy.Bitmap);
        // The blur scales with the screen: a width of 1280 gives a sigma of 8 pixels.
        using var blur = SKImageFilter.CreateBlur(ScreenSize.Width / 160f, ScreenSize.Width / 160f, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { ImageFilter = blur };
        blurred.DrawBitmap(screen, 0, 0, default(SKSamplingOptions), paint);
        return copy;
    }

    public byte[] ReadScreen() => screen.GetPixelSpan().ToArray();

    public void Save(string path)
    {
        using var file = File.Create(path);
        screen.Encode(file, SKEncodedImageFormat.Png, 100);
    }

    public void Dispose()
    {
        canvas.Dispose();
        screen.Dispose();
    }

    /// <summary>
    /// Skia multiplies vertex colors by alpha itself, so this divides it out first. Red is in the
    /// lowest byte and alpha in the highest. With alpha 128, a part of 64 becomes (64 * 255 + 64) /
    /// 128 = 128.
    /// </summary>
    static SKColor Unpremultiplied(uint color)
    {
        var alpha = color >> 24;
        return alpha == 0 ? default : new(Part(color & 255), Part(color >> 8 & 255), Part(color >> 16 & 255), (byte)alpha);

        byte Part(uint part) => (byte)Math.Min(255, (part * 255 + alpha / 2) / alpha);
    }

    sealed class BitmapTexture(int width, int height) : ITexture
    {
        public SKBitmap Bitmap { get; } = new(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));

        public int Width => width;
        public int Height => height;

        /// <summary>
        /// Expects rows without padding, four bytes per pixel. The parameters hide the texture's
        /// own size, so the row offset uses `Width`: in a texture 4 pixels wide, x = 1 and y = 2
        /// start at byte (2 * 4 + 1) * 4 = 36.
        /// </summary>
        public void Update(int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
        {
            var all = Bitmap.GetPixelSpan();
            for (var row = 0; row < height; row++)
                pixels.Slice(row * width * 4, width * 4).CopyTo(System.Runtime.InteropServices.MemoryMarshal.CreateSpan(
                    ref System.Runtime.InteropServices.MemoryMarshal.GetReference(all), all.Length)[(((y + row) * Width + x) * 4)..]);
        }

        public void Dispose() => Bitmap.Dispose();
    }
}
