using System.Collections.Concurrent;

namespace Pellorin.Engine;

/// <summary>The queue of work for the game thread, which runs at the start of every frame.</summary>
/// <remarks>
/// Awaited game code resumes in this queue, and other threads hand over their results to it. The work runs in the order in which it was
/// added.
/// </remarks>
public sealed class MainThread : SynchronizationContext
{
    readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> queue = new();
    readonly int threadId = Environment.CurrentManagedThreadId;

    public bool IsCurrent => Environment.CurrentManagedThreadId == threadId;

    public bool HasWork => !queue.IsEmpty;

    /// <summary>Runs an action on the game thread: immediately if the caller is on that thread, otherwise in the next frame.</summary>
    public void Run(Action action)
    {
        if (IsCurrent)
            action();
        else
            Post(static state => ((Action)state!)(), action);
    }

    public override void Post(SendOrPostCallback d, object? state) => queue.Enqueue((d, state));

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (IsCurrent)
        {
            d(state);
            return;
        }
        using var done = new ManualResetEventSlim();
        Post(_ =>
        {
            try
            {
                d(state);
            }
            finally
            {
                done.Set();
            }
        }, null);
        done.Wait();
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Runs all queued work, including work that is added while it runs.</summary>
    /// <remarks>The number of calls is limited, so that a task that yields endlessly cannot block the frame.</remarks>
    internal void RunQueue()
    {
        for (var i = 0; i < 10_000 && queue.TryDequeue(out var work); i++)
        {
            try
            {
                work.Call(work.State);
            }
            catch (Exception error)
            {
                Log.Error(error, "the main thread's queue");
            }
        }
    }
}
