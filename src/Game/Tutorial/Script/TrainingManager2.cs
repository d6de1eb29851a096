namespace Pellorin.Tutorial;

/// <summary>
/// The tutorial that the script program leads. The program holds all its steps; it hears of touches and seconds, and acts through
/// this object, which it knows as "_tutorial". An action returns a token at once, and reports it when it is over.
/// </summary>
public sealed partial class TrainingManager2 : LoadingStateHandler
{
    public delegate void BlockAllTouchHandler(TrainingManager2 sender, bool blocks);

    /// <param name="key">Whoever has it in his list is meant.</param>
    public delegate void FocusEventHandler(string key);

    /// <summary>Seconds from the end of an action to the release of its lock: the next one may follow at once.</summary>
    const float unlockDelay = 0.5f;

    bool lockedByActions, lockedByScript;

    public static TrainingManager2? instance => Single<TrainingManager2>.Instance;

    /// <summary>An arrow comes or goes.</summary>
    public event FocusEventHandler? OnPointerShowEvent, OnPointerHideEvent;

    /// <summary>Something begins to glow, or ends.</summary>
    public event FocusEventHandler? OnHintShowEvent, OnHintHideEvent;

    /// <summary>A step takes all touches, or gives them back.</summary>
    public event BlockAllTouchHandler? OnBlockAllTouchChanged;

    /// <summary>Something of the script waits or points: the player may do only what it asks for.</summary>
    public bool locked => lockedByActions || lockedByScript;

    /// <summary>The script holds the player's events back: they are neither sent nor stored.</summary>
    public bool networkEventsLocked { get; private set; }

    /// <summary>Of the pointer that shows; empty while there is none.</summary>
    public string lastPointerKey { get; private set; } = "";

    /// <summary>Of what glows; empty while nothing does.</summary>
    public string lastHintKey { get; private set; } = "";

    /// <summary>A popup of the script shows how something is done.</summary>
    public bool isAnimationDialogPresent { get; private set; }

    /// <summary>The script program leads this player. It is asked anew each time.</summary>
    public async Task<bool> isTutorial2Enabled() => (await JsScript.TutorialController.isEnabledAsync()).ToBoolean();

    /// <summary>The player has done what the pointer asked for.</summary>
    public void pointerCompleted(string stepKey)
    {
        Delay(unlockByActions, unlockDelay);
        lastPointerKey = "";
        Report(stepKey).LogFailure(this);
    }

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        try
        {
            if (!await isTutorial2Enabled() || IsDestroyed)
                return;
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning($"There is no scripted tutorial: {error.Message}");
            return;
        }
        Qeltlogger.LogInfo("TrainingManager2: TutorialV2 experience is enabled.");
        _inputManager.Began += InputManager_BeganHandler;
        _inputManager.Ended += InputManager_EndedHandler;
        _timeManager.SecondPulse += TimeManager_SecondPulseHandler;
        JsScriptClientEvents.TutorialStepCompleted += TutorialStepCompletedHandler;
    }

    protected override void OnDestroyed()
    {
        StopForwarding();
        JsScriptClientEvents.TutorialStepCompleted -= TutorialStepCompletedHandler;
    }

    static Task Report(string token) => JsScript.TutorialController.stepActionFinishedForTokenAsync(token);

    /// <summary>The managers may be gone already.</summary>
    void StopForwarding()
    {
        if (InputManager.instance is { } input)
        {
            input.Began -= InputManager_BeganHandler;
            input.Ended -= InputManager_EndedHandler;
        }
        if (TimeManager.instance is { } time)
            time.SecondPulse -= TimeManager_SecondPulseHandler;
    }

    void LockByActions()
    {
        CancelDelay(unlockByActions);
        lockedByActions = true;
    }

    void unlockByActions() => lockedByActions = false;

    void unlockByScript() => lockedByScript = false;

    void unlockAllTouch() => OnBlockAllTouchChanged.Raise(handler => handler(this, false));

    // The program need not listen to any of these.

    void InputManager_BeganHandler(InputManager sender, InputEvent.TouchEventArgs args) => _ = JsScript.TutorialController.touchDownAsync();

    void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs args) => _ = JsScript.TutorialController.touchUpAsync();

    void TimeManager_SecondPulseHandler(TimeManager sender, Events.TimeChangeEventArgs args) => _ = JsScript.TutorialController.heartbeatAsync();

    void TutorialStepCompletedHandler(object? sender, Dictionary<string, object?> data) =>
        AnalyticController.Instance.LogTutorialEvent($"{data["key"]}", isTutorial2: true);
}
