using System.Diagnostics;
using System.Runtime.ExceptionServices;

namespace Pellorin.Scripting;

/// <summary>Runs functions on the game thread for the server's JavaScript program, which has a thread of its own.</summary>
/// <remarks>
/// The game thread checks for such functions once in each frame. It runs them as long as more follow, but for at most a few milliseconds.
/// </remarks>
sealed class GameThreadRunner
{
    static readonly TimeSpan maxTimePerFrame = TimeSpan.FromMilliseconds(2), maxIdleTime = TimeSpan.FromMilliseconds(1);

    readonly ManualResetEventSlim done = new(false, spinCount: 100);
    Action? waiting;

    /// <summary>
    /// Whether the server's JavaScript program is currently running code. In that case, it may soon request another function.
    /// </summary>
    /// <remarks>Set by the thread of the JavaScript program.</remarks>
    public volatile bool IsJobRunning;

    /// <summary>Runs a short function on the game thread and returns its result.</summary>
    /// <remarks>The function must not wait for anything. If the call is canceled before the function has started, it never runs.</remarks>
    public T Run<T>(Func<T> function, CancellationToken cancellation)
    {
        if (App.MainThread.IsCurrent)
            return function();
        T result = default!;
        ExceptionDispatchInfo? failure = null;
        var order = () =>
        {
            try
            {
                result = function();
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
            // The function has already started, so wait until it ends. Otherwise it would later signal the end of the next function.
            done.Wait(CancellationToken.None);
        }
        failure?.Throw();
        return result;
    }

    /// <summary>
    /// Lets the server's JavaScript program access the game for a few milliseconds, by running the functions that it has requested to run
    /// on the game thread.
    /// </summary>
    /// <remarks>The game thread must call this method once in each frame.</remarks>
    public void Open()
    {
        if (Volatile.Read(ref waiting) == null)
            return;
        var opened = Stopwatch.GetTimestamp();
        var idleSince = opened;
        while (IsJobRunning && Stopwatch.GetElapsedTime(opened) < maxTimePerFrame && Stopwatch.GetElapsedTime(idleSince) < maxIdleTime)
        {
            if (Interlocked.Exchange(ref waiting, null) is { } order)
            {
                order();
                idleSince = Stopwatch.GetTimestamp();
            }
            else
            {
                // The script thread usually sends its next call within microseconds. Sleeping would take longer.
                Thread.SpinWait(10);
            }
        }
    }
}
