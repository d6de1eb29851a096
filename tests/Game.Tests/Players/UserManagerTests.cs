/*
 * Follows the login through its outcomes: sign-up, normal login, retry, error popup, visit to
 * another city and change of server. A test sets the configuration and the server's answers,
 * starts the game and passes time until the loading state is loaderKilled or a popup opens. It
 * then checks the recorded requests, the popup title and the stored preferences. A restart or a
 * repeated login replaces the controller, so the helpers look up the current objects each time.
 */
using System.Net;
using System.Text;
using Pellorin.LocalServer;
using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Players;

public class UserManagerTests : SessionTest
{
    /// <summary>
    /// One unsent action in the stored format, as if left over from earlier play.
    /// </summary>
    static readonly string storedEvents = ThriftCodec.ToJson(new NetworkEventBatch
    {
        Events = [new() { Type = "OnCollect", Parameters = [], SequenceNumber = 5, Timestamp = 1 }],
    });

    static UserManager Users => UserManager.instance!;
    /// <summary>
    /// Null means that no popup is open. A popup can have an empty title, so tests wait for a value
    /// other than null and not for a text.
    /// </summary>
    static string? PopupTitle => PopupManager.instance?.openPopups.LastOrDefault()?.bundle?["title"] as string;

    /// <summary>
    /// A test that assigns Configure replaces this function, and must set the retry count again if
    /// it depends on it.
    /// </summary>
    public UserManagerTests() => Configure = config => config.load_network_retry_count = 3;

    void StartPlaying()
    {
        StartGame();
        // Uses the current instance and not a stored controller, because the login may be repeated
        // with a new one. The pattern also covers a moment without an instance.
        PassUntil(() => AppController.instance is { loadingState: loaderKilled });
    }

    void RestartPlaying(Action restart)
    {
        var old = Controller;
        restart();
        // The old controller has already reached loaderKilled. Without the wait for its
        // destruction, the condition could be true before the restart begins.
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: loaderKilled });
    }

    /// <summary>
    /// Takes the last matching request, so after a restart it shows the newest one. It throws if
    /// none was sent.
    /// </summary>
    string Form(string path) => Encoding.UTF8.GetString(Requests.Last(request => request.Url.EndsWith(path)).Body);

    LoginRequestData Login() => ThriftCodec.FromBytes<LoginRequestData>(Requests.Last(request => request.Url.EndsWith("player/load")).Body);

    [Fact]
    public void A_new_player_signs_up_once_and_then_logs_in()
    {
        // An offset with minutes and a minus sign: -4:30 must be sent as -430.
        Device.TimeZone = TimeZoneInfo.CreateCustomTimeZone("x", new(-4, -30, 0), "x", "x");
        HasPlayedBefore = false;
        StartPlaying();
        // A first start passes through each loading state once, in the order of the enum.
        Assert.Equal(Enum.GetValues<AppController.LoadingStates>(), States);
        // The sign-up reply already brings the player data, so no login follows until the restart.
        Assert.Equal(0, Count("player/load"));
        Assert.Contains($"&udid={UserManager.GetDeviceUniqueIdentifier()}/&", Form("player/signup"));
        Assert.Contains("&timeZone=-430&", Form("player/signup"));

        RestartPlaying(() => GameManager.instance!.Reload(newSession: true));
        // The new player is the second account on the server. The restart must log in with its
        // key, and with the hash of the rules that were cached at the first start.
        Assert.Equal((Server.Accounts[1].Player.Salt, Server.Content.RulesHash), (Login().Salt, Login().CachedScriptHash));
        Assert.Equal(1, Count("player/signup"));
    }

    [Fact]
    public void Without_a_server_the_game_loads_the_player_data_from_its_content()
    {
        // Replaces the configuration from the constructor. With this connection, neither a login
        // nor a sign-up request is sent.
        Configure = config => config.connection = AppConfig.Connection.serverLess;
        StartPlaying();
        Assert.Equal("Rovi", Users.loadedData.Name);
        Assert.Equal((0, 0), (Count("player/load"), Count("player/signup")));
    }

    /// <summary>If the server was wrong, the old key can still restore an account with months of play.</summary>
    [Fact]
    public void An_unknown_player_signs_up_again_and_keeps_the_old_login_key()
    {
        Server.Paths[AppConfig.DEF_LOAD_URL] = _ => Reply.NotFound;
        StartGame();
        // The actions must be stored before time passes, because the login and the sign-up after
        // it deal with them.
        UserPrefs.SetString(UserPrefs.prefKey.events, storedEvents);
        PassUntil(() => Controller.loadingState == loaderKilled);
        var second = Users.GetSalt();
        // The login is still answered with 404, so this restart gives up the second key as well
        // and signs up again.
        RestartPlaying(() => GameManager.instance!.Reload(newSession: true));
        Assert.Equal(2, Count("player/signup"));
        // The newest key comes first, each with the actions stored at that time. The second key
        // had none, so its line ends after the space.
        Assert.Equal($"{second} \n{Account.Player.Salt} {storedEvents}", App.Preferences.GetText("salt_unknown_local", ""));
    }

    [Theory]
    [InlineData(403, "", "session=1; path=/")]
    [InlineData(200, "no player", "session=1; path=/")]
    [InlineData(200, "", null)]
    public void Login_replies_that_a_retry_cannot_fix_show_an_error_at_once(int status, string body, string? cookie)
    {
        // The cases are a refused login, a body that is not player data, and a reply without a
        // session cookie. Three attempts are allowed, but only one is made.
        Server.Paths[AppConfig.DEF_LOAD_URL] = _ => new(status, Encoding.UTF8.GetBytes(body)) { Cookie = cookie };
        StartGame();
        PassUntil(() => PopupTitle != null);
        Assert.Equal("load_player_error_title", PopupTitle);
        Assert.Equal(1, Count("player/load"));
    }

    [Fact]
    public void A_failed_sign_up_is_reported_and_can_be_repeated()
    {
        HasPlayedBefore = false;
        // Keeps the working answer, so that the server can recover before the player tries again.
        var answer = Server.Paths[AppConfig.DEF_SIGNUP_URL];
        Server.Paths[AppConfig.DEF_SIGNUP_URL] = _ => new(502);
        StartGame();
        PassUntil(() => PopupTitle != null);
        Assert.Equal("no_internet_connection_title", PopupTitle);

        Server.Paths[AppConfig.DEF_SIGNUP_URL] = answer;
        // Accepting the popup restarts the game, and this time the sign-up succeeds.
        RestartPlaying(() => ((BaseConfirmPopup)PopupManager.instance!.openPopups[^1]).CallAcceptEvent(null));
    }

    /// <summary>Each attempt is a new session. After the last one, a popup lets the player try again.</summary>
    [Fact]
    public void A_login_without_connection_is_retried_and_then_reported()
    {
        var answer = Server.Paths[AppConfig.DEF_LOAD_URL];
        Server.Paths[AppConfig.DEF_LOAD_URL] = _ => Reply.LostConnection;
        StartGame();
        PassUntil(() => PopupTitle != null);
        Assert.Equal("no_internet_connection_title", PopupTitle);
        // The retry count of 3 includes the first attempt.
        Assert.Equal(3, Count("player/load"));

        Server.Paths[AppConfig.DEF_LOAD_URL] = answer;
        RestartPlaying(() => ((BaseConfirmPopup)PopupManager.instance!.openPopups[^1]).CallAcceptEvent(null));
    }

    /// <summary>Otherwise the player would wait forever in front of the loading page.</summary>
    [Theory]
    [InlineData(302, "load_player_error_title")]
    [InlineData(429, "load_player_error_title")]
    [InlineData(502, "load_player_error_title")]
    [InlineData(504, "load_player_error_title")]
    [InlineData(503, "")]
    public void A_login_that_fails_repeatedly_shows_an_error(int status, string title)
    {
        Server.Paths[AppConfig.DEF_LOAD_URL] = _ => new(status);
        StartGame();
        PassUntil(() => PopupTitle != null);
        // Each of these codes uses up all three attempts. For 503 the popup opens with an empty
        // title.
        Assert.Equal((title, 3), (PopupTitle, Count("player/load")));
    }

    [Fact]
    public void The_player_can_visit_another_city_and_return()
    {
        // The name contains an & and spaces, which must not break up the form of the visit
        // request.
        Server.Register().Player.Name = "Bina & Co";
        StartPlaying();
        UserPrefs.SetString(UserPrefs.prefKey.events, storedEvents);
        RestartPlaying(() => GameManager.instance!.VisitMap("Bina & Co", flushEvents: false));
        Assert.True(AppController.MAP_VISIT);
        Assert.Equal("name=Bina & Co&", WebUtility.UrlDecode(Form("player/visit")));
        // A visit loads the other city's data, but must keep the player's own key and unsent
        // actions. Otherwise the way back would lead to the wrong account, or actions would be
        // lost.
        Assert.Equal(("Bina & Co", Account.Player.Salt, storedEvents),
            (Users.loadedData.Name, Users.GetSalt(), UserPrefs.GetString(UserPrefs.prefKey.events)));

        RestartPlaying(() => GameManager.instance!.Reload(newSession: false));
        Assert.False(AppController.MAP_VISIT);
        Assert.Equal("Rovi", Users.loadedData.Name);
    }

    [Fact]
    public void A_failed_visit_returns_to_the_players_own_city()
    {
        Server.Paths[AppConfig.DEF_VISIT_URL] = _ => Reply.NotFound;
        StartPlaying();
        GameManager.instance!.VisitMap("Nobody", flushEvents: false);
        PassUntil(() => PopupTitle != null);
        Assert.Equal("mapvisit_player_not_available_title", PopupTitle);
        // Accepting the popup leaves the visit and loads the player's own city.
        RestartPlaying(() => ((BaseConfirmPopup)PopupManager.instance!.openPopups[^1]).CallAcceptEvent(null));
        Assert.False(AppController.MAP_VISIT);
    }

    /// <summary>Damaged actions must not prevent the login, but must not be lost, either.</summary>
    [Fact]
    public void Stored_actions_are_sent_with_the_login_and_damaged_ones_are_set_aside()
    {
        StartGame();
        UserPrefs.SetString(UserPrefs.prefKey.events, storedEvents);
        PassUntil(() => Controller.loadingState == loaderKilled);
        Assert.Equal("OnCollect", Login().RecoveryBatch!.Events.Single().Type);
        // The stored copy is cleared once the login has delivered the actions, so they are not
        // sent twice.
        Assert.Equal("", UserPrefs.GetString(UserPrefs.prefKey.events));

        UserPrefs.SetString(UserPrefs.prefKey.events, "{damaged");
        RestartPlaying(() => GameManager.instance!.Reload(newSession: true));
        // The login goes ahead with an empty batch, and the unreadable text moves to a key of its
        // own.
        Assert.Empty(Login().RecoveryBatch!.Events);
        Assert.Equal("{damaged", App.Preferences.GetText("events_damaged_local", ""));
    }

    /// <summary>The login request waits at an unreachable server until the server selection has found another one.</summary>
    [Fact]
    public void A_pending_login_moves_to_a_server_that_can_be_reached()
    {
        Configure = config =>
        {
            config.load_network_retry_count = 3;
            // The high timeouts keep the request from ending by itself, so only the server
            // selection can move it.
            config.load_http_request_timeout_initial = config.load_http_request_timeout_max = 100;
            config.base_url = [new(config.connection, "http://dead/"), new(config.connection, "http://alive/")];
        };
        // ToList makes a copy, because the loop writes to the collection that it reads. Each new
        // answer wraps the one it replaces.
        foreach (var (path, answer) in Server.Paths.ToList())
            Server.Paths[path] = request => request.Address.Host == "dead" ? Reply.Never : answer(request);
        StartGame();
        PassUntil(() => AppController.instance is { loadingState: loaderKilled });
        // One request per server: the login is sent again to the new address, without a further
        // attempt.
        Assert.Equal(["http://dead/player/load", "http://alive/player/load"],
            Requests.Select(request => request.Url).Where(url => url.EndsWith("load")));
    }

    /// <summary>The server selection ends before the login, and prefers the faster server.</summary>
    [Fact]
    public void A_pending_login_is_kept_when_a_faster_server_is_found()
    {
        Configure = config =>
        {
            config.load_http_request_timeout_initial = config.load_http_request_timeout_max = 100;
            config.base_url = [new(config.connection, "http://slow/"), new(config.connection, "http://fast/")];
        };
        foreach (var (path, answer) in Server.Paths.ToList())
            Server.Paths[path] = request => answer(request) with { After = TimeSpan.FromSeconds(request.Address.Host == "slow" ? 2.5 : 1) };
        var login = Server.Paths[AppConfig.DEF_LOAD_URL];
        // Must follow the loop, because it wraps the answer from there and replaces its delay.
        // With 5 seconds, the login is still pending when the selection ends after the slower
        // answers at 2.5 seconds.
        Server.Paths[AppConfig.DEF_LOAD_URL] = request => login(request) with { After = TimeSpan.FromSeconds(5) };
        StartPlaying();
        Assert.Equal("http://fast/", ServerSelector.currentServerBaseUrl.url);
        // The selection has changed the server, but the login was not sent a second time.
        Assert.Equal(["http://slow/player/load"], Requests.Select(request => request.Url).Where(url => url.EndsWith("load")));

        // Later requests go to the faster server, and the session begun on the slower one
        // continues there.
        NetworkManager.instance!.AddEvent("OnCollect", [], instant: true);
        Pass(2);
        Assert.Equal("http://fast/event/fire", Requests.Last(request => request.Url.Contains("event")).Url);
        Assert.Single(Account.Events);
        Assert.Null(PopupTitle);
    }

    [Fact]
    public void A_late_login_reply_to_an_ended_session_is_ignored()
    {
        var answer = Server.Paths[AppConfig.DEF_LOAD_URL];
        // The reply takes 3 seconds, less than the timeout of 10, so it would still arrive after
        // the restart.
        Server.Paths[AppConfig.DEF_LOAD_URL] = _ => new(500) { After = TimeSpan.FromSeconds(3) };
        Configure = config =>
            (config.load_network_retry_count, config.load_http_request_timeout_initial, config.load_http_request_timeout_max) = (3, 10, 10);
        StartGame();
        // The first login must be sent before the answer is restored, or it would not get the late
        // error.
        PassUntil(() => Count("player/load") == 1);
        Server.Paths[AppConfig.DEF_LOAD_URL] = answer;
        RestartPlaying(() => GameManager.instance!.Reload(newSession: true));
        var controller = Controller;
        // Long enough for the late error to arrive. If it were handled, it would start another
        // attempt, with a new controller and a third request.
        Pass(5);
        Assert.Same(controller, Controller);
        Assert.Equal(2, Count("player/load"));
        Assert.Null(PopupTitle);
    }

    /// <summary>Otherwise the player would wait forever in front of the loading page.</summary>
    [Fact]
    public void A_login_that_fails_before_its_request_is_sent_shows_an_error()
    {
        Configure = config =>
        {
            config.load_network_retry_count = 2;
            config.bundleVersion = null!; // The login request cannot be written without a version.
        };
        StartGame();
        var first = Controller;
        PassUntil(() => PopupTitle != null);
        Assert.Equal("load_player_error_title", PopupTitle);
        // A new controller shows that the login was attempted again before the popup appeared,
        // although no request ever reached the server.
        Assert.NotSame(first, Controller);
        Assert.Equal(0, Count("player/load"));
    }
}
