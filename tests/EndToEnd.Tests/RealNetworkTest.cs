using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

/// <summary>The base class of tests that play the game in real time and over a real network connection to its server.</summary>
public abstract class RealNetworkTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("pellorin-line-").FullName;
    protected GameServer Server { get; } = new(new GameContent(Path.Combine(AppContext.BaseDirectory, "content"), GameContent.SampleCity));
    readonly WebHost host;
    readonly List<string> errors = [];
    readonly SynchronizationContext? testRunner = SynchronizationContext.Current;

    protected RealNetworkTest()
    {
        Log.Written += Note;
        Server.RecordEvents();
        host = new(Server);
        App.Start(new Platform
        {
            DataFolder = folder, OpenNetwork = NonLocalProxy.Open, OpenBrokerConnection = () => new MqttConnection(),
        });
        Game.Start(host.Url);
    }

    /// <summary>Runs frames until the city is loaded and the condition is met.</summary>
    protected static void Play(Func<bool> condition)
    {
        var giveUpAt = TestClock.Deadline;
        while (AppController.instance is not { loadingState: AppController.LoadingStates.loaderKilled } || !condition())
        {
            Assert.True(DateTime.UtcNow < giveUpAt, $"The game got no further than {AppController.instance?.loadingState}.");
            App.Frame();
            Thread.Sleep(5);
        }
    }

    void Note(LogEntry entry)
    {
        if (entry.Kind is LogKind.Error or LogKind.Exception)
            errors.Add(entry.Text + entry.StackTrace);
    }

    /// <summary>Ends the game, and fails the test if the game has logged an error since its start.</summary>
    public void Dispose()
    {
        Log.Written -= Note;
        App.Start(new Platform { DataFolder = folder });
        Qeltlogger.Flush().Wait(); // Otherwise the next test's game would write these messages to its own log.
        // Otherwise the next await of the test runner would wait for a frame that never runs.
        SynchronizationContext.SetSynchronizationContext(testRunner);
        host.Dispose();
        Server.Dispose();
        TestFolder.Delete(folder);
        GC.SuppressFinalize(this);
        Assert.True(errors.Count == 0, string.Join("\n", errors));
    }
}
