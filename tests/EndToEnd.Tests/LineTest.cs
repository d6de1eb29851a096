using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

/// <summary>The game and its server over a real line and on the real clock.</summary>
public abstract class LineTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("pellorin-line-").FullName;
    protected GameServer Server { get; } = new(new GameContent(Path.Combine(AppContext.BaseDirectory, "content"), GameContent.SampleCity));
    readonly WebHost host;
    readonly List<string> errors = [];
    readonly SynchronizationContext? testRunner = SynchronizationContext.Current;

    protected LineTest()
    {
        Log.Written += Note;
        host = new(Server);
        App.Start(new Platform
        {
            DataFolder = folder, OpenNetwork = NonLocalProxy.Open, OpenBrokerConnection = () => new MqttConnection(),
        });
        Game.Start(host.Url);
    }

    /// <summary>Runs the game until it plays and the condition holds.</summary>
    protected static void Play(Func<bool> condition)
    {
        var giveUpAt = DateTime.UtcNow.AddMinutes(1);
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

    /// <summary>With a whole city around, neither the ends of the sessions nor their starts may make anything fail.</summary>
    public void Dispose()
    {
        Log.Written -= Note;
        App.Start(new Platform { DataFolder = folder });
        Qeltlogger.Flush().Wait(); // or the next game would log it
        SynchronizationContext.SetSynchronizationContext(testRunner); // or its next await would wait for a frame that never comes
        host.Dispose();
        Server.Dispose();
        TestFolder.Delete(folder);
        GC.SuppressFinalize(this);
        Assert.True(errors.Count == 0, string.Join("\n", errors));
    }
}
