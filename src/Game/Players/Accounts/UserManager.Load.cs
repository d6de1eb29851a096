using System.Net;
using System.Text.Json;

namespace Pellorin.Players;

/// <summary>The part of the account manager that loads an existing account from the server.</summary>
public sealed partial class UserManager
{
    static readonly JsonSerializerOptions indented = new() { WriteIndented = true };

    /// <summary>Loads the player's account from the server, with the secret log-in key that is stored on this device.</summary>
    /// <remarks>Reports a failure if there is no key.</remarks>
    public void Load()
    {
        if (IsServerLess)
            GetLoadPlayerDataFromDisk();
        else if (GetSalt() == "")
            SendFailedEvent(FailureType.userNotFound, null);
        else
            RequestLoad(null, LoadPlayerCallback);
    }

    /// <summary>Sends a log-in request to the server and passes the response to the callback.</summary>
    /// <param name="requestData">What the caller knows of the account, such as its name and password. The rest is filled in.</param>
    /// <remarks>
    /// If the connection fails, the session ends and the next one tries again. After several failed attempts the game asks the player
    /// first.
    /// </remarks>
    public void RequestLoad(LoginRequestData? requestData, Request.CallbackHandler callback)
    {
        Task Load() => TryLoad(requestData, callback);

        var isPlaying = _appController.loadingState == AppController.LoadingStates.loaderKilled;
        (isPlaying ? _networkManager.RunWithoutSending(Load) : Load()).LogFailure(this);
    }

    async Task TryLoad(LoginRequestData? requestData, Request.CallbackHandler callback)
    {
        try
        {
            if (_appController.loadingState < AppController.LoadingStates.requestPlayerLoadData)
                _appController.ChangeState(AppController.LoadingStates.requestPlayerLoadData);
            var body = ThriftCodec.ToBytes(FillLoginRequestData(requestData));
            var server = PrepareAccountRequest();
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

    /// <summary>Reloads the game after a failed attempt to load the player's data, to try again.</summary>
    /// <param name="result">The result of the failed request, or null if the failure had another cause.</param>
    /// <remarks>After several failures in a row, the game asks the player first.</remarks>
    public void LoadFailed(NetworkResult? result = null)
    {
        if (result?.status == NetworkResult.NetworkResultStatus.GameSessionInvalidated)
            // The session of the failed request has already ended, so another reload is not necessary.
            return;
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

    /// <summary>
    /// Completes a log-in request with the data that every request contains, such as the language and the account's secret log-in key.
    /// </summary>
    /// <param name="requestData">The request to complete, or null to create a new one.</param>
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

    /// <summary>
    /// Returns the game events (the player's actions) that an earlier session has saved, because the server may not have received them.
    /// </summary>
    public NetworkEventBatch GetRecoveryBatch()
    {
        // The oldest versions of the game saved events under another name, which HasKey ignores but GetString still reads. The server
        // received those events long ago, so they must not be sent again.
        if (!UserPrefs.HasKey(UserPrefs.prefKey.events))
            return new() { Events = [] };
        var json = UserPrefs.GetString(UserPrefs.prefKey.events);
        try
        {
            return ThriftCodec.FromJson<NetworkEventBatch>(json);
        }
        catch (Exception error)
        {
            // Delete the damaged events, because otherwise every later log-in would fail as well. A copy stays in the preferences for
            // developers who examine the log.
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
            else if (!HttpRequestManager.HasCookies(requestedServer))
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

    /// <summary>Reads a player's data from the server's response, and raises <see cref="LoadComplete"/>.</summary>
    /// <remarks>Data that cannot be read is reported as a failure and causes an exception.</remarks>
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
            if (GetSalt() == loadedData.Salt && _appController.loadingState != AppController.LoadingStates.loaderKilled)
                // The server received these events with the log-in request.
                UserPrefs.DeleteKey(UserPrefs.prefKey.events);
            // A log-in while the player is playing keeps the events that happened during the log-in, for this account or the previous one.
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
