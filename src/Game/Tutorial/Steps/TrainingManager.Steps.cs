using Type = Pellorin.Map.MapElement.Type;

namespace Pellorin.Tutorial;

// This part starts and finishes the steps of the tutorial.
public sealed partial class TrainingManager
{
    readonly Queue<TrainingQueueData> trainingQueue = [];

    /// <summary>Whether the current tutorial step or level-up must end before the next entry of the tutorial's queue can start.</summary>
    bool traningQueueIsInProcess;

    /// <summary>The number of seconds between two checks whether the arrow of the current tutorial step is visible.</summary>
    /// <remarks>If no arrow is visible, the step is finished.</remarks>
    const float focusPatience = 2;

    /// <summary>The key of the tutorial step that starts when its delay has passed.</summary>
    string readyToFireKey = "";

    bool isFirstAppearingStep = true;

    /// <summary>Finishes the tutorial step with the given key, and starts the next step if the finished one was the current step.</summary>
    public void OnStepFinished(string key)
    {
        var finished = trainingData.steps.GetValueOrDefault(key) ?? new() { key = key };
        if (key == currentStepKey && key != "")
        {
            CancelDelay(FireStep);
            CancelDelay(CheckFocus);
            SetAllInputs(true);
            currentStepKey = nextStepKey;
            if (currentStepKey != "")
                Begin();
            OpenTribeHall();
            TrainingQueueMoveToNext();
        }
        if (finished.onFinishedSFX != "")
            _soundManager.Play(finished.onFinishedSFX, ResourceManager.AudioType.others, 0.5f, stopOtherSounds: true, normalize: true);
        StepChanged.Raise(handler => handler(this, new(finished, GetCurrentStep() ?? new() { key = currentStepKey })));
    }

    /// <summary>
    /// Continues the tutorial with the step after the given one, or with the step after the current one if the key is empty.
    /// </summary>
    public void GoToNextStep(string lastStepKey)
    {
        if (lastStepKey != "")
            currentStepKey = lastStepKey;
        OnStepFinished(currentStepKey);
    }

    public void ShowStep(string key)
    {
        try
        {
            if (trainingData.steps.GetValueOrDefault(key) is not { } step)
                return;
            if (key is "first_welcome_player_dialog" or "point_first_rabbit_second")
                GUIUtils.buttonInteractionSetter.SetTaggedButtonsUnlockable(key == "first_welcome_player_dialog");
            var isSkipped = StepShouldBeSkipped(step);
            Qeltlogger.Log((isSkipped
                ? $"step is skipped  =>  type : {step.type} ,  key: {key}"
                : $"step   =>   key : {key} ,  type : {step.type}") + $" ,  locked : {step.locked} ,  isPrimary : {step.isPrimary}");
            if (isSkipped)
            {
                if (key == currentStepKey)
                    OnStepFinished(key);
                else
                    TrainingQueueMoveToNext();
                return;
            }
            var waitsForScript = key == "wait_newtutorial_finish";
            if (step.closeAll && !waitsForScript)
                DeselectAll();
            if (step.inBuilding != "")
                OnOpenBuilding.Raise(handler => handler(step.inBuilding));
            if (!waitsForScript)
                SetAllInputs(!locked); // This must come last: selecting a building enables all buttons again.
            CancelDelay(FireStep);
            readyToFireKey = key;
            Delay(FireStep, step.delay);
        }
        catch (Exception error)
        {
            Qeltlogger.LogError($"An exception occured during show step => {error}");
        }
    }

    void Enqueue(string key) => trainingQueue.Enqueue(new(key));

    void Begin()
    {
        _scriptEngine.FireEvent(new("player", _player, "OnTrainingProceed", ("step", currentStepKey)));
        var step = GetCurrentStep();
        if (step is { isPrimary: true } || currentStepKey == "finished")
        {
            UserPrefs.SetString(UserPrefs.prefKey.tute_step, currentStepKey);
            SendStep();
        }
        if (step != null)
            Enqueue(currentStepKey);
    }

    /// <summary>Starts the next tutorial step or level-up celebration in the tutorial's queue.</summary>
    /// <remarks>Does nothing while a level-up is celebrated, because the end of the celebration calls this method again.</remarks>
    void TrainingQueueMoveToNext()
    {
        if (isLevelingUp)
            return;
        traningQueueIsInProcess = trainingQueue.TryDequeue(out var next);
        if (next == TrainingQueueData.LevelUp)
            StartLevelup();
        else if (next != null)
        {
            ShowStep(next.key);
            if (!isLevelingUp && GetCurrentStep() is { locked: false })
                traningQueueIsInProcess = false;
        }
    }

    /// <summary>
    /// Whether the tutorial must skip the given step, because the player has already done it or has a higher level than the step allows.
    /// </summary>
    bool StepShouldBeSkipped(TrainingStep step)
    {
        if (step.maxLevel < levelToBe || IsUnlocked(step.key))
            return true;
        return step.key switch
        {
            "point_first_caravansary_second" => Is(Type.caravansary, Building.State.normal),
            "wait_construction_caravansary" => Is(Type.caravansary, Building.State.opening),
            "wait_construction_harbor" => Is(Type.harbor, Building.State.opening),
            "tradeCenter_unlock" or "first_build_tradeCenter_dialog" or "point_first_tradeCenter" or "checkpoint_open_tradeCenter"
                when Find(Type.tradeCenter) == null => true,
            "point_first_rabbit_second" or "point_skip_for_free_first" or "point_skip_for_free_second" =>
                Find(Type.rabbit) is Factory2 { workingState: FactoryProduct.State.ready },
            "point_confirm_building_first" or "point_skip_for_free_third" or "point_skip_for_free_fourth" =>
                Is(Type.plantProducer, Building.State.opening, 3),
            "point_confirm_building_second" or "point_skip_for_free_fifth" or "point_skip_for_free_sixth" =>
                Is(Type.rabbit, Building.State.opening, 1),
            "point_first_rabbit_third" => Find(Type.rabbit) is { selected: true },
            // A player who has already unlocked a building needs no dialog, arrow or task about it.
            _ when step.building is { } place && lockedAtStart.Contains(place) => step.type switch
            {
                TrainingStep.Types.dialog or TrainingStep.Types.focus => Find(place) is not { level: 0, state: Building.State.normal },
                TrainingStep.Types.task => IsOpen(place),
                _ => false,
            },
            _ => false,
        };

        static bool Is(Type type, Building.State state, int number = 0) => Find(type, number)?.state == state;
    }

    void FireStep()
    {
        var key = readyToFireKey;
        var type = trainingData.steps.GetValueOrDefault(key)?.type;
        if (type is TrainingStep.Types.dialog or TrainingStep.Types.selectName or TrainingStep.Types.invitation
            && (_cameraPan.lockForProductDrag || App.Scenes.Find<AchievedItem>() != null))
        {
            // Dragged products and flying rewards are drawn above all popups, so they would cover the text of this one.
            Delay(FireStep, 0.1f);
            return;
        }
        switch (type)
        {
            case TrainingStep.Types.focus:
                if (key == "point_first_plantProducer")
                    LetRipeFieldBeFirst();
                OnFocusEvent.Raise(handler => handler(new() { key = key }));
                Delay(CheckFocus, focusPatience);
                break;
            case TrainingStep.Types.dialog:
                ShowDialog();
                break;
            case TrainingStep.Types.open:
                SetAllInputs(true); // The popup covers all other buttons, and its own button must work.
                OpenTraining();
                break;
            case TrainingStep.Types.wait:
                _networkManager.EventAdded += NetworkManager_EventAddedHandler;
                if (key == "wait_construction_" + latestBuiltBuilding)
                    OnStepFinished(key);
                CheckWait(key);
                break;
            case TrainingStep.Types.events:
                _networkManager.EventAdded += NetworkManager_EventAddedHandler;
                break;
            case TrainingStep.Types.selectName:
                SetAllInputs(true);
                AskForName();
                break;
            case TrainingStep.Types.invitation:
                _popupManager.Add(PopupManager.PopupType.invitationMentor).OnClosed += InvitationPopup_ClosedHandler;
                break;
            case TrainingStep.Types.checkpoint:
                OnStepFinished(key);
                break;
        }
        isFirstAppearingStep = false;
    }

    void ShowDialog()
    {
        // The mentor's popup subscribes to the dialog event when it is activated for the first time.
        _popupManager.GetPopup(PopupManager.PopupType.mentor).SceneObject.Active = true;
        if (GetCurrentStep() is { } step)
            OnDialogEvent.Raise(handler => handler(step, nextStepIsDialog));
        else
            Qeltlogger.LogWarning("The current tutorial step is null during training manager dialogue event fired!");
    }

    void OpenTraining()
    {
        (PopupManager.PopupType Popup, TrainingAnimationPopup.animationState State)? training = currentStepKey switch
        {
            "open_egg_training_produce_popup" => (PopupManager.PopupType.eggTraining, TrainingAnimationPopup.animationState.produce),
            "open_egg_training_collect_popup" => (PopupManager.PopupType.eggTraining, TrainingAnimationPopup.animationState.collect),
            "open_wheat_training_collect_popup" => (PopupManager.PopupType.wheatTraining, TrainingAnimationPopup.animationState.collect),
            _ => null,
        };
        if (training is var (popup, state))
            _popupManager.Add(popup, new Dictionary<string, object> { ["state"] = state });
    }

    /// <summary>Opens a popup in which the player enters a name for the city.</summary>
    /// <remarks>The player cannot close the popup without entering a name.</remarks>
    void AskForName() =>
        _popupManager.Add(PopupManager.PopupType.userPass,
            new Dictionary<string, object> { ["state"] = "selectName" }).OnClosed += NamePopup_ClosedHandler;

    void NamePopup_ClosedHandler(BasePopup sender, PopupEvent.BasePopupArgs args)
    {
        sender.OnClosed -= NamePopup_ClosedHandler;
        FinishIf("select_name");
    }

    /// <summary>Finishes the current tutorial step, if the step needs an arrow but no arrow is visible.</summary>
    /// <remarks>Otherwise all buttons would stay locked, and the player could not continue.</remarks>
    void CheckFocus()
    {
        if (GetCurrentStep() is not { type: TrainingStep.Types.focus } step)
            return;
        if (App.Scenes.FindAll<TrainingFocusListener>().Any(listener => listener.arrowExists))
            Delay(CheckFocus, focusPatience);
        else
        {
            Qeltlogger.Log($"There is nothing to point at for {step.key}.");
            OnStepFinished(step.key);
        }
    }

    void InvitationPopup_ClosedHandler(BasePopup sender, PopupEvent.BasePopupArgs args)
    {
        sender.OnClosed -= InvitationPopup_ClosedHandler;
        OnStepFinished("invitation");
    }

    static void DeselectAll()
    {
        _sceneManager.DispatchEarthTouch(passTrainingLock: true);
        _navigator.Pop(quick: false);
        _popupManager.RemoveAll();
    }

    /// <summary>Reports the current tutorial step to the server and to the analytics services after a short delay.</summary>
    /// <remarks>If the step changes during the delay, the new step is reported.</remarks>
    void SendStep() => Delay(() =>
    {
        _networkManager.Tell("OnTrainingProceed", ("step", currentStepKey));
        if (IndexOf(currentStepKey) is >= 0 and var index)
            AnalyticController.Instance.LogEvent("Tutorial Steps", new()
            {
                ["Steps"] = $"{index}_{currentStepKey}", ["StepIndex"] = index.ToString(), ["StepName"] = currentStepKey,
            });
    }, 0.03f);
}
