using Pellorin.LocalServer;

namespace Pellorin.Protocol;

public class TimeManagerCoreTests : SessionTest
{
    const string Trusted = "OnMove", Violation = "time_violation_title";

    /// <summary>The number of seconds by which the server's clock is ahead of the device's clock.</summary>
    double ahead;

    public TimeManagerCoreTests() => Server.Paths[AppConfig.DEF_SYNC_TIME] = ReplyWithTime;

    static IEnumerable<object> Popups => PopupManager.instance!.openPopups.Select(popup => popup.bundle!["title"]);

    [Fact]
    public void The_game_uses_the_time_of_the_server()
    {
        ahead = 100;
        Play();
        Assert.Equal(100, TimeManagerCore.UtcNowTimestamp - Clock.GetUtcNow().ToUnixTimeSeconds());
    }

    /// <param name="moved">The number of seconds by which the player changes the device's clock.</param>
    [Theory]
    [InlineData(0, Trusted)]
    [InlineData(4, Trusted)]
    [InlineData(-4, Trusted)]
    [InlineData(6, Violation)]
    [InlineData(-6, Violation)]
    public void A_changed_device_clock_is_detected_at_the_next_event(double moved, string outcome)
    {
        Play();
        ChangeDeviceClock(moved);
        Assert.Equal(outcome, SendEvent());
    }

    [Fact]
    public void A_changed_device_clock_is_detected_without_any_event()
    {
        Play();
        ChangeDeviceClock(60);
        Pass(31, 0.1);
        Assert.Equal([Violation], Popups);
        Pass(31, 0.1);
        Assert.Equal([Violation], Popups);
    }

    /// <param name="answer">The status of the server's reply, or 0 for a reply without a time.</param>
    [Theory]
    [InlineData(0, 200, Trusted)]
    [InlineData(9, 200, Trusted)]
    [InlineData(60, 200, Violation)]
    [InlineData(0, 500, Violation)]
    [InlineData(0, 0, Violation)]
    public void After_a_pause_events_wait_until_the_servers_time_confirms_the_device_clock(double moved, int answer, string outcome)
    {
        Play();
        App.Pause(true);
        ChangeDeviceClock(moved);
        NetworkManager.instance!.AddEvent(Trusted, [], instant: true);
        Pass(100, 1);
        Assert.Equal((0, 0), (Account.Events.Count, Popups.Count()));

        if (answer != 200)
            Server.Paths[AppConfig.DEF_SYNC_TIME] = _ => answer == 0 ? new NetworkResultData() : new Reply(answer);
        App.Pause(false);
        Pass(30, 0.1);
        Assert.Equal(outcome, Outcome());
    }

    /// <summary>
    /// The computer may go to sleep without notifying the game. Then the game is notified only when the computer wakes up.
    /// </summary>
    [Fact]
    public void After_a_sleep_events_wait_only_until_the_servers_time_has_arrived()
    {
        Play();
        Clock.MoveDate(3600); // The stopwatch does not run during sleep, either, so only the date changes.
        Server.Paths[AppConfig.DEF_SYNC_TIME] = request => ReplyWithTime(request) with { After = TimeSpan.FromSeconds(1.5) };
        App.Pause(false);
        Assert.Equal("", SendEvent());
        Pass(1);
        Assert.Equal(Trusted, Outcome());
    }

    /// <summary>The connection returns some seconds after the computer has woken up. Meanwhile, no popup may appear.</summary>
    [Fact]
    public void Events_from_before_a_sleep_are_sent_when_the_connection_returns()
    {
        Play();
        NetworkManager.instance!.AddEvent(Trusted, []);
        Pass(4);
        var isUp = false;
        foreach (var (path, answer) in Server.Paths.ToList())
            Server.Paths[path] = request => isUp ? answer(request) : Reply.LostConnection;
        Clock.MoveDate(3600);
        App.Pause(false);
        Pass(6);
        isUp = true;
        Pass(10);
        Assert.Equal(Trusted, Outcome());
    }

    /// <summary>Between two sessions, no object of the game is notified when the window is hidden or shown.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_new_session_knows_whether_the_window_is_hidden(bool isHidden)
    {
        Play();
        App.Pause(!isHidden);
        GameManager.instance!.Reload(newSession: true);
        while (AppController.instance != null)
            App.Frame();
        App.Pause(isHidden);
        PassUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        Pass(1);
        Assert.Equal(isHidden ? "" : Trusted, SendEvent());
        App.Pause(false);
        Pass(1);
        Assert.Equal(Trusted, Outcome());
    }

    [Fact]
    public void A_start_without_the_servers_time_shows_an_error_and_accepts_no_events()
    {
        Server.Paths[AppConfig.DEF_SYNC_TIME] = _ => new(500);
        Play();
        Pass(30, 0.1); // The client makes 8 attempts, 4.5 seconds apart, so the last one is still to come.
        Assert.Empty(Popups);
        Pass(8, 0.1);
        Assert.Equal([Violation], Popups);
        NetworkManager.instance!.AddEvent(Trusted, [], instant: true);
        Pass(1);
        Assert.Empty(Account.Events);

        Server.Paths[AppConfig.DEF_SYNC_TIME] = ReplyWithTime;
        var controller = Controller;
        ((BaseConfirmPopup)PopupManager.instance!.openPopups[0]).CallCancelEvent();
        PassUntil(() => controller.IsDestroyed && AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        Assert.Equal(Trusted, SendEvent());
    }

    Reply ReplyWithTime(GameRequest request) => new NetworkResultData { ServerTime = (int)(Clock.GetUtcNow().ToUnixTimeSeconds() + ahead) };

    void Play()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
    }

    void ChangeDeviceClock(double seconds)
    {
        Clock.MoveDate(seconds);
        ahead -= seconds;
    }

    string SendEvent()
    {
        NetworkManager.instance!.AddEvent(Trusted, [], instant: true);
        Pass(1);
        return Outcome();
    }

    string Outcome() => string.Join(" ", [.. Account.Events.Select(taken => taken.Type), .. Popups]);
}
