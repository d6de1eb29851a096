namespace Pellorin.Engine;

static class Memory
{
    /// <summary>
    /// Returns the number of bytes that a call allocates: the lowest result of five calls. A single result can be too high, because the
    /// runtime sometimes counts the unused rest of the thread's allocation buffer.
    /// </summary>
    public static long AllocatedBy(Action call) => Enumerable.Range(0, 5).Min(_ =>
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        call();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    });
}
