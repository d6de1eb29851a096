namespace Pellorin.Buildings;

/// <summary>Explains a product after a tap. Of a locked one it says when it opens, as soon as the finger is on it.</summary>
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
            return; // a click is too short to read by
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
