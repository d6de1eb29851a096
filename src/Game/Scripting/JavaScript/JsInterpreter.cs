using Jint;
using Jint.Runtime.Descriptors;

namespace Pellorin.Scripting;

/// <summary>Runs JavaScript code in a restricted environment.</summary>
/// <remarks>
/// The code can access the objects of the language itself and those that <see cref="Define"/> adds, but nothing else on the computer. Only
/// one thread at a time may use an interpreter.
/// </remarks>
sealed class JsInterpreter
{
    readonly JsJobLimit limit;
    readonly Jint.Engine engine;
    readonly JsGameObjects gameObjects;
    CancellationToken cancellation;

    /// <param name="maxJobTime">
    /// The time limit for each job, or null for our own programs. The limit is in real time, so a job could also exceed it because the
    /// computer is busy.
    /// </param>
    public JsInterpreter(TimeSpan? maxJobTime = null)
    {
        limit = new(maxJobTime ?? TimeSpan.MaxValue);
        engine = new(options =>
        {
            options.Constraint(limit);
            options.Constraints.StackOverflowGuard = true;
            options.Constraints.RegexTimeout = TimeSpan.FromSeconds(1);
            options.Constraints.MaxArraySize = 1_000_000;
        });
        foreach (var name in (string[])["Atomics", "SharedArrayBuffer", "ShadowRealm"])
            // These objects are removed because Atomics.wait blocks the thread without checking any limit, and a ShadowRealm has its own
            // copies of all of them.
            engine.Global.Delete(name);
        gameObjects = new(engine, RunInGame);
    }

    /// <summary>Runs the calls that the JavaScript code makes to the game, on the game thread.</summary>
    public GameThreadRunner GameThread { get; } = new();

    public void Define(string name, object? value) => engine.SetValue(name, gameObjects.ToScript(value));

    /// <summary>Defines a global JavaScript variable whose value is read from the game at each use.</summary>
    public void DefineGetter(string name, Func<object?> get) =>
        engine.Global.DefineOwnProperty(name,
            new GetSetPropertyDescriptor(gameObjects.Function(name, get), null, enumerable: true, configurable: false));

    /// <summary>
    /// Defines a global JavaScript function that does not access the state of the game, and so runs on the thread of the JavaScript code.
    /// </summary>
    public void DefineFunction(string name, Delegate call) => engine.SetValue(name, gameObjects.Function(name, call, touchesGame: false));

    /// <summary>Defines a global JavaScript function that reads or changes the state of the game, and so runs on the game thread.</summary>
    public void DefineGameFunction(string name, Delegate call) => engine.SetValue(name, gameObjects.Function(name, call));

    /// <summary>Runs JavaScript source code and returns a copy of the value of its last statement.</summary>
    public JsScriptValue Evaluate(string source, CancellationToken cancellation = default)
    {
        this.cancellation = cancellation;
        limit.Begin(cancellation);
        GameThread.IsJobRunning = true;
        try
        {
            return JsValues.Copy(engine.Evaluate(source));
        }
        finally
        {
            GameThread.IsJobRunning = false;
        }
    }

    object? RunInGame(Func<object?> function)
    {
        limit.Pause();
        try
        {
            return GameThread.Run(function, cancellation);
        }
        finally
        {
            limit.Resume();
        }
    }
}
