using System.Net;
using System.Text.Json;

namespace Pellorin.Players;

/// <summary>How a known player is loaded.</summary>
public sealed partial class UserManager
{
    static readonly JsonSerializerOptions indented = new() { WriteIndented = true };

    /// <summary>Loads this device's own account.</summary>
    public void Load()
    {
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
    public void RequestLoad(LoginRequestData? requestData, Request.CallbackHandler callback)
    {
        Task Load() => TryLoad(requestData, callback);

        var isPlaying = _appController.loadingState == AppController.LoadingStates.loaderKilled;
        (isPlaying ? _networkManager.HoldFor(Load) : Load()).LogFailure(this);
    }

    async Task TryLoad(LoginRequestData? requestData, Request.CallbackHandler callback)
    {
        try
        {
            if (_appController.loadingState < AppController.LoadingStates.requestPlayerLoadData)
                _appController.ChangeState(AppController.LoadingStates.requestPlayerLoadData);
            var body = ThriftCodec.ToBytes(FillLoginRequestData(requestData));
            var server = ExpectAnswer();
            var result = await SendRequestWrapper.SendAsync(server + AppConfig.DEF_LOAD_URL, body, Request.RequestType.POST,
                Request.ContentType.PARAMETERS, 1, reloadOnServerFailure: false, Attempts.TimeOuts(_appController.appConfig));
            if (IsDestroyed)
                return;
            LoadingPage.Retrying = false;
            callback(result);
            if (HasServerChanged(server, result))
            {
                Qeltlogger.LogWarning("RequestLoad: Load failed but current best server is changed since then, will reload the game. (1)");
                _gameManager.Reload(newSession: true);
            }
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
            if (!IsDestroyed)
                LoadFailed((error as NetworkRequestException)?.networkResult);
        }
    }

    /// <summary>Ends a session that cannot begin. The next one tries again, but after a few in a row the player is asked.</summary>
    /// <param name="result">Of the line, if that has failed.</param>
    public void LoadFailed(NetworkResult? result = null)
    {
        if (result?.status == NetworkResult.NetworkResultStatus.GameSessionInvalidated)
            return; // it ends already
        Attempts.Failed++;
        if (Attempts.Failed < _appController.appConfig.load_network_retry_count)
        {
            LoadingPage.Retrying = result != null;
            Qeltlogger.LogWarningFormat("RequestLoad: Load try {0} failed, will retry.", Attempts.Failed);
            _gameManager.Reload(newSession: true);
        }
        else if (result == null || !_gameManager.HandleServerErrorCode(result.response, result.status))
            _gameManager.OpenReloadGamePopUp("load_player_error_title", "load_player_error_message", "retry_button", "");
    }

    /// <summary>Fills in what every log-in tells of the device.</summary>
    public LoginRequestData FillLoginRequestData(LoginRequestData? requestData)
    {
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
        Qeltlogger.Log("Updating push token key value : *** in the loading request");
        return requestData;
    }

    public LoginRequestData GetLoginRequestDataForInit() => FillLoginRequestData(null);

    /// <summary>The game events that an earlier session stored and the server may not have.</summary>
    public NetworkEventBatch GetRecoveryBatch()
    {
        // the oldest versions' events, which would still be read, are long with the server
        if (!UserPrefs.HasKey(UserPrefs.prefKey.events))
            return new() { Events = [] };
        var json = UserPrefs.GetString(UserPrefs.prefKey.events);
        try
        {
            return ThriftCodec.FromJson<NetworkEventBatch>(json);
        }
        catch (Exception error)
        {
            // every later load would fail on it, too; it is kept for whoever looks into the log
            Qeltlogger.LogException(error);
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
                Qeltlogger.LogWarning("LoadPlayerCallback called but with status GameSessionInvalidated. Will return;");
            }
            else if (!HttpRequestManager.HasCookies(askedServer))
            {
                FailLoad(result);
                ReportMissingSession("Session Id is empty On Load Player.");
            }
            else if (result.response == HttpStatusCode.OK)
            {
                _appController.LogTime("LoadPlayerCallback");
                DeserializeByteToLoadData(result.data);
                OnLoadPlayerSuccess.Raise(handler => handler());
            }
            else
            {
                FailLoad(result);
            }
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
        }
    }

    void FailLoad(NetworkResult result)
    {
        SetMapVisitName("");
        SendFailedEvent(FailureType.loadPlayer, result);
    }

    public void GetLoadPlayerDataFromDisk() => DeserializeByteToLoadData(ResourceManager.GetTextAsset("load-data"));

    /// <summary>Reads a player and makes it the loaded one. What is no player is reported, and fails.</summary>
    public void DeserializeByteToLoadData(byte[]? data)
    {
        try
        {
            loadedData = ThriftCodec.FromBytes<LoadData>(data ?? []);
        }
        catch (Exception error)
        {
            Qeltlogger.LogErrorFormat("reading thrift data failed: {0}", error);
            SendFailedEvent(FailureType.loadPlayer, null);
            throw;
        }
        if (!AppController.MAP_VISIT)
        {
            UserPrefs.DeleteKey(UserPrefs.prefKey.events); // the server has them now
            SetSalt(loadedData.Salt);
            SentryLogger.SetPlayer(loadedData.Id, loadedData.Name);
        }
        Qeltlogger.Log("player initialized :" + (_appController.developmentMode ? Dump(loadedData) : $"\nid: {loadedData.Id}"));
        loaded = true;
        LoadComplete.Raise(handler => handler(this));
    }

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
}
