namespace Pellorin.Tutorial;

// What happens in the game and ends a step.
public sealed partial class TrainingManager
{
    readonly Dictionary<string, int> stepDoneCount = [];

    /// <summary>The kind of the building that was finished last; empty once a step has taken note of it.</summary>
    string latestBuiltBuilding = "";

    /// <summary>Dims the city behind a screen. The tutorial goes on when it is gone.</summary>
    Overlay? overlay;

    /// <summary>Every building tells how it gets on.</summary>
    public void BuildingStateChangeHandler(Building sender, BuildingEvent.StateArgs args)
    {
        if (args.newState == Building.State.opening)
        {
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

    bool AddAndCheckStepCount(string stepKey, int maxCount) =>
        (stepDoneCount[stepKey] = stepDoneCount.GetValueOrDefault(stepKey) + 1) >= maxCount;

    /// <summary>A wait may be over before it begins.</summary>
    void CheckWait(string key)
    {
        if (key == "wait_newtutorial_finish")
            WaitForNewTutorialToFinish().LogFailure(this);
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
        while (!IsDestroyed && await JsScript.TutorialController.canOldTutorialStartAsync() is { IsBoolean: true } answer && !answer.AsBoolean())
            await Task.Delay(TimeSpan.FromSeconds(1), App.Clock);
        if (!IsDestroyed)
            OnStepFinished(Key);
    }

    /// <summary>The tutorial's second rabbit and fourth field: their work may be over before the player was shown how to shorten it.</summary>
    void NetworkManager_ConstructionHandler(NetworkManager sender, NetEvent.NetworkEventAddedArgs args)
    {
        if (args.nevent.Type != "OnCreateStarted")
            return;
        CheckHintsSoon(); // it may be the one that the task is about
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
        if (args.type == Navigator.ScreenType.harbor && Find(MapElement.Type.harbor) is Harbor { harborShip.state: Ship.State.haveShipLoading })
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

    /// <summary>A sweep over the fields has ended. Points at a field that is still ripe.</summary>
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

    /// <summary>The step itself goes on.</summary>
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

    /// <summary>Whoever closes a field without having harvested, or the rabbit without having fed it, is shown the way back.</summary>
    void PointBack()
    {
        if (GUIUtils.singleDraggable is { IsActive: true })
            return;
        if (currentStepKey == "wait_collect_carrot")
            Draggable_RemovedHandler();
        else if (currentStepKey == "wait_produce_rabbitDNA" && !_navigator.IsAnyScreenOpen()
            && Find(MapElement.Type.rabbit) is Factory2 { workingState: FactoryProduct.State.wait } rabbit
            && rabbit.availableProducts.Any(product => product.requirements.enough)) // else there are carrots to harvest first
            PointAt(rabbit);
    }

    static Factory2? FindRipeField() => _sceneManager.mapElements.GetAll(MapElement.Type.plantProducer).OfType<Factory2>()
        .FirstOrDefault(field => field.workingState == FactoryProduct.State.ready);

    /// <summary>The player learns to harvest there. He may have begun before he closed the game.</summary>
    static void LetRipeFieldBeFirst()
    {
        if (_sceneManager.mapElements.GetAll(MapElement.Type.plantProducer).Select(field => field.Get<BuildingTrainingListener>()?.key)
                .FirstOrDefault(key => key is ["point_first_plantProducer", ..]) is { } first
            && FindRipeField()?.Get<BuildingTrainingListener>()?.key is [_, ..] ripe)
            (first[0], ripe[0]) = (ripe[0], first[0]);
    }
}
