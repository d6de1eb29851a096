namespace Pellorin.Core;

/// <summary>
/// A countdown that calls a function at its start and then every second. The offset is the number of seconds that had already passed before
/// the start.
/// </summary>
/// <remarks>It follows the server's time. The function receives the remaining, elapsed and total seconds.</remarks>
/// <param name="total">The duration in seconds.</param>
/// <param name="autoStop">
/// Whether to stop when the time is over, after a last callback with 0 or fewer remaining seconds. Otherwise the countdown continues below
/// 0 until it is stopped.
/// </param>
public sealed class Countdown(int total, Action<int, int, int>? callback, bool autoStop, int offset)
{
    readonly int startSecond = TimeManagerCore.UtcNowTimestamp;
    TimeManager? pulse;

    public int Elapsed => TimeManagerCore.UtcNowTimestamp + offset - startSecond;

    /// <summary>The remaining time in seconds. Negative once the time is over.</summary>
    public int Remaining => total - Elapsed;

    internal Countdown Start(TimeManager timeManager)
    {
        pulse = timeManager;
        pulse.SecondPulse += TimeManager_SecondPulseHandler;
        Tick();
        return this;
    }

    public void Stop()
    {
        if (pulse != null)
            pulse.SecondPulse -= TimeManager_SecondPulseHandler;
        pulse = null;
    }

    void TimeManager_SecondPulseHandler(TimeManager sender, Events.TimeChangeEventArgs args)
    {
        // An earlier subscriber of the same event may have stopped this countdown. Unsubscribing takes effect only from the next event on.
        if (pulse != null)
            Tick();
    }

    void Tick()
    {
        // Stop before the callback, so that the callback can start the next countdown.
        if (autoStop && Remaining <= 0)
            Stop();
        callback?.Invoke(Remaining, Elapsed, total);
    }
}
