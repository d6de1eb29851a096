/*
 * Checks helpers for asynchronous code: a semaphore that admits in order, timeouts, weak event
 * handlers and a set for several threads. Tests that wait for tasks call Start first and then let
 * frames or time pass with App.Frame, Pass or Wait.
 */
using System.Runtime.CompilerServices;

namespace Pellorin.Core;

public sealed class AsyncPrimitivesTests : GameTest
{
    [Fact]
    public void SemaphoreQueue_admits_waiters_in_the_order_of_their_calls()
    {
        var semaphore = new SemaphoreQueue(1, 1);
        var admitted = new List<int>();
        async Task Visit(int number)
        {
            await semaphore.WaitAsync();
            try
            {
                // The list needs no lock, because the semaphore admits one visitor at a time.
                admitted.Add(number);
                // Every third visitor goes on in another thread while it holds the semaphore, so
                // releases come from different threads and must not change the order.
                if (number % 3 == 0)
                    await Task.Run(() => Thread.SpinWait(number));
            }
            finally
            {
                semaphore.Release();
            }
        }

        Start();
        Wait(Task.WhenAll(Enumerable.Range(0, 500).Select(Visit)));

        Assert.Equal(Enumerable.Range(0, 500), admitted);
        // All visitors have released, so the count is back at its maximum of 1 and one more
        // release is an error.
        Assert.Throws<SemaphoreFullException>(semaphore.Release);
    }

    [Fact]
    public void Waiting_for_a_free_SemaphoreQueue_completes_in_the_next_frame()
    {
        Start();
        var wait = new SemaphoreQueue(1, 1).WaitAsync();
        // Even a free semaphore does not complete the wait at once, so the code after an await
        // runs in a later frame.
        Assert.False(wait.IsCompleted);
        App.Frame();
        Assert.True(wait.IsCompletedSuccessfully);
    }

    [Fact]
    public void A_task_with_a_timeout_returns_the_replacement_when_it_is_late()
    {
        Start();
        var late = new TaskCompletionSource<string>();
        var (plain, replaced) = (late.Task.WithTimeout(TimeSpan.FromSeconds(2)), late.Task.WithTimeout(TimeSpan.FromSeconds(2), "none"));
        // 1.9 seconds are below the limit of 2, and the next 0.2 exceed it. The task itself never
        // completes, so both results come from the timeout: null without a replacement, otherwise
        // "none".
        Pass(1.9);
        Assert.False(plain.IsCompleted);
        Pass(0.2);
        Assert.Null(Wait(plain));
        Assert.Equal("none", Wait(replaced));

        var early = Task.FromException<string>(new IOException("broken"));
        // A failure before the limit is passed on as it is and not replaced.
        Assert.Throws<IOException>(() => Wait(early.WithTimeout(TimeSpan.FromSeconds(2))));
    }

    [Fact]
    public void A_weak_event_handler_does_not_keep_its_subscriber_in_memory()
    {
        var heard = new List<int>();
        var kept = new Listener(heard);
        source += new WeakEventHandler<int>(kept.Hear).Handler;
        SubscribeUnreferencedListener(heard);
        GC.Collect();
        source(this, 5);
        // Without this the runtime could collect the listener before the event is raised, as
        // nothing uses the variable afterwards.
        GC.KeepAlive(kept);

        // Both listeners would write to this list, so a single 5 shows that only the kept one was
        // still there.
        Assert.Equal([5], heard);
    }

    event EventHandler<int>? source;

    /// <summary>
    /// Subscribes a listener that nothing else refers to. This is a separate method, because a local variable of the test could keep the
    /// listener in memory.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    void SubscribeUnreferencedListener(List<int> heard) => source += new WeakEventHandler<int>(new Listener(heard).Hear).Handler;

    sealed class Listener(List<int> heard)
    {
        public void Hear(object? sender, int value) => heard.Add(value);
    }

    [Fact]
    public void ConcurrentHashSet_keeps_each_item_once_when_many_threads_add_items()
    {
        using var set = new ConcurrentHashSet<int>();
        // Each of the 100 numbers is added 100 times, in part by several threads at once.
        Parallel.For(0, 10_000, i => set.Add(i % 100));
        Assert.Equal(100, set.Count);
        Assert.False(set.Add(5));
        Assert.True(set.Remove(5));
        Assert.False(set.Contains(5));
    }
}
