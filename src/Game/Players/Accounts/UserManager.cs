using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Pellorin.Players;

/// <summary>
/// The account: loads the player at the start of a session, signs new ones up, loads the cities of others. Everything
/// is reported through the events.
/// </summary>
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

    /// <param name="result">None for a failure without a request.</param>
    public delegate void FailureHandler(FailureType type, NetworkResult? result);

    public delegate void LoadPlayerSuccessHandler();

    /// <summary>A load, a sign-up or the like is under way. A success leaves it set.</summary>
    bool registerationRequestSent;

    /// <summary>Where the last player was asked for. Another server may turn out to be better before the answer comes.</summary>
    string askedServer = "";

    public static UserManager? instance => Single<UserManager>.Instance;

    /// <summary>What was submitted in this session. The server may have refused the address.</summary>
    public string registeredEmail { get; private set; } = "";

    public string registeredPhone { get; private set; } = "";

    /// <summary>A player has been read and stored.</summary>
    public event Events.LoadCompleteHandler? LoadComplete;

    public event FailureHandler? OnFailure;

    /// <summary>After <see cref="LoadComplete"/>, and not for a sign-up.</summary>
    public event LoadPlayerSuccessHandler? OnLoadPlayerSuccess;

    public LoadData loadedData { get; private set; } = new();
    public bool loaded { get; private set; }

    /// <summary>The stored name of the city to visit is set.</summary>
    public bool isMapVisitMode => GetMapVisitName() != "";

    static LoadAttempts Attempts => LoadAttempts.Instance;
    static bool IsServerLess => _appController.connection == AppConfig.Connection.serverLess;
    static string PushToken => PushNotificationManager.pushToken is { Length: > 0 } token ? token : "Fake+Token";

    /// <summary>The account's key: whoever sends it gets the account. It never goes to a log.</summary>
    public string GetSalt() => UserPrefs.GetString(UserPrefs.prefKey.salt, "");

    /// <summary>The next session is that account's. Events that the server does not have stay with the account that they are of.</summary>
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

    /// <summary>Stores what the server may not have until that account logs in.</summary>
    public static void KeepEvents(string salt, string events)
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

    /// <summary>Without the server's cookie every later request would be refused.</summary>
    static void ReportMissingSession(string message)
    {
        Qeltlogger.LogError(message);
        AnalyticController.Instance.LogEvent(message);
    }

    /// <returns>The base URL to ask; when another server turns out to be better meanwhile, the game starts anew there.</returns>
    string ExpectAnswer()
    {
        registerationRequestSent = true;
        ServerSelector.PreferredServerUpdated += ServerSelector_PreferredServerUpdated;
        return askedServer = _appController.baseURL;
    }

    static bool HasServerChanged(string server, NetworkResult result) =>
        result.response != HttpStatusCode.OK && server != _appController.baseURL;

    void ServerSelector_PreferredServerUpdated(object? sender, PreferredServerUpdatedEventArgs e)
    {
        if (_appController.loadingState > AppController.LoadingStates.requestPlayerLoadData)
            return;
        if (!registerationRequestSent)
        {
            Qeltlogger.LogWarning("RequestLoad: Load/Signup failed but current best server is changed since then, will reload the game. (2)");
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
