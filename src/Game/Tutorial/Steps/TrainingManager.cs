namespace Pellorin.Tutorial;

/// <summary>
/// Leads a new player through the first steps, one after another, and celebrates new levels between them. What a step waits
/// for ends it; the listeners on buttons and buildings show where to tap.
/// </summary>
public sealed partial class TrainingManager : LoadingStateHandler
{
    public delegate void LevelupEndsHandler();

    public delegate void StepHandler(TrainingStep step);

    /// <param name="combo">The mentor goes on talking in the next step.</param>
    public delegate void DialogHandler(TrainingStep step, bool combo);

    public delegate void OpenBuildingHandler(string type);

    const string NumberOfRuns = "numberOfRuns";

    /// <summary>Places of the city that sleep until the player wakes them.</summary>
    static readonly MapElement.Type[] sleepers =
        [MapElement.Type.caravansary, MapElement.Type.bridge, MapElement.Type.tradeCenter, MapElement.Type.harbor, MapElement.Type.club];

    public static TrainingManager? instance => Single<TrainingManager>.Instance;

    /// <summary>The tutorial holds back the rest of the game. Without one nothing is locked.</summary>
    public static bool IsLocked => instance is { locked: true };

    public event Events.TrainingStepChanged? StepChanged;
    public event Events.LoadStartHandler? LoadStart;
    public event Events.LoadCompleteHandler? LoadComplete;

    /// <summary>Whoever answers to the step's key points at his thing.</summary>
    public event StepHandler? OnFocusEvent;

    public event DialogHandler? OnDialogEvent;

    /// <summary>A step takes place in a building of that kind.</summary>
    public event OpenBuildingHandler? OnOpenBuilding;

    /// <summary>Without steps until the rules have told them.</summary>
    public TrainingData trainingData { get; set; } = new();

    /// <summary>Empty before the tutorial, without one and after it.</summary>
    public string currentStepKey { get; private set; } = "";

    /// <summary>How often the game has been played on this device since the tutorial let the player go.</summary>
    public int numRun { get; private set; }

    /// <summary>The player may do only what the tutorial asks for.</summary>
    public bool locked => TrainingManager2.instance is { locked: true }
        || !_appController.skipTraining && currentStepKey != ""
        && GetCurrentStep() is not { type: TrainingStep.Types.wait or TrainingStep.Types.task, locked: false };

    /// <summary>The step that follows; empty after the last one.</summary>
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

    /// <summary>The player is further than a step. Without a tutorial he is past every one.</summary>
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
        // before anything is awaited: the camera asks at once how far the player is
        LoadFromScript();
        ListenToTheGame();
        CountRun();
        await FullScreenStoryContainer.WaitUntilCompleted();
        if (IsDestroyed)
            return;
        if (currentStepKey != "")
            Enqueue(currentStepKey);
        WakeTribeHall();
        TrainingQueueMoveToNext();
        BeginSession();
        CheckForTaskHint();
        _sceneManager.mapElements.OnMapElementSelect += MapElements_SelectHandler;
    }

    void BeginSession() => _ = new StartUpEventManager(this);

    /// <summary>Sessions that begin in the tutorial do not count.</summary>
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
            Qeltlogger.LogWarning($"There is no tutorial: {error.Message}"); // the player goes his own way
        }
        LoadComplete.Raise(handler => handler(this));
    }

    /// <summary>Goes on where the player was. Who was through may find a building that now waits to be unlocked.</summary>
    void Resume(string saved)
    {
        if (saved != "" && !trainingData.steps.ContainsKey(saved))
            saved = "finished"; // an older version's step
        var step = saved == "finished" && FindSleepingBuilding() is { } type ? $"{type}_unlock" : saved;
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

    static MapElement.Type? FindSleepingBuilding() =>
        sleepers.Where(type => Find(type) is { level: 0 }).Cast<MapElement.Type?>().FirstOrDefault();

    int IndexOf(string key) => Array.FindIndex(trainingData.traningSteps, step => step.key == key);

    /// <summary>The first building of a kind, or a later one.</summary>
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
