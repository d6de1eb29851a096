using System.Diagnostics;
using Jint;

namespace Pellorin.Scripting;

/// <summary>Stops a JavaScript job that exceeds its time limit or was canceled.</summary>
/// <remarks>The time in which the job waits for the game does not count.</remarks>
sealed class JsJobLimit(TimeSpan maxTime) : Constraint
{
    readonly Stopwatch running = new();
    CancellationToken cancellation;

    /// <summary>Whether the interpreter may check the limit less often than after each statement.</summary>
    public override bool IsAmortizable => true;

    public void Begin(CancellationToken jobCancellation)
    {
        cancellation = jobCancellation;
        running.Restart();
    }

    public void Pause() => running.Stop();

    public void Resume() => running.Start();

    public override void Check()
    {
        cancellation.ThrowIfCancellationRequested();
        if (running.Elapsed > maxTime)
            throw new TimeoutException($"The script ran for more than {maxTime.TotalSeconds} s.");
    }

    /// <summary>Does nothing, because a nested evaluation must not restart the time limit of its job.</summary>
    /// <remarks>The interpreter calls this method at the start of each evaluation, also of nested ones.</remarks>
    public override void Reset() { }
}
