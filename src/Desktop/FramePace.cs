using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Pellorin.Desktop;

/// <summary>
/// Lets frames come evenly: the screen shows each as many times as the others. The graphics driver sees to that. Where it does not, as on
/// a virtual screen, each waits here until it is due.
/// </summary>
sealed class FramePace
{
    readonly Stopwatch clock = Stopwatch.StartNew();
    int swapInterval = 1;
    double due;

    /// <summary>Waits until the frame that was just drawn may be shown.</summary>
    /// <param name="display">The number of the screen that the window is on.</param>
    /// <param name="wanted">So many frames a second, or some more.</param>
    public void Await(int display, int wanted)
    {
        _ = SDL_GetCurrentDisplayMode(display, out var screen);
        var times = Times(wanted, screen.Rate);
        if (times != swapInterval)
            _ = SDL_GL_SetSwapInterval(swapInterval = times);
        if (Wait(clock.Elapsed.TotalSeconds, wanted, screen.Rate) is > 0 and var wait)
            Thread.Sleep(TimeSpan.FromSeconds(wait));
    }

    /// <summary>How many times the screen shows each frame.</summary>
    /// <param name="rate">The screen's pictures in a second, as the system tells it: 59 may be 59.94, and 0 or 1 is unknown.</param>
    internal static int Times(int wanted, int rate) => Math.Max(1, (rate + 1) / wanted);

    /// <summary>How long a frame that is ready now has to wait, in seconds.</summary>
    /// <inheritdoc cref="Times"/>
    internal double Wait(double now, int wanted, int rate)
    {
        // rather a little early, which the driver puts right: what is late adds up, until a frame misses its turn
        var length = Math.Min((double)Times(wanted, rate) / (rate + 1), 1.0 / wanted);
        due = Math.Max(due + length, now - length); // one late frame does not put off the others
        return due - now;
    }

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_GetCurrentDisplayMode(int display, out DisplayMode mode);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_GL_SetSwapInterval(int times);

    readonly record struct DisplayMode(uint Format, int Width, int Height, int Rate, nint Driver);
}
