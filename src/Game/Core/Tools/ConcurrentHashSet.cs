namespace Pellorin.Core;

/// <summary>A hash set that several threads can use at the same time.</summary>
/// <remarks>Any number of threads can read at the same time, but only one can write.</remarks>
public sealed class ConcurrentHashSet<T> : IDisposable
{
    readonly ReaderWriterLockSlim _lock = new(LockRecursionPolicy.SupportsRecursion);
    readonly HashSet<T> _hashSet = [];

    public int Count => Read(set => set.Count);

    public bool Add(T item) => Write(set => set.Add(item));

    public bool Remove(T item) => Write(set => set.Remove(item));

    public bool Contains(T item) => Read(set => set.Contains(item));

    public void Clear() => Write(set =>
    {
        set.Clear();
        return true;
    });

    public void Dispose() => _lock.Dispose();

    TResult Read<TResult>(Func<HashSet<T>, TResult> work)
    {
        _lock.EnterReadLock();
        try
        {
            return work(_hashSet);
        }
        finally
        {
            _lock.ExitReadLock();
        }
    }

    TResult Write<TResult>(Func<HashSet<T>, TResult> work)
    {
        _lock.EnterWriteLock();
        try
        {
            return work(_hashSet);
        }
        finally
        {
            _lock.ExitWriteLock();
        }
    }
}
