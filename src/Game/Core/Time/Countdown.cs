namespace Pellorin.Core;

/// <summary>
/// Counts down on the game's pulse. The callback gets the remaining, elapsed and total seconds at once and then every
/// second.
/// </summary>
/// <param name="total">Seconds.</param>
/// <param name="autoStop">Ends with one last call at 0 or below; otherwise it goes on below 0 until it is stopped.</param>
/// <param name="offset">Seconds that had already passed before the start.</param>
public sealed class Countdown(int total, Action<int, int, int>? callback, bool autoStop, int offset)
{
    readonly int startSecond = TimeManagerCore.UtcNowTimestamp;
    TimeManager? pulse;

    public int Elapsed => TimeManagerCore.UtcNowTimestamp + offset - startSecond;

    /// <summary>Negative once the time is over.</summary>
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

    void TimeManager_SecondPulseHandler(TimeManager sender, Events.TimeChangeEventArgs args) => Tick();

    void Tick()
    {
        // stopped before the call, so that the callback can start the next one
        if (autoStop && Remaining <= 0)
            Stop();
        callback?.Invoke(Remaining, Elapsed, total);
    }
}
