using System.Runtime.CompilerServices;

namespace Pellorin.Core;

public sealed class AsyncPrimitivesTests : GameTest
{
    [Fact]
    public void A_lock_admits_in_the_order_of_asking_also_when_waiters_come_and_go()
    {
        var semaphore = new SemaphoreQueue(1, 1);
        var admitted = new List<int>();
        async Task Visit(int number)
        {
            await semaphore.WaitAsync();
            try
            {
                admitted.Add(number);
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
        Assert.Throws<SemaphoreFullException>(semaphore.Release);
    }

    [Fact]
    public void A_free_lock_is_never_granted_within_the_call()
    {
        Start();
        var wait = new SemaphoreQueue(1, 1).WaitAsync();
        Assert.False(wait.IsCompleted);
        App.Frame();
        Assert.True(wait.IsCompletedSuccessfully);
    }

    [Fact]
    public void A_task_races_its_timer()
    {
        Start();
        var late = new TaskCompletionSource<string>();
        var (plain, replaced) = (late.Task.WithTimeout(TimeSpan.FromSeconds(2)), late.Task.WithTimeout(TimeSpan.FromSeconds(2), "none"));
        Pass(1.9);
        Assert.False(plain.IsCompleted);
        Pass(0.2);
        Assert.Null(Wait(plain));
        Assert.Equal("none", Wait(replaced));

        var early = Task.FromException<string>(new IOException("broken"));
        Assert.Throws<IOException>(() => Wait(early.WithTimeout(TimeSpan.FromSeconds(2))));
    }

    [Fact]
    public void A_weak_handler_does_not_keep_its_subscriber()
    {
        var heard = new List<int>();
        var kept = new Listener(heard);
        source += new WeakEventHandler<int>(kept.Hear).Handler;
        SubscribeForgotten(heard);
        GC.Collect();
        source(this, 5);
        GC.KeepAlive(kept);

        Assert.Equal([5], heard);
    }

    event EventHandler<int>? source;

    /// <summary>On its own, so that no leftover of the call holds the listener.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    void SubscribeForgotten(List<int> heard) => source += new WeakEventHandler<int>(new Listener(heard).Hear).Handler;

    sealed class Listener(List<int> heard)
    {
        public void Hear(object? sender, int value) => heard.Add(value);
    }

    [Fact]
    public void A_hash_set_for_many_threads()
    {
        using var set = new ConcurrentHashSet<int>();
        Parallel.For(0, 10_000, i => set.Add(i % 100));
        Assert.Equal(100, set.Count);
        Assert.False(set.Add(5));
        Assert.True(set.Remove(5));
        Assert.False(set.Contains(5));
    }
}
