using Jint.Runtime;

namespace Pellorin.Scripting;

public class JsInterpreterTests : JsScriptTest
{
    readonly JsInterpreter js = new(maxJobTime: TimeSpan.FromSeconds(1));

    [Fact]
    public void A_job_that_runs_too_long_is_stopped() => Assert.Throws<TimeoutException>(() => js.Evaluate("for (;;) {}"));

    [Fact]
    public void The_script_program_cannot_block_its_thread() => Assert.Throws<JavaScriptException>(() =>
        js.Evaluate("Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 1000)"));

    [Fact]
    public void Game_functions_run_on_the_game_thread_and_waiting_for_them_is_not_limited()
    {
        js.DefineGameFunction("isGameThread", () => App.MainThread.IsCurrent);
        var job = Task.Run(() => js.Evaluate("let all = true; for (let i = 0; i < 100; i++) all &&= isGameThread(); all"));

        Thread.Sleep(1100); // No frame runs, so the job has to wait for longer than its time limit.
        while (!job.IsCompleted)
            js.GameThread.Open();

        Assert.True(Wait(job).AsBoolean());
    }

    [Fact]
    public void A_cancelled_job_stops_waiting_for_the_game_thread_and_no_longer_calls_the_game()
    {
        var calls = 0;
        js.DefineGameFunction("touch", () => { calls++; });
        using var cancellation = new CancellationTokenSource(100);

        Assert.ThrowsAny<OperationCanceledException>(() => Wait(Task.Run(() => js.Evaluate("touch()", cancellation.Token))));
        js.GameThread.IsJobRunning = true; // The game thread runs waiting calls only while a job is running, for example the next one.
        js.GameThread.Open();
        Assert.Equal(0, calls);
    }
}
