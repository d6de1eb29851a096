namespace Pellorin.Buildings;

/// <summary>
/// Shows the tooltip of a product in the screen of a field or an animal. For a locked product it opens when the touch begins, otherwise
/// after a tap.
/// </summary>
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
            return; // The tooltip stays open after a tap, which is too short to read it.
        if (myTooltip != null)
            _tooltipManager.HideToolTip(quick: false).LogFailure(this);
        else if (IsTap(pointer) && Row is { product: { isTool: false, locked: false } })
            Explain();
    }

    void Explain()
    {
        data = Row!.placeHolder?.owner.data?[Row.index] ?? Row.product;
        _tooltipManager.ShowToolTip(this, data);
    }
}
