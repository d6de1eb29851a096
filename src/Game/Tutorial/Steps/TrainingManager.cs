namespace Pellorin.Tutorial;

/// <summary>Leads a new player through the steps of the tutorial, and celebrates new player levels between the steps.</summary>
/// <remarks>
/// A step ends when the game event happens for which it waits. Listeners on buttons and buildings show the player where to tap.
/// </remarks>
public sealed partial class TrainingManager : LoadingStateHandler
{
    public delegate void LevelupEndsHandler();

    public delegate void StepHandler(TrainingStep step);

    /// <param name="step">The step whose message the mentor shows.</param>
    /// <param name="combo">Whether the mentor stays open because the next step is a dialog, too.</param>
    public delegate void DialogHandler(TrainingStep step, bool combo);

    public delegate void OpenBuildingHandler(string type);

    const string NumberOfRuns = "numberOfRuns";

    /// <summary>
    /// The buildings that exist in a new city but are locked until the player opens them, such as the bridge and the harbor.
    /// </summary>
    static readonly MapElement.Type[] lockedAtStart =
        [MapElement.Type.caravansary, MapElement.Type.bridge, MapElement.Type.tradeCenter, MapElement.Type.harbor, MapElement.Type.club];

    public static TrainingManager? instance => Single<TrainingManager>.Instance;

    /// <summary>Whether the tutorial currently allows only the actions that it asks for. False if there is no tutorial.</summary>
    public static bool IsLocked => instance is { locked: true };

    public event Events.TrainingStepChanged? StepChanged;
    public event Events.LoadStartHandler? LoadStart;
    public event Events.LoadCompleteHandler? LoadComplete;

    /// <summary>Raised when a tutorial step points at a button or map element.</summary>
    /// <remarks>The <see cref="TrainingFocusListener"/> that has the step's key then shows an arrow.</remarks>
    public event StepHandler? OnFocusEvent;

    public event DialogHandler? OnDialogEvent;

    /// <summary>
    /// Raised when a tutorial step needs a selected building. The argument is the building's type, and the building selects itself.
    /// </summary>
    public event OpenBuildingHandler? OnOpenBuilding;

    /// <summary>The tutorial's steps and settings. Contains no steps until they are loaded from the game rules.</summary>
    public TrainingData trainingData { get; set; } = new();

    /// <summary>The key of the current tutorial step, or an empty string if there is no tutorial, as in another player's city.</summary>
    /// <remarks>After the end of the tutorial, the key is "finished".</remarks>
    public string currentStepKey { get; private set; } = "";

    /// <summary>The number of sessions on this device, without those that started while the tutorial locked the game.</summary>
    public int numRun { get; private set; }

    /// <summary>Whether the player may do only what the tutorial asks for.</summary>
    public bool locked => TrainingManager2.instance is { locked: true }
        || !_appController.skipTraining && currentStepKey != ""
        && GetCurrentStep() is not { type: TrainingStep.Types.wait or TrainingStep.Types.task, locked: false };

    /// <summary>The key of the tutorial step after the current one. Empty after the last step.</summary>
    public string nextStepKey
    {
        get
        {
            var index = IndexOf(currentStepKey);
            if (index >= 0 && index + 1 < trainingData.traningSteps.Length)
                return trainingData.traningSteps[index + 1].key;
            return currentStepKey is "point_second_plantProducer" or "point_third_plantProducer" ? "wait_collect_carrot" : "";
        }
    }

    public bool nextStepIsDialog => trainingData.steps.GetValueOrDefault(nextStepKey) is { type: TrainingStep.Types.dialog }
        && (!trainingQueue.TryPeek(out var next) || next.key.Contains("dialog"));

    public string GetCurrentStepKey() => currentStepKey;

    public TrainingStep? GetCurrentStep() => _appController.skipTraining ? null : trainingData.steps.GetValueOrDefault(currentStepKey);

    public TrainingStep? GetNextStep() => _appController.skipTraining ? null : trainingData.steps.GetValueOrDefault(nextStepKey);

    /// <summary>Whether the player has passed the tutorial step with the given key. Also true if no tutorial is active.</summary>
    public bool PassedFrom(string targetStep) =>
        currentStepKey == "" || _appController.skipTraining || AppController.MAP_VISIT || IndexOf(targetStep) < IndexOf(currentStepKey);

    protected override async Task OnLoaderKilled()
    {
        _player.LevelUp += Player_LevelUpHandler;
        if (_appController.skipTraining || AppController.MAP_VISIT)
        {
            LoadComplete.Raise(handler => handler(this));
            BeginSession();
            return;
        }
        // This call must run before the first await, because the camera checks immediately which steps the player has passed.
        LoadFromScript();
        ListenToTheGame();
        CountRun();
        await FullScreenStoryContainer.WaitUntilCompleted();
        if (IsDestroyed)
            return;
        if (currentStepKey != "")
            Enqueue(currentStepKey);
        OpenTribeHall();
        TrainingQueueMoveToNext();
        BeginSession();
        CheckForTaskHint();
        _sceneManager.mapElements.OnMapElementSelect += MapElements_SelectHandler;
    }

    void BeginSession() => _ = new StartUpEventManager(this);

    /// <summary>Adds this session to the saved number of sessions on this device, unless the tutorial currently locks the game.</summary>
    void CountRun()
    {
        numRun = App.Preferences.GetNumber(NumberOfRuns) + (locked ? 0 : 1);
        App.Preferences.SetNumber(NumberOfRuns, numRun);
    }

    void LoadFromScript()
    {
        LoadStart.Raise(handler => handler(this));
        try
        {
            trainingData = TrainingData.Load();
            if (trainingData.traningSteps.Length > 0)
                Resume(_player.loadedData.TutorStep ?? "");
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning($"There is no tutorial: {error.Message}"); // The player continues without a tutorial.
        }
        LoadComplete.Raise(handler => handler(this));
    }

    /// <summary>Continues the tutorial at the step with the saved key.</summary>
    /// <remarks>
    /// If the player had finished the tutorial, but it still has to explain a locked building, continues with the step that waits for this
    /// building. If the saved step no longer exists, the tutorial has ended.
    /// </remarks>
    void Resume(string saved)
    {
        var step = saved == "finished" && FindLockedBuilding() is { } type ? $"{type}_unlock" : saved;
        currentStepKey = step == "" ? trainingData.traningSteps[0].key
            : trainingData.steps.ContainsKey(step) ? step : trainingData.traningSteps[^1].key;
        if (step != saved)
            SendStep();
        if (GetCurrentStep() is not { loadSkip: not "" and var other }
            || trainingData.steps.TryGetValue(other, out var target) && StepShouldBeSkipped(target))
            return;
        currentStepKey = other;
        SendStep();
    }

    /// <summary>Returns the type of a locked building that the tutorial still has to explain, or null if there is none.</summary>
    MapElement.Type? FindLockedBuilding() =>
        lockedAtStart.Where(type => Find(type) is { level: 0 }
            && trainingData.traningSteps.Any(step => step.building == type && !StepShouldBeSkipped(step)))
            .Cast<MapElement.Type?>().FirstOrDefault();

    int IndexOf(string key) => Array.FindIndex(trainingData.traningSteps, step => step.key == key);

    /// <summary>Returns the building with the given index among all buildings of a type, or null if there are too few.</summary>
    static Building? Find(MapElement.Type type, int number = 0) =>
        _sceneManager.mapElements.GetAll(type).OfType<Building>().ElementAtOrDefault(number);

    static void SetAllInputs(bool enabled)
    {
        if (enabled)
            GUIUtils.buttonInteractionSetter.EnableDisabledButtons();
        else
            GUIUtils.buttonInteractionSetter.DisableAllButtons();
    }
}
