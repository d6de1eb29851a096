using System.Net;
using System.Text;
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Protocol;
using Pellorin.Ui;
using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Players;

public class UserManagerTests : SessionTest
{
    const string Cookie = "session=1; path=/";

    static readonly string storedEvents = ThriftCodec.ToJson(new NetworkEventBatch
    {
        Events = [new() { Type = "OnCollect", Parameters = [], SequenceNumber = 5, Timestamp = 1 }],
    });

    static UserManager Users => UserManager.instance!;
    static string? PopupTitle => PopupManager.instance?.openPopups.LastOrDefault()?.bundle?["title"] as string;

    public UserManagerTests()
    {
        Configure = config => config.load_network_retry_count = 3;
        Server.Answers[AppConfig.DEF_SIGNUP_URL] = _ => new(NewPlayer()) { Cookie = Cookie };
        Server.Answers[AppConfig.DEF_LOAD_URL] = _ => new(NewPlayer()) { Cookie = Cookie };
    }

    void StartPlaying(bool known = true)
    {
        StartGame();
        if (known)
            Users.SetSalt("pepper");
        PassUntil(() => AppController.instance is { loadingState: loaderKilled });
    }

    void RestartPlaying(Action restart)
    {
        var old = Controller;
        restart();
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: loaderKilled });
    }

    string Form(string path) => Encoding.UTF8.GetString(Server.Requests.Last(request => request.Url.EndsWith(path)).Body);

    LoginRequestData Login() => ThriftCodec.FromBytes<LoginRequestData>(Server.Requests.Last(request => request.Url.EndsWith("player/load")).Body);

    [Fact]
    public void ANewPlayerSignsUpAndIsKnownNextTime()
    {
        Device.TimeZone = TimeZoneInfo.CreateCustomTimeZone("x", new(-4, -30, 0), "x", "x");
        StartPlaying(known: false);
        Assert.Equal([loadingUser, playerLoadBegan, requestPlayerLoadData, startInitPlayer, loadingScene, loadingMap, loaded, loaderKilled], States);
        Assert.Equal(0, Server.Count("player/load"));
        Assert.Contains($"&udid={UserManager.GetDeviceUniqueIdentifier()}/&", Form("player/signup"));
        Assert.Contains("&timeZone=-430&", Form("player/signup"));

        RestartPlaying(() => GameManager.instance!.Reload(newSession: true));
        Assert.Equal(("pepper", "r1"), (Login().Salt, Login().CachedScriptHash));
        Assert.Equal(1, Server.Count("player/signup"));
    }

    [Fact]
    public void APlayerWhomTheServerDoesNotKnowSignsUp()
    {
        Server.Answers[AppConfig.DEF_LOAD_URL] = _ => new(404) { Cookie = Cookie };
        StartPlaying();
        Assert.Equal(1, Server.Count("player/signup"));
    }

    /// <summary>Answers that no retry mends ask the player at once.</summary>
    [Theory]
    [InlineData(403, "", Cookie)]
    [InlineData(200, "no player", Cookie)]
    [InlineData(200, "", null)]
    public void UselessAnswersOpenThePopup(int status, string body, string? cookie)
    {
        Server.Answers[AppConfig.DEF_LOAD_URL] = _ => new(status, Encoding.UTF8.GetBytes(body)) { Cookie = cookie };
        StartGame();
        Users.SetSalt("pepper");
        PassUntil(() => PopupTitle != null);
        Assert.Equal("load_player_error_title", PopupTitle);
        Assert.Equal(1, Server.Count("player/load"));
    }

    /// <summary>Each attempt is a session of its own; the last one asks, and a player who tries again gets in.</summary>
    [Fact]
    public void ADeadLineIsTriedAgainAndThenReported()
    {
        Server.Answers[AppConfig.DEF_LOAD_URL] = _ => new(0);
        StartGame();
        Users.SetSalt("pepper");
        PassUntil(() => PopupTitle != null);
        Assert.Equal("no_internet_connection_title", PopupTitle);
        Assert.Equal(3, Server.Count("player/load"));

        Server.Answers[AppConfig.DEF_LOAD_URL] = _ => new(NewPlayer()) { Cookie = Cookie };
        RestartPlaying(() => ((BaseConfirmPopup)PopupManager.instance!.openPopups[^1]).CallAcceptEvent(null));
    }

    [Fact]
    public void VisitsAnotherCityAndComesBack()
    {
        Server.Answers[AppConfig.DEF_VISIT_URL] = _ =>
        {
            var player = NewPlayer();
            (player.Name, player.Salt) = ("Bina & Co", "");
            return new(player) { Cookie = Cookie };
        };
        StartPlaying();
        UserPrefs.SetString(UserPrefs.prefKey.events, storedEvents);
        RestartPlaying(() => GameManager.instance!.VisitMap("Bina & Co", flushEvents: false));
        Assert.True(AppController.MAP_VISIT);
        Assert.Equal("name=Bina & Co&", WebUtility.UrlDecode(Form("player/visit")));
        Assert.Equal(("Bina & Co", "pepper", storedEvents),
            (Users.loadedData.Name, Users.GetSalt(), UserPrefs.GetString(UserPrefs.prefKey.events)));

        RestartPlaying(() => GameManager.instance!.Reload(newSession: false));
        Assert.False(AppController.MAP_VISIT);
        Assert.Equal("Rovi", Users.loadedData.Name);
    }

    [Fact]
    public void ACityThatCannotBeShownLeadsHome()
    {
        Server.Answers[AppConfig.DEF_VISIT_URL] = _ => new(404);
        StartPlaying();
        GameManager.instance!.VisitMap("Nobody", flushEvents: false);
        PassUntil(() => PopupTitle != null);
        Assert.Equal("mapvisit_player_not_available_title", PopupTitle);
        RestartPlaying(() => ((BaseConfirmPopup)PopupManager.instance!.openPopups[^1]).CallAcceptEvent(null));
        Assert.False(AppController.MAP_VISIT);
    }

    /// <summary>Damaged events must not lock the player out, and are not lost either.</summary>
    [Fact]
    public void StoredEventsGoWithTheLoginAndDamagedOnesAside()
    {
        StartGame();
        Users.SetSalt("pepper");
        UserPrefs.SetString(UserPrefs.prefKey.events, storedEvents);
        PassUntil(() => Controller.loadingState == loaderKilled);
        Assert.Equal("OnCollect", Login().RecoveryBatch!.Events.Single().Type);
        Assert.Equal("", UserPrefs.GetString(UserPrefs.prefKey.events));

        UserPrefs.SetString(UserPrefs.prefKey.events, "{damaged");
        RestartPlaying(() => GameManager.instance!.Reload(newSession: true));
        Assert.Empty(Login().RecoveryBatch!.Events);
        Assert.Equal("{damaged", App.Preferences.GetText("events_damaged_local", ""));
    }

    /// <summary>The load hangs at a dead server until the selection has found the one that lives.</summary>
    [Fact]
    public void APendingLoadMovesToAServerThatCanBeReached()
    {
        Configure = config =>
        {
            config.load_network_retry_count = 3;
            config.load_http_request_timeout_initial = config.load_http_request_timeout_max = 100;
            config.base_url = [new(config.connection, "http://dead/"), new(config.connection, "http://alive/")];
        };
        Server.Answers["dead/" + AppConfig.DEF_SYNC_TIME] = Server.Answers["dead/" + AppConfig.DEF_LOAD_URL] = _ => TestAnswer.Never;
        StartGame();
        Users.SetSalt("pepper");
        PassUntil(() => AppController.instance is { loadingState: loaderKilled });
        Assert.Equal(["http://dead/player/load", "http://alive/player/load"],
            Server.Requests.Select(request => request.Url).Where(url => url.EndsWith("load")));
    }

    /// <summary>A reload does not wait for the answer, and the answer finds nobody to disturb.</summary>
    [Fact]
    public void TheAnswerOfAnEndedSessionIsIgnored()
    {
        Server.Answers[AppConfig.DEF_LOAD_URL] = _ => new(500) { After = 3 };
        Configure = config => (config.load_network_retry_count, config.load_http_request_timeout_initial, config.load_http_request_timeout_max) = (3, 10, 10);
        StartGame();
        Users.SetSalt("pepper");
        PassUntil(() => Server.Count("player/load") == 1);
        Server.Answers[AppConfig.DEF_LOAD_URL] = _ => new(NewPlayer()) { Cookie = Cookie };
        RestartPlaying(() => GameManager.instance!.Reload(newSession: true));
        var controller = Controller;
        Pass(5);
        Assert.Same(controller, Controller);
        Assert.Equal(2, Server.Count("player/load"));
        Assert.Null(PopupTitle);
    }

    /// <summary>Nobody is left before a loading page that never ends.</summary>
    [Fact]
    public void ALoadThatFailsBeforeItsRequestIsReportedToo()
    {
        Configure = config =>
        {
            config.load_network_retry_count = 2;
            config.bundleVersion = null!; // a log-in without it cannot be written
        };
        StartGame();
        Users.SetSalt("pepper");
        var first = Controller;
        PassUntil(() => PopupTitle != null);
        Assert.Equal("load_player_error_title", PopupTitle);
        Assert.NotSame(first, Controller);
        Assert.Equal(0, Server.Count("player/load"));
    }
}
