namespace Pellorin.Buildings;

/// <summary>Explains the item that it stands on, when it is tapped or when the mouse rests there.</summary>
public class ItemTooltipTrigger(string toolTipItem = nameof(ResourceTooltip))
    : BaseUIToolTipTrigger(toolTipItem), IPointerDown, IPointerEnter, IPointerExit
{
    const float RestSeconds = 0.6f;

    PointerEvent? mouse;

    /// <summary>Where the mouse stood when the item came to it, and not the other way round: it has not asked yet.</summary>
    Vector2? still;

    /// <summary>It came with its button down, so not to ask: that begins with its next step from where it lets go.</summary>
    bool isCarrying;

    /// <summary>What is touched, where no row tells it.</summary>
    public object? Item { get; set; }

    public void OnPointerEnter(PointerEvent pointer)
    {
        mouse = pointer;
        still = SceneObject.Box.Contains(pointer.Position - pointer.Movement) ? pointer.Position : null;
        isCarrying = App.Input.Touches.Count > 0;
        Delay(ExplainToMouse, RestSeconds);
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        CancelDelay(ExplainToMouse);
        if (place != null && myTooltip != null)
            _tooltipManager.HideToolTip(quick: false).LogFailure(this);
        place = null;
    }

    public override void OnPointerDown(PointerEvent? pointer)
    {
        CancelDelay(ExplainToMouse);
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

    /// <summary>The mouse rests, but what it stands on may have closed or scrolled away.</summary>
    bool IsBelowMouse => App.Ui.ObjectAt(mouse!.Position)?.GetInParents<ItemTooltipTrigger>() == this;

    /// <summary>Its own card would take the place of the one that it stands on.</summary>
    bool IsOnCard => SceneObject.GetInParents<BaseTooltip>() != null;

    void ExplainToMouse()
    {
        if (isCarrying)
            (isCarrying, still) = (App.Input.Touches.Count > 0, mouse!.Position);
        if (still is { } start && IsNear(start, mouse!.Position))
        {
            Delay(ExplainToMouse, RestSeconds);
            return;
        }
        SetData();
        if (data == null || myTooltip != null || App.Input.Touches.Count > 0 || TrainingManager.IsLocked || !IsBelowMouse || IsOnCard)
            return;
        place = mouse!.Position;
        _tooltipManager.ShowToolTip(this, data);
    }

    /// <summary>Takes what its row shows now.</summary>
    protected virtual void SetData() => data = Item;
}

/// <summary>On a row of a cost list.</summary>
public class RequirementItemTooltipTrigger : ItemTooltipTrigger
{
    protected override void SetData() => data = Get<RequirementItemRenderer>()?.requirement?.product;
}

/// <summary>On what an order asks for.</summary>
public class OrderRequirementTooltipTrigger : RequirementItemTooltipTrigger;

/// <summary>On an item that a factory with a queue offers: a tap tells the same as a finger that stays.</summary>
public sealed class ProductItemTooltipTrigger() : ItemTooltipTrigger(nameof(SingleFactoryResourceTooltip))
{
    protected override void SetData() => data = Get<FactoryAvailabledQueueItemRenderer>()?.product;
}

/// <summary>On an item that a new level brings. Its card does not lead away from the level's popup.</summary>
public sealed class LevelupProductItemTooltipTrigger : OrderRequirementTooltipTrigger
{
    protected override void SetData() => data = Get<LevelupProductItemRenderer>()?.product;
}

/// <summary>On a kind of building that a new level brings.</summary>
public sealed class LevelupBuildingItemTooltipTrigger() : ItemTooltipTrigger(nameof(BuildingTooltip))
{
    protected override void SetData() => data = Get<LevelupBuildingItemRenderer>()?.dataInfo;
}

/// <summary>On an item that does something when it is tapped: it must be held.</summary>
public class HeldItemTooltipTrigger : ItemTooltipTrigger, IPointerUp
{
    const float HoldSeconds = 0.4f;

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
        finger?.IsUsed = true;
        _tooltipManager.ShowToolTip(this, data);
    }
}

/// <summary>On an item in the warehouse. A tap sells it.</summary>
public sealed class StorageItemTooltipTrigger : HeldItemTooltipTrigger
{
    protected override void SetData() => data = Get<StorageItemRenderer>()?._data?.product;
}
