using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Pellorin.Scripting;

/// <summary>Runs the JavaScript program that the server sends at log-in.</summary>
/// <remarks>
/// The program's top-level code runs on the game thread, and all later calls run in their order on a thread of their own. The program
/// survives a reload, until the next session calls <see cref="Initialize"/>.
/// </remarks>
public sealed class JsScriptEngine : LoadingStateHandler, IFrameHook
{
    public sealed class JsScriptEngineNotInitializedException(Exception? cause = null)
        : Exception("JsScriptEngine is not initialized yet.", cause);

    const bool debugLogsEnabled = true;
    const int WorkerStackSize = 16 * 1024 * 1024; // In bytes. Each nested call in the program needs several kilobytes.

    static readonly TimeSpan maxJobTime = TimeSpan.FromSeconds(10);
    static readonly TimeSpan maxStopTime = TimeSpan.FromSeconds(3);
    static readonly JsonSerializerOptions argumentFormat = new()
    {
        IncludeFields = true,
        // Writes a quote as \" and leaves letters unchanged. By default, quotes and Persian letters would become numeric escape sequences.
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    static JsInterpreter? engine;
    static Exception? initializationError;
    static BlockingCollection<JsJob> jobQueue = [];
    static CancellationTokenSource? engineLoopCancellationTokenSource;
    static Task engineLoopTask = Task.CompletedTask;
    static JsJob? runningJob;
    static int initializations;
    static int openJobs;

    readonly SemaphoreQueue networkEventSemaphore = new(1, 1);

    public static JsScriptEngine? instance => Single<JsScriptEngine>.Instance;

    /// <summary>Whether the JavaScript program that the server sent last could not be started.</summary>
    public static bool HasFailed => initializationError != null;

    /// <summary>Whether a call to the JavaScript program has not returned yet, or the program is being stopped.</summary>
    public static bool IsBusy => Volatile.Read(ref openJobs) > 0;

    /// <summary>Starts the given JavaScript program, and stops the program that was running before.</summary>
    /// <remarks>
    /// Unfinished calls to the previous program fail. If the new program cannot be started, the error is logged, and all further calls fail
    /// immediately.
    /// </remarks>
    public async Task Initialize(string jsScript)
    {
        var turn = ++initializations;
        try
        {
            Qeltlogger.Log("JsScriptEngine: Initializing...");
            var watch = Stopwatch.StartNew();
            await Stop();
            if (turn != initializations || IsDestroyed)
                // Do not start the program, because this session has ended, or a newer call of this method starts another program.
                return;
            engineLoopCancellationTokenSource = new();
            engine = new(maxJobTime);
            JsHostBindings.Install(engine);
            engine.Evaluate(jsScript);
            engineLoopTask = StartEngineLoop(engine, jobQueue, engineLoopCancellationTokenSource.Token);
            Qeltlogger.LogFormat("JsScriptEngine: Initialization complete in {0}ms", watch.ElapsedMilliseconds);
            _networkManager.EventAdded += NetworkManager_EventAdded;
        }
        catch (Exception error)
        {
            Qeltlogger.LogErrorFormat("JsScriptEngine: Error while initializing: {0}", error);
            await Stop();
            initializationError = error;
        }
    }

    /// <summary>Stops the JavaScript program, so that all calls that have not returned yet fail.</summary>
    public static async Task Stop()
    {
        initializationError = null;
        if (engineLoopCancellationTokenSource is not { } source)
            return;
        Qeltlogger.Log("JsScriptEngine: A previous engine loop is still running, cancelling it...");
        source.Cancel(); // Must come first. Otherwise the program's thread could report the end of the queue as an error.
        jobQueue.CompleteAdding();
        Interlocked.Increment(ref openJobs);
        // Some operations of the interpreter, such as multiplying huge numbers, cannot be canceled. So this method stops waiting for the
        // program's thread after a while.
        await Task.WhenAny(engineLoopTask, Task.Delay(maxStopTime, TimeProvider.System));
        Interlocked.Decrement(ref openJobs);
        if (source != engineLoopCancellationTokenSource)
            // Another call of this method has already removed the stopped program.
            return;
        if (!engineLoopTask.IsCompleted && runningJob is { } endless)
        {
            Qeltlogger.LogError("JsScriptEngine: The previous engine loop does not stop, and is left behind.");
            Fail(endless, new TimeoutException("The program does not stop."));
        }
        Qeltlogger.Log("JsScriptEngine: Previous engine loop has been cancelled and disposed.");
        while (jobQueue.TryTake(out var dropped))
            Fail(dropped, new OperationCanceledException("The program was replaced."));
        engineLoopCancellationTokenSource = null;
        source.Dispose();
        jobQueue = [];
        engine = null;
    }

    /// <summary>Runs JavaScript source code on the program's own thread and returns the value of its last statement.</summary>
    public Task<JsScriptValue> ExecuteRawJsAsync(string js)
    {
        Debug($"ExecuteRawJsAsync({js})");
        if (engine == null)
            return Task.FromException<JsScriptValue>(new JsScriptEngineNotInitializedException(initializationError));
        var job = new JsJob(js);
        Interlocked.Increment(ref openJobs);
        try
        {
            jobQueue.Add(job);
        }
        catch (InvalidOperationException)
        {
            Fail(job, new OperationCanceledException("The program is being replaced."));
        }
        return job.Answer.Task;
    }

    /// <summary>Calls a function of the JavaScript program by its full name, such as "QuestController.checkExpiry".</summary>
    public Task<JsScriptValue> ExecuteFunctionAsync(string functionName, params object?[] parameters)
    {
        if (engine == null)
            throw new JsScriptEngineNotInitializedException(initializationError);
        var arguments = parameters.Select(parameter => JsonSerializer.Serialize(parameter, argumentFormat));
        return ExecuteRawJsAsync($"{functionName}({string.Join(",", arguments)})");
    }

    public string ConvertJsValueToJsonString(JsScriptValue value) => value.ToJson();

    /// <summary>Writes a message from the JavaScript program to the game's log.</summary>
    /// <remarks>A text is logged unchanged, and any other value as JSON.</remarks>
    public static void ScriptLog(JsScriptValue? value) =>
        Qeltlogger.Log("JsScriptEngine: " + (value == null ? "null" : value.IsString ? value.ToString() : value.ToJson()));

    /// <summary>Runs the calls to the game for which the JavaScript program is waiting, once in each frame.</summary>
    public void OnFrame() => engine?.GameThread.Open();

    protected override async Task OnMapLoaded()
    {
        if (engine == null)
        {
            Qeltlogger.LogError("OnMapLoaded reached but engine has not been initialized yet!");
            return;
        }
        Qeltlogger.Log("JsScriptEngine: Running init()");
        var watch = Stopwatch.StartNew();
        await ExecuteFunctionAsync("init");
        Qeltlogger.LogFormat("JsScriptEngine: Running init() finished in {0}ms", watch.ElapsedMilliseconds);
    }

    static async Task StartEngineLoop(JsInterpreter engine, BlockingCollection<JsJob> jobs, CancellationToken cancellation)
    {
        Qeltlogger.Log("JsScriptEngine: Starting engine loop...");
        while (!cancellation.IsCancellationRequested)
        {
            try
            {
                await RunOnWorker(() => EngineLoop(engine, jobs, cancellation)).ConfigureAwait(false);
            }
            catch (Exception error)
            {
                Qeltlogger.LogErrorFormat("JsScriptEngine: Fatal Error in engine loop: {0}", error);
                AnalyticController.Instance.LogEvent("JsScriptEngineLoopFatalError",
                    new() { ["Error"] = error.Message, ["StackTrace"] = error.StackTrace ?? "null" });
                await Task.Delay(TimeSpan.FromSeconds(1), App.Clock, cancellation).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
                if (!cancellation.IsCancellationRequested)
                    Qeltlogger.Log("JsScriptEngine: EngineLoop: Restarting engine loop...");
            }
        }
        Qeltlogger.Log("JsScriptEngine: Engine loop stopped");
    }

    static Task RunOnWorker(Action loop)
    {
        var end = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        new Thread(Run, WorkerStackSize) { IsBackground = true, Name = "Script worker" }.Start();
        return end.Task;

        void Run()
        {
            try
            {
                loop();
                end.SetResult();
            }
            catch (Exception error)
            {
                end.SetException(error);
            }
        }
    }

    static void EngineLoop(JsInterpreter engine, BlockingCollection<JsJob> jobs, CancellationToken cancellation)
    {
        Qeltlogger.Log("JsScriptEngine: Engine loop started");
        while (!cancellation.IsCancellationRequested)
        {
            JsJob job;
            try
            {
                job = jobs.Take(cancellation);
            }
            catch (OperationCanceledException error)
            {
                Debug($"EngineLoop: Take: Cancellation requested ({error.Message})");
                break;
            }
            try
            {
                Debug($"EngineLoop: Job received. Executing {job.Source}");
                runningJob = job;
                var value = engine.Evaluate(job.Source, cancellation);
                Debug($"EngineLoop: Executed {job.Source}, result was {value}. Calling TaskCompletionSource.SetResult...");
                job.Answer.SetResult(value);
                Interlocked.Decrement(ref openJobs);
                Debug("EngineLoop: Job completed");
            }
            catch (Exception error)
            {
                Qeltlogger.LogFormat("JsScriptEngineDebug: EngineLoop: Error while executing job: {0}", error);
                Fail(job, error);
            }
        }
        Qeltlogger.Log("JsScriptEngine: EngineLoop: Cancellation requested, will exit.");
    }

    static void Fail(JsJob job, Exception error)
    {
        if (job.Answer.TrySetException(new InvalidOperationException($"Error while executing JS: {error.Message}", error)))
            Interlocked.Decrement(ref openJobs);
    }

    internal void NetworkManager_EventAdded(NetworkManager sender, NetEvent.NetworkEventAddedArgs args) => _ = ForwardEvent(args.nevent);

    /// <summary>Reports an action of the player to the JavaScript program, after the program has processed all earlier actions.</summary>
    async Task ForwardEvent(NetworkEvent added)
    {
        Debug("NetworkManager_EventAdded, waiting for semaphore");
        await networkEventSemaphore.WaitAsync();
        try
        {
            Debug("NetworkManager_EventAdded, semaphore acquired");
            await ExecuteFunctionAsync("Player.networkEventAdded",
                new { added.Type, added.Timestamp, added.Parameters, added.SequenceNumber });
            Debug("NetworkManager_EventAdded, network event processed");
        }
        catch (Exception error)
        {
            Qeltlogger.LogErrorFormat("JsScriptEngine: Error in network event handler: {0}", error);
        }
        finally
        {
            Debug("NetworkManager_EventAdded, releasing semaphore");
            networkEventSemaphore.Release();
            Debug("NetworkManager_EventAdded, semaphore released");
        }
    }

    static void Debug(string message)
    {
        if (debugLogsEnabled)
            Qeltlogger.Log("JsScriptEngineDebug: " + message);
    }
}
