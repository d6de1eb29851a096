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
    public void Cancelling_a_job_ends_its_wait_for_the_game_thread()
    {
        js.DefineGameFunction("touch", () => Assert.Fail("A cancelled job must not call the game."));
        using var cancellation = new CancellationTokenSource(100);

        Assert.ThrowsAny<OperationCanceledException>(() => Wait(Task.Run(() => js.Evaluate("touch()", cancellation.Token))));
        js.GameThread.Open();
    }
}
