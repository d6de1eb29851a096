namespace Pellorin.Tutorial;

/// <summary>
/// A tutorial that the server's JavaScript program controls. The program receives touches and a signal every second, and acts through this
/// object, which it knows as "_tutorial". An action returns a token at once. The token is reported to the program when the action has
/// finished.
/// </summary>
public sealed partial class TrainingManager2 : LoadingStateHandler
{
    public delegate void BlockAllTouchHandler(TrainingManager2 sender, bool blocks);

    /// <param name="key">The key of the buttons and map elements that should react.</param>
    public delegate void FocusEventHandler(string key);

    /// <summary>
    /// The seconds between the end of an action and the release of its lock. Without this delay, the player could tap something between two
    /// actions.
    /// </summary>
    const float unlockDelay = 0.5f;

    bool lockedByActions, lockedByScript;

    public static TrainingManager2? instance => Single<TrainingManager2>.Instance;

    /// <summary>Raised when the scripted tutorial shows or hides an arrow.</summary>
    public event FocusEventHandler? OnPointerShowEvent, OnPointerHideEvent;

    /// <summary>Raised when the scripted tutorial starts or stops highlighting buttons and buildings.</summary>
    public event FocusEventHandler? OnHintShowEvent, OnHintHideEvent;

    /// <summary>Raised when the scripted tutorial starts or stops blocking all touches.</summary>
    public event BlockAllTouchHandler? OnBlockAllTouchChanged;

    /// <summary>Whether the player may do only what the scripted tutorial asks for.</summary>
    public bool locked => lockedByActions || lockedByScript;

    /// <summary>
    /// Whether the scripted tutorial holds back the player's events. They are then neither sent to the server nor saved on this device.
    /// </summary>
    public bool networkEventsLocked { get; private set; }

    /// <summary>The key of the scripted tutorial's visible arrow, or an empty string.</summary>
    public string lastPointerKey { get; private set; } = "";

    /// <summary>The key of the buttons and buildings that the scripted tutorial currently highlights, or an empty string.</summary>
    public string lastHintKey { get; private set; } = "";

    /// <summary>Whether a popup of the scripted tutorial is open that explains something with an animation.</summary>
    public bool isAnimationDialogPresent { get; private set; }

    /// <summary>Whether the server's JavaScript program controls this player's tutorial. Each call asks the program again.</summary>
    public async Task<bool> isTutorial2Enabled() => (await JsScript.TutorialController.isEnabledAsync()).ToBoolean();

    /// <summary>Reports to the JavaScript program that the player has followed an arrow, and unlocks the game.</summary>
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

    /// <summary>
    /// Stops reporting touches and seconds to the JavaScript program. The managers that raise these events may already be destroyed.
    /// </summary>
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

    // The results of these calls are ignored, because the program does not have to handle them.

    void InputManager_BeganHandler(InputManager sender, InputEvent.TouchEventArgs args) => _ = JsScript.TutorialController.touchDownAsync();

    void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs args) => _ = JsScript.TutorialController.touchUpAsync();

    void TimeManager_SecondPulseHandler(TimeManager sender, Events.TimeChangeEventArgs args) =>
        _ = JsScript.TutorialController.heartbeatAsync();

    void TutorialStepCompletedHandler(object? sender, Dictionary<string, object?> data) =>
        AnalyticController.Instance.LogTutorialEvent($"{data["key"]}", isTutorial2: true);
}
