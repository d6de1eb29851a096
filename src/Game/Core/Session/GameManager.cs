using System.Net;

namespace Pellorin.Core;

/// <summary>The life of a session after its start: reloads, visits to other cities, failures, pause and exit.</summary>
public sealed class GameManager : LoadingStateHandler, IAppPauseHook, IAppQuitHook
{
    public delegate void RestartGameHandler();

    public delegate void StartingRestartGameHandler();

    /// <summary>Whoever was away for longer may have been called back by a reminder.</summary>
    static readonly TimeSpan longAbsence = TimeSpan.FromHours(1);

    readonly SemaphoreQueue reloadSemaphore = new(1, 1);
    readonly ReminderNotifications reminders = new();
    bool restartAttempt;
    bool hasEnded;
    DateTime touchedAt;

    public static GameManager? instance => Single<GameManager>.Instance;

    /// <summary>Every request carries it; an answer with another one belongs to an older session.</summary>
    public static Guid CurrentSessionGuid { get; set; } = Guid.NewGuid();

    static bool IsPlaying => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled };

    /// <summary>Right before the next session's first scene is loaded: empty what is kept beyond sessions, and unsubscribe.</summary>
    public event RestartGameHandler? OnGameRestarted;

    /// <summary>The session has begun to end.</summary>
    public event StartingRestartGameHandler? OnStartingGameRestart;

    protected override Task OnLoaderKilled()
    {
        _appController.OnDestroyEnd += Instance_OnDestroyEndHandler;
        _inputManager.KeyDown += InputManager_KeyDownHandler;
        touchedAt = TimeManagerCore.UtcNow;
        _inputManager.Began += (_, _) =>
        {
            Greet();
            touchedAt = TimeManagerCore.UtcNow;
        };
        DeepLinkManager.Init();
        FullScreenStoryContainer.Init();
        reminders.ReadPrefix();
        reminders.ReadSettings();
        if (TrainingManager.instance is { } training)
            training.OnLevelupEnds += reminders.ReadSettings;
        return base.OnLoaderKilled();
    }

    /// <summary>Ends the session and starts it anew.</summary>
    /// <param name="newSession">Answers that are still under way will count as old.</param>
    public void Reload(bool newSession)
    {
        if (newSession)
            CurrentSessionGuid = Guid.NewGuid();
        VisitMap("", flushEvents: false);
    }

    /// <summary>Starts the session anew in another player's city, or with an empty name in the own one.</summary>
    public void VisitMap(string mapVisitName, bool flushEvents) => Restart(mapVisitName, flushEvents).LogFailure(this);

    async Task Restart(string mapVisitName, bool flushEvents)
    {
        await reloadSemaphore.WaitAsync();
        try
        {
            // the reload before this one has ended the session already
            if (hasEnded)
                return;
            restartAttempt = true;
            if (TrainingManager.IsLocked)
                await _networkManager.ClearAndIgnoreBatchEventList();
            if (flushEvents)
                await _networkManager.FlushBatchList();
            if (mapVisitName != "" && IsPlaying)
                ScheduleLocalNotifications(); // while the own city is there
            _userManager.SetMapVisitName(mapVisitName);
            if (mapVisitName != "" || AppController.MAP_VISIT)
                await LeaveCity();
            _appController.OnDestroyEnd += Instance_OnDestroyEndHandler;
            _appController.SceneObject.Destroy();
            hasEnded = true;
            OnStartingGameRestart.Raise(handler => handler());
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
        }
        finally
        {
            reloadSemaphore.Release();
        }
    }

    static async Task LeaveCity()
    {
        _popupManager.RemoveAll();
        AnalyticController.Instance.LogEvent("MapVisit");
        if (_navigator.OpenScreensCount > 0)
        {
            _navigator.PopAll(quick: false);
            await Task.Delay(TimeSpan.FromMilliseconds(300), App.Clock);
        }
        CameraPan.instance?.ZoomOutLoadAnimation();
        if (MapVisitBlurHandler.instance is not { } blur)
            return;
        blur.StartFadeOutAnimation();
        while (blur.IsAnimationPlaying && !blur.IsDestroyed)
            await Task.Delay(TimeSpan.FromMilliseconds(10), App.Clock);
    }

    void Instance_OnDestroyEndHandler(SceneObject sender)
    {
        _appController.OnDestroyEnd -= Instance_OnDestroyEndHandler;
        // none yet when the session ends before its city is there
        SceneManager.instance?.DispatchEarthTouch(passTrainingLock: false);
        RestartGameWithProperScene();
    }

    void RestartGameWithProperScene()
    {
        if (!restartAttempt)
            return;
        LoadingPage.MapVisitLoadingMode = _userManager.isMapVisitMode || AppController.MAP_VISIT;
        OnGameRestarted.Raise(handler => handler());
        App.Scenes.Load(_appController.loadingState == AppController.LoadingStates.loadingUser ? "preload" : "loading");
        restartAttempt = false;
    }

    /// <summary>Switches to another account that was just loaded.</summary>
    public void ReloadToInGameLoadedPlayer()
    {
        var salt = _userManager.GetSalt();
        _userManager.SetSalt(""); // takes the events that still wait out of the settings
        UserPrefs.DeleteAll(_appController.connection, but: UserPrefs.OfTheDevice);
        _userManager.SetSalt(salt);
        Reload(newSession: false);
    }

    /// <summary>Tells the player of something that only a reload mends. Title, message and button are keys of texts.</summary>
    /// <param name="extraLogMessage">For the analytics only.</param>
    public void OpenReloadGamePopUp(string errorTitle, string errorMessage, string buttonMessage, string extraLogMessage)
    {
        var details = extraLogMessage == "" ? "" : "_" + extraLogMessage;
        AnalyticController.Instance.LogReloadEvent(errorTitle + ":" + errorMessage + details);
        ServerSelector.SelectBestServer(); // the retry goes to the best one
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.noInternetConnection, new Dictionary<string, object>
        {
            ["title"] = errorTitle,
            ["message"] = errorMessage,
            ["buttons"] = new List<string> { buttonMessage },
            ["hasPicture"] = buttonMessage == "retry_button", // of a failure; some news need a reload, too
        });
        popup.OnAccept += (_, _) => ReloadSoon().LogFailure(this);
        popup.OnCancel += (_, _) => ReloadSoon().LogFailure(this);
    }

    async Task ReloadSoon()
    {
        await Task.Delay(TimeSpan.FromMilliseconds(500), App.Clock);
        if (!IsDestroyed)
            Reload(newSession: true);
    }

    /// <summary>Opens the reload popup for a request that finally failed, if the player can do something about it.</summary>
    /// <returns>Whether it did.</returns>
    public bool HandleServerErrorCode(HttpStatusCode code, NetworkResult.NetworkResultStatus status)
    {
        Qeltlogger.LogErrorFormat("ServerErrorCode: Received {0} ({1}), status: {2}", code, (int)code, status);
        var isOffline = code is 0 or HttpStatusCode.RequestTimeout
            || status is NetworkResult.NetworkResultStatus.NetworkError or NetworkResult.NetworkResultStatus.Unknown;
        if (isOffline)
            OpenReloadGamePopUp("no_internet_connection_title", "no_internet_connection_message", "retry_button", status.ToString());
        else if ((int)code is 401 or 405 or 410 or 412 or 500 or 503)
            OpenReloadGamePopUp("", "response_" + (int)code, "retry_button", status.ToString());
        else
            return false;
        return true;
    }

    /// <summary>The server refuses the request itself; trying again would not help.</summary>
    public static bool IsLogicalErrors(HttpStatusCode code) => (int)code is 400 or 403 or 404 or 406 or 409;

    void InputManager_KeyDownHandler(InputManager sender, InputEvent.KeyboardEventArgs args)
    {
        if (args.keyCode != Key.Back || TrainingManager.IsLocked)
            return;
        if (App.Scenes.Find<AdvertPage>() is { } advert)
            advert.Close(isCompleted: false); // nobody sees what lies below
        else if (App.Scenes.Find<BaseProductDraggable>() is { } carried)
            carried.Remove(); // he has changed his mind
        else if (_tooltipManager is { toolTip: not null, trigger.place: null }) // one that the mouse asked for goes by itself
            _tooltipManager.HideToolTip(quick: false).LogFailure(this);
        else if (_popupManager.openPopups.Count > 0)
            _popupManager.RemoveLast();
        else if (_navigator.Peek() is { } screen)
            screen.Leave();
        else if (_sceneManager.mapElements.selectedMapElement?.DeSelect() != true) // its bar goes with it
            Exit(false, "", "exit_desc");
    }

    /// <summary>Leaves the game, unless forced only after a question.</summary>
    public void Exit(bool forceExit, string errorTitle, string errorMessage)
    {
        if (forceExit)
        {
            ForceExit();
            return;
        }
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.simpleConfirm, new Dictionary<string, object>
        {
            ["title"] = errorTitle,
            ["message"] = errorMessage,
        });
        popup.OnAccept += (_, _) => ForceExit();
    }

    public void ForceExit()
    {
        ScheduleLocalNotifications();
        App.Platform.Device.Quit();
    }

    public void OnAppPause(bool paused)
    {
        if (!IsPlaying)
            return;
        Qeltlogger.Log("APLICATION PAUSE " + paused);
        try
        {
            if (paused)
                Pause();
            else
                Resume();
        }
        catch (Exception error)
        {
            Qeltlogger.LogError(error.Message);
        }
    }

    /// <summary>Whoever leaves may stay away for long. What the locked tutorial has done begins anew.</summary>
    internal Task SendEvents() => IsPlaying && !TrainingManager.IsLocked ? _networkManager.FlushBatchList() : Task.CompletedTask;

    void Pause()
    {
        SendEvents().LogFailure(this);
        ScheduleLocalNotifications();
        SceneManager.instance?.DispatchEarthTouch(passTrainingLock: false);
    }

    void Resume()
    {
        if (!AppController.MAP_VISIT)
            LocalNotificationManager.CancelAllLocalNotifications();
        Greet();
        LocalNotificationManager.ClearLocalNotifications();
        ServerSelector.SelectBestServer();
    }

    /// <summary>
    /// Who comes back after long finds the new day's present, also where the window was open and the machine awake. First he ends what he
    /// was in the middle of.
    /// </summary>
    void Greet()
    {
        if (TimeManagerCore.UtcNow - touchedAt > longAbsence && !AppController.MAP_VISIT)
            ScreenController.instance!.CallWhenScreenIsFree(() =>
            {
                if (StartUpEventManager.HasNewReward)
                    Reload(newSession: false);
            });
    }

    public void OnAppQuit()
    {
        Qeltlogger.Log("Application is exiting.");
        if (IsPlaying)
            ScheduleLocalNotifications();
    }

    /// <summary>The reminders were cancelled: each time of the day is free again.</summary>
    public void ResetNotificationSettings() => reminders.FreeSlots();

    /// <summary>Plans the reminders of the player's own city. During a visit those stand that were planned when it was left.</summary>
    public void ScheduleLocalNotifications()
    {
        if (!AppController.MAP_VISIT)
            reminders.Schedule();
    }
}
