using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

/// <summary>Draws frames for a made-up screen.</summary>
public class FramePaceTests
{
    /// <param name="rate">The screen's pictures in a second.</param>
    /// <param name="told">What the system says of them.</param>
    /// <param name="times">How many of them show each frame.</param>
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
    public void EachFrameStaysAsLongAsTheOthers(double rate, int told, int wanted, int times)
    {
        var last = 0.0;
        var shown = Show(wanted, told, times / rate, ready =>
        {
            last = Math.Max(last + FramePace.Times(wanted, told), Math.Ceiling(ready * rate));
            return last / rate;
        });
        Assert.All(shown, stay => Assert.Equal(times, stay * rate, 0.001));
    }

    /// <summary>A virtual screen, or one whose driver was told not to wait.</summary>
    [Theory]
    [InlineData(0, 60)]
    [InlineData(1, 60)]
    [InlineData(60, 61)]
    [InlineData(144, 72.5)]
    public void FramesComeEvenlyWhereNoScreenWaits(int told, double rate) =>
        Assert.All(Show(60, told, 1 / rate, ready => ready), stay => Assert.Equal(1 / rate, stay, 0.0011));

    /// <summary>How long each frame stays.</summary>
    /// <param name="time">What there is for each. Most take less, and some almost all of it.</param>
    /// <param name="swap">When the screen shows what is ready then.</param>
    static IEnumerable<double> Show(int wanted, int told, double time, Func<double, double> swap)
    {
        var (pace, random, now, shown) = (new FramePace(), new Random(1), 0.0, new List<double>());
        for (var i = 0; i < 2000; i++)
        {
            now += time * (i % 50 == 0 ? 0.99 : random.NextDouble() * 0.8);
            if (pace.Wait(now, wanted, told) is > 0 and var wait)
                now += Math.Floor(wait * 1000) / 1000 + 0.0005; // sleep knows only whole milliseconds, and wakes late
            shown.Add(now = swap(now));
        }
        return shown.Zip(shown.Skip(1), (one, next) => next - one);
    }
}
