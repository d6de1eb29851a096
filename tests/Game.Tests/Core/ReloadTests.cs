using System.Net;
using System.Runtime.CompilerServices;
using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Core;

public class ReloadTests : SessionTest
{
    static GameManager Manager => GameManager.instance!;

    /// <summary>From whatever state, a reload ends in a new running game, with the open-ground tap where there is a city.</summary>
    [Theory]
    [InlineData(loadingUser)]
    [InlineData(playerLoadBegan)]
    [InlineData(startInitPlayer)]
    [InlineData(loadingMap)]
    [InlineData(loaded)]
    [InlineData(loaderKilled)]
    public void StartsAnewFromEveryState(AppController.LoadingStates state)
    {
        var story = new List<string>();
        StartGame();
        Controller.StateChanged += (_, args) =>
        {
            if (args.loadingState == state)
                Manager.Reload(newSession: false);
        };
        var (old, manager, session) = (Controller, Manager, GameManager.CurrentSessionGuid);
        manager.OnStartingGameRestart += () => story.Add("ending, controller " + (old.IsDestroyed ? "gone" : "there"));
        manager.OnGameRestarted += () => story.Add("starting anew");
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: loaderKilled });

        Assert.Equal(["ending, controller there", "starting anew"], story);
        Assert.Equal(session, GameManager.CurrentSessionGuid);
        Assert.NotSame(manager, Manager);
        Assert.Single(App.Scenes.FindAll<PersistanceScript>());
        Assert.Single(App.Scenes.FindAll<SceneManager>());
    }

    /// <summary>As without a session. The next log-in brings them.</summary>
    [Fact]
    public void NoActionIsLostThatTheServerRefuses()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        var old = Controller;
        Server.Paths["event/fire"] = _ => LocalServer.Reply.Forbidden;
        NetworkManager.instance!.AddEvent("OnTest", [], instant: true);
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Assert.Empty(Account.Events);

        ((BaseConfirmPopup)PopupManager.instance!.openPopups.Single()).CallAcceptEvent(null);
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: loaderKilled });
        Assert.Equal("OnTest", Account.Events.Single().Type);
    }

    /// <summary>The second one wakes when its session is gone, and must not disturb the next.</summary>
    [Fact]
    public void TwoReloadsAtOnceAreOne()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        var starts = 0;
        Manager.OnGameRestarted += () => starts++;
        Manager.Reload(newSession: true);
        Manager.Reload(newSession: true);
        Pass(0.1);
        var next = Controller;
        Pass(3);
        Assert.Equal((1, next), (starts, Controller));
        Assert.Equal(loaderKilled, Controller.loadingState);
    }

    /// <summary>A handler that stays subscribed somewhere beyond its session would keep all of it in memory.</summary>
    [Fact]
    public void EndedSessionsAreForgotten()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        var ended = Enumerable.Range(0, 8).Select(_ => EndSession()).ToList();
        Pass(10); // delays that had begun hold them for a while
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.True(ended.Count(session => session.IsAlive) <= 2, "Ended sessions stay in memory.");
    }

    [MethodImpl(MethodImplOptions.NoInlining)] // or the test's own locals would hold the sessions
    WeakReference EndSession()
    {
        var old = Controller;
        Manager.Reload(newSession: true);
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: loaderKilled });
        return new(old);
    }

    [Theory]
    [InlineData(404, NetworkResult.NetworkResultStatus.LogicalError, null, null)]
    [InlineData(0, NetworkResult.NetworkResultStatus.NetworkError, "no_internet_connection_title", "no_internet_connection_message")]
    [InlineData(408, NetworkResult.NetworkResultStatus.Timeout, "no_internet_connection_title", "no_internet_connection_message")]
    [InlineData(401, NetworkResult.NetworkResultStatus.ServerError, "", "response_401")]
    [InlineData(503, NetworkResult.NetworkResultStatus.ServerError, "", "response_503")]
    [InlineData(502, NetworkResult.NetworkResultStatus.ServerError, null, null)]
    public void FailedRequestsThatAReloadMendsOpenThePopup(int code, NetworkResult.NetworkResultStatus status, string? title, string? message)
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        Manager.HandleServerErrorCode((HttpStatusCode)code, status);
        var bundle = PopupManager.instance!.openPopups.SingleOrDefault()?.bundle;
        Assert.Equal((title, message), (bundle?["title"], bundle?["message"]));
    }

    [Fact]
    public void TheReloadPopupReloadsAfterHalfASecond()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        var (controller, session) = (Controller, GameManager.CurrentSessionGuid);
        Manager.OpenReloadGamePopUp("title", "message", "retry_button", "");
        ((BaseConfirmPopup)PopupManager.instance!.openPopups.Single()).CallCancelEvent();
        Pass(0.4);
        Assert.False(controller.IsDestroyed);
        Pass(0.2);
        Assert.True(controller.IsDestroyed);
        Assert.NotEqual(session, GameManager.CurrentSessionGuid);
    }
}
