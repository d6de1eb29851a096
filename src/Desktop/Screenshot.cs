using System.Runtime.InteropServices;
using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Desktop;

/// <summary>Saves a picture of the game as soon as there is something to see.</summary>
sealed class Screenshot : IDisposable
{
    // What the picture waits for, and its name in the error when it never comes.
    const string Awaited = "the game";

    // without a controller the gallery shows
    static bool IsThere => App.FrameCount >= 5 && AppController.instance is null or { loadingState: AppController.LoadingStates.loaderKilled };

    const int FewestColors = 16;
    static readonly TimeSpan patience = TimeSpan.FromSeconds(120);

    readonly string file;
    readonly Timer watchdog;

    public Screenshot(string file)
    {
        this.file = file;
        // its own thread, since a frame that hangs must not hold it up
        watchdog = new(_ => Fail($"waited {patience.TotalSeconds} s for {Awaited}, in vain"), null, patience, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Looks at the frame just drawn; true when the picture is saved.</summary>
    public bool Take(IGraphics screen)
    {
        if (!IsThere)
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
        if (MemoryMarshal.Cast<byte, int>(screen.ReadScreen()).ToArray().Distinct().Count() < FewestColors)
            Fail($"the picture is blank, see {file}");
        return true;
    }

    public void Dispose() => watchdog.Dispose();

    static void Fail(string why)
    {
        Console.Error.WriteLine($"No screenshot: {why}.");
        Environment.Exit(1);
    }
}
