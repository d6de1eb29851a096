namespace Pellorin.Buildings;

/// <summary>Shows the tooltip of a product when the player clicks the product on the screen of a field or an animal.</summary>
/// <remarks>For a locked product, the tooltip already opens when the touch begins.</remarks>
public sealed class SingleFactoryTooltipTrigger() : BaseUIToolTipTrigger(nameof(SingleFactoryResourceTooltip)), IPointerUp
{
    FactoryAvailabledSingleItemRenderer? Row => Get<FactoryAvailabledSingleItemRenderer>();

    public override void OnPointerDown(PointerEvent? pointer)
    {
        if (Row is { product: { isTool: false, locked: true } })
            Explain();
    }

    void IPointerUp.OnPointerUp(PointerEvent pointer)
    {
        if (IsTap(pointer) && Row is { product: { isTool: false, locked: true } })
            // The tooltip of a locked product has opened when the touch began. It stays open, because a click is too short to read it.
            return;
        if (myTooltip != null)
            _tooltipManager.HideToolTip(quick: false).LogFailure(this);
        else if (IsTap(pointer) && Row is { product: { isTool: false, locked: false } })
            Explain();
    }

    protected override bool Contains(Vector2 position) => base.Contains(position) || Row?.HasOtherFoodAt(position) == true;

    void Explain()
    {
        data = Row!.placeHolder?.owner.data?[Row.index] ?? Row.product;
        _tooltipManager.ShowToolTip(this, data);
    }
}
