using Jint.Runtime;

namespace Pellorin.Scripting;

public class JsInterpreterTests : JsScriptTest
{
    readonly JsInterpreter js = new(longestJob: TimeSpan.FromSeconds(1));

    [Fact]
    public void A_job_that_runs_too_long_ends() => Assert.Throws<TimeoutException>(() => js.Evaluate("for (;;) {}"));

    [Fact]
    public void Nothing_in_the_program_can_sleep() => Assert.Throws<JavaScriptException>(() =>
        js.Evaluate("Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 1000)"));

    [Fact]
    public void Game_code_runs_on_the_game_thread_and_waiting_for_it_takes_no_time()
    {
        js.DefineGameFunction("isGameThread", () => App.MainThread.IsCurrent);
        var job = Task.Run(() => js.Evaluate("let all = true; for (let i = 0; i < 100; i++) all &&= isGameThread(); all"));

        Thread.Sleep(1100); // no frame: the job has to wait
        while (!job.IsCompleted)
            js.Gate.Open();

        Assert.True(Wait(job).AsBoolean());
    }

    [Fact]
    public void Cancelling_ends_the_wait_for_the_game()
    {
        js.DefineGameFunction("touch", () => Assert.Fail("It was cancelled."));
        using var cancellation = new CancellationTokenSource(100);

        Assert.ThrowsAny<OperationCanceledException>(() => Wait(Task.Run(() => js.Evaluate("touch()", cancellation.Token))));
        js.Gate.Open();
    }
}
