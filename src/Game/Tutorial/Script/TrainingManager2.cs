namespace Pellorin.Tutorial;

/// <summary>
/// Performs the actions of the scripted tutorial, which the server's JavaScript program controls, such as showing an arrow.
/// </summary>
/// <remarks>
/// The program receives touches and a signal every second, and knows this object as "_tutorial". An action returns a token at once. The
/// token is reported to the program when the action has finished.
/// </remarks>
public sealed partial class TrainingManager2 : LoadingStateHandler
{
    public delegate void BlockAllTouchHandler(TrainingManager2 sender, bool blocks);

    /// <param name="key">The key of the buttons and map elements that should react.</param>
    public delegate void FocusEventHandler(string key);

    /// <summary>The number of seconds for which the game stays locked after an action of the scripted tutorial has ended.</summary>
    /// <remarks>Without this delay, the player could tap something between two actions.</remarks>
    const float unlockDelay = 0.5f;

    bool lockedByActions, lockedByScript;

    public static TrainingManager2? instance => Single<TrainingManager2>.Instance;

    /// <summary>Raised when the scripted tutorial shows an arrow.</summary>
    public event FocusEventHandler? OnPointerShowEvent;

    /// <summary>Raised when the scripted tutorial hides an arrow.</summary>
    public event FocusEventHandler? OnPointerHideEvent;

    /// <summary>Raised when the scripted tutorial starts to highlight buttons and buildings.</summary>
    public event FocusEventHandler? OnHintShowEvent;

    /// <summary>Raised when the scripted tutorial stops highlighting buttons and buildings.</summary>
    public event FocusEventHandler? OnHintHideEvent;

    /// <summary>Raised when the scripted tutorial starts or stops blocking all touches.</summary>
    public event BlockAllTouchHandler? OnBlockAllTouchChanged;

    /// <summary>Whether the player may do only what the scripted tutorial asks for.</summary>
    public bool locked => lockedByActions || lockedByScript;

    /// <summary>Whether the scripted tutorial prevents the game from sending events about the player's actions to the server.</summary>
    /// <remarks>The events are then not saved on this device either.</remarks>
    public bool networkEventsLocked { get; private set; }

    /// <summary>The key of the scripted tutorial's visible arrow, or an empty string.</summary>
    public string lastPointerKey { get; private set; } = "";

    /// <summary>The key of the buttons and buildings that the scripted tutorial currently highlights, or an empty string.</summary>
    public string lastHintKey { get; private set; } = "";

    /// <summary>Whether a popup is open in which the scripted tutorial explains something with an animation.</summary>
    public bool isAnimationDialogPresent { get; private set; }

    /// <summary>Returns whether the server's JavaScript program controls this player's tutorial.</summary>
    /// <remarks>Each call asks the program again.</remarks>
    public async Task<bool> isTutorial2Enabled() => (await JsScript.TutorialController.isEnabledAsync()).ToBoolean();

    /// <summary>
    /// Reports to the server's JavaScript program that the player has followed the arrow with the given key, and unlocks the game.
    /// </summary>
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

    /// <summary>Stops sending signals about touches and passing seconds to the server's JavaScript program.</summary>
    /// <remarks>The managers that raise these events may already be destroyed.</remarks>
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

    // The calls below ignore the returned tasks, because the program does not have to handle these signals.

    void InputManager_BeganHandler(InputManager sender, InputEvent.TouchEventArgs args) => _ = JsScript.TutorialController.touchDownAsync();

    void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs args) => _ = JsScript.TutorialController.touchUpAsync();

    void TimeManager_SecondPulseHandler(TimeManager sender, Events.TimeChangeEventArgs args) =>
        _ = JsScript.TutorialController.heartbeatAsync();

    void TutorialStepCompletedHandler(object? sender, Dictionary<string, object?> data) =>
        AnalyticController.Instance.LogTutorialEvent($"{data["key"]}", isTutorial2: true);
}
