using Jint;
using Jint.Runtime.Descriptors;

namespace Pellorin.Scripting;

/// <summary>
/// The program's interpreter and its bounds: it sees the language's own objects, what <see cref="Define"/> adds, and nothing
/// of the machine. One thread at a time uses it.
/// </summary>
sealed class JsInterpreter
{
    readonly JsJobLimit limit;
    readonly Jint.Engine engine;
    readonly JsGameObjects gameObjects;
    CancellationToken cancellation;

    /// <param name="longestJob">None for a program that is our own: the clock on the wall knows nothing of a busy machine.</param>
    public JsInterpreter(TimeSpan? longestJob = null)
    {
        limit = new(longestJob ?? TimeSpan.MaxValue);
        engine = new(options =>
        {
            options.Constraint(limit);
            options.LimitRecursion(1000);
            options.Constraints.StackOverflowGuard = true;
            options.Constraints.RegexTimeout = TimeSpan.FromSeconds(1);
            options.Constraints.MaxArraySize = 1_000_000;
        });
        foreach (var name in (string[])["Atomics", "SharedArrayBuffer", "ShadowRealm"])
            engine.Global.Delete(name); // Atomics.wait sleeps where no limit looks, and each realm has all of them again
        gameObjects = new(engine, RunInGame);
    }

    /// <summary>Where errands of the worker wait for the game thread.</summary>
    public GameGate Gate { get; } = new();

    public void Define(string name, object? value) => engine.SetValue(name, gameObjects.ToScript(value));

    /// <summary>A global that is looked up at every use.</summary>
    public void DefineGetter(string name, Func<object?> get) =>
        engine.Global.DefineOwnProperty(name,
            new GetSetPropertyDescriptor(gameObjects.Function(name, get), null, enumerable: true, configurable: false));

    /// <summary>A function that any thread may run.</summary>
    public void DefineFunction(string name, Delegate call) => engine.SetValue(name, gameObjects.Function(name, call, touchesGame: false));

    /// <summary>A function that reads or changes the live game.</summary>
    public void DefineGameFunction(string name, Delegate call) => engine.SetValue(name, gameObjects.Function(name, call));

    /// <summary>Runs a source text and copies what its last statement gives.</summary>
    public JsScriptValue Evaluate(string source, CancellationToken cancellation = default)
    {
        this.cancellation = cancellation;
        limit.Begin(cancellation);
        Gate.IsJobRunning = true;
        try
        {
            return JsValues.Copy(engine.Evaluate(source));
        }
        finally
        {
            Gate.IsJobRunning = false;
        }
    }

    object? RunInGame(Func<object?> errand)
    {
        limit.Pause();
        try
        {
            return Gate.Run(errand, cancellation);
        }
        finally
        {
            limit.Resume();
        }
    }
}
