namespace Pellorin.Ui;

/// <summary>Postpones actions that would interrupt the player, such as opening a popup, until the player is not busy.</summary>
/// <remarks>The player is busy during a popup, a screen or a level-up, and while moving buildings or products.</remarks>
public sealed class ScreenController : DravelObject
{
    /// <summary>The delay in seconds between the end of an interaction, such as a closed popup, and the next postponed action.</summary>
    const float delayTime = 1;

    /// <summary>The postponed actions, oldest first.</summary>
    readonly List<Action> actionList = [];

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

    void RunNextActionSoon() => Delay(CallProperActionIfExist, delayTime);
}
