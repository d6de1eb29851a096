using Microsoft.Extensions.Time.Testing;

namespace Pellorin;

/// <summary>A clock that the test moves. The device's date can also be changed without any time passing.</summary>
public sealed class TestClock(DateTimeOffset start) : FakeTimeProvider(start)
{
    TimeSpan moved;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + moved;

    public override long GetTimestamp() => base.GetUtcNow().Ticks;

    public void MoveDate(double seconds) => moved += TimeSpan.FromSeconds(seconds);

    /// <summary>Lets time pass and the game answer to it.</summary>
    public void PassFrame(double seconds)
    {
        Advance(TimeSpan.FromSeconds(seconds));
        Settle();
    }

    /// <summary>Runs frames, while the clock stands still, until every request and script job has ended or waits for the clock.</summary>
    /// <param name="touch">Tells each frame what is touched.</param>
    public static void Settle(Action? touch = null)
    {
        var giveUpAt = DateTime.UtcNow.AddMinutes(4); // the machine may be busy; ./test gives a test 10 minutes
        do
        {
            touch?.Invoke();
            App.Frame();
            Assert.True(DateTime.UtcNow < giveUpAt, "Some work does not end.");
        }
        while (JsScriptEngine.IsBusy || App.MainThread.HasWork); // in this order: a job's end leaves work on the main thread
    }
}
