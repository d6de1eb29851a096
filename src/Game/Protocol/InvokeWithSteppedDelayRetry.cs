namespace Pellorin.Protocol;

/// <summary>Repeats an operation until it returns true, with increasing pauses between the attempts. Nothing in the game uses it.</summary>
public sealed class InvokeWithSteppedDelayRetry() : InvokeWithSteppedDelayRetry<bool>(isDone => isDone);

/// <summary>Repeats an operation until its result meets a condition, with increasing pauses between the attempts.</summary>
public class InvokeWithSteppedDelayRetry<T>(Predicate<T> evaluatorFunction) : SteppedDelayProvider
{
    public Task DoAsync(Func<T> operation) => DoForTaskAsync(() => Task.FromResult(operation()));

    public async Task DoForTaskAsync(Func<Task<T>> operation)
    {
        while (!evaluatorFunction(await operation()))
            await Task.Delay(GetRetryDelay(), App.Clock);
    }
}
