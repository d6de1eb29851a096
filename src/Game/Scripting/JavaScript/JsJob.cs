namespace Pellorin.Scripting;

/// <summary>A source text for the script worker, and the promise of its value.</summary>
sealed class JsJob(string source)
{
    public string Source => source;

    public TaskCompletionSource<JsScriptValue> Answer { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
}
