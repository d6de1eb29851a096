namespace Pellorin.Core;

/// <summary>
/// An asynchronous lock that admits its waiters in the order in which they asked. Whoever was admitted calls
/// <see cref="Release"/> once, in a <c>finally</c>; that may happen on another thread.
/// </summary>
public sealed class SemaphoreQueue(int initialCount, int maxCount = int.MaxValue)
{
    readonly Queue<TaskCompletionSource> waiting = new();
    int free = initialCount;

    /// <summary>
    /// Admits even to a free lock only after the calling code has returned to its loop: callers rely on what follows
    /// this wait never happening inside their own call.
    /// </summary>
    public async Task WaitAsync()
    {
        var admitted = Join();
        await Task.Yield();
        await admitted;
    }

    /// <summary>Blocks the thread. Safe on the game thread only where the holders never need that thread.</summary>
    public void Wait() => Join().GetAwaiter().GetResult();

    /// <summary>For work that must never touch the game thread: a free lock admits at once.</summary>
    public Task Join()
    {
        lock (waiting)
        {
            if (free > 0)
            {
                free--;
                return Task.CompletedTask;
            }
            var place = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            waiting.Enqueue(place);
            return place.Task;
        }
    }

    public void Release()
    {
        lock (waiting)
        {
            if (waiting.TryDequeue(out var next))
                next.SetResult();
            else if (free < maxCount)
                free++;
            else
                throw new SemaphoreFullException();
        }
    }
}
