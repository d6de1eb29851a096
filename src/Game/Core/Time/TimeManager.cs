namespace Pellorin.Core;

/// <summary>
/// The game's pulse: once a second it tells everybody the server's time. After a gap one pulse covers it whole, so take
/// the time from its arguments and never count pulses.
/// </summary>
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

    /// <summary>Seconds from now to a time of the server's; negative when it has passed.</summary>
    public int GetRemaining(long timestamp) => (int)(timestamp - TimeManagerCore.UtcNowTimestamp);

    /// <summary>The gems that end a wait now. The rules alone set the price; one below 0 would give gems.</summary>
    public int CalculateTimeToGem(int totalTime, int remainingTime, bool isConstruction) => Math.Max(0,
        ScriptEngine.instance!.EvaluateFormula(isConstruction ? "construction_time_to_gem_relative" : "time_to_gems_relative",
            ("total", new(totalTime)), ("remaining", new(remainingTime))).AsInt);

    /// <summary>A countdown for those that have none of their own; each caller gets one and stops it.</summary>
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
