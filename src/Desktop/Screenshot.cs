using Pellorin.Engine;
using SkiaSharp;

namespace Pellorin.Desktop;

/// <summary>Saves a picture of the game as soon as there is something to see.</summary>
sealed class Screenshot : IDisposable
{
    const int FewestColors = 16;

    static readonly TimeSpan patience = TimeSpan.FromSeconds(120);

    // what the picture waits for, and its name in the error when it never comes
    const string Awaited = "the first scene";
    static bool IsThere(int frames) => frames >= 3;

    readonly string file;
    readonly Timer watchdog;
    int frames;

    public Screenshot(string file)
    {
        this.file = file;
        // its own thread, since a frame that hangs must not hold it up
        watchdog = new(_ => Fail($"waited {patience.TotalSeconds} s for {Awaited}, in vain"), null, patience, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Looks at the frame just drawn; true when the picture is saved.</summary>
    public bool Take(IGraphics screen)
    {
        if (!IsThere(++frames))
            return false;
        var (width, height) = screen.ScreenSize;
        var pixels = screen.ReadScreen();
        using var picture = SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque), pixels);
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using (var target = File.Create(file))
            png.SaveTo(target);
        if (CountColors(pixels) < FewestColors)
            Fail($"the picture is blank: {file}");
        return true;
    }

    public void Dispose() => watchdog.Dispose();

    static int CountColors(byte[] pixels) => System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(pixels).ToArray().Distinct().Count();

    static void Fail(string why)
    {
        Console.Error.WriteLine($"No screenshot: {why}.");
        Environment.Exit(1);
    }
}
