using System.Diagnostics;
using System.Runtime.ExceptionServices;

namespace Pellorin.Scripting;

/// <summary>
/// How the script worker reads and changes the live game: its errands run on the game thread, which looks in once a frame
/// and stays for as long as they keep coming, but never long enough to hurt the frame.
/// </summary>
sealed class GameGate
{
    static readonly TimeSpan longestVisit = TimeSpan.FromMilliseconds(2), patience = TimeSpan.FromMilliseconds(1);

    readonly ManualResetEventSlim done = new(false, spinCount: 100);
    Action? waiting;

    /// <summary>Set by the worker: more errands may follow.</summary>
    public volatile bool IsJobRunning;

    /// <summary>Runs a short errand that waits for nothing. Cancelled before it began, it never runs.</summary>
    public T Run<T>(Func<T> errand, CancellationToken cancellation)
    {
        if (App.MainThread.IsCurrent)
            return errand();
        T result = default!;
        ExceptionDispatchInfo? failure = null;
        var order = () =>
        {
            try
            {
                result = errand();
            }
            catch (Exception error)
            {
                failure = ExceptionDispatchInfo.Capture(error);
            }
            done.Set();
        };
        done.Reset();
        Volatile.Write(ref waiting, order);
        try
        {
            done.Wait(cancellation);
        }
        catch (OperationCanceledException) when (Interlocked.CompareExchange(ref waiting, null, order) != order)
        {
            done.Wait(CancellationToken.None); // it had begun: the game thread must not be left alone with it
        }
        failure?.Throw();
        return result;
    }

    /// <summary>Called by the game thread once a frame.</summary>
    public void Open()
    {
        if (Volatile.Read(ref waiting) == null)
            return;
        var opened = Stopwatch.GetTimestamp();
        var idleSince = opened;
        while (IsJobRunning && Stopwatch.GetElapsedTime(opened) < longestVisit && Stopwatch.GetElapsedTime(idleSince) < patience)
        {
            if (Interlocked.Exchange(ref waiting, null) is { } order)
            {
                order();
                idleSince = Stopwatch.GetTimestamp();
            }
            else
            {
                Thread.SpinWait(10); // the next errand follows within microseconds: to sleep would cost more
            }
        }
    }
}
