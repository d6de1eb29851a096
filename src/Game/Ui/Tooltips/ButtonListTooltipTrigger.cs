namespace Pellorin.Ui;

/// <summary>Opens a menu of buttons when the player clicks a list row.</summary>
/// <remarks>Subclasses choose the buttons and handle the clicks on them.</remarks>
public class ButtonListTooltipTrigger() : BaseListToolTipTrigger(nameof(ButtonListTooltip))
{
    /// <summary>Whether the current touch has opened a menu, so that the end of the same touch must not close the menu.</summary>
    static bool listHit;

    public List<ListButtonData.Type> buttonTypes { get; init; } = [];

    public override void OnPointerUp(PointerEvent? pointer)
    {
        base.OnPointerUp(pointer);
        listHit = true;
    }

    public void ResetHit() => listHit = false;

    /// <summary>Determines which buttons the menu displays.</summary>
    protected virtual void SetData() => data = buttonTypes.Select(type => new ListButtonData(type, active: true)).ToList();

    protected virtual void ButtonList_OnItemClicked(ListUI sender, ListEvent.ListChangeEventArgs args) =>
        sender.OnItemClicked -= ButtonList_OnItemClicked;

    protected override void OnActivated()
    {
        base.OnActivated();
        if (InputManager.instance is { } input)
            input.Ended += InputManager_Ended;
        if (ToolTipManager.instance is { } manager)
        {
            manager.OnTooltipShow += ToolTipManager_OnTooltipShow;
            manager.OnTooltipHide += ToolTipManager_OnTooltipHide;
        }
        SetData();
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        if (InputManager.instance is { } input)
            input.Ended -= InputManager_Ended;
        if (ToolTipManager.instance is { } manager)
        {
            manager.OnTooltipShow -= ToolTipManager_OnTooltipShow;
            manager.OnTooltipHide -= ToolTipManager_OnTooltipHide;
        }
    }

    void ToolTipManager_OnTooltipShow(ToolTipManager sender, BaseTooltip tooltip)
    {
        if (tooltip == myTooltip && tooltip is ButtonListTooltip menu)
            menu.buttonList.OnItemClicked += ButtonList_OnItemClicked;
    }

    void ToolTipManager_OnTooltipHide(ToolTipManager sender, BaseTooltip tooltip)
    {
        if (myTooltip is ButtonListTooltip menu)
            menu.buttonList.OnItemClicked -= ButtonList_OnItemClicked;
    }

    void InputManager_Ended(InputManager sender, InputEvent.TouchEventArgs args)
    {
        if (!listHit && myTooltip != null)
            _tooltipManager.HideToolTip(quick: false).LogFailure(this);
        Delay(ResetHit, 0.1f);
    }
}
