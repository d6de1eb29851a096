namespace Pellorin.Ui;

/// <summary>
/// Keeps what must not interrupt the player until no popup or screen is open, nothing is being moved about, no product is
/// dragged and no level begins.
/// </summary>
public sealed class ScreenController : DravelObject
{
    /// <summary>Seconds from a change of the user interface to the next look.</summary>
    const float delayTime = 1;

    /// <summary>Seconds in which nothing is open and nobody touches anything.</summary>
    const float QuietTime = 15;

    /// <summary>The oldest first.</summary>
    readonly List<Action> actionList = [];

    /// <summary>What nobody has asked for, and nobody misses.</summary>
    Action? offer;

    BaseProductDraggable? draggable;

    public static ScreenController? instance => Single<ScreenController>.Instance;

    public bool IsScreenFree => _popupManager.openPopups.Count == 0 && !_navigator.IsAnyScreenOpen() && !Building.EDIT_MODE
        && CameraPan.instance is not { lockForProductDrag: true } && !InputManager.disableForTutorial;

    /// <summary>Runs it now or later.</summary>
    public void CallWhenScreenIsFree(Action callback)
    {
        if (IsScreenFree)
            callback();
        else
            actionList.Add(callback);
    }

    /// <summary>
    /// Runs it after a quiet while, so that it disturbs neither the player nor what he watches, and takes no click that was on its
    /// way to something else. It takes the place of one that still waits.
    /// </summary>
    public void CallWhenQuiet(Action callback)
    {
        offer = callback;
        WaitForQuiet();
    }

    /// <summary>Runs one action; the next one waits until the player has done something again.</summary>
    public void CallProperActionIfExist()
    {
        if (!IsScreenFree || actionList is not [var action, ..])
            return;
        actionList.RemoveAt(0); // first, so that one that fails does not keep the others away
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
        Building.OnEditModeChange -= Building_OnEditModeChangeHandler; // the others go with their session
    }

    void Navigator_OnPopHandler(Navigator sender, ScreenEvent.Args args) => LookSoon();

    void PopupManager_RemovedHandler(PopupManager sender, PopupEvent.Args args) => LookSoon();

    void Building_OnEditModeChangeHandler(BuildingEvent.EditModeEventArgs args) => LookSoon();

    void Draggable_RemovedHandler(BaseProductDraggable sender) => LookSoon();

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
            WaitForQuiet(); // who closes it now is on his way to something else
            return;
        }
        var callback = offer!;
        offer = null;
        callback();
    }

    void LookSoon() => Delay(CallProperActionIfExist, delayTime);
}
