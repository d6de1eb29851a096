namespace Pellorin.Ui;

/// <summary>Postpones actions that would interrupt the player, such as opening a popup, until the player is not busy.</summary>
/// <remarks>The player is busy during a popup, a screen or a level-up, and while moving buildings or products.</remarks>
public sealed class ScreenController : DravelObject
{
    /// <summary>The delay in seconds between the end of an interaction, such as a closed popup, and the next postponed action.</summary>
    const float delayTime = 1;

    /// <summary>The time in seconds without touches or open screens after which <see cref="CallWhenQuiet"/> runs its action.</summary>
    const float QuietTime = 15;

    /// <summary>The postponed actions, oldest first.</summary>
    readonly List<Action> actionList = [];

    /// <summary>
    /// The optional action, such as opening an advert, that waits until the player has touched nothing for a while. Null if no action is
    /// waiting.
    /// </summary>
    Action? offer;

    BaseProductDraggable? draggable;

    public static ScreenController? instance => Single<ScreenController>.Instance;

    public bool IsScreenFree => _popupManager.openPopups.Count == 0 && !_navigator.IsAnyScreenOpen() && !Building.EDIT_MODE
        && CameraPan.instance is not { lockForProductDrag: true } && !InputManager.disableForTutorial;

    /// <summary>Runs the given action at once, or as soon as the player has closed all screens and popups.</summary>
    /// <remarks>The action also waits while the player moves buildings or products, and during a level-up.</remarks>
    public void CallWhenScreenIsFree(Action callback)
    {
        if (IsScreenFree)
            callback();
        else
            actionList.Add(callback);
    }

    /// <summary>Runs an optional action, such as opening an advert, when the player has touched nothing for a while.</summary>
    /// <remarks>
    /// Replaces a previous action that is still waiting. The delay also prevents a new popup from catching a click that was meant for
    /// something else.
    /// </remarks>
    public void CallWhenQuiet(Action callback)
    {
        offer = callback;
        WaitForQuiet();
    }

    /// <summary>Runs the oldest action that was postponed because the player was busy, unless the player is still busy.</summary>
    /// <remarks>The next action waits until the player has finished another interaction.</remarks>
    public void CallProperActionIfExist()
    {
        if (!IsScreenFree || actionList is not [var action, ..])
            return;
        // Remove the action first: if it fails, it must not block the others.
        actionList.RemoveAt(0);
        action();
    }

    protected override Task OnCreated()
    {
        _navigator.OnPop += Navigator_OnPopHandler;
        _popupManager.Removed += PopupManager_RemovedHandler;
        Building.OnEditModeChange += Building_OnEditModeChangeHandler;
        draggable = GUIUtils.singleDraggable;
        draggable?.Removed += Draggable_RemovedHandler;
        _inputManager.Began += InputManager_BeganHandler;
        _inputManager.ZoomBegan += InputManager_BeganHandler;
        return base.OnCreated();
    }

    protected override void OnDestroyed()
    {
        // Only this event has to be unsubscribed, because it is static. The publishers of the other events are destroyed with the session.
        Building.OnEditModeChange -= Building_OnEditModeChangeHandler;
    }

    void Navigator_OnPopHandler(Navigator sender, ScreenEvent.Args args) => RunNextActionSoon();

    void PopupManager_RemovedHandler(PopupManager sender, PopupEvent.Args args) => RunNextActionSoon();

    void Building_OnEditModeChangeHandler(BuildingEvent.EditModeEventArgs args) => RunNextActionSoon();

    void Draggable_RemovedHandler(BaseProductDraggable sender) => RunNextActionSoon();

    void InputManager_BeganHandler(InputManager sender, InputEvent.TouchEventArgs args) => WaitForQuiet();

    void WaitForQuiet()
    {
        CancelDelay(EndQuiet);
        if (offer != null)
            Delay(EndQuiet, QuietTime);
    }

    void EndQuiet()
    {
        if (!IsScreenFree)
        {
            // The player is busy with an open screen or popup. Wait for another quiet period.
            WaitForQuiet();
            return;
        }
        var callback = offer!;
        offer = null;
        callback();
    }

    void RunNextActionSoon()
    {
        WaitForQuiet(); // The player may have closed a screen or popup with a key instead of a touch.
        Delay(CallProperActionIfExist, delayTime);
    }
}
