namespace Pellorin.Protocol;

/// <summary>Provides delays for repeated attempts, each longer than the one before, up to a maximum.</summary>
/// <remarks>After some time without calls, the next delay is the initial one again.</remarks>
public class SteppedDelayProvider
{
    TimeSpan currentDelay = TimeSpan.FromSeconds(0.5);
    DateTimeOffset lastTimeDelayRequested;

    public TimeSpan initialDelay { get; set; } = TimeSpan.FromSeconds(0.5);
    public TimeSpan timeToResetDelay { get; set; } = TimeSpan.FromSeconds(30);
    public TimeSpan maxDelay { get; set; } = TimeSpan.FromSeconds(15);
    public float delayMultiplier { get; set; } = 2;

    public TimeSpan GetRetryDelay()
    {
        var now = App.Clock.GetUtcNow();
        var next = now - lastTimeDelayRequested > timeToResetDelay
            ? initialDelay
            : TimeSpan.FromMilliseconds(Math.Round(currentDelay.TotalMilliseconds * delayMultiplier));
        currentDelay = next < maxDelay ? next : maxDelay;
        lastTimeDelayRequested = now;
        return currentDelay;
    }
}
