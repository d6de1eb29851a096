using Type = Pellorin.Map.MapElement.Type;

namespace Pellorin.Tutorial;

// This part makes buildings glow where the player can do the tutorial's current task, and explains the first laboratory.
public sealed partial class TrainingManager
{
    const string ProductionTraining = "flag.passedFactoryProductionTraining", CollectTraining = "flag.passedFactoryCollectTraining";

    /// <summary>
    /// For some tutorial steps, the type of the buildings where the player can do what the step asks for, and the condition that such a
    /// building must meet.
    /// </summary>
    /// <remarks><see cref="FindHint"/> itself handles the tasks to open a building or to reach a level.</remarks>
    static readonly Dictionary<string, (Type Type, Func<Building, bool> Waits)> taskHints = new()
    {
        ["task_produce_carrot"] = (Type.plantProducer, building => building is Factory2 { workingState: FactoryProduct.State.wait }),
        ["task_collect_carrot"] = (Type.plantProducer, building => building is Factory2 { workingState: FactoryProduct.State.ready }),
        ["task_produce_rabbitDNA"] = (Type.rabbit, building => building is Factory2 { workingState: not FactoryProduct.State.busy }),
        ["task_pass_order_carrot"] = (Type.order, _ => true),
        ["task_sell_rabbitDNA"] = (Type.order, _ => true),
        ["task_fill_first_caravansary_line"] = (Type.caravansary, _ => true),
    };

    /// <summary>The tasks of the tutorial for which buildings glow.</summary>
    /// <remarks>Before most other tasks, an arrow has already pointed at the building.</remarks>
    static readonly HashSet<string> glowingTasks =
    [
        "task_produce_carrot", "task_collect_carrot", "task_produce_rabbitDNA", "task_sell_rabbitDNA", "task_open_smallGenerator",
        "task_open_camel", "task_open_camel_2", "task_open_zebra", "task_open_zebra_2",
    ];

    /// <summary>The buildings where the player can do the tutorial's current task.</summary>
    public IEnumerable<Building> taskBuildings =>
        FindHint() is var (type, waits) ? _sceneManager.mapElements.GetAll(type).OfType<Building>().Where(waits) : [];

    /// <summary>All buildings of the type that the player needs for the tutorial's current task, if buildings glow for this task.</summary>
    /// <remarks>Each of them glows only while the player can do the task there.</remarks>
    readonly List<Building> hinted = [];

    /// <summary>
    /// Makes the buildings glow where the player can do the tutorial's current task, if it is one of <see cref="glowingTasks"/>, and stops
    /// the glow of all others.
    /// </summary>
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
        if (AppController.MAP_VISIT || !glowingTasks.Contains(currentStepKey) || FindHint() is not var (type, waits))
            return;
        Qeltlogger.Log($"Hint   =>   key : {currentStepKey}");
        hinted.AddRange(_sceneManager.mapElements.GetAll(type).OfType<Building>());
        if (hinted.Count == 0)
            Qeltlogger.LogInfo($"There is no {type} found while task hint!");
        // The player who has selected a suitable building knows what to do, so no building has to glow.
        var isUnderstood = hinted.Exists(building => building.selected)
            && hinted.TrueForAll(building => !building.selected || waits(building));
        foreach (var building in hinted)
        {
            building.Selected += Building_SelectedHandler;
            building.StateChanged += Building_HintStateHandler;
            if (building is Factory2 factory)
                factory.WorkingStateChange += Factory_HintStateHandler;
            ShowGlow(building, !isUnderstood && waits(building));
        }
    }

    /// <summary>
    /// Returns the type of the buildings where the player can do the tutorial's current task, and the condition that a building must meet.
    /// Null if the task needs no building.
    /// </summary>
    /// <remarks>
    /// A task to reach a level leads to the order station, because customers give experience. A task to open a building leads to a finished
    /// construction site, or to a locked building that the player can unlock.
    /// </remarks>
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

    /// <summary>Updates in the next frame which buildings glow for the tutorial's current task.</summary>
    /// <remarks>The update must wait until all handlers of the current event have run.</remarks>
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

    /// <summary>Opens a popup that explains how a laboratory works, when the player visits one for the first time.</summary>
    /// <remarks>At a later visit, another popup explains how to collect the products. Each player sees each popup once.</remarks>
    async Task TrainAtFactory(Factory2 factory)
    {
        if (TrainingManager2.instance is { } script && await script.isTutorial2Enabled() || IsDestroyed)
            return;
        if (_profileKeyValueManager.GetSettingsInt(ProductionTraining) == 0)
            Train(ProductionTraining, TrainingAnimationPopup.animationState.produce);
        else if (_profileKeyValueManager.GetSettingsInt(CollectTraining) == 0
            && factory.storage.Exists(slot => slot.state == FactorySlot.State.full))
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
