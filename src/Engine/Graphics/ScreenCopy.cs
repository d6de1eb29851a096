using System.Numerics;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>Keeps what was on the screen, blurred and dimmed: the backdrop of a popup.</summary>
public sealed class ScreenCopy(IGraphics graphics) : IDisposable
{
    /// <summary>A quarter of the screen's pixels each way: a blurred picture needs no more.</summary>
    const int Part = 4;

    ITexture? texture;

    /// <summary>The copy, as large as the screen in design units. The next one takes its place.</summary>
    public Sprite? Sprite { get; private set; }

    /// <summary>Copies the picture drawn last. Blur and dimming go from 0 to 1.</summary>
    public void Take(float blur = 0.5f, float dim = 0.4f)
    {
        var (width, height) = (Math.Max(1, graphics.ScreenSize.Width / Part), Math.Max(1, graphics.ScreenSize.Height / Part));
        using var screen = Read(graphics);
        using var small = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(small);
        using var paint = new SKPaint
        {
            ImageFilter = blur > 0 ? SKImageFilter.CreateBlur(blur * 8, blur * 8, SKShaderTileMode.Clamp) : null,
            ColorFilter = SKColorFilter.CreateBlendMode(SKColors.Black.WithAlpha((byte)(255 * dim)), SKBlendMode.SrcOver),
        };
        canvas.SaveLayer(paint);
        canvas.DrawImage(screen, SKRect.Create(width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        canvas.Restore();

        if (texture == null || texture.Width != width || texture.Height != height)
        {
            texture?.Dispose();
            texture = graphics.CreateTexture(width, height, small.GetPixelSpan());
        }
        else
            texture.Update(0, 0, width, height, small.GetPixelSpan());

        var size = new Vector2(graphics.ScreenSize.Width, graphics.ScreenSize.Height) / DesignSize.ScaleFor(graphics);
        Sprite = new("screen", new(size, _ => { }) { Fixed = new(texture, -size / 2, size / 2, Vector2.Zero, Vector2.One) });
    }

    /// <summary>The picture drawn last, as a PNG file.</summary>
    public static byte[] Png(IGraphics graphics)
    {
        using var screen = Read(graphics);
        return screen.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    public void Dispose()
    {
        texture?.Dispose();
        (texture, Sprite) = (null, null);
    }

    static SKImage Read(IGraphics graphics)
    {
        var (width, height) = graphics.ScreenSize;
        return SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque), graphics.ReadScreen());
    }
}
