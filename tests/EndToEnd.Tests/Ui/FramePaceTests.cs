using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

/// <summary>Tests the timing of frames with a simulated screen.</summary>
public class FramePaceTests
{
    /// <param name="rate">The real refresh rate of the screen, in hertz.</param>
    /// <param name="told">The refresh rate that the system reports.</param>
    /// <param name="wanted">The minimum number of frames per second.</param>
    /// <param name="times">For how many refreshes of the screen each frame must be visible.</param>
    [Theory]
    [InlineData(50, 50, 60, 1)]
    [InlineData(59.94, 59, 60, 1)]
    [InlineData(60, 60, 60, 1)]
    [InlineData(74.97, 74, 60, 1)]
    [InlineData(75, 75, 60, 1)]
    [InlineData(90, 90, 60, 1)]
    [InlineData(100, 100, 60, 1)]
    [InlineData(119.88, 119, 60, 2)]
    [InlineData(120, 120, 60, 2)]
    [InlineData(143.98, 144, 60, 2)]
    [InlineData(165, 165, 60, 2)]
    [InlineData(240, 240, 60, 4)]
    [InlineData(60, 60, 30, 2)]
    public void Every_frame_is_visible_for_the_same_time(double rate, int told, int wanted, int times)
    {
        var last = 0.0;
        var shown = Show(wanted, told, times / rate, ready =>
        {
            last = Math.Max(last + FramePace.Times(wanted, told), Math.Ceiling(ready * rate));
            return last / rate;
        });
        Assert.All(shown, stay => Assert.Equal(times, stay * rate, 0.001));
    }

    /// <summary>The driver does not wait for the screen, for example because the screen is virtual.</summary>
    [Theory]
    [InlineData(0, 60)]
    [InlineData(1, 60)]
    [InlineData(60, 61)]
    [InlineData(144, 72.5)]
    public void Frames_are_evenly_spaced_even_if_the_driver_does_not_wait(int told, double rate) =>
        Assert.All(Show(60, told, 1 / rate, ready => ready), stay => Assert.Equal(1 / rate, stay, 0.0011));

    /// <summary>Simulates 2,000 frames and returns how long each of them is visible, in seconds.</summary>
    /// <param name="wanted">The minimum number of frames per second.</param>
    /// <param name="told">The refresh rate that the system reports.</param>
    /// <param name="time">The time available for each frame, in seconds. Most frames need less, and some need almost all of it.</param>
    /// <param name="swap">Returns when the screen shows a frame that is ready at the given time.</param>
    static IEnumerable<double> Show(int wanted, int told, double time, Func<double, double> swap)
    {
        var (pace, random, now, shown) = (new FramePace(), new Random(1), 0.0, new List<double>());
        for (var i = 0; i < 2000; i++)
        {
            now += time * (i % 50 == 0 ? 0.99 : random.NextDouble() * 0.8);
            if (pace.Wait(now, wanted, told) is > 0 and var wait)
                now += Math.Floor(wait * 1000) / 1000 + 0.0005; // Thread.Sleep only waits for whole milliseconds and returns a little late.
            shown.Add(now = swap(now));
        }
        return shown.Zip(shown.Skip(1), (one, next) => next - one);
    }
}
