using Microsoft.Extensions.Time.Testing;

namespace Pellorin;

/// <summary>
/// A clock that the test advances. Its date can also be changed without any time passing, as a user does in the device's settings.
/// </summary>
public sealed class TestClock(DateTimeOffset start) : FakeTimeProvider(start)
{
    long now = start.UtcTicks;
    TimeSpan moved;

    // This class stores the time itself, because each call of the base method also runs all timers that are due. If another thread made
    // this call on a busy machine, the timers would run too late.
    public override DateTimeOffset GetUtcNow() => new DateTimeOffset(Volatile.Read(ref now), TimeSpan.Zero) + moved;

    public override long GetTimestamp() => Volatile.Read(ref now);

    public new void Advance(TimeSpan time)
    {
        Volatile.Write(ref now, now + time.Ticks);
        base.Advance(time);
    }

    /// <summary>The real time at which a test must give up if it starts to wait for other threads now.</summary>
    /// <remarks>Other processes may slow the test down. <c>./test</c> ends a test after 10 minutes.</remarks>
    public static DateTime Deadline => DateTime.UtcNow.AddMinutes(4);

    /// <summary>Changes the date, but lets no time pass for timers, as when the computer sleeps.</summary>
    /// <remarks>At the next action of the player, the game may complain about the changed date in a popup.</remarks>
    public void MoveDate(double seconds) => moved += TimeSpan.FromSeconds(seconds);

    /// <summary>Advances the clock and runs frames until the game has finished all work that is due.</summary>
    public void PassFrame(double seconds)
    {
        Advance(TimeSpan.FromSeconds(seconds));
        Settle();
    }

    /// <summary>Runs frames, while the clock stands still, until every request and script job has ended or waits for the clock.</summary>
    /// <param name="touch">Called before each frame, to set the touch input.</param>
    public static void Settle(Action? touch = null)
    {
        var giveUpAt = Deadline;
        do
        {
            touch?.Invoke();
            App.Frame();
            Assert.True(DateTime.UtcNow < giveUpAt, "Some requests or script jobs do not finish.");
        }
        // IsBusy must be read first: a script job that ends leaves work for the main thread.
        while (JsScriptEngine.IsBusy || App.MainThread.HasWork);
    }
}
