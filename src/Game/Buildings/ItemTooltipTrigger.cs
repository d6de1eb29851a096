namespace Pellorin.Buildings;

/// <summary>Explains the item that it stands on.</summary>
public class ItemTooltipTrigger(string toolTipItem = nameof(ResourceTooltip)) : BaseUIToolTipTrigger(toolTipItem), IPointerDown
{
    /// <summary>What is touched, where no row tells it.</summary>
    public object? Item { get; set; }

    public override void OnPointerDown(PointerEvent? pointer)
    {
        SetData();
        base.OnPointerDown(pointer);
    }

    public override void OnPointerUp(PointerEvent? pointer)
    {
        SetData();
        if (data != null)
            base.OnPointerUp(pointer);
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

/// <summary>On an item that a factory with a queue offers.</summary>
public sealed class ProductItemTooltipTrigger : OrderRequirementTooltipTrigger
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

/// <summary>On an item in the warehouse. A tap sells it, so it must be held.</summary>
public sealed class StorageItemTooltipTrigger : ItemTooltipTrigger, IPointerUp
{
    const float HoldSeconds = 0.4f;

    public override void OnPointerDown(PointerEvent? pointer)
    {
        if (myTooltip != null)
            _tooltipManager.HideToolTip(quick: true).LogFailure(this);
        Delay(Explain, HoldSeconds);
    }

    void IPointerUp.OnPointerUp(PointerEvent pointer) => CancelDelay(Explain);

    void Explain()
    {
        SetData();
        _tooltipManager.ShowToolTip(this, data);
    }

    protected override void SetData() => data = Get<StorageItemRenderer>()?._data?.product;
}
