using System.Net;

namespace Pellorin.Core;

/// <summary>
/// Walks a session from an empty screen to the running game. It lives until a reload destroys it, and the session's
/// managers with it.
/// </summary>
public sealed partial class AppController : DravelObject
{
    public enum LoadingStates
    {
        loadingUser,
        playerLoadBegan,
        requestPlayerLoadData,
        startInitPlayer,
        loadingScene,
        loadingMap,
        loaded,
        loaderKilled,
    }

    readonly Queue<(LoadingStates State, float Progress)> changes = new();
    bool isChanging;

    AppConfig? _appConfig;
    AssetsData? _assetsData;
    Events.DestroyEndHandler? onDestroyEnd;
    SceneLoad? async;
    string prevMessage = "";
    DateTimeOffset prevTime;

    static AppController() => App.Starting += () => MAP_VISIT = false;

    public static AppController? instance => Single<AppController>.Instance;

    /// <summary>This session shows, or will show, the city of another player.</summary>
    public static bool MAP_VISIT { get; private set; }

    public LoadingStates loadingState { get; private set; }

    /// <summary>A moderator has logged in: lists of players and tribes show ids.</summary>
    public bool moderatorMode { get; set; }

    public bool isBrackwynBuild { get; private set; }

    public AppConfig appConfig => _appConfig ??= Game.ReadConfig();

    /// <summary>How the kinds of things on the map are presented.</summary>
    public AssetsData assetsData
    {
        get => _assetsData ??= AssetsData.Load();
        init => _assetsData = value;
    }

    public AppConfig.Connection connection => appConfig.connection;
    public string bundleVersion => appConfig.bundleVersion;
    public bool skipTraining => appConfig.skipTraining;
    public bool freezePlayer => appConfig.freezePlayer;
    public bool developmentMode => appConfig.developmentMode;

    public AppConfig.Market market
    {
        get => appConfig.market;
        set => appConfig.market = value;
    }

    /// <summary>Every path of the server is appended to it.</summary>
    public string baseURL => appConfig.GetBaseURL(withVersion: true);

    public bool isGlobalMarket => market is AppConfig.Market.AppStore or AppConfig.Market.GooglePlay
        or AppConfig.Market.BrackwynGooglePlay or AppConfig.Market.MicrosoftStore;

    public bool isAppStoreMarket => market is AppConfig.Market.AppStore or AppConfig.Market.AppStoreZarinPal
        or AppConfig.Market.AnardoniZarinPal;

    public event Events.StateChangeHandler? StateChanged;

    public event Events.DestroyEndHandler? OnDestroyEnd
    {
        add => Subscribers.AddOnce(ref onDestroyEnd, value);
        remove => Subscribers.Remove(ref onDestroyEnd, value);
    }

    public bool IsGoogleSupportedMarket() => market != AppConfig.Market.Aptoide;

    /// <summary>
    /// Moves the start on. A change made by a subscriber waits until all have heard of the present one, so that
    /// everybody gets every state, in order.
    /// </summary>
    /// <param name="progress">0 stands for the state's number.</param>
    public void ChangeState(LoadingStates loadingStates, float progress = 0)
    {
        changes.Enqueue((loadingStates, progress));
        if (isChanging)
            return;
        isChanging = true;
        while (changes.TryDequeue(out var change))
        {
            loadingState = change.State;
            LogTime(change.State.ToString());
            AnalyticController.Instance.LogAppLoadingState(change.State);
            var args = new Events.StateChangeEventArgs(change.State, change.Progress == 0 ? (float)change.State : change.Progress);
            StateChanged.Raise(handler => handler(this, args));
            if (change.State == LoadingStates.loaded)
                Finalizing();
        }
        isChanging = false;
    }

    /// <summary>Writes to the log when something happened, and how long after the last such line.</summary>
    public void LogTime(string message)
    {
        var now = App.Clock.GetUtcNow();
        if (prevMessage == "")
            Qeltlogger.LogFormat("{0} at {1}", message, now.ToUnixTimeSeconds());
        else
            Qeltlogger.LogFormat("{0} at {1} - {2} seconds since {3}", message, now.ToUnixTimeSeconds(), now - prevTime, prevMessage);
        (prevMessage, prevTime) = (message, now);
    }

    protected override Task OnCreated()
    {
        isBrackwynBuild = market == AppConfig.Market.BrackwynGooglePlay;
        // the loading page has texts before any server is known
        _localization.FetchData(AppConfig.Connection.serverLess);
        Delay(Init, 0.01f);
        return Task.CompletedTask;
    }

    void Init()
    {
        if (!ServerSelector.IsEverInitialized)
            ServerSelector.SelectBestServer();
        SentryLogger.Init(SceneObject, bundleVersion);
        App.Scenes.Keep(SceneObject);
        App.Platform.Device.KeepsScreenOn = true;
        Repeat(CheckSceneLoading, 0.1f, 0.1f);
        async = App.Scenes.LoadBeside("main");
        if (connection == AppConfig.Connection.local)
            Qeltlogger.Log("We don't need to send analytic info in local connection");
        else
            AnalyticController.Instance.Initialize();
        ChangeState(LoadingStates.loadingUser);
        Delay(() => LoadUserData().LogFailure(this), 0.05f);
    }

    async Task LoadUserData()
    {
        var obstacle = await Game.Obstacle;
        if (IsDestroyed)
            return;
        if (obstacle is var (message, file))
        {
            RefuseToLoad(message, file);
            return;
        }
        ChangeState(LoadingStates.playerLoadBegan);
        _userManager.LoadComplete += UserManager_LoadCompleteHandler;
        _userManager.OnFailure += UserManager_FailureHandler;
        var mapVisitName = _userManager.GetMapVisitName();
        MAP_VISIT = mapVisitName != "";
        if (MAP_VISIT)
        {
            PersistanceScript.Instance.LoadAfterMapVisit = true;
            _userManager.Visit(mapVisitName);
        }
        else
        {
            Qeltlogger.Log("Load user data");
            _userManager.Load();
        }
    }

    static void RefuseToLoad(string message, string file)
    {
        var popup = _popupManager.AddNotice("", message, "ok_button", file.AsTyped());
        popup.OnAccept += (_, _) => App.Platform.Device.Quit();
        popup.OnCancel += (_, _) => App.Platform.Device.Quit();
    }

    void UserManager_LoadCompleteHandler(DravelObject sender)
    {
        StopWaitingForLoad();
        InitPlayer().LogFailure(this);
    }

    void UserManager_FailureHandler(UserManager.FailureType type, NetworkResult? result)
    {
        StopWaitingForLoad();
        if (type == UserManager.FailureType.userNotFound || result?.response == HttpStatusCode.NotFound)
        {
            _userManager.LoadComplete += UserManager_new_LoadCompleteHandler;
            _userManager.OnFailure += UserManager_new_FailureHandler;
            _userManager.New();
        }
        else if (type == UserManager.FailureType.loadPlayer && IsOfThisSession(result))
            _gameManager.OpenReloadGamePopUp("load_player_error_title", "load_player_error_message", "retry_button", "");
    }

    void StopWaitingForLoad()
    {
        _userManager.LoadComplete -= UserManager_LoadCompleteHandler;
        _userManager.OnFailure -= UserManager_FailureHandler;
    }

    void UserManager_new_LoadCompleteHandler(DravelObject sender)
    {
        StopWaitingForSignUp();
        Delay(() => InitPlayer().LogFailure(this), 0.2f);
    }

    void UserManager_new_FailureHandler(UserManager.FailureType type, NetworkResult? result)
    {
        StopWaitingForSignUp();
        if (IsOfThisSession(result))
            _gameManager.OpenReloadGamePopUp("no_internet_connection_title", "no_internet_connection_message", "retry_button", "");
    }

    void StopWaitingForSignUp()
    {
        _userManager.LoadComplete -= UserManager_new_LoadCompleteHandler;
        _userManager.OnFailure -= UserManager_new_FailureHandler;
    }

    /// <summary>A failure before any answer, such as a player that cannot be read, has no session of its own.</summary>
    static bool IsOfThisSession(NetworkResult? result) =>
        result == null || result.requestSessionId == Guid.Empty || result.requestSessionId == GameManager.CurrentSessionGuid;

    async Task InitPlayer()
    {
        try
        {
            ChangeState(LoadingStates.startInitPlayer);
            var data = _userManager.loadedData;
            var hasScripts = SessionScripts.InstallRules(data) && await SessionScripts.InstallProgram(data);
            if (IsDestroyed)
                return;
            if (!hasScripts)
            {
                _userManager.LoadFailed();
                return;
            }
            SessionScripts.ReadNetworkSettings(appConfig);
            if (CheckClientVersion())
                StartGame();
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
            ScriptLocalCache.DeleteAllCachedScripts(); // the next log-in brings the rules anew, should those be damaged here
            if (!IsDestroyed)
                _userManager.LoadFailed();
        }
    }

    void StartGame()
    {
        if (LoadPlayer())
        {
            LoadAttempts.Instance.Failed = 0;
            ChatWatchdogHandler.instance?.InitializeMqttManager();
        }
        else
            _gameManager.OpenReloadGamePopUp("load_player_error_title", "load_player_error_message", "retry_button", "");
    }

    /// <returns>Whether the player's data was complete.</returns>
    bool LoadPlayer()
    {
        try
        {
            PushNotificationManager.instance();
            if (!MAP_VISIT) // which keeps the reminders of the own city
                LocalNotificationManager.Init();
        }
        catch (Exception error)
        {
            Qeltlogger.LogErrorFormat("Notification initialization failed: {0}", error);
        }
        AnalyticController.Instance.InitAdjust();
        if (!_player.Init(_userManager.loadedData))
            return false;
        _localization.FetchData(connection);
        LogTime("_localization.FetchData");
        ChangeState(LoadingStates.loadingScene);
        return true;
    }

    /// <summary>The city waits for whichever comes last, the player or the scene.</summary>
    void CheckSceneLoading()
    {
        if (async is not { IsDone: true } || loadingState != LoadingStates.loadingScene)
            return;
        CancelDelay(CheckSceneLoading);
        ChangeState(LoadingStates.loadingMap);
    }

    static void Finalizing() => App.Platform.Device.KeepsScreenOn = false;

    protected override void OnDestroyed()
    {
        StateChanged = null;
        onDestroyEnd.Raise(handler => handler(SceneObject));
    }
}
