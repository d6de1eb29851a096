namespace Pellorin.Tutorial;

// This part finishes the tutorial steps that wait for an event in the game.
public sealed partial class TrainingManager
{
    readonly Dictionary<string, int> stepDoneCount = [];

    /// <summary>
    /// The type of the building whose construction finished last, or an empty string if a tutorial step has already reacted to it.
    /// </summary>
    string latestBuiltBuilding = "";

    /// <summary>The overlay that dims the city behind the settings screen. The tutorial continues when the overlay has closed.</summary>
    Overlay? overlay;

    /// <summary>Finishes the current tutorial step, if the step waits for the given building to be constructed or opened.</summary>
    /// <remarks>Called for every state change of every building.</remarks>
    public void BuildingStateChangeHandler(Building sender, BuildingEvent.StateArgs args)
    {
        if (args.newState == Building.State.opening)
        {
            // If the current task is to open this building, the mentor's speech bubble must not cover it.
            if (TaskOverlay.instance is { isActive: true } task && taskBuildings.Contains(sender))
                task.UncoverBuildings();
            latestBuiltBuilding = sender.typeString;
            if (!FinishIf("wait_construction_" + sender.typeString))
                return;
            latestBuiltBuilding = "";
        }
        else if (args.newState == Building.State.normal)
            FinishIf("wait_opening_" + sender.typeString, sender is Factory2 { maxQueues: >= 2 } ? "wait_opening_bakery" : "");
    }

    void ListenToTheGame()
    {
        if (GUIUtils.singleDraggable is { } draggable)
            draggable.Removed += _ => Draggable_RemovedHandler();
        _navigator.OnPush += Navigator_PushHandler;
        _navigator.OnPop += Navigator_PopHandler;
        if (Find(MapElement.Type.rabbit) is Factory2 rabbit)
            rabbit.WorkingStateChange += (_, args) =>
            {
                if (args.newState == FactoryProduct.State.ready)
                    FinishIf("point_first_rabbit_second", "point_skip_for_free_first", "point_skip_for_free_second");
            };
        _networkManager.EventAdded += NetworkManager_ConstructionHandler;
    }

    bool FinishIf(params ReadOnlySpan<string> keys)
    {
        if (currentStepKey == "" || !keys.Contains(currentStepKey))
            return false;
        OnStepFinished(currentStepKey);
        return true;
    }

    void NetworkManager_EventAddedHandler(NetworkManager sender, NetEvent.NetworkEventAddedArgs args)
    {
        if (GetCurrentStep() is not { } step)
        {
            Qeltlogger.LogWarning("The current tutorial step is null!");
            return;
        }
        var (type, details) = (args.nevent.Type, args.nevent.Parameters ?? []);
        if (step.type == TrainingStep.Types.events && details.TryGetValue("building", out var building) && step.key == $"{type}_{building}")
        {
            sender.EventAdded -= NetworkManager_EventAddedHandler;
            OnStepFinished(step.key);
        }
        else if (step.type == TrainingStep.Types.wait)
        {
            var maxCount = (type, details.GetValueOrDefault("product"), step.key) switch
            {
                ("OnCollect", "carrot", "wait_collect_carrot") => 3,
                ("OnCollect", "rabbitDNA", "wait_collect_rabbitDNA") => 1,
                ("OnCreateProductStarted", "rabbitDNA", "wait_produce_rabbitDNA") => 1,
                _ => 0,
            };
            if (maxCount == 0)
                return;
            sender.EventAdded -= NetworkManager_EventAddedHandler;
            if (AddAndCheckStepCount(step.key, maxCount))
                OnStepFinished(step.key);
        }
    }

    bool AddAndCheckStepCount(string stepKey, int maxCount)
    {
        var count = stepDoneCount[stepKey] = stepDoneCount.GetValueOrDefault(stepKey) + 1;
        Qeltlogger.LogDebug($"AddAndCheckStepCount.   stepKey: {stepKey}   maxCount: {maxCount}   stepDoneCount[stepKey]: {count}");
        return count >= maxCount;
    }

    /// <summary>
    /// Finishes the tutorial step with the given key at once, if the event for which the step waits has already happened.
    /// </summary>
    /// <remarks>If the step waits for the end of the scripted tutorial, this method starts to check for that end.</remarks>
    void CheckWait(string key)
    {
        if (key == "wait_newtutorial_finish")
            WaitForNewTutorialToFinish().LogFailure(nameof(WaitForNewTutorialToFinish));
        else if (isFirstAppearingStep && key.StartsWith("wait_level_up_") && _player.level > key["wait_level_up_".Length] - '0'
            || key.StartsWith("wait_opening_") && trainingData.steps[key].building is { } type && IsOpen(type)
            || key == "wait_collect_carrot" && !IsAny(MapElement.Type.plantProducer, FactoryProduct.State.ready)
            || key == "wait_produce_rabbitDNA" && !IsAny(MapElement.Type.rabbit, FactoryProduct.State.wait))
            OnStepFinished(key);
    }

    static bool IsAny(MapElement.Type type, FactoryProduct.State state) =>
        _sceneManager.mapElements.GetAll(type).OfType<Factory2>().Any(factory => factory.workingState == state);

    static bool IsOpen(MapElement.Type type) =>
        _sceneManager.mapElements.GetAll(type).OfType<Building>().Any(building => building is { level: > 0, state: Building.State.normal });

    async Task WaitForNewTutorialToFinish()
    {
        const string Key = "wait_newtutorial_finish";
        while (!IsDestroyed && await JsScript.TutorialController.canOldTutorialStartAsync() is { IsBoolean: true } answer
            && !answer.AsBoolean())
            await Task.Delay(TimeSpan.FromSeconds(1), App.Clock);
        if (!IsDestroyed)
            OnStepFinished(Key);
    }

    /// <summary>Starts to watch the construction of the second rabbit home and the fourth field when the player has started it.</summary>
    /// <remarks>
    /// A tutorial can explain there how to shorten a construction. If the construction finishes early, the steps with this explanation are
    /// finished, too. The tutorial in the current game rules has no such steps.
    /// </remarks>
    void NetworkManager_ConstructionHandler(NetworkManager sender, NetEvent.NetworkEventAddedArgs args)
    {
        if (args.nevent.Type != "OnCreateStarted")
            return;
        CheckHintsSoon(); // The new building may be the one that the current task asks for.
        var building = args.nevent.Parameters?.GetValueOrDefault("building") switch
        {
            "rabbit" => Find(MapElement.Type.rabbit, 1),
            "plantProducer" => Find(MapElement.Type.plantProducer, 3),
            _ => null,
        };
        building?.StateChanged += Building_ConstructionHandler;
    }

    void Building_ConstructionHandler(Building sender, BuildingEvent.StateArgs args)
    {
        if (args.newState != Building.State.opening)
            return;
        sender.StateChanged -= Building_ConstructionHandler;
        FinishIf("point_confirm_building_first", "point_skip_for_free_third", "point_skip_for_free_fourth",
            "point_confirm_building_second", "point_skip_for_free_fifth", "point_skip_for_free_sixth");
    }

    void Navigator_PushHandler(Navigator sender, ScreenEvent.Args args)
    {
        if (args.type == Navigator.ScreenType.harbor
            && Find(MapElement.Type.harbor) is Harbor { harborShip.state: Ship.State.haveShipLoading })
            FinishIf("wait_harbor_modal_open");
    }

    void Navigator_PopHandler(Navigator sender, ScreenEvent.Args args)
    {
        if (args.type != Navigator.ScreenType.settings)
        {
            CancelDelay(PointBack);
            Delay(PointBack, 0);
            return;
        }
        _sceneManager.DispatchEarthTouch(passTrainingLock: true);
        overlay = sender.GetOverlay(BaseScreen.OverlayMode.solid)?.Get<Overlay>();
        if (overlay == null)
            Qeltlogger.LogError("Overlay is null.");
        else
            overlay.OnClose += Overlay_CloseHandler;
    }

    void Overlay_CloseHandler()
    {
        overlay!.OnClose -= Overlay_CloseHandler;
        if (currentStepKey == "wait_collect_carrot")
            Draggable_RemovedHandler();
        if (currentStepKey == "wait_produce_rabbitDNA")
            GoToNextStep("open_rabbitDNA_training_produce_popup");
        if (currentStepKey == "point_skip_for_free_first")
            GoToNextStep("skip_for_free_dialog");
    }

    /// <summary>Shows an arrow at a field that is still ripe, or finishes the tutorial step for harvesting if no field is ripe.</summary>
    /// <remarks>Called when the player has finished a drag over the fields.</remarks>
    void Draggable_RemovedHandler()
    {
        if (_navigator.IsAnyScreenOpen())
            return;
        if (currentStepKey != "wait_collect_carrot")
        {
            CheckForTaskHint();
            return;
        }
        if (FindRipeField() is not { } ripe)
        {
            Qeltlogger.Log("Step is frozen on finding ready to collect plantProducers");
            OnStepFinished(currentStepKey);
            return;
        }
        PointAt(ripe);
    }

    /// <summary>Shows an arrow at the given building, but does not finish the current tutorial step.</summary>
    void PointAt(Building building)
    {
        SetAllInputs(true);
        if (building.Get<BuildingTrainingListener>()?.key is not [var key, ..])
        {
            Qeltlogger.Log("Training listener could not be found.");
            return;
        }
        trainingData.steps.TryAdd(key, new() { key = key });
        Enqueue(key);
        Qeltlogger.Log($"key is : {key}");
        TrainingQueueMoveToNext();
    }

    /// <summary>
    /// Shows the tutorial's arrow at a field or at the rabbit again, if the player has closed its screen without harvesting or feeding.
    /// </summary>
    void PointBack()
    {
        if (GUIUtils.singleDraggable is { IsActive: true })
            return;
        if (currentStepKey == "wait_collect_carrot")
            Draggable_RemovedHandler();
        else if (currentStepKey == "wait_produce_rabbitDNA" && !_navigator.IsAnyScreenOpen()
            && Find(MapElement.Type.rabbit) is Factory2 { workingState: FactoryProduct.State.wait } rabbit
            // Without enough food for the rabbit, the player first has to harvest carrots.
            && rabbit.availableProducts.Any(product => product.requirements.enough))
            PointAt(rabbit);
    }

    static Factory2? FindRipeField() => _sceneManager.mapElements.GetAll(MapElement.Type.plantProducer).OfType<Factory2>()
        .FirstOrDefault(field => field.workingState == FactoryProduct.State.ready);

    /// <summary>Makes the tutorial's first arrow point at a ripe field, because the player learns there how to harvest.</summary>
    /// <remarks>The field that normally has this arrow may be empty, if the player harvested it before closing the game.</remarks>
    static void LetRipeFieldBeFirst()
    {
        if (_sceneManager.mapElements.GetAll(MapElement.Type.plantProducer).Select(field => field.Get<BuildingTrainingListener>()?.key)
                .FirstOrDefault(key => key is ["point_first_plantProducer", ..]) is { } first
            && FindRipeField()?.Get<BuildingTrainingListener>()?.key is [_, ..] ripe)
            (first[0], ripe[0]) = (ripe[0], first[0]);
    }
}
