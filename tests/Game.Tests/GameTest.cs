namespace Pellorin;

/// <summary>
/// Base class for tests that need the running application, but no session. The application has no window and a data folder of its own, and
/// the test advances its clock.
/// </summary>
public abstract class GameTest : IDisposable
{
    protected static readonly string ShippedContent = new Platform().ContentFolder;

    readonly SynchronizationContext? testRunner = SynchronizationContext.Current;
    readonly string folder = Directory.CreateTempSubdirectory("pellorin-test-").FullName;

    protected GameTest()
    {
        Start();
        Wait(JsScriptEngine.Stop()); // An earlier test's script program may still be running, and would write into this test's log.
        Wait(Qeltlogger.Flush()); // Earlier tests may have left lines that are not written yet.
        if (Directory.Exists(LoggerConfig.LogFilePath))
            Directory.Delete(LoggerConfig.LogFilePath, recursive: true);
    }

    protected TestClock Clock { get; set; } = new(new(2026, 12, 24, 12, 0, 0, TimeSpan.Zero));

    /// <summary>Restarts the application with the same data, and with the shipped content or the given content folder.</summary>
    /// <remarks>
    /// A test that starts asynchronous work itself calls this first. Otherwise its awaits resume on the test runner instead of in
    /// <c>App.Frame</c>, because xUnit replaces the synchronization context after the constructor has run.
    /// </remarks>
    protected void Start(string? contentFolder = null)
    {
        App.Start(new Platform
        {
            Clock = Clock, DataFolder = folder, ContentFolder = contentFolder ?? ShippedContent,
            OpenNetwork = cookies => new SocketsHttpHandler { CookieContainer = cookies, UseProxy = false },
        });
        App.Scenes.Register("test", () => []);
        App.Scenes.Load("test");
        App.Frame();
    }

    /// <summary>Advances the clock in frames of the given length, in seconds.</summary>
    protected void Pass(double seconds, double frame = 0.1)
    {
        for (var left = seconds; left > 1e-9; left -= frame)
        {
            Clock.Advance(TimeSpan.FromSeconds(Math.Min(frame, left)));
            App.Frame();
        }
    }

    /// <summary>Runs frames until a task on other threads has completed. The test's clock does not advance.</summary>
    protected static void Wait(Task task)
    {
        var giveUpAt = TestClock.Deadline;
        for (; !task.IsCompleted; Thread.Sleep(1))
        {
            App.Frame();
            Assert.True(DateTime.UtcNow < giveUpAt, "The task does not finish.");
        }
        task.GetAwaiter().GetResult();
    }

    protected static T Wait<T>(Task<T> task)
    {
        Wait((Task)task);
        return task.Result;
    }

    /// <summary>
    /// Fails the test if the engine logs anything during the action. Errors in a frame are only logged, and the game continues.
    /// </summary>
    protected static void AssertNothingLogged(Action play)
    {
        var faults = new List<LogEntry>();
        Log.Written += faults.Add;
        play();
        Log.Written -= faults.Add;
        Assert.Empty(faults);
    }

    /// <summary>Returns the lines that the game has logged in this test, without their time: "WARN | message".</summary>
    protected static string[] LogLines()
    {
        Wait(Qeltlogger.Flush());
        return File.Exists(LoggerConfig.LogFileName)
            ? [.. File.ReadAllText(LoggerConfig.LogFileName).Split('\n', StringSplitOptions.RemoveEmptyEntries)
                .Select(line => line.StartsWith("20", StringComparison.Ordinal) ? line[(line.IndexOf('|') + 2)..] : line)]
            : [];
    }

    public virtual void Dispose()
    {
        // Otherwise the test runner's next await would wait for a frame that never runs.
        SynchronizationContext.SetSynchronizationContext(testRunner);
        TestFolder.Delete(folder);
        GC.SuppressFinalize(this);
    }
}
