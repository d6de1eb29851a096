using System.Net;

namespace Pellorin.Core;

/// <summary>Manages a session after its start: reloads, visits to other cities, connection failures, pauses and the exit.</summary>
public sealed class GameManager : LoadingStateHandler, IAppPauseHook, IAppQuitHook
{
    public delegate void RestartGameHandler();

    public delegate void StartingRestartGameHandler();

    /// <summary>The time without input after which a returning player is offered the new daily present.</summary>
    /// <remarks>After such a long time, a reminder may have brought the player back.</remarks>
    static readonly TimeSpan longAbsence = TimeSpan.FromHours(1);

    readonly SemaphoreQueue reloadSemaphore = new(1, 1);
    readonly ReminderNotifications reminders = new();
    bool restartAttempt;
    bool hasEnded;
    DateTime lastInputTime;

    public static GameManager? instance => Single<GameManager>.Instance;

    /// <summary>The id of the current session. The game uses it to detect responses to requests from an earlier session.</summary>
    /// <remarks>
    /// Each request remembers the id at its start. If the id has changed when the response arrives, the response belongs to an older
    /// session.
    /// </remarks>
    public static Guid CurrentSessionGuid { get; set; } = Guid.NewGuid();

    static bool IsPlaying => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled };

    /// <summary>
    /// Raised right before a reload opens the first scene of the next session, so that subscribers can discard the data of this one.
    /// </summary>
    /// <remarks>Subscribers do not have to unsubscribe, because each session has its own GameManager.</remarks>
    public event RestartGameHandler? OnGameRestarted;

    /// <summary>Raised when the game starts to reload, also for a visit to another player's city.</summary>
    public event StartingRestartGameHandler? OnStartingGameRestart;

    protected override Task OnLoaderKilled()
    {
        _appController.OnDestroyEnd += Instance_OnDestroyEndHandler;
        _inputManager.KeyDown += InputManager_KeyDownHandler;
        lastInputTime = TimeManagerCore.UtcNow;
        _inputManager.Began += (_, _) =>
        {
            OfferDailyPresent();
            lastInputTime = TimeManagerCore.UtcNow;
        };
        DeepLinkManager.Init();
        FullScreenStoryContainer.Init();
        reminders.ReadPrefix();
        reminders.ReadSettings();
        if (TrainingManager.instance is { } training)
            training.OnLevelupEnds += reminders.ReadSettings;
        return base.OnLoaderKilled();
    }

    /// <summary>
    /// Reloads the game in the player's own city. If <paramref name="newSession"/> is true, responses to earlier requests are treated as
    /// outdated.
    /// </summary>
    public void Reload(bool newSession)
    {
        if (newSession)
            CurrentSessionGuid = Guid.NewGuid();
        VisitMap("", flushEvents: false);
    }

    /// <summary>
    /// Ends the current session and starts a new one in the city of the player with the given name. If <paramref name="flushEvents"/> is
    /// true, all waiting game events are sent to the server first.
    /// </summary>
    /// <param name="mapVisitName">An empty text returns to the player's own city.</param>
    public void VisitMap(string mapVisitName, bool flushEvents) => Restart(mapVisitName, flushEvents).LogFailure(this);

    async Task Restart(string mapVisitName, bool flushEvents)
    {
        await reloadSemaphore.WaitAsync();
        try
        {
            // An earlier call, for which this one had to wait, has already ended the session.
            if (hasEnded)
                return;
            Building.EDIT_MODE = false; // Puts down a building that the player is moving, so that it keeps its new position.
            restartAttempt = true;
            if (TrainingManager.IsLocked)
                await _networkManager.ClearAndIgnoreBatchEventList();
            if (flushEvents)
                await _networkManager.FlushBatchList();
            if (mapVisitName != "" && IsPlaying)
                // Schedule the reminders now, because they are about the player's own city, which is not loaded during the visit.
                ScheduleLocalNotifications();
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
        // There is no SceneManager if the session ends before its city is loaded.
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

    /// <summary>Switches to another account, whose player data has just been loaded, and reloads the game.</summary>
    /// <remarks>Deletes the settings of the previous account.</remarks>
    public void ReloadToInGameLoadedPlayer()
    {
        var salt = _userManager.GetSalt();
        // The new account may have unsent events from an earlier session on this device. SetSalt moves them to another setting and back,
        // because DeleteAll would delete them.
        _userManager.SetSalt("");
        UserPrefs.DeleteAll(_appController.connection, but: UserPrefs.KeptForAllAccounts);
        _userManager.SetSalt(salt);
        Reload(newSession: false);
    }

    /// <summary>Opens a popup that reports a problem and reloads the game when it is closed.</summary>
    /// <param name="errorTitle">The text key of the popup's title.</param>
    /// <param name="errorMessage">The text key of the message.</param>
    /// <param name="buttonMessage">The text key of the button.</param>
    /// <param name="extraLogMessage">A detail for the analytics event. The player does not see it.</param>
    public void OpenReloadGamePopUp(string errorTitle, string errorMessage, string buttonMessage, string extraLogMessage)
    {
        var details = extraLogMessage == "" ? "" : "_" + extraLogMessage;
        AnalyticController.Instance.LogReloadEvent(errorTitle + ":" + errorMessage + details);
        // Find the fastest server now, so that the reload uses it.
        ServerSelector.SelectBestServer();
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.noInternetConnection, new Dictionary<string, object>
        {
            ["title"] = errorTitle,
            ["message"] = errorMessage,
            ["buttons"] = new List<string> { buttonMessage },
            // The image shows a broken connection, which suits only failures. Only their button is "retry"; other reloads have another one.
            ["hasPicture"] = buttonMessage == "retry_button",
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

    /// <summary>
    /// Informs the player about a failed request in a popup that reloads the game, and returns whether there is a message for the status
    /// code.
    /// </summary>
    /// <remarks>Without a message, no popup opens. Call this method only if the request will not be sent again.</remarks>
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

    /// <summary>
    /// Whether the status code means that the server rejects the request itself, so that sending it again would not help.
    /// </summary>
    public static bool IsLogicalErrors(HttpStatusCode code) => (int)code is 400 or 403 or 404 or 406 or 409;

    void InputManager_KeyDownHandler(InputManager sender, InputEvent.KeyboardEventArgs args)
    {
        if (args.keyCode != Key.Back || TrainingManager.IsLocked)
            return;
        if (App.Scenes.Find<AdvertPage>() is { } advert)
            // The advert covers everything else, so the Back key must not have any other effect.
            advert.Close(isCompleted: false);
        else if (App.Scenes.Find<BaseProductDraggable>() is { } carried)
            carried.Remove(); // The Back key cancels the drag.
        else if (_popupManager.openPopups.Count > 0)
            _popupManager.RemoveLast();
        else if (_navigator.Peek() is { } screen)
            screen.Leave();
        else
            Exit(false, "", "exit_desc");
    }

    /// <summary>Quits the game, after asking the player to confirm unless <paramref name="forceExit"/> is true.</summary>
    /// <param name="errorTitle">The text key of the question's title.</param>
    /// <param name="errorMessage">The text key of the question.</param>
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

    /// <summary>Sends the player's latest actions to the server, because a player who leaves may not return for a long time.</summary>
    /// <remarks>
    /// Does nothing before the game has started. Also does nothing while the tutorial locks the game, because the next session repeats that
    /// part of the tutorial.
    /// </remarks>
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
        OfferDailyPresent();
        LocalNotificationManager.ClearLocalNotifications();
        ServerSelector.SelectBestServer();
    }

    /// <summary>Reloads the game to offer a new daily present, if the player has returned after a long time without input.</summary>
    /// <remarks>
    /// The game reloads as soon as no screen or popup is open. This also covers a window that stayed open on a computer that did not sleep.
    /// </remarks>
    void OfferDailyPresent()
    {
        if (TimeManagerCore.UtcNow - lastInputTime > longAbsence && !AppController.MAP_VISIT)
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

    /// <summary>
    /// Marks all time slots for reminder notifications as free. Does not cancel the scheduled reminders, which the caller must have done
    /// before.
    /// </summary>
    /// <remarks>Each slot allows one reminder about a building.</remarks>
    public void ResetNotificationSettings() => reminders.FreeSlots();

    /// <summary>Schedules the notifications that remind the player of the city, for example when a building is finished.</summary>
    /// <remarks>During a visit to another city, the reminders from before the visit stay unchanged.</remarks>
    public void ScheduleLocalNotifications()
    {
        if (!AppController.MAP_VISIT)
            reminders.Schedule();
    }
}
