using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Pellorin.Desktop;

/// <summary>Ensures that frames appear at regular intervals, so that the screen shows each frame for the same time.</summary>
/// <remarks>
/// Usually, the graphics driver waits for the screen. Where it does not, as on a virtual screen, this class waits instead.
/// </remarks>
sealed class FramePace
{
    readonly Stopwatch clock = Stopwatch.StartNew();
    int swapInterval = 1;
    double due;

    /// <summary>
    /// Delays the frame that was just drawn, so that the screen with the index <paramref name="display"/> shows about
    /// <paramref name="wanted"/> frames per second.
    /// </summary>
    /// <param name="wanted">The actual frame rate may be higher, to suit the screen.</param>
    public void Await(int display, int wanted)
    {
        _ = SDL_GetCurrentDisplayMode(display, out var screen);
        var times = Times(wanted, screen.Rate);
        if (times != swapInterval)
            _ = SDL_GL_SetSwapInterval(swapInterval = times);
        if (Wait(clock.Elapsed.TotalSeconds, wanted, screen.Rate) is > 0 and var wait)
            Thread.Sleep(TimeSpan.FromSeconds(wait));
    }

    /// <summary>
    /// Returns the number of screen refreshes for which each frame stays visible, for example 2 if 30 frames per second are
    /// <paramref name="wanted"/> and the refresh <paramref name="rate"/> is 60 Hz.
    /// </summary>
    /// <param name="wanted">The lowest suitable frame rate, in frames per second.</param>
    /// <param name="rate">
    /// The refresh rate that the system reports for the screen, in Hz. 59 may stand for 59.94, and 0 or 1 means that it is unknown.
    /// </param>
    internal static int Times(int wanted, int rate) => Math.Max(1, (rate + 1) / wanted);

    /// <summary>
    /// Returns how many seconds a frame that is finished at the time <paramref name="now"/> must wait before it is displayed, so that
    /// frames appear at regular intervals.
    /// </summary>
    /// <inheritdoc cref="Times"/>
    internal double Wait(double now, int wanted, int rate)
    {
        // Frames should be a little early, which the driver corrects. Delays would add up until a frame misses a refresh of the screen.
        var length = Math.Min((double)Times(wanted, rate) / (rate + 1), 1.0 / wanted);
        // A single late frame must not delay all following frames.
        due = Math.Max(due + length, now - length);
        return due - now;
    }

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_GetCurrentDisplayMode(int display, out DisplayMode mode);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_GL_SetSwapInterval(int times);

    readonly record struct DisplayMode(uint Format, int Width, int Height, int Rate, nint Driver);
}
