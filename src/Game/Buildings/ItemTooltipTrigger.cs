namespace Pellorin.Buildings;

/// <summary>Shows a tooltip for an item when the player clicks the item or rests the mouse on it.</summary>
public class ItemTooltipTrigger(string toolTipItem = nameof(ResourceTooltip))
    : BaseUIToolTipTrigger(toolTipItem), IPointerDown, IPointerEnter, IPointerExit
{
    const float RestSeconds = 0.6f;

    PointerEvent? mouse;

    /// <summary>
    /// The position of the mouse if the item appeared below it while the mouse was resting. Null if the player moved the mouse to the item.
    /// </summary>
    /// <remarks>
    /// Also set if the mouse reached the item with its button pressed. No tooltip opens until the mouse moves away from this position.
    /// </remarks>
    Vector2? still;

    /// <summary>Whether the mouse button was already pressed when the mouse reached the item, for example in a drag.</summary>
    /// <remarks>No tooltip opens until the button is released and the mouse moves again.</remarks>
    bool isCarrying;

    /// <summary>The item that the tooltip describes.</summary>
    /// <remarks>Triggers in rows of a list need not set it, because they read the item from the row.</remarks>
    public object? Item { get; set; }

    public void OnPointerEnter(PointerEvent pointer)
    {
        mouse = pointer;
        still = SceneObject.Box.Contains(pointer.Position - pointer.Movement) ? pointer.Position : null;
        isCarrying = App.Input.Touches.Count > 0;
        Delay(ShowTooltipForMouse, RestSeconds);
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        CancelDelay(ShowTooltipForMouse);
        if (place != null && myTooltip != null)
            _tooltipManager.HideToolTip(quick: false).LogFailure(this);
        place = null;
    }

    public override void OnPointerDown(PointerEvent? pointer)
    {
        CancelDelay(ShowTooltipForMouse);
        place = null;
        SetData();
        base.OnPointerDown(pointer);
    }

    public override void OnPointerUp(PointerEvent? pointer)
    {
        SetData();
        if (data != null)
            base.OnPointerUp(pointer);
    }

    /// <summary>Whether the item is still below the resting mouse, and was not closed or scrolled away.</summary>
    bool IsBelowMouse => App.Ui.ObjectAt(mouse!.Position)?.GetInParents<ItemTooltipTrigger>() == this;

    /// <summary>Whether the item is itself shown in a tooltip.</summary>
    /// <remarks>The item's own tooltip would replace that tooltip.</remarks>
    bool IsInTooltip => SceneObject.GetInParents<BaseTooltip>() != null;

    void ShowTooltipForMouse()
    {
        if (isCarrying)
            (isCarrying, still) = (App.Input.Touches.Count > 0, mouse!.Position);
        if (still is { } start && IsNear(start, mouse!.Position))
        {
            Delay(ShowTooltipForMouse, RestSeconds);
            return;
        }
        SetData();
        if (data == null || myTooltip != null || App.Input.Touches.Count > 0 || TrainingManager.IsLocked || !IsBelowMouse || IsInTooltip)
            return;
        place = mouse!.Position;
        _tooltipManager.ShowToolTip(this, data);
    }

    /// <summary>Determines the item that the tooltip describes, before the tooltip opens.</summary>
    protected virtual void SetData() => data = Item;
}

/// <summary>Shows the tooltip of an item in a list of costs.</summary>
public class RequirementItemTooltipTrigger : ItemTooltipTrigger
{
    protected override void SetData() => data = Get<RequirementItemRenderer>()?.requirement?.product;
}

/// <summary>The base class of <see cref="LevelupProductItemTooltipTrigger"/>.</summary>
/// <remarks>Nothing else uses this class. The items that an order requires have a <see cref="RequirementItemTooltipTrigger"/>.</remarks>
public class OrderRequirementTooltipTrigger : RequirementItemTooltipTrigger;

/// <summary>Shows the tooltip of a product in a factory's list of available products.</summary>
/// <remarks>Used for factories with a queue. A tap shows the same tooltip as the start of a drag.</remarks>
public sealed class ProductItemTooltipTrigger() : ItemTooltipTrigger(nameof(SingleFactoryResourceTooltip))
{
    public override void OnPointerDown(PointerEvent? pointer)
    {
        // If the mouse rested on the product, its tooltip is already open, but so close that it covers other products. Close the tooltip,
        // so that the click opens it again at a greater distance.
        if (place != null)
            _tooltipManager.HideToolTip(quick: true).LogFailure(this);
        base.OnPointerDown(pointer);
    }

    protected override void SetData() => data = Get<FactoryAvailabledQueueItemRenderer>()?.product;
}

/// <summary>
/// Shows the tooltip of an item that a new player level has unlocked, without the buttons that would close the level-up popup.
/// </summary>
public sealed class LevelupProductItemTooltipTrigger : OrderRequirementTooltipTrigger
{
    protected override void SetData() => data = Get<LevelupProductItemRenderer>()?.product;
}

/// <summary>Shows the tooltip of a building type that a new player level has unlocked.</summary>
public sealed class LevelupBuildingItemTooltipTrigger() : ItemTooltipTrigger(nameof(BuildingTooltip))
{
    protected override void SetData() => data = Get<LevelupBuildingItemRenderer>()?.dataInfo;
}

/// <summary>Shows the tooltip of an item after a long press, because a click on the item does something else.</summary>
public class HeldItemTooltipTrigger : ItemTooltipTrigger, IPointerUp
{
    /// <summary>The duration in seconds of the press that opens the tooltip. It must be longer than a slow click.</summary>
    const float HoldSeconds = 0.8f;

    PointerEvent? finger;

    public override void OnPointerDown(PointerEvent? pointer)
    {
        finger = pointer;
        base.OnPointerDown(pointer);
        if (myTooltip != null)
            _tooltipManager.HideToolTip(quick: true).LogFailure(this);
        Delay(Explain, HoldSeconds);
    }

    void IPointerUp.OnPointerUp(PointerEvent pointer) => CancelDelay(Explain);

    void Explain()
    {
        SetData();
        if (data == null)
            return;
        finger?.PreventsClick = true;
        _tooltipManager.ShowToolTip(this, data);
    }
}

/// <summary>Shows the tooltip of an item in the warehouse after a long press, because a click opens an offer to sell the item.</summary>
public sealed class StorageItemTooltipTrigger : HeldItemTooltipTrigger
{
    protected override void SetData() => data = Get<StorageItemRenderer>()?._data?.product;
}
