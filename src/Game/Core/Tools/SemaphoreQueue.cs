namespace Pellorin.Core;

/// <summary>An asynchronous semaphore that admits callers in the order in which they started to wait.</summary>
/// <remarks>
/// Each admitted caller must call <see cref="Release"/> once, in a <c>finally</c> block. That may happen on another thread.
/// </remarks>
public sealed class SemaphoreQueue(int initialCount, int maxCount = int.MaxValue)
{
    readonly Queue<TaskCompletionSource> waiting = new();
    int free = initialCount;

    /// <summary>Waits until the semaphore admits the caller. Always continues asynchronously, even if the semaphore is free.</summary>
    /// <remarks>Callers rely on this: the code after the await must not run before the calling method has returned.</remarks>
    public async Task WaitAsync()
    {
        var admitted = Join();
        await Task.Yield();
        await admitted;
    }

    /// <summary>Blocks the current thread until the semaphore admits the caller.</summary>
    /// <remarks>On the game thread, this is safe only if the code that holds the semaphore never needs the game thread.</remarks>
    public void Wait() => Join().GetAwaiter().GetResult();

    /// <summary>Waits until the semaphore admits the caller, and continues immediately if it is free.</summary>
    /// <remarks>For work that must never run on the game thread.</remarks>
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
