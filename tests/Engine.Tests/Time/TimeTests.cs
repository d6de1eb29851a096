/*
 * Checks everything in the engine that happens over time: delayed and repeated calls, awaits and
 * tweens. The tests schedule work for the object o and let time pass with Pass, which advances the
 * fake clock and runs frames, or run App.Frame alone while the clock stands still. The counter
 * calls shows how often the scheduled work has run. Results depend on the fake clock and not on
 * real time, except in the test of awaits, which needs a second thread.
 */
using System.Numerics;

namespace Pellorin.Engine;

public class TimeTests : TestApp
{
    sealed class Caller : Component;

    readonly SceneObject o = new("o") { new Caller() };
    int calls;

    public TimeTests() => Scene.Add(o);

    Caller TheCaller => o.Get<Caller>()!;

    /// <summary>
    /// A method and not a lambda, because CancelDelay must recognize it: two delegates for the same
    /// method and object are equal.
    /// </summary>
    void Call() => calls++;

    [Fact]
    public void Delayed_calls_also_run_on_inactive_objects_and_are_cancelled_together()
    {
        TheCaller.Delay(Call, 1);
        TheCaller.Delay(Call, 1);
        TheCaller.Delay(Call, 3);
        o.Active = false;
        Pass(0.9);
        Assert.Equal(0, calls);
        Pass(0.2);
        Assert.Equal(2, calls);
        // The two calls due after 1 second have run. The one due after 3 seconds is still pending
        // and must not run, although 4.1 seconds pass in total.
        TheCaller.CancelDelay(Call);
        Pass(3);
        Assert.Equal(2, calls);
    }

    [Fact]
    public void A_call_with_delay_0_runs_in_the_next_frame()
    {
        TheCaller.Delay(() =>
        {
            Call();
            // A call scheduled from within a delayed call has to wait for another frame. If it ran
            // in the same one, the first count would be 2, and a call that reschedules itself
            // would never let the frame end.
            TheCaller.Delay(Call, 0);
        }, 0);
        Assert.Equal(0, calls);
        App.Frame();
        Assert.Equal(1, calls);
        App.Frame();
        Assert.Equal(2, calls);
    }

    [Fact]
    public void A_repeating_call_keeps_its_interval_and_runs_only_once_after_a_gap()
    {
        TheCaller.Repeat(Call, 1, 1);
        Pass(10.5);
        Assert.Equal(10, calls);
        // The clock jumps from 10.5 to 70.5 seconds, but the missed calls are not made up for: one
        // call runs. The interval then counts from there, so the next call is due at 71.5, after
        // the 71.4 reached below.
        Pass(60, inOneFrame: true);
        Pass(0.9);
        Assert.Equal(11, calls);
    }

    [Fact]
    public async Task Awaits_resume_on_the_game_thread_in_a_later_frame()
    {
        var thread = 0;
        var other = new TaskCompletionSource();
        async Task Work()
        {
            await Task.Delay(TimeSpan.FromSeconds(1), App.Clock);
            await other.Task;
            thread = Environment.CurrentManagedThreadId;
        }

        var game = Environment.CurrentManagedThreadId;
        var work = Work();
        // Both awaits can now complete, the second through another thread. The work must still not
        // go on before a frame runs.
        Clock.Advance(TimeSpan.FromSeconds(1));
        _ = Task.Run(other.SetResult);
        Assert.Equal(0, thread);
        // The other thread needs real time, so frames run until the work is done. The limit of
        // 30,000 rounds of at least about a millisecond keeps a failure from hanging the test.
        for (var i = 0; i < 30_000 && !work.IsCompleted; i++)
        {
            App.Frame();
            Thread.Sleep(1);
        }
        Assert.Equal(game, thread);
        // Without the engine's context, the test's own await cannot end up waiting for a frame
        // that nobody runs.
        SynchronizationContext.SetSynchronizationContext(null);
        await work;
    }

    [Fact]
    public void Tweens_reach_their_end_exactly_and_then_call_back()
    {
        App.Tweens.Move(o, new(10, 0, 0), 0.5f, onEnd: Call);
        Pass(0.1);
        // After a fifth of the duration a linear move would be at 2. The default easing is fast at
        // first and has already passed 7.
        Assert.InRange(o.Transform.LocalPosition.X, 7, 9);
        Pass(0.5);
        Assert.Equal(new Vector3(10, 0, 0), o.Transform.LocalPosition);
        Assert.Equal(1, calls);
    }

    [Fact]
    public void A_new_tween_of_a_property_replaces_the_old_one_but_value_tweens_run_together()
    {
        App.Tweens.Scale(o, new(5), 1, onEnd: Call);
        App.Tweens.Scale(o, new(2), 1, onEnd: Call);
        App.Tweens.Value(o, 0, 1, _ => { }, 1, onEnd: Call);
        App.Tweens.Value(o, 0, 1, _ => { }, 1, onEnd: Call);
        Pass(1.1);
        Assert.Equal(new Vector3(2), o.Transform.LocalScale);
        // The replaced scale tween does not call back, so one call comes from scaling and two come
        // from the value tweens.
        Assert.Equal(3, calls);
    }

    [Fact]
    public void A_tween_waits_until_its_object_is_active_and_stops_without_a_callback()
    {
        o.Active = false;
        App.Tweens.Value(o, 0, 7, value => calls += (int)value, 0, onEnd: Call);
        Pass(1);
        Assert.Equal(0, calls);
        o.Active = true;
        App.Frame();
        // With duration 0 the tween delivers its end value 7 in the first active frame, and the
        // callback adds 1.
        Assert.Equal(8, calls);

        App.Tweens.PunchScale(o, new(1), 1, onEnd: Call);
        Pass(0.1);
        Assert.NotEqual(Vector3.One, o.Transform.LocalScale);
        App.Tweens.StopPunches(o);
        Pass(2);
        Assert.Equal(8, calls);
    }

    [Fact]
    public void Repeated_punch_tweens_return_an_object_to_its_position()
    {
        // Each punch starts while the one before is still swinging. It must return to the resting
        // position and not to the displaced one, or the object would drift away.
        for (var i = 0; i < 5; i++)
        {
            App.Tweens.PunchPosition(o, new(0, 3, 0));
            Pass(0.1);
            Assert.NotEqual(Vector3.Zero, o.Transform.LocalPosition);
        }
        App.Tweens.Stop(o);
        Assert.Equal(Vector3.Zero, o.Transform.LocalPosition);

        App.Tweens.PunchPosition(o, new(0, 3, 0));
        Pass(0.1);
        // A position set by other code during the punch takes precedence: Stop must not put the
        // object back to where the punch began.
        o.Transform.LocalPosition = new(7, 0, 0);
        App.Tweens.Stop(o);
        Assert.Equal(new Vector3(7, 0, 0), o.Transform.LocalPosition);
    }

    [Fact]
    public void A_punch_tween_ends_at_its_start_and_a_ping_pong_tween_never_ends()
    {
        App.Tweens.PunchPosition(o, new(0, 3, 0), 0.5f);
        Pass(0.6);
        Assert.Equal(Vector3.Zero, o.Transform.LocalPosition);

        App.Tweens.MoveAxis(o, 0, 4, 1, Ease.Linear, loop: Loop.PingPong);
        // One way takes 1 second, so after 1.5 seconds the object is halfway back at 2. After 102
        // seconds it has made 51 round trips and is at 0.
        Pass(1.5);
        Assert.Equal(2, o.Transform.LocalPosition.X, 1);
        Pass(100.5);
        Assert.Equal(0, o.Transform.LocalPosition.X, 1);
    }

    [Fact]
    public void All_easing_functions_go_from_0_to_1_without_a_jump()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0, ease.At(0));
            Assert.Equal(1, ease.At(1));
            // A change below 0.05 per step of 0.001 allows steep curves but no jumps. Rounding can
            // take the last argument slightly past 1, and the functions must cope with that.
            for (var t = 0f; t < 1; t += 0.001f)
                Assert.True(Math.Abs(ease.At(t + 0.001f) - ease.At(t)) < 0.05f, $"{ease} jumps at {t}");
        }
    }
}
