/*
 * Starts a repeating pulse on creation and passes each pulse's timestamp and distance from the
 * previous one to the subscribers, who are dropped on destruction.
 */
using Pellorin.Engine;
using Pellorin.Protocol;

namespace Pellorin.Core;

/// <summary>The game's pulse: once a second it tells everybody the server's time.</summary>
public sealed class TimeManager : Component
{
    int previousChangeEventTimestamp;
    Events.TimeChangeHandler? secondPulse;

    public static TimeManager? instance => Single<TimeManager>.Instance;

    public event Events.TimeChangeHandler? SecondPulse
    {
        add => Subscribers.AddOnce(ref secondPulse, value);
        remove => Subscribers.Remove(ref secondPulse, value);
    }

    protected override Task OnCreated()
    {
        Repeat(FireChangeEvent, 1, 1);
        return Task.CompletedTask;
    }

    protected override void OnDestroyed() => secondPulse = null;

    void FireChangeEvent()
    {
        var now = TimeManagerCore.UtcNowTimestamp;
        // Zero marks that no pulse has happened yet: pulses at 1000 and 1002 give offsets 0 and 2.
        var offset = previousChangeEventTimestamp == 0 ? 0 : now - previousChangeEventTimestamp;
        // Stored before the handlers run, so they cannot affect the next offset.
        previousChangeEventTimestamp = now;
        secondPulse.Raise(handler => handler(this, new(now, offset)));
    }
}
