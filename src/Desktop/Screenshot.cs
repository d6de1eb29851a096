using System.Runtime.InteropServices;
using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Desktop;

/// <summary>Saves a picture of the game as soon as there is something to see.</summary>
sealed class Screenshot : IDisposable
{
    const int FewestColors = 16;
    static readonly TimeSpan patience = TimeSpan.FromSeconds(120);

    readonly string file;
    readonly Func<bool> isThere;
    readonly Timer watchdog;

    public Screenshot(Options options)
    {
        file = options.Screenshot!;
        // what the picture waits for, and its name in the error when it never comes
        (var awaited, isThere) = options.Gallery
            ? ("the gallery", () => App.FrameCount >= 5)
            : ("the running game", (Func<bool>)(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled }));
        // its own thread, since a frame that hangs must not hold it up
        watchdog = new(_ => Fail($"waited {patience.TotalSeconds} s for a picture of {awaited}, in vain"), null, patience, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Looks at the frame just drawn; true when the picture is saved.</summary>
    public bool Take(IGraphics screen)
    {
        if (!isThere() || IsBlank(screen.ReadScreen()))
            return false;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, ScreenCopy.Png(screen));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Fail(error.Message);
        }
        return true;
    }

    public void Dispose() => watchdog.Dispose();

    static bool IsBlank(byte[] pixels) => MemoryMarshal.Cast<byte, int>(pixels).ToArray().Distinct().Take(FewestColors).Count() < FewestColors;

    static void Fail(string why)
    {
        Console.Error.WriteLine($"No screenshot: {why}.");
        Environment.Exit(1);
    }
}
