using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Pellorin.Players;

/// <summary>
/// Manages the player's account: loads it when a session starts, creates accounts for new players, and loads the cities of other players.
/// </summary>
/// <remarks>Results are reported through the events.</remarks>
public sealed partial class UserManager : LoadingStateHandler
{
    public enum FailureType
    {
        loadPlayer,
        signup,
        restore,
        playerInfo,
        recoverPassword,
        userNotFound,
        selectName,
        registerEmail,
        confirmationCode,
    }

    /// <param name="result">The result of the failed request, or null if the failure had no request.</param>
    public delegate void FailureHandler(FailureType type, NetworkResult? result);

    public delegate void LoadPlayerSuccessHandler();

    /// <summary>Whether a request about the account, such as a log-in or sign-up, has been sent and has not failed.</summary>
    /// <remarks>A success does not reset this value.</remarks>
    bool registerationRequestSent;

    /// <summary>The base URL of the server that received the last request for an account or for a city to visit.</summary>
    /// <remarks>The preferred server can change before the response arrives.</remarks>
    string requestedServer = "";

    public static UserManager? instance => Single<UserManager>.Instance;

    /// <summary>The e-mail address that the player has submitted in this session, even if the server has refused it.</summary>
    public string registeredEmail { get; private set; } = "";

    /// <summary>The phone number that the player has confirmed in this session, or an empty string.</summary>
    public string registeredPhone { get; private set; } = "";

    /// <summary>Raised when the server's data about the player, or about the owner of a city to visit, has been loaded.</summary>
    public event Events.LoadCompleteHandler? LoadComplete;

    public event FailureHandler? OnFailure;

    /// <summary>Raised when an existing account or a city to visit has been loaded, but not when a new account has been created.</summary>
    /// <remarks>
    /// Raised after <see cref="LoadComplete"/>. An account that is loaded with a code raises <see cref="OnRestoreSuccess"/> instead.
    /// </remarks>
    public event LoadPlayerSuccessHandler? OnLoadPlayerSuccess;

    public LoadData loadedData { get; private set; } = new();
    public bool loaded { get; private set; }

    /// <summary>Whether the user has chosen to visit the city of another player.</summary>
    public bool isMapVisitMode => GetMapVisitName() != "";

    static LoadAttempts Attempts => LoadAttempts.Instance;
    static bool IsServerLess => _appController.connection == AppConfig.Connection.serverLess;
    static string PushToken => PushNotificationManager.pushToken is { Length: > 0 } token ? token : "Fake+Token";

    /// <summary>Returns the secret log-in key ("salt") with which this device logs in to the player's account.</summary>
    /// <remarks>The key is enough to log in to the account, so it must never appear in a log.</remarks>
    public string GetSalt() => UserPrefs.GetString(UserPrefs.prefKey.salt, "");

    /// <summary>Stores the secret log-in key ("salt") of the account that the game loads in the next session.</summary>
    /// <remarks>
    /// Game events that the server has not received yet stay with their account, and are restored when that account is chosen again.
    /// </remarks>
    public void SetSalt(string salt)
    {
        if (GetSalt() is var left && left != salt)
        {
            if (left != "" && UserPrefs.HasKey(UserPrefs.prefKey.events))
                App.Preferences.SetText(KeptEventsOf(left), UserPrefs.GetString(UserPrefs.prefKey.events));
            UserPrefs.DeleteKey(UserPrefs.prefKey.events);
            if (salt != "" && App.Preferences.GetText(KeptEventsOf(salt)) is { Length: > 0 } events)
                UserPrefs.SetString(UserPrefs.prefKey.events, events);
            App.Preferences.Remove(KeptEventsOf(salt));
        }
        UserPrefs.SetString(UserPrefs.prefKey.salt, salt);
    }

    /// <summary>
    /// Saves game events (the player's actions) that the server may not have received, so that the next log-in to the account with the
    /// secret log-in key <paramref name="salt"/> can send them.
    /// </summary>
    /// <param name="events">The game events as JSON.</param>
    public static void SaveUnsentEvents(string salt, string events)
    {
        if (salt == _userManager.GetSalt())
            UserPrefs.SetString(UserPrefs.prefKey.events, events);
        else
            App.Preferences.SetText(KeptEventsOf(salt), events);
    }

    static string KeptEventsOf(string salt) => "events_of_" + ComputeSha1Hash(salt);

    public string GetMapVisitName() => UserPrefs.GetString(UserPrefs.prefKey.map_visit_name, "");

    public void SetMapVisitName(string mapVisitName) => UserPrefs.SetString(UserPrefs.prefKey.map_visit_name, mapVisitName);

    public void SendFailedEvent(FailureType type, NetworkResult? result)
    {
        var status = result?.status.ToString() ?? "null";
        var code = result?.response.ToString() ?? "null";
        AnalyticController.Instance.LogEvent("UserManagerFailure:" + type, new() { ["status"] = status, ["code"] = code });
        Qeltlogger.LogFormat(type == FailureType.userNotFound ? Qeltlogger.LogLevel.Info : Qeltlogger.LogLevel.Error,
            "UserManager: Failure: {0}, NetworkResult status={1}, code={2}", type, status, code);
        registerationRequestSent = false;
        OnFailure.Raise(handler => handler(type, result));
    }

    /// <summary>
    /// Logs that the server's response contained no session cookie, without which the server would refuse every later request.
    /// </summary>
    static void ReportMissingSession(string message)
    {
        Qeltlogger.LogError(message);
        AnalyticController.Instance.LogEvent(message);
    }

    /// <summary>
    /// Prepares a request that loads or creates the player's account, and returns the base URL of the server that will receive it.
    /// </summary>
    /// <remarks>If another server turns out to be better before the response arrives, the game may reload to use that server.</remarks>
    string PrepareAccountRequest()
    {
        registerationRequestSent = true;
        ServerSelector.PreferredServerUpdated += ServerSelector_PreferredServerUpdated;
        return requestedServer = _appController.baseURL;
    }

    static bool HasServerChanged(string server, NetworkResult result) =>
        result.response != HttpStatusCode.OK && server != _appController.baseURL;

    void ServerSelector_PreferredServerUpdated(object? sender, PreferredServerUpdatedEventArgs e)
    {
        if (_appController.loadingState > AppController.LoadingStates.requestPlayerLoadData)
            return;
        if (!registerationRequestSent)
        {
            Qeltlogger.LogWarning(
                "RequestLoad: Load/Signup failed but current best server is changed since then, will reload the game. (2)");
            AnalyticController.Instance.LogReloadEvent("ServerSelectorPreferredServerUpdatedA");
            _gameManager.Reload(newSession: true);
        }
        else if (e is { WasPreviousServerReachable: false, IsNewServerReachable: true } && !Attempts.HasLeftDeadServer)
        {
            Qeltlogger.LogWarning("RequestLoad: Load/Signup pending but ServerSelector reports the previous server as unreachable "
                + "but the new one as reachable, will reload the game.");
            AnalyticController.Instance.LogReloadEvent("ServerSelectorPreferredServerUpdatedB");
            Attempts.HasLeftDeadServer = true;
            _gameManager.Reload(newSession: true);
        }
    }

    protected override Task OnLoaderKilled()
    {
        PushNotificationManager.UpdatePushToken();
        ServerSelector.SelectBestServer();
        return base.OnLoaderKilled();
    }

    protected override void OnDestroyed() => ServerSelector.PreferredServerUpdated -= ServerSelector_PreferredServerUpdated;

    public static string GetDeviceUniqueIdentifier()
    {
        var id = App.Platform.Device.UniqueId;
        return id.Length >= 64 ? ComputeSha1Hash(id) : id;
    }

    public static string ComputeSha1Hash(string rawData) => Convert.ToHexStringLower(SHA1.HashData(Encoding.UTF8.GetBytes(rawData)));
}
