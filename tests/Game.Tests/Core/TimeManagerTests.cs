/*
 * Checks the pulse that the time manager raises once a second and the countdowns driven by it.
 * Waiting records each call of its countdown as remaining, elapsed and total seconds, and the
 * Start helper begins it halfway between two pulses. A countdown calls back immediately when it
 * starts and then at each pulse, so the number of recorded calls follows from the seconds passed.
 */
namespace Pellorin.Core;

public class TimeManagerTests : SessionTest
{
    sealed class Waiting : DravelObject
    {
        public List<(int Remaining, int Elapsed, int Total)> Ticks { get; } = [];

        public void Start(int total, bool autoStop, int offset) =>
            StartCountdown(total, (r, e, t) => Ticks.Add((r, e, t)), autoStop, offset);

        public void Stop() => StopCountdown();
    }

    /// <summary>
    /// Because of the half second, Pass(n) with a whole n covers exactly n pulses, with no pulse
    /// close to the start or the end.
    /// </summary>
    Waiting Start(int total, bool autoStop, int offset)
    {
        StartGame();
        Pass(1.5); // The time manager pulses once a second. Start the countdown between two pulses.
        var waiting = new Waiting();
        App.Scenes.Keep(new SceneObject("Waiting") { waiting });
        waiting.Start(total, autoStop, offset);
        return waiting;
    }

    [Fact]
    public void A_countdown_that_stops_automatically_ends_with_one_call_at_zero()
    {
        // An offset of 1 counts one second as already elapsed, so the immediate call reports 2
        // remaining. Two pulses later it reaches 0, and the other three pulses of Pass(5) add
        // nothing.
        var waiting = Start(3, autoStop: true, offset: 1);
        Pass(5);
        Assert.Equal([(2, 1, 3), (1, 2, 3), (0, 3, 3)], waiting.Ticks);
    }

    [Fact]
    public void Other_countdowns_continue_below_zero_until_they_are_stopped_or_restarted()
    {
        var waiting = Start(1, autoStop: false, offset: 0);
        Pass(2);
        waiting.Start(-1, autoStop: true, offset: 0); // A negative time is refused, and the old countdown continues.
        Pass(1);
        waiting.Start(10, autoStop: false, offset: 0);
        Pass(1);
        // Stopping twice must do no harm, and the three seconds that follow must add no call.
        waiting.Stop();
        waiting.Stop();
        Pass(3);
        Assert.Equal([(1, 0, 1), (0, 1, 1), (-1, 2, 1), (-2, 3, 1), (10, 0, 10), (9, 1, 10)], waiting.Ticks);
    }

    [Fact]
    public void A_countdown_is_not_called_after_another_handler_of_the_same_pulse_has_stopped_it()
    {
        var waiting = Start(3, autoStop: false, offset: 0);
        TimeManager.instance!.SecondPulse += (_, _) => waiting.Stop();
        waiting.Start(5, autoStop: false, offset: 0); // The new countdown is called after the handler above.
        Pass(2);
        Assert.Equal([(3, 0, 3), (5, 0, 5)], waiting.Ticks);
    }

    [Fact]
    public void Several_countdowns_of_the_time_manager_run_at_the_same_time()
    {
        StartGame();
        Pass(1.5);
        var ends = new List<string>();
        // The longer countdown starts first, so the expected order can only come from the end
        // times. Automatic stopping limits each name to one entry.
        foreach (var (name, seconds) in (ReadOnlySpan<(string, int)>)[("long", 3), ("short", 1)])
            TimeManager.instance!.StartCountdown(seconds, (remaining, _, _) =>
            {
                if (remaining <= 0)
                    ends.Add(name);
            }, autoStop: true);
        Pass(5);
        Assert.Equal(["short", "long"], ends);
    }

    [Fact]
    public void After_a_gap_one_pulse_reports_all_missed_seconds()
    {
        StartGame();
        Pass(0.5);
        var offsets = new List<int>();
        // The second subscription of the same handler is ignored.
        TimeManager.instance!.SecondPulse += Note;
        TimeManager.instance!.SecondPulse += Note;
        Pass(2);
        // This moves the clock without running a frame, unlike Pass, so the next frame sees the
        // whole minute at once.
        Clock.Advance(TimeSpan.FromMinutes(1));
        Pass(1.5);
        // The first pulse reports 0, the next one 1 second, and the one after the gap 60. If the
        // second subscription counted, the list would begin with 0, 0. Later pulses are not
        // compared.
        Assert.Equal([0, 1, 60], offsets[..3]);

        void Note(TimeManager sender, Events.TimeChangeEventArgs args) => offsets.Add(args.offset);
    }
}
