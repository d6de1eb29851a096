namespace Pellorin.Scripting;

/// <summary>JavaScript source code that waits to be run, and the task that receives its result.</summary>
sealed class JsJob(string source)
{
    public string Source => source;

    public TaskCompletionSource<JsScriptValue> Answer { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
}
