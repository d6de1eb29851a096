namespace Pellorin.Ui;

/// <summary>
/// Postpones actions that would interrupt the player, such as opening a popup. They run when no popup, screen or level-up is in progress,
/// and the player is not moving buildings or products.
/// </summary>
public sealed class ScreenController : DravelObject
{
    /// <summary>The delay in seconds between the end of an interaction, such as a closed popup, and the next postponed action.</summary>
    const float delayTime = 1;

    /// <summary>The time in seconds without touches or open screens after which <see cref="CallWhenQuiet"/> runs its action.</summary>
    const float QuietTime = 15;

    /// <summary>The postponed actions, oldest first.</summary>
    readonly List<Action> actionList = [];

    /// <summary>An optional action that waits for a quiet moment, such as opening an advert. Null if none is waiting.</summary>
    Action? offer;

    BaseProductDraggable? draggable;

    public static ScreenController? instance => Single<ScreenController>.Instance;

    public bool IsScreenFree => _popupManager.openPopups.Count == 0 && !_navigator.IsAnyScreenOpen() && !Building.EDIT_MODE
        && CameraPan.instance is not { lockForProductDrag: true } && !InputManager.disableForTutorial;

    /// <summary>Runs an action at once, or later if a screen or popup is open or the player is busy.</summary>
    public void CallWhenScreenIsFree(Action callback)
    {
        if (IsScreenFree)
            callback();
        else
            actionList.Add(callback);
    }

    /// <summary>
    /// Runs an optional action, such as opening an advert, when the player has touched nothing for a while. Replaces an action that is
    /// still waiting.
    /// </summary>
    /// <remarks>The delay also prevents a new popup from catching a click that was meant for something else.</remarks>
    public void CallWhenQuiet(Action callback)
    {
        offer = callback;
        WaitForQuiet();
    }

    /// <summary>
    /// Runs the oldest postponed action if the player is not busy. The next action waits until the player has finished another interaction.
    /// </summary>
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
        // This event is static. The publishers of the other events are destroyed with the session.
        Building.OnEditModeChange -= Building_OnEditModeChangeHandler;
    }

    void Navigator_OnPopHandler(Navigator sender, ScreenEvent.Args args) => RunNextActionSoon();

    void PopupManager_RemovedHandler(PopupManager sender, PopupEvent.Args args) => RunNextActionSoon();

    void Building_OnEditModeChangeHandler(BuildingEvent.EditModeEventArgs args) => RunNextActionSoon();

    void Draggable_RemovedHandler(BaseProductDraggable sender) => RunNextActionSoon();

    void InputManager_BeganHandler(InputManager sender, InputEvent.TouchEventArgs args)
    {
        if (offer != null)
            WaitForQuiet();
    }

    void WaitForQuiet()
    {
        CancelDelay(EndQuiet);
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

    void RunNextActionSoon() => Delay(CallProperActionIfExist, delayTime);
}
