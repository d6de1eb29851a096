/*
 * Runs the game against its server through a web host in the same process. The constructor starts
 * both, and Play drives the game frame by frame until a condition holds, since nothing else calls
 * its frames here. Note collects logged errors meanwhile, and Dispose fails the test if there were
 * any.
 */
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Players;
using Pellorin.Protocol;

namespace Pellorin.LocalServer;

/// <summary>The game and its server over a real line and on the real clock.</summary>
public sealed class SessionTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("pellorin-line-").FullName;
    readonly GameServer server = new(new GameContent(Path.Combine(AppContext.BaseDirectory, "content")));
    readonly WebHost host;

    readonly List<string> errors = [];

    public SessionTests()
    {
        // Listens before host and game start, so that errors of the start count too.
        Log.Written += Note;
        host = new(server);
        App.Start(new Platform { DataFolder = folder });
        Game.Start(host.Url);
    }

    [Fact]
    public void SignsUpPlaysVisitsAndComesBack()
    {
        Play(() => UserManager.instance!.loadedData.Name == "Pellorin");
        var account = Assert.Single(server.Accounts);
        NetworkManager.instance!.AddEvent("OnCollect", [], instant: true);
        // Waits until the event has arrived at the server, before the visit loads another city.
        Play(() => account.Events.Count == 1);

        GameManager.instance!.VisitMap("Sahar", flushEvents: true);
        Play(() => AppController.MAP_VISIT);
        Assert.Equal("Sahar", UserManager.instance!.loadedData.Name);

        GameManager.instance!.Reload(newSession: true);
        Play(() => !AppController.MAP_VISIT);
        // The new session must find the same player again, and the server must not have created a
        // second account.
        Assert.Equal(account.Player.Id, UserManager.instance!.loadedData.Id);
        Assert.Single(server.Accounts);
    }

    /// <summary>Runs the game until it plays and the condition holds.</summary>
    static void Play(Func<bool> condition)
    {
        var giveUpAt = DateTime.UtcNow.AddMinutes(1);
        // The condition is evaluated only once loading is over, so it may rely on loaded data.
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
        App.Start(new Platform());
        host.Dispose();
        Directory.Delete(folder, recursive: true);
        // Comes last, so that the host and the folder are gone even if the test fails here.
        Assert.Empty(errors);
    }
}
