namespace Pellorin.Core;

/// <summary>Extension methods that wait for a task, but only for a limited time.</summary>
/// <remarks>When the time is over, the task continues, but its result or error is ignored.</remarks>
public static class AwaitTimeout
{
    public static async Task WithTimeout(this Task task, TimeSpan timeout)
    {
        if (await EndsWithin(task, timeout))
            await task;
    }

    public static Task<T?> WithTimeout<T>(this Task<T> task, TimeSpan timeout) => WithTimeout<T?>(task!, timeout, default);

    public static async Task<T> WithTimeout<T>(this Task<T> task, TimeSpan timeout, T failedValue) =>
        await EndsWithin(task, timeout) ? await task : failedValue;

    static async Task<bool> EndsWithin(Task task, TimeSpan timeout)
    {
        using var timer = new CancellationTokenSource();
        var first = await Task.WhenAny(task, Task.Delay(timeout, App.Clock, timer.Token));
        timer.Cancel();
        if (first == task)
            return true;
        // Reading the exception marks it as handled. Otherwise .NET would report it later as an unobserved exception.
        _ = task.ContinueWith(late => late.Exception, TaskContinuationOptions.OnlyOnFaulted);
        return false;
    }
}
