using System.Net;

namespace Pellorin.Core;

/// <summary>Controls the start of a session: loads the player, the rules and the city, and reports each step as a loading state.</summary>
/// <remarks>A session lasts from log-in until the game reloads, which destroys this object and the session's managers.</remarks>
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

    /// <summary>Whether the game is showing or loading the city of another player, whom the player is visiting.</summary>
    public static bool MAP_VISIT { get; private set; }

    public LoadingStates loadingState { get; private set; }

    /// <summary>Whether a moderator of the game has logged in. Lists of players and the profiles of tribes then also show ids.</summary>
    public bool moderatorMode { get; set; }

    public bool isBrackwynBuild { get; private set; }

    public AppConfig appConfig => _appConfig ??= Game.ReadConfig();

    /// <summary>The settings that define how each type of building, character and other map element is displayed.</summary>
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

    /// <summary>
    /// The address of the current game server and the version of its interface, to which the path of each request is appended without a
    /// separator.
    /// </summary>
    public string baseURL => appConfig.GetBaseURL(withVersion: true);

    public bool isGlobalMarket => market is AppConfig.Market.AppStore or AppConfig.Market.GooglePlay
        or AppConfig.Market.BrackwynGooglePlay or AppConfig.Market.MicrosoftStore;

    public bool isAppStoreMarket => market is AppConfig.Market.AppStore or AppConfig.Market.AppStoreZarinPal
        or AppConfig.Market.AnardoniZarinPal;

    /// <summary>Raised when the start of the session reaches its next step, such as loading the city.</summary>
    public event Events.StateChangeHandler? StateChanged;

    public event Events.DestroyEndHandler? OnDestroyEnd
    {
        add => Subscribers.AddOnce(ref onDestroyEnd, value);
        remove => Subscribers.Remove(ref onDestroyEnd, value);
    }

    public bool IsGoogleSupportedMarket() => market != AppConfig.Market.Aptoide;

    /// <summary>Switches to the given step in the start of a session, and notifies all subscribers.</summary>
    /// <remarks>
    /// If a subscriber switches to a further state, that change waits until all subscribers have received the current one.
    /// </remarks>
    /// <param name="progress">The loading progress to report. With 0, the number of the loading state is reported instead.</param>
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

    /// <summary>Logs a message about a completed loading step, with the current time and the seconds since the previous step.</summary>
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
        // The loading page needs texts before a server has been chosen, so use the texts on this device.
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
        async = App.Scenes.LoadAdditional("main");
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

    /// <summary>Whether a failed request was sent in the current session, and not before the game was last reloaded.</summary>
    /// <remarks>Also true for failures without a request, such as player data that cannot be read.</remarks>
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
            // The cached rules may be damaged. Without them, the server sends the rules again at the next log-in.
            ScriptLocalCache.DeleteAllCachedScripts();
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
            _userManager.LoadFailed();
    }

    /// <summary>Initializes the player from the data that the server sent, and returns whether the data is complete.</summary>
    /// <remarks>If it is, the city is loaded next.</remarks>
    bool LoadPlayer()
    {
        try
        {
            PushNotificationManager.instance();
            // LocalNotificationManager.Init cancels all reminders. During a visit to another city, the reminders about the player's own
            // city must stay.
            if (!MAP_VISIT)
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

    /// <summary>Starts to build the city if both the player's data and the main scene are loaded. Called repeatedly until then.</summary>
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
