using Pellorin.LocalServer;

namespace Pellorin.Protocol;

public class TimeManagerCoreTests : SessionTest
{
    const string Trusted = "OnMove", Violation = "time_violation_title";

    /// <summary>Seconds by which the server's clock is ahead of the device's.</summary>
    double ahead;

    public TimeManagerCoreTests() => Server.Paths[AppConfig.DEF_SYNC_TIME] = TellTime;

    static IEnumerable<object> Popups => PopupManager.instance!.openPopups.Select(popup => popup.bundle!["title"]);

    [Fact]
    public void TheGameRunsOnTheServersTime()
    {
        ahead = 100;
        Play();
        Assert.Equal(100, TimeManagerCore.UtcNowTimestamp - Clock.GetUtcNow().ToUnixTimeSeconds());
    }

    /// <param name="moved">Seconds by which the player moves the device's clock.</param>
    [Theory]
    [InlineData(0, Trusted)]
    [InlineData(4, Trusted)]
    [InlineData(-4, Trusted)]
    [InlineData(6, Violation)]
    [InlineData(-6, Violation)]
    public void AMovedClockShowsAtTheNextEvent(double moved, string outcome)
    {
        Play();
        Move(moved);
        Assert.Equal(outcome, Report());
    }

    [Fact]
    public void AMovedClockShowsWithoutAnyEvent()
    {
        Play();
        Move(60);
        Pass(31, 0.1);
        Assert.Equal([Violation], Popups);
        Pass(31, 0.1);
        Assert.Equal([Violation], Popups);
    }

    /// <summary>After a pause the server's time decides; events wait for it, and without it no event is accepted.</summary>
    /// <param name="answer">The server's status; 0 for an answer that says no time.</param>
    [Theory]
    [InlineData(0, 200, Trusted)]
    [InlineData(9, 200, Trusted)]
    [InlineData(60, 200, Violation)]
    [InlineData(0, 500, Violation)]
    [InlineData(0, 0, Violation)]
    public void AfterAPauseTheServerDecides(double moved, int answer, string outcome)
    {
        Play();
        App.Pause(true);
        Move(moved);
        NetworkManager.instance!.AddEvent(Trusted, [], instant: true);
        Pass(100, 1);
        Assert.Equal((0, 0), (Account.Events.Count, Popups.Count()));

        if (answer != 200)
            Server.Paths[AppConfig.DEF_SYNC_TIME] = _ => answer == 0 ? new NetworkResultData() : new Reply(answer);
        App.Pause(false);
        Pass(30, 0.1);
        Assert.Equal(outcome, Outcome());
    }

    /// <summary>The machine slept, and nobody could say so before.</summary>
    [Fact]
    public void AResumeAloneIsEnoughAfterASleep()
    {
        Play();
        Clock.MoveDate(3600); // the stopwatch sleeps, too
        Server.Paths[AppConfig.DEF_SYNC_TIME] = request => TellTime(request) with { After = TimeSpan.FromSeconds(1.5) };
        App.Pause(false);
        Assert.Equal("", Report());
        Pass(1);
        Assert.Equal(Trusted, Outcome());
    }

    /// <summary>What waited before the sleep is sent when the server can be reached again, and nobody is bothered.</summary>
    [Fact]
    public void AfterASleepTheLineComesUpLate()
    {
        Play();
        NetworkManager.instance!.AddEvent(Trusted, []);
        Pass(4);
        var isUp = false;
        foreach (var (path, answer) in Server.Paths.ToList())
            Server.Paths[path] = request => isUp ? answer(request) : Reply.DeadLine;
        Clock.MoveDate(3600);
        App.Pause(false);
        Pass(6);
        isUp = true;
        Pass(10);
        Assert.Equal(Trusted, Outcome());
    }

    /// <summary>Between two sessions nobody hears that the window comes or goes.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ANewSessionTakesTheWindowAsItIs(bool isHidden)
    {
        Play();
        App.Pause(!isHidden);
        GameManager.instance!.Reload(newSession: true);
        while (AppController.instance != null)
            App.Frame();
        App.Pause(isHidden);
        PassUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        Pass(1);
        Assert.Equal(isHidden ? "" : Trusted, Report());
        App.Pause(false);
        Pass(1);
        Assert.Equal(Trusted, Outcome());
    }

    [Fact]
    public void WithoutTheServersTimeAtTheStartThereIsNoGame()
    {
        Server.Paths[AppConfig.DEF_SYNC_TIME] = _ => new(500);
        Play();
        Pass(30, 0.1); // of 8 tries, each with a pause of 4.5 s
        Assert.Empty(Popups);
        Pass(8, 0.1);
        Assert.Equal([Violation], Popups);
        NetworkManager.instance!.AddEvent(Trusted, [], instant: true);
        Pass(1);
        Assert.Empty(Account.Events);

        Server.Paths[AppConfig.DEF_SYNC_TIME] = TellTime;
        var controller = Controller;
        ((BaseConfirmPopup)PopupManager.instance!.openPopups[0]).CallCancelEvent();
        PassUntil(() => controller.IsDestroyed && AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        Assert.Equal(Trusted, Report());
    }

    Reply TellTime(GameRequest request) => new NetworkResultData { ServerTime = (int)(Clock.GetUtcNow().ToUnixTimeSeconds() + ahead) };

    void Play()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
    }

    void Move(double seconds)
    {
        Clock.MoveDate(seconds);
        ahead -= seconds;
    }

    string Report()
    {
        NetworkManager.instance!.AddEvent(Trusted, [], instant: true);
        Pass(1);
        return Outcome();
    }

    string Outcome() => string.Join(" ", [.. Account.Events.Select(taken => taken.Type), .. Popups]);
}
