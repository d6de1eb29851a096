using Type = Pellorin.Map.MapElement.Type;

namespace Pellorin.Tutorial;

// Buildings that glow until the player has done the task there, and what he is shown with his first laboratory.
public sealed partial class TrainingManager
{
    const string ProductionTraining = "flag.passedFactoryProductionTraining", CollectTraining = "flag.passedFactoryCollectTraining";

    /// <summary>For each task, the buildings where it can be done now.</summary>
    static readonly Dictionary<string, (Type Type, Func<Building, bool> Waits)> taskHints = new()
    {
        ["task_produce_carrot"] = (Type.plantProducer, building => building is Factory2 { workingState: FactoryProduct.State.wait }),
        ["task_collect_carrot"] = (Type.plantProducer, building => building is Factory2 { workingState: FactoryProduct.State.ready }),
        ["task_produce_rabbitDNA"] = (Type.rabbit, building => building is Factory2 { workingState: not FactoryProduct.State.busy }),
        ["task_pass_order_carrot"] = (Type.order, _ => true),
        ["task_sell_rabbitDNA"] = (Type.order, _ => true),
        ["wait_collect_carrot"] = (Type.plantProducer, building => building is Factory2 { workingState: FactoryProduct.State.ready }),
        ["wait_produce_rabbitDNA"] = (Type.rabbit, building => building is Factory2 { workingState: FactoryProduct.State.wait }),
        ["task_fill_first_caravansary_line"] = (Type.caravansary, _ => true),
    };

    /// <summary>Where the present task can be done now.</summary>
    public IEnumerable<Building> taskBuildings =>
        FindHint() is var (type, waits) ? _sceneManager.mapElements.GetAll(type).OfType<Building>().Where(waits) : [];

    /// <summary>Those that the present task has made glow.</summary>
    readonly List<Building> hinted = [];

    /// <summary>Lets the buildings of the present task glow, and no others.</summary>
    public void CheckForTaskHint()
    {
        foreach (var building in hinted)
        {
            building.Selected -= Building_SelectedHandler;
            building.StateChanged -= Building_HintStateHandler;
            if (building is Factory2 factory)
                factory.WorkingStateChange -= Factory_HintStateHandler;
            ShowGlow(building, false);
        }
        hinted.Clear();
        if (AppController.MAP_VISIT || FindHint() is not var (type, waits))
            return;
        Qeltlogger.Log($"Hint   =>   key : {currentStepKey}");
        hinted.AddRange(_sceneManager.mapElements.GetAll(type).OfType<Building>());
        if (hinted.Count == 0)
            Qeltlogger.LogInfo($"There is no {type} found while task hint!");
        // who has selected the right one knows what to do
        var isUnderstood = hinted.Exists(building => building.selected) && hinted.TrueForAll(building => !building.selected || waits(building));
        foreach (var building in hinted)
        {
            building.Selected += Building_SelectedHandler;
            building.StateChanged += Building_HintStateHandler;
            if (building is Factory2 factory)
                factory.WorkingStateChange += Factory_HintStateHandler;
            ShowGlow(building, !isUnderstood && waits(building));
        }
    }

    /// <summary>What is to be opened is ready, or sleeps and can be woken. Levels come from customers.</summary>
    (Type Type, Func<Building, bool> Waits)? FindHint() =>
        taskHints.TryGetValue(currentStepKey, out var hint) ? hint
        : currentStepKey.StartsWith("task_levelup_") || currentStepKey.StartsWith("task_reach_level_") ? (Type.order, _ => true)
        : currentStepKey.StartsWith("task_open_") && GetCurrentStep()?.building is { } type
            ? (type, building => building is { state: Building.State.opening } or { state: Building.State.normal, level: 0, locked: false })
        : null;

    static void ShowGlow(Building building, bool shows) => building.Alive()?.Get<BuildingTrainingListener>()?.ShowTaskGlow(shows);

    void Building_SelectedHandler(MapElement sender, BuildingEvent.SelectEventArgs args) => CheckHintsSoon();

    void Building_HintStateHandler(Building sender, BuildingEvent.StateArgs args) => CheckHintsSoon();

    void Factory_HintStateHandler(Factory2 sender, FactoryEvent.FactoryStateArgs args) => CheckHintsSoon();

    /// <summary>Not while the others are still told.</summary>
    void CheckHintsSoon()
    {
        CancelDelay(CheckForTaskHint);
        Delay(CheckForTaskHint, 0);
    }

    void MapElements_SelectHandler(MapElementsCollection sender, BuildingEvent.MapElementSelectEventArgs args)
    {
        if (!locked && !AppController.MAP_VISIT && !args.selectionArgs.isLong
            && args.mapElement is Factory2 { maxQueues: >= 2, state: Building.State.normal } factory)
            TrainAtFactory(factory).LogFailure(this);
    }

    /// <summary>Once for each player: how a laboratory produces, and later how one collects there.</summary>
    async Task TrainAtFactory(Factory2 factory)
    {
        if (TrainingManager2.instance is { } script && await script.isTutorial2Enabled() || IsDestroyed)
            return;
        if (_profileKeyValueManager.GetSettingsInt(ProductionTraining) == 0)
            Train(ProductionTraining, TrainingAnimationPopup.animationState.produce);
        else if (_profileKeyValueManager.GetSettingsInt(CollectTraining) == 0 && factory.storage.Exists(place => place.state == FactorySlot.State.full))
            Train(CollectTraining, TrainingAnimationPopup.animationState.collect);
    }

    void Train(string flag, TrainingAnimationPopup.animationState state)
    {
        _popupManager.Add(ChooseFactoryTraining(), new Dictionary<string, object> { ["state"] = state });
        _profileKeyValueManager.setVariable(flag, new("1"));
        _profileKeyValueManager.updateKey(flag, "1");
    }

    static PopupManager.PopupType ChooseFactoryTraining()
    {
        try
        {
            if (_scriptEngine.EvaluateFormula("farming_test_01").AsInt == 1)
                return PopupManager.PopupType.factoryTraining2;
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning($"farming_test_01 failed: {error.Message}");
        }
        return PopupManager.PopupType.factoryTraining;
    }
}
