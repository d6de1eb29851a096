using System.Runtime.InteropServices;
using SkiaSharp;

namespace Pellorin.Desktop;

/// <summary>Saves a picture of the game as soon as there is something to see.</summary>
sealed class Screenshot : IDisposable
{
    const int FewestColors = 16;
    static readonly TimeSpan patience = TimeSpan.FromSeconds(120);

    readonly string file;
    readonly Timer watchdog;

    /// <param name="awaited">What there is to see, for the error when it never comes.</param>
    public Screenshot(string file, string awaited)
    {
        this.file = file;
        // its own thread, since a frame that hangs must not hold it up
        var failure = $"waited {patience.TotalSeconds} s for a picture of {awaited}, in vain";
        watchdog = new(_ => Fail(failure), null, patience, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Saves the frame just drawn, unless nothing is on it yet.</summary>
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

    /// <param name="pixels">From the upper left.</param>
    /// <param name="size">Of the screen.</param>
    internal static byte[] ToPng(byte[] pixels, (int Width, int Height) size)
    {
        var layout = new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        using var whole = SKImage.FromPixelCopy(layout, pixels);
        using var file = whole.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }

    static void Fail(string why)
    {
        Console.Error.WriteLine($"No screenshot: {why.TrimEnd('.')}.");
        Environment.Exit(1);
    }
}
