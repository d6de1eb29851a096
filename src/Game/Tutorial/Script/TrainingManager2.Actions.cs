using static Pellorin.Ui.PopupManager;

namespace Pellorin.Tutorial;

// The server's JavaScript program calls these methods by their names. All of them run on the game thread.
public sealed partial class TrainingManager2
{
    /// <summary>
    /// The token that the game reports to the server's JavaScript program when the player closes the open popup with an animation.
    /// </summary>
    string animationDialogFinishedNotificationToken = "";

    /// <summary>How many hints <see cref="showHint"/> has shown so far.</summary>
    int hints;

    /// <summary>Shows an arrow at the button or map element with the given key, and locks the rest of the game.</summary>
    /// <returns>
    /// The given key, which is also the token. It is reported to the JavaScript program when the player has followed the arrow.
    /// </returns>
    public string showPointer(string pointerKey)
    {
        Act(nameof(showPointer), () =>
        {
            LockByActions();
            lastPointerKey = pointerKey;
            OnPointerShowEvent.Raise(handler => handler(pointerKey));
            return Task.CompletedTask;
        });
        return pointerKey;
    }

    public void hidePointer(string pointerKey) => ActAtOnce(nameof(hidePointer), () =>
    {
        Delay(unlockByActions, unlockDelay);
        lastPointerKey = "";
        OnPointerHideEvent.Raise(handler => handler(pointerKey));
    });

    /// <summary>Shows the mentor's messages with the given text keys, one after another.</summary>
    /// <returns>A token that is reported to the JavaScript program when the player has read all messages.</returns>
    public string showDialog(string[] dialogs) => ActWithToken(nameof(showDialog), async () =>
    {
        LockByActions();
        try
        {
            var mentor = (MentorPopup)_popupManager.Add(PopupType.mentor);
            foreach (var dialog in dialogs)
                await mentor.ShowMessage(dialog);
            _popupManager.Remove(mentor);
        }
        finally
        {
            Delay(unlockByActions, unlockDelay);
        }
    });

    /// <summary>Opens the popup with the given key, in which an animation shows how to produce or collect something.</summary>
    /// <returns>A token that is reported to the JavaScript program when the popup closes.</returns>
    public string showAnimationDialog(string key)
    {
        var token = NewToken();
        Act(nameof(showAnimationDialog), async () =>
        {
            if (key is not ("produce_animation" or "collect_animation" or "factory_produce" or "factory_collect"))
            {
                Qeltlogger.LogWarning($"TrainingManager2.showAnimationDialog: unknown key: {key}");
                await Report(token);
                return;
            }
            _popupManager.Add(key.StartsWith("factory") ? FactoryTraining() : PopupType.wheatTraining, new Dictionary<string, object>
            {
                ["state"] = key.Contains("produce")
                    ? TrainingAnimationPopup.animationState.produce : TrainingAnimationPopup.animationState.collect,
                ["isTrainingManager2"] = true,
            });
            isAnimationDialogPresent = true;
            animationDialogFinishedNotificationToken = token;
            // A second popup replaces the first one, so the handler must not be subscribed twice.
            _popupManager.Removed -= AnimationDialogPopupManagerRemoved;
            _popupManager.Removed += AnimationDialogPopupManagerRemoved;
        });
        return token;
    }

    /// <summary>
    /// Shows the text with the given key in the mentor's speech bubble at the edge of the window, as soon as no screen is open.
    /// </summary>
    public void showMiniDialog(string dialog) => Act(nameof(showMiniDialog), () => TaskOverlay.instance!.ShowNewTask(dialog));

    public void hideMiniDialog() => ActAtOnce(nameof(hideMiniDialog), () => TaskOverlay.instance!.HideCurrentTask());

    public string waitSeconds(double seconds, bool lockAllTouch) => ActWithToken(nameof(waitSeconds), async () =>
    {
        Qeltlogger.LogInfoFormat("TrainingManager2.waitSeconds: {0}, {1}", seconds, lockAllTouch);
        try
        {
            if (lockAllTouch)
            {
                LockByActions();
                CancelDelay(unlockAllTouch);
                OnBlockAllTouchChanged.Raise(handler => handler(this, true));
            }
            await Task.Delay(TimeSpan.FromSeconds(seconds), App.Clock);
        }
        finally
        {
            if (lockAllTouch)
            {
                Delay(unlockByActions, unlockDelay);
                Delay(unlockAllTouch, unlockDelay);
            }
        }
        Qeltlogger.LogInfoFormat("TrainingManager2.waitSeconds finished: {0}, {1}", seconds, lockAllTouch);
    });

    /// <summary>
    /// Reports to the server that the player has reached the tutorial step with the given key, and sends all waiting events.
    /// </summary>
    public void flush(string key) => Act(nameof(flush), () =>
    {
        Qeltlogger.LogInfo($"TrainingManager2.flush: {key}");
        _networkManager.Tell("OnTraining2Proceed", ("step", key));
        _networkManager.StartFlushingBatchList();
        return Task.CompletedTask;
    });

    public void zoomTo(float z) => _cameraPan.Zoomto(z);

    public void moveCameraToBuilding(int buildingId)
    {
        if (_player.buildings.TryGetValue(buildingId, out var building))
            _cameraPan.Moveto(building.Transform.Position, Vector2.Zero);
    }

    public void showOnScreenAlert(string text, bool isCritical) => LogManager.Alert(text, LogManager.Type.info,
        GUIUtils.GetColor(isCritical ? GUIUtils.Colors.unavailbledOrange : GUIUtils.Colors.availabledWhite),
        LogManager.AlertPosition.middle);

    /// <summary>Highlights all buttons and buildings with the given key, and stops after the given number of seconds.</summary>
    public void showHint(string hintKey, float timeoutSeconds) => Act(nameof(showHint), async () =>
    {
        var hint = ++hints;
        lastHintKey = hintKey;
        OnHintShowEvent.Raise(handler => handler(hintKey));
        await Task.Delay(TimeSpan.FromSeconds(timeoutSeconds), App.Clock);
        // If the same hint has been shown again in the meantime, it ends later.
        if (hint == hints || lastHintKey != hintKey)
            EndHint(hintKey);
    });

    public void hideHint(string hintKey) => Act(nameof(hideHint), () =>
    {
        EndHint(hintKey);
        return Task.CompletedTask;
    });

    public void closeAllPopupsAndScreens()
    {
        _navigator.PopAll(quick: false);
        _popupManager.RemoveAll();
    }

    public void disableNetworkFlush() => networkEventsLocked = true;

    public void enableNetworkFlush()
    {
        networkEventsLocked = false;
        _networkManager.StartFlushingBatchList();
    }

    public void lockMapClick()
    {
        CancelDelay(unlockByScript);
        lockedByScript = true;
    }

    public void unlockMapClick() => Delay(unlockByScript, unlockDelay);

    /// <summary>
    /// Stops sending signals about touches and passing seconds to the server's JavaScript program, because its tutorial has ended.
    /// </summary>
    public void finished() => StopForwarding();

    void EndHint(string hintKey)
    {
        if (lastHintKey == hintKey)
            lastHintKey = "";
        OnHintHideEvent.Raise(handler => handler(hintKey));
    }

    static string NewToken() => Guid.NewGuid().ToString();

    static PopupType FactoryTraining()
    {
        try
        {
            return _scriptEngine.EvaluateFormula("farming_test_01").AsInt == 1 ? PopupType.factoryTraining2 : PopupType.factoryTraining;
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarningFormat("farming_test_01 failed: {0}", error);
            return PopupType.factoryTraining;
        }
    }

    /// <summary>Runs an action of the scripted tutorial in the background.</summary>
    /// <param name="name">The action's name for error messages.</param>
    /// <returns>A token that is reported to the JavaScript program when the action has finished without an exception.</returns>
    string ActWithToken(string name, Func<Task> action)
    {
        var token = NewToken();
        Act(name, async () =>
        {
            await action();
            if (!IsDestroyed)
                await Report(token);
        });
        return token;
    }

    void Act(string name, Func<Task> action) => Run(name, action).LogFailure(this);

    /// <summary>
    /// Runs an action of the scripted tutorial as soon as the loading page has closed, and logs exceptions under the given name.
    /// </summary>
    async Task Run(string name, Func<Task> action)
    {
        try
        {
            while (AppController.instance is not { loadingState: AppController.LoadingStates.loaderKilled })
            {
                await Task.Delay(TimeSpan.FromMilliseconds(100), App.Clock);
                if (IsDestroyed)
                    return;
            }
            await action();
        }
        catch (Exception error)
        {
            LogError(name, error);
        }
    }

    static void ActAtOnce(string name, Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            LogError(name, error);
        }
    }

    static void LogError(string name, Exception error) => Qeltlogger.LogErrorFormat("TrainingManager2.{0} error: {1}", name, error);

    void AnimationDialogPopupManagerRemoved(PopupManager sender, PopupEvent.Args args)
    {
        if (args.type is not (PopupType.wheatTraining or PopupType.factoryTraining or PopupType.factoryTraining2))
            return;
        sender.Removed -= AnimationDialogPopupManagerRemoved;
        Act("PopupManager_Removed", async () =>
        {
            try
            {
                await Report(animationDialogFinishedNotificationToken);
            }
            finally
            {
                isAnimationDialogPresent = false;
            }
        });
    }
}
