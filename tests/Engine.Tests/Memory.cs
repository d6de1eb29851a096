namespace Pellorin.Engine;

static class Memory
{
    /// <summary>
    /// The bytes that a call takes: the least of several times, since the runtime now and then counts what is left of a
    /// thread's share of the heap, though nothing was taken.
    /// </summary>
    public static long TakenBy(Action call) => Enumerable.Range(0, 5).Min(_ =>
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        call();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    });
}
