/*
 * Checks how a session ends and the next begins: by a direct reload, after refused actions, or
 * through the popup for failed requests. Controller and Manager look up the current static
 * instances, so they return different objects after a reload. The tests therefore store the old
 * ones first and then wait until the old controller is destroyed and a new one has reached
 * loaderKilled. The session's Guid shows whether the session was continued or replaced.
 */
using System.Net;
using System.Runtime.CompilerServices;
using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Core;

public class ReloadTests : SessionTest
{
    static GameManager Manager => GameManager.instance!;

    [Theory]
    [InlineData(loadingUser)]
    [InlineData(playerLoadBegan)]
    [InlineData(startInitPlayer)]
    [InlineData(loadingMap)]
    [InlineData(loaded)]
    [InlineData(loaderKilled)]
    public void A_reload_in_any_loading_state_ends_in_a_running_game(AppController.LoadingStates state)
    {
        var story = new List<string>();
        StartGame();
        // Subscribes only to the first controller. The next one passes through the same state
        // without this handler, so the reload does not repeat itself.
        Controller.StateChanged += (_, args) =>
        {
            if (args.loadingState == state)
                Manager.Reload(newSession: false);
        };
        var (old, manager, session) = (Controller, Manager, GameManager.CurrentSessionGuid);
        // The end must be announced while the old controller still exists, so that subscribers can
        // use it.
        manager.OnStartingGameRestart += () => story.Add("ending, controller " + (old.IsDestroyed ? "gone" : "there"));
        manager.OnGameRestarted += () => story.Add("starting anew");
        // Without the first condition, the case loaderKilled would end the wait at once, with the
        // old session.
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: loaderKilled });

        Assert.Equal(["ending, controller there", "starting anew"], story);
        // With newSession false the Guid must stay the same although all objects are new.
        Assert.Equal(session, GameManager.CurrentSessionGuid);
        Assert.NotSame(manager, Manager);
        // Objects that outlive a scene could be left over from the old session, and a second one
        // would be found here.
        Assert.Single(App.Scenes.FindAll<PersistanceScript>());
        Assert.Single(App.Scenes.FindAll<SceneManager>());
    }

    /// <summary>
    /// The server also refuses actions when it does not know the session. Then the client must keep them until the next login.
    /// </summary>
    [Fact]
    public void Actions_that_the_server_refuses_are_sent_again_after_the_reload()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        var old = Controller;
        // This handler stays in place until the end of the test. The action can therefore reach
        // the account only by another request, made while the new session starts.
        Server.Paths["event/fire"] = _ => LocalServer.Reply.Forbidden;
        NetworkManager.instance!.AddEvent("OnTest", [], instant: true);
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Assert.Empty(Account.Events);

        ((BaseConfirmPopup)PopupManager.instance!.openPopups.Single()).CallAcceptEvent(null);
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: loaderKilled });
        Assert.Equal("OnTest", Account.Events.Single().Type);
    }

    /// <summary>The second call resumes after its session has ended, and must not disturb the new one.</summary>
    [Fact]
    public void Two_reloads_at_once_start_only_one_new_session()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        var starts = 0;
        Manager.OnGameRestarted += () => starts++;
        Manager.Reload(newSession: true);
        Manager.Reload(newSession: true);
        Pass(0.1);
        // The first reload has already created its controller by now. The three seconds that
        // follow give the second call time to do harm, such as replacing this controller.
        var next = Controller;
        Pass(3);
        Assert.Equal((1, next), (starts, Controller));
        Assert.Equal(loaderKilled, Controller.loadingState);
    }

    /// <summary>An event handler that stays subscribed to something outside its session would keep the whole session in memory.</summary>
    [Fact]
    public void Ended_sessions_do_not_stay_in_memory()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        // A leak in each session would keep about eight alive. Up to two are tolerated below,
        // since a few references may be released late.
        var ended = Enumerable.Range(0, 8).Select(_ => EndSession()).ToList();
        Pass(10); // Delays that are still running keep their session in memory until they end.
        GC.Collect();
        // Finalizers may let go of further objects, which only the second collection can free.
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.True(ended.Count(session => session.IsAlive) <= 2, "Ended sessions stay in memory.");
    }

    // If this method were inlined, local variables of the test would keep the sessions in memory.
    [MethodImpl(MethodImplOptions.NoInlining)]
    WeakReference EndSession()
    {
        var old = Controller;
        Manager.Reload(newSession: true);
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: loaderKilled });
        // Hands out only a weak reference, as the list in the test would otherwise keep the
        // controllers alive itself.
        return new(old);
    }

    [Theory]
    [InlineData(404, NetworkResult.NetworkResultStatus.LogicalError, null, null)]
    [InlineData(0, NetworkResult.NetworkResultStatus.NetworkError, "no_internet_connection_title", "no_internet_connection_message")]
    [InlineData(408, NetworkResult.NetworkResultStatus.Timeout, "no_internet_connection_title", "no_internet_connection_message")]
    [InlineData(401, NetworkResult.NetworkResultStatus.ServerError, "", "response_401")]
    [InlineData(503, NetworkResult.NetworkResultStatus.ServerError, "", "response_503")]
    [InlineData(502, NetworkResult.NetworkResultStatus.ServerError, null, null)]
    public void Failed_requests_open_the_reload_popup_if_a_reload_can_help(int code, NetworkResult.NetworkResultStatus status,
        string? title, string? message)
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        // The status alone does not decide: 503 and 502 are both server errors, but only 503 opens
        // the popup. Code 0 stands for a request without any HTTP answer.
        Manager.HandleServerErrorCode((HttpStatusCode)code, status);
        // Null when no popup is open, which then matches the rows with a null title and message.
        // More than one popup makes this throw.
        var bundle = PopupManager.instance!.openPopups.SingleOrDefault()?.bundle;
        Assert.Equal((title, message), (bundle?["title"], bundle?["message"]));
    }

    [Fact]
    public void Closing_the_reload_popup_reloads_the_game_after_half_a_second()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        var (controller, session) = (Controller, GameManager.CurrentSessionGuid);
        Manager.OpenReloadGamePopUp("title", "message", "retry_button", "");
        ((BaseConfirmPopup)PopupManager.instance!.openPopups.Single()).CallCancelEvent();
        // The checks after 0.4 and 0.6 seconds enclose the expected delay of half a second.
        Pass(0.4);
        Assert.False(controller.IsDestroyed);
        Pass(0.2);
        Assert.True(controller.IsDestroyed);
        // Unlike a reload with newSession false, this one must begin a session with another Guid.
        Assert.NotEqual(session, GameManager.CurrentSessionGuid);
    }
}
