namespace Pellorin.Protocol;

/// <summary>Repeats an operation until it returns true, with increasing pauses between the attempts.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public sealed class InvokeWithSteppedDelayRetry() : InvokeWithSteppedDelayRetry<bool>(isDone => isDone);

/// <summary>Repeats an operation until the given function accepts its result, with increasing pauses between the attempts.</summary>
public class InvokeWithSteppedDelayRetry<T>(Predicate<T> evaluatorFunction) : SteppedDelayProvider
{
    public Task DoAsync(Func<T> operation) => DoForTaskAsync(() => Task.FromResult(operation()));

    public async Task DoForTaskAsync(Func<Task<T>> operation)
    {
        while (!evaluatorFunction(await operation()))
            await Task.Delay(GetRetryDelay(), App.Clock);
    }
}
