namespace Pellorin.Core;

/// <summary>Raises an event every second that contains the server's time.</summary>
/// <remarks>
/// After an interruption, a single event covers the whole gap. So subscribers must read the time from the event's arguments and must not
/// count the events.
/// </remarks>
public sealed class TimeManager : Component, IAppPauseHook
{
    static bool initialized;

    int previousChangeEventTimestamp;
    Events.TimeChangeHandler? secondPulse;

    public static TimeManager? instance => Single<TimeManager>.Instance;

    public event Events.TimeChangeHandler? SecondPulse
    {
        add => Subscribers.AddOnce(ref secondPulse, value);
        remove => Subscribers.Remove(ref secondPulse, value);
    }

    /// <summary>Returns the number of seconds until the given server time, or a negative number if that time has passed.</summary>
    /// <param name="timestamp">The server time in seconds since 1970.</param>
    public int GetRemaining(long timestamp) => (int)(timestamp - TimeManagerCore.UtcNowTimestamp);

    /// <summary>Returns how many gems the player must pay to finish a construction or another waiting time immediately.</summary>
    /// <remarks>The game rules alone determine the price.</remarks>
    public int CalculateTimeToGem(int totalTime, int remainingTime, bool isConstruction) =>
        ScriptEngine.instance!.EvaluateFormula(isConstruction ? "construction_time_to_gem_relative" : "time_to_gems_relative",
            ("total", totalTime), ("remaining", remainingTime)).AsInt;

    /// <summary>
    /// Starts and returns a countdown that calls a function every second. The caller must stop the countdown, unless
    /// <paramref name="autoStop"/> is true and the time is over. The offset is the number of seconds that have already passed.
    /// </summary>
    /// <remarks>Components that derive from <see cref="DravelObject"/> have a countdown of their own.</remarks>
    /// <param name="totalTime">The duration in seconds.</param>
    /// <param name="callback">Receives the remaining, elapsed and total seconds.</param>
    public Countdown StartCountdown(int totalTime, Action<int, int, int>? callback, bool autoStop, int offset = 0) =>
        new Countdown(totalTime, callback, autoStop, offset).Start(this);

    protected override async Task OnCreated()
    {
        await TimeManagerCore.Initialize();
        initialized = true;
        Repeat(FireChangeEvent, 1, 1);
    }

    protected override void OnDestroyed() => secondPulse = null;

    public void OnAppPause(bool paused)
    {
        if (!initialized)
            return;
        if (paused)
            TimeManagerCore.OnApplicationSuspend();
        else
            TimeManagerCore.OnApplicationResume();
    }

    void FireChangeEvent()
    {
        var now = TimeManagerCore.UtcNowTimestamp;
        var offset = previousChangeEventTimestamp == 0 ? 0 : now - previousChangeEventTimestamp;
        previousChangeEventTimestamp = now;
        secondPulse.Raise(handler => handler(this, new(now, offset)));
    }
}
