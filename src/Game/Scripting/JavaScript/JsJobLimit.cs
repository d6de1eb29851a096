using System.Diagnostics;
using Jint;

namespace Pellorin.Scripting;

/// <summary>
/// Ends a job of the program that runs too long or is no longer wanted. Time in which the job waits for the game does
/// not count.
/// </summary>
sealed class JsJobLimit(TimeSpan longest) : Constraint
{
    readonly Stopwatch running = new();
    CancellationToken cancellation;

    /// <summary>The interpreter may look only now and then: a look changes nothing.</summary>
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
        if (running.Elapsed > longest)
            throw new TimeoutException($"The script ran for more than {longest.TotalSeconds} s.");
    }

    /// <summary>The interpreter calls this at the start of every call into it, also of those within a job.</summary>
    public override void Reset() { }
}
