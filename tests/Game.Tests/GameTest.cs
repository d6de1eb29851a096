using Microsoft.Extensions.Time.Testing;

namespace Pellorin;

/// <summary>A test that needs the running application: without a window, on a clock that the test moves, with folders of its own.</summary>
public abstract class GameTest : IDisposable
{
    protected static readonly string ShippedContent = new Platform().ContentFolder;

    readonly SynchronizationContext? testRunner = SynchronizationContext.Current;
    readonly string folder = Directory.CreateTempSubdirectory("pellorin-test-").FullName;

    protected GameTest()
    {
        Start();
        Wait(JsScriptEngine.Stop()); // an earlier test's program may still be running, and would write into this one's log
        Wait(Qeltlogger.Flush()); // what earlier tests left
        if (Directory.Exists(LoggerConfig.LogFilePath))
            Directory.Delete(LoggerConfig.LogFilePath, recursive: true);
    }

    protected FakeTimeProvider Clock { get; set; } = new(new(2026, 12, 24, 12, 0, 0, TimeSpan.Zero));

    /// <summary>
    /// Starts the application anew on the same data, with the shipped content or with a test's own. A test that starts lasting
    /// work calls this first: until a frame has run, awaits in the test itself belong to the test runner.
    /// </summary>
    protected void Start(string? contentFolder = null)
    {
        App.Start(new Platform { Clock = Clock, DataFolder = folder, ContentFolder = contentFolder ?? ShippedContent });
        App.Scenes.Register("test", () => []);
        App.Scenes.Load("test");
        App.Frame();
    }

    /// <summary>Lets time pass in frames.</summary>
    protected void Pass(double seconds, double frame = 0.1)
    {
        for (var left = seconds; left > 1e-9; left -= frame)
        {
            Clock.Advance(TimeSpan.FromSeconds(Math.Min(frame, left)));
            App.Frame();
        }
    }

    /// <summary>Runs frames until work on other threads has ended. The test's clock stands still meanwhile.</summary>
    protected static void Wait(Task task)
    {
        var giveUpAt = DateTime.UtcNow.AddSeconds(20);
        for (; !task.IsCompleted; Thread.Sleep(1))
        {
            App.Frame();
            Assert.True(DateTime.UtcNow < giveUpAt, "The task did not end.");
        }
        task.GetAwaiter().GetResult();
    }

    protected static T Wait<T>(Task<T> task)
    {
        Wait((Task)task);
        return task.Result;
    }

    /// <summary>The game goes on after a fault in a frame, and only the engine's log tells of it.</summary>
    protected static void ExpectNoFault(Action play)
    {
        var faults = new List<LogEntry>();
        Log.Written += faults.Add;
        play();
        Log.Written -= faults.Add;
        Assert.Empty(faults);
    }

    /// <summary>What the game logged in this test, each line without its time: "WARN | message".</summary>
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
        SynchronizationContext.SetSynchronizationContext(testRunner); // or its next await would wait for a frame that never comes
        TestFolder.Delete(folder);
        GC.SuppressFinalize(this);
    }
}
