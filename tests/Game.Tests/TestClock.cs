using Microsoft.Extensions.Time.Testing;

namespace Pellorin;

/// <summary>A clock that the test moves. The device's date can also be changed without any time passing.</summary>
public sealed class TestClock(DateTimeOffset start) : FakeTimeProvider(start)
{
    TimeSpan moved;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + moved;

    public override long GetTimestamp() => base.GetUtcNow().Ticks;

    public void MoveDate(double seconds) => moved += TimeSpan.FromSeconds(seconds);
}
