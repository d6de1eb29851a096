/*
 * Gets a player's data, from the server or from a bundled asset when the connection is serverless,
 * and publishes it to the rest of the game. A load, a sign-up and a visit each send one request
 * and end in DeserializeByteToLoadData, which fills loadedData and raises LoadComplete, or in a
 * failure report. A load attempt that throws restarts the session, so its retry count is held in
 * LoadAttempts and not here. During a load or sign-up, registerationRequestSent tells the server
 * selector's handler whether an answer is still awaited or a failure has been reported. Subscribe
 * to the events before calling Load, New or Visit, because the serverless path raises them before
 * the call returns.
 */
using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Hud;
using Pellorin.PlatformServices;
using Pellorin.Protocol;
using Pellorin.Scripting;
using Pellorin.Ui;

namespace Pellorin.Players;

/// <summary>
/// The account: loads the player at the start of a session, signs new ones up, loads the cities of others. Everything
/// is reported through the events.
/// </summary>
public sealed class UserManager : LoadingStateHandler
{
    /// <summary>
    /// The names are part of the analytics event, as in "UserManagerFailure:signup", so renaming a
    /// value also renames what is recorded.
    /// </summary>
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

    static readonly JsonSerializerOptions indented = new() { WriteIndented = true };

    /// <summary>A load, a sign-up or the like is under way. A success leaves it set.</summary>
    bool registerationRequestSent;

    public static UserManager? instance => Single<UserManager>.Instance;

    /// <summary>A player has been read and stored.</summary>
    public event Events.LoadCompleteHandler? LoadComplete;

    public event FailureHandler? OnFailure;

    /// <summary>After <see cref="LoadComplete"/>, and not for a sign-up.</summary>
    public event LoadPlayerSuccessHandler? OnLoadPlayerSuccess;

    /// <summary>
    /// Starts as an empty record, so check loaded before relying on it. It is replaced only after
    /// the new data has been read in full; a failed read leaves the former player in place.
    /// </summary>
    public LoadData loadedData { get; private set; } = new();
    /// <summary>
    /// Once set, it stays true for the life of this object, even if a later load fails.
    /// </summary>
    public bool loaded { get; private set; }

    /// <summary>The stored name of the city to visit is set.</summary>
    public bool isMapVisitMode => GetMapVisitName() != "";

    /// <summary>
    /// Held outside this object, because a failed attempt ends in a reload and the next session
    /// must go on counting.
    /// </summary>
    static LoadAttempts Attempts => LoadAttempts.Instance;
    static bool IsServerLess => _appController.connection == AppConfig.Connection.serverLess;
    static string PushToken => PushNotificationManager.pushToken is { Length: > 0 } token ? token : "Fake+Token";

    /// <summary>The account's key: whoever sends it gets the account. It never goes to a log.</summary>
    public string GetSalt() => UserPrefs.GetString(UserPrefs.prefKey.salt, "");

    /// <summary>
    /// UserPrefs adds the connection to the key, so each server connection has its own account on
    /// this device.
    /// </summary>
    public void SetSalt(string salt) => UserPrefs.SetString(UserPrefs.prefKey.salt, salt);

    public string GetMapVisitName() => UserPrefs.GetString(UserPrefs.prefKey.map_visit_name, "");

    public void SetMapVisitName(string mapVisitName) => UserPrefs.SetString(UserPrefs.prefKey.map_visit_name, mapVisitName);

    /// <summary>Loads this device's own account.</summary>
    public void Load()
    {
        // Without a stored salt there is no account to ask for, so userNotFound is reported at
        // once, with no request and a null result.
        if (IsServerLess)
            GetLoadPlayerDataFromDisk();
        else if (GetSalt() == "")
            SendFailedEvent(FailureType.userNotFound, null);
        else
            RequestLoad(null, LoadPlayerCallback);
    }

    /// <summary>
    /// Asks the server for a player. A line that fails ends this session: each next one makes one more attempt, until
    /// the player is asked.
    /// </summary>
    /// <param name="requestData">What the caller knows of the account; the rest is filled in.</param>
    public void RequestLoad(LoginRequestData? requestData, Request.CallbackHandler callback) =>
        TryLoad(requestData, callback).LogFailure(this);

    async Task TryLoad(LoginRequestData? requestData, Request.CallbackHandler callback)
    {
        // Read before the first await and passed on to LoadFailed, so both use the same retry
        // limit.
        var config = _appController.appConfig;
        try
        {
            // The state only moves forward here: a load requested at a later stage must not set it
            // back.
            if (_appController.loadingState < AppController.LoadingStates.requestPlayerLoadData)
                _appController.ChangeState(AppController.LoadingStates.requestPlayerLoadData);
            // Built inside the try, so an error while collecting the device data also counts as a
            // failed attempt.
            var body = ThriftCodec.ToBytes(FillLoginRequestData(requestData));
            var server = ExpectAnswer();
            // Must agree with the test in LoadFailed, which counts this attempt first. With a
            // retry count of 3, Failed is 0, 1 and 2 at this point, and only 2 gives 2 + 1 >= 3,
            // the last attempt.
            var isLastAttempt = Attempts.Failed + 1 >= config.load_network_retry_count;
            var result = await SendRequestWrapper.SendAsync(server + AppConfig.DEF_LOAD_URL, body, Request.RequestType.POST,
                Request.ContentType.PARAMETERS, 1, isLastAttempt, Attempts.TimeOuts(config));
            // The session may have ended during the wait, and a destroyed manager must not raise
            // events or start another reload.
            if (IsDestroyed)
                return;
            // Runs before the server check, so listeners hear of a failure before the reload. An
            // exception from the callback counts as a failed attempt.
            callback(result);
            if (HasServerChanged(server, result))
            {
                Qeltlogger.LogWarning("RequestLoad: Load failed but current best server is changed since then, will reload the game. (1)");
                _gameManager.Reload(newSession: true);
                return;
            }
            // Reached after an error response too: the server has answered, and reporting the
            // error is up to the callback. The return above skips this, so a change of server
            // keeps the count.
            Attempts.Failed = 0;
            LoadingPage.Retrying = false;
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
            if (!IsDestroyed)
                LoadFailed(config, error);
        }
    }

    void LoadFailed(AppConfig config, Exception error)
    {
        // Counted before the comparison. With a limit of 3, the first two failures reload the
        // game, and the third makes 3 < 3 false and goes on to the pop-up.
        Attempts.Failed++;
        if (Attempts.Failed < config.load_network_retry_count)
        {
            LoadingPage.Retrying = true;
            Qeltlogger.LogWarningFormat("RequestLoad: Load try {0} failed, will retry.", Attempts.Failed);
            _gameManager.Reload(newSession: true);
        }
        else if (error is not NetworkRequestException) // for those the request has asked already
            _gameManager.OpenReloadGamePopUp("load_player_error_title", "load_player_error_message", "retry_button", "");
    }

    /// <summary>Fills in what every log-in tells of the device.</summary>
    public LoginRequestData FillLoginRequestData(LoginRequestData? requestData)
    {
        // Changes and returns the caller's own object. The fields below are overwritten even if
        // the caller has set them; others, if any, keep their values.
        requestData ??= new();
        requestData.DeviceModel = App.Platform.Device.ModelName;
        requestData.DeviceUDID = GetDeviceUniqueIdentifier();
        requestData.Salt = GetSalt();
        requestData.ClientVersion = _appController.bundleVersion;
        requestData.OsVersion = Toolbox.GetDeviceOSVersion();
        requestData.Token = PushToken;
        requestData.RecoveryBatch = GetRecoveryBatch();
        requestData.ClientMarket = _appController.market.ToString();
        requestData.Language = _localization.locale.ToString();
        requestData.CachedScriptHash = ScriptLocalCache.GetLatestScriptHashIfExists() ?? "";
        requestData.CachedJsScriptHash = JsScriptLocalCache.GetLatestScriptHashIfExists() ?? "";
        return requestData;
    }

    public LoginRequestData GetLoginRequestDataForInit() => FillLoginRequestData(null);

    /// <summary>The game events that an earlier session stored and the server may not have.</summary>
    public NetworkEventBatch GetRecoveryBatch()
    {
        // The stored events are not deleted here but only after a player has been read, so a load
        // that fails sends them again next time.
        var json = UserPrefs.GetString(UserPrefs.prefKey.events, "");
        if (json == "")
            return new() { Events = [] };
        try
        {
            return ThriftCodec.FromJson<NetworkEventBatch>(json);
        }
        catch (Exception error)
        {
            // every later load would fail on it, too; it is kept for whoever looks into the log
            Qeltlogger.LogException(error);
            // Copied before the original is deleted, so the text is stored at every moment. The
            // key is not a prefKey, so UserPrefs.DeleteAll leaves this copy alone.
            App.Preferences.SetText("events_damaged_" + _appController.connection, json);
            UserPrefs.DeleteKey(UserPrefs.prefKey.events);
            return new() { Events = [] };
        }
    }

    public void LoadPlayerCallback(NetworkResult result)
    {
        try
        {
            if (result.status == NetworkResult.NetworkResultStatus.GameSessionInvalidated)
            {
                // Neither success nor failure is raised for this status.
                Qeltlogger.LogWarning("LoadPlayerCallback called but with status GameSessionInvalidated. Will return;");
            }
            else if (!HttpRequestManager.HasCookies)
            {
                // Tested before the status code, so even an OK response counts as a failure if it
                // leaves the client without a cookie.
                FailLoad(result);
                ReportMissingSession("Session Id is empty On Load Player.");
            }
            else if (result.response == HttpStatusCode.OK)
            {
                _appController.LogTime("LoadPlayerCallback");
                DeserializeByteToLoadData(result.data);
                // Reached only if the data could be read, because DeserializeByteToLoadData throws
                // otherwise.
                OnLoadPlayerSuccess.Raise(handler => handler());
            }
            else
            {
                FailLoad(result);
            }
        }
        catch (Exception error)
        {
            // Only logged, because DeserializeByteToLoadData has already raised the failure for
            // unreadable data before it threw.
            Qeltlogger.LogException(error);
        }
    }

    void FailLoad(NetworkResult result)
    {
        // Leaves visit mode before listeners are told, so isMapVisitMode is already false in their
        // handlers.
        SetMapVisitName("");
        SendFailedEvent(FailureType.loadPlayer, result);
    }

    /// <summary>Without the server's cookie every later request would be refused.</summary>
    static void ReportMissingSession(string message)
    {
        Qeltlogger.LogError(message);
        AnalyticController.Instance.LogEvent(message);
    }

    public void GetLoadPlayerDataFromDisk() => DeserializeByteToLoadData(ResourceManager.GetTextAsset("load-data"));

    /// <summary>Reads a player and makes it the loaded one. What is no player is reported, and fails.</summary>
    public void DeserializeByteToLoadData(byte[]? data)
    {
        try
        {
            // Missing data is read as an empty array, so null takes the same path as any other
            // unreadable content.
            loadedData = ThriftCodec.FromBytes<LoadData>(data ?? []);
        }
        catch (Exception error)
        {
            Qeltlogger.LogErrorFormat("reading thrift data failed: {0}", error);
            SendFailedEvent(FailureType.loadPlayer, null);
            // Thrown again so that the caller does not go on as if a player were loaded, for
            // example by raising OnLoadPlayerSuccess.
            throw;
        }
        // On a visit the data belongs to someone else. Storing its salt would replace the key to
        // this device's own account, and the events waiting for that account would be lost.
        if (!AppController.MAP_VISIT)
        {
            SetSalt(loadedData.Salt);
            UserPrefs.DeleteKey(UserPrefs.prefKey.events); // the server has them now
            SentryLogger.SetPlayer(loadedData.Id, loadedData.Name);
        }
        Qeltlogger.Log("player initialized :" + (_appController.developmentMode ? Dump(loadedData) : $"\nid: {loadedData.Id}"));
        // Set before the event, so handlers find both loaded and loadedData up to date.
        loaded = true;
        LoadComplete.Raise(handler => handler(this));
    }

    /// <summary>
    /// Returns an empty text if the record cannot be serialized, because an exception here would
    /// stop the load before loaded is set, just for a log entry.
    /// </summary>
    static string Dump(LoadData player)
    {
        try
        {
            return "\n" + JsonSerializer.Serialize(player, indented);
        }
        catch (Exception error) when (error is JsonException or NotSupportedException)
        {
            return "";
        }
    }

    /// <summary>Signs a new player up.</summary>
    public void New()
    {
        if (IsServerLess)
            GetLoadPlayerDataFromDisk();
        else
            SignUp().LogFailure(this);
    }

    async Task SignUp()
    {
        _appController.ChangeState(AppController.LoadingStates.requestPlayerLoadData);
        try
        {
            var offset = App.Platform.Device.TimeZone.BaseUtcOffset;
            // The udid field joins two values with a slash: device "abc" with salt "xyz" gives
            // "abc/xyz", and with no stored salt "abc/".
            var form = Toolbox.ConvertDicToKeyValueString(new()
            {
                ["token"] = PushToken,
                ["deviceModel"] = App.Platform.Device.ModelName,
                ["market"] = _appController.market.ToString(),
                ["udid"] = GetDeviceUniqueIdentifier() + "/" + GetSalt(),
                ["version"] = _appController.bundleVersion,
                ["os"] = Toolbox.GetDeviceOSVersion(),
                ["timeZone"] = (offset.Hours * 100 + offset.Minutes).ToString(), // +03:30 is 330, -04:30 is -430
                ["language"] = _localization.locale.ToString(),
            });
            var server = ExpectAnswer();
            var result = await SendRequestWrapper.SendAsync(server + AppConfig.DEF_SIGNUP_URL, form, Request.RequestType.POST, reloadOnServerFailure: true);
            if (IsDestroyed)
                return;
            if (result.response == HttpStatusCode.OK)
                DeserializeByteToLoadData(result.data);
            else if (HasServerChanged(server, result))
            {
                Qeltlogger.LogWarning("UserManager.New(): Signup failed but current best server is changed since then, will reload the game. (1)");
                _gameManager.Reload(newSession: true);
            }
            else
                throw new NetworkRequestException(result);
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarningFormat("UserManager.New() failed: {0}", error);
            if (IsDestroyed)
                return;
            if (!HttpRequestManager.HasCookies)
                ReportMissingSession("Session Id is empty on Sign Up.");
            // An exception that carries no server result, such as one from reading the body, is
            // reported as an internal server error, so listeners get a non-null result for a
            // failed sign-up.
            SendFailedEvent(FailureType.signup, (error as NetworkRequestException)?.networkResult
                ?? new(HttpStatusCode.InternalServerError, NetworkResult.NetworkResultStatus.ServerError, Guid.Empty));
        }
    }

    /// <summary>Loads the city of another player.</summary>
    public void Visit(string mapVisitName) => LoadVisit(mapVisitName).LogFailure(this);

    async Task LoadVisit(string mapVisitName)
    {
        try
        {
            var form = Toolbox.ConvertDicToKeyValueStringWithEscape(new() { ["name"] = mapVisitName });
            // Does not go through ExpectAnswer, so a visit neither sets the pending flag nor
            // subscribes to server changes.
            var result = await SendRequestWrapper.SendAsync(_appController.baseURL + AppConfig.DEF_VISIT_URL, form,
                Request.RequestType.POST, reloadOnServerFailure: true);
            if (IsDestroyed)
                return;
            if (result.response == HttpStatusCode.OK)
                LoadPlayerCallback(result);
            else
                MapVisitFailed();
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
            if (!IsDestroyed)
                MapVisitFailed();
        }
    }

    /// <summary>Tells the player that the city cannot be shown; the answer leads home.</summary>
    public void MapVisitFailed()
    {
        // Cleared first, so that the reload after the player's answer no longer finds a city to
        // visit.
        SetMapVisitName("");
        AnalyticController.Instance.LogReloadEvent("MapVisitFailed");
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.confirmList, new Dictionary<string, object>
        {
            ["title"] = "mapvisit_player_not_available_title",
            ["message"] = "mapvisit_player_not_available_message",
            ["buttons"] = new List<string> { "mapvisit_player_not_available_button" },
        });
        popup.cancelButton.Active = false;
        popup.OnAccept += (_, _) => _gameManager.Reload(newSession: false);
    }

    public void SendFailedEvent(FailureType type, NetworkResult? result)
    {
        var status = result?.status.ToString() ?? "null";
        var code = result?.response.ToString() ?? "null";
        AnalyticController.Instance.LogEvent("UserManagerFailure:" + type, new() { ["status"] = status, ["code"] = code });
        // A device without an account is an ordinary case, so userNotFound is logged as
        // information and the other types as errors.
        Qeltlogger.LogFormat(type == FailureType.userNotFound ? Qeltlogger.LogLevel.Info : Qeltlogger.LogLevel.Error,
            "UserManager: Failure: {0}, NetworkResult status={1}, code={2}", type, status, code);
        // Cleared before the handlers run. From here on, a change of the preferred server reloads
        // the game at once, since no answer is awaited.
        registerationRequestSent = false;
        OnFailure.Raise(handler => handler(type, result));
    }

    /// <returns>The base URL to ask; when another server turns out to be better meanwhile, the game starts anew there.</returns>
    string ExpectAnswer()
    {
        // Set before subscribing, because the handler takes a cleared flag to mean that the
        // request has already failed.
        registerationRequestSent = true;
        ServerSelector.PreferredServerUpdated += ServerSelector_PreferredServerUpdated;
        return _appController.baseURL;
    }

    /// <summary>
    /// Compares the address used for the request with the current one. An OK response counts
    /// wherever it came from; a failed one is worth repeating only if the game would now ask
    /// another server.
    /// </summary>
    static bool HasServerChanged(string server, NetworkResult result) =>
        result.response != HttpStatusCode.OK && server != _appController.baseURL;

    void ServerSelector_PreferredServerUpdated(object? sender, PreferredServerUpdatedEventArgs e)
    {
        // Past this state the player request is over, so a better server is no reason to interrupt
        // the game.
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
            // Set before the reload and kept in LoadAttempts, so the next session does not abandon
            // a pending request for the same reason again.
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
        // An id of 64 or more characters is shortened to its SHA-1 hash, 40 lower-case hex digits;
        // one of 63 is sent unchanged. The server receives this value at log-in and sign-up, so
        // another limit or format would make the same device look different.
        var id = App.Platform.Device.UniqueId;
        return id.Length >= 64 ? ComputeSha1Hash(id) : id;
    }

    public static string ComputeSha1Hash(string rawData) => Convert.ToHexStringLower(SHA1.HashData(Encoding.UTF8.GetBytes(rawData)));
}
