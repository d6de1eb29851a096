using System.Runtime.InteropServices;
using SkiaSharp;

namespace Pellorin.Desktop;

/// <summary>Saves a screenshot as soon as the game displays something. The command line requests it with --screenshot.</summary>
sealed class Screenshot : IDisposable
{
    /// <summary>The minimum number of colors in a frame. A frame with fewer colors is considered empty.</summary>
    const int FewestColors = 16;
    static readonly TimeSpan patience = TimeSpan.FromSeconds(120);

    readonly string file;
    readonly Timer watchdog;

    /// <summary>
    /// Prepares a screenshot that is saved in the given PNG file. If the game displays nothing within the time limit (<see
    /// cref="patience"/>), the process exits with an error that mentions what was <paramref name="awaited"/>.
    /// </summary>
    public Screenshot(string file, string awaited)
    {
        this.file = file;
        // The timer has its own thread, so it also works when a frame blocks the game.
        watchdog = new(_ => Fail($"{awaited} did not appear within {patience.TotalSeconds} seconds. See {LoggerConfig.LogFileName}"),
            null, patience, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Saves the frame that was just drawn as a PNG file. Returns false if the frame is still empty.</summary>
    public bool Take(IGraphics screen)
    {
        var pixels = screen.ReadScreen();
        if (IsBlank(pixels))
            return false;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, ToPng(pixels, screen.ScreenSize));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Fail(error.Message);
        }
        return true;
    }

    public void Dispose() => watchdog.Dispose();

    static bool IsBlank(byte[] pixels) =>
        MemoryMarshal.Cast<byte, int>(pixels).ToArray().Distinct().Take(FewestColors).Count() < FewestColors;

    /// <summary>Converts pixels to a PNG file.</summary>
    /// <param name="pixels">The RGBA pixels, starting at the upper left corner.</param>
    /// <param name="shrink">How many times smaller than the pixels the image becomes.</param>
    internal static byte[] ToPng(byte[] pixels, (int Width, int Height) size, int shrink = 1)
    {
        var layout = new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        using var whole = SKImage.FromPixelCopy(layout, pixels);
        using var image = new SKBitmap(layout.WithSize(size.Width / shrink, size.Height / shrink));
        whole.ScalePixels(image.PeekPixels(), new SKSamplingOptions(SKFilterMode.Linear));
        using var file = image.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }

    static void Fail(string why)
    {
        Console.Error.WriteLine($"No screenshot: {why.TrimEnd('.')}.");
        Environment.Exit(1);
    }
}
