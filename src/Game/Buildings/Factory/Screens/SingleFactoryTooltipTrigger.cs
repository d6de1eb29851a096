namespace Pellorin.Buildings;

/// <summary>Says when a locked product opens, as long as the finger stays on it.</summary>
public sealed class SingleFactoryTooltipTrigger() : BaseUIToolTipTrigger(nameof(SingleFactoryResourceTooltip)), IPointerUp
{
    public override void OnPointerDown(PointerEvent? pointer)
    {
        if (Get<FactoryAvailabledSingleItemRenderer>() is not { product: { isTool: false, locked: true } product } row)
            return;
        data = row.placeHolder?.owner.data?[row.index] ?? product;
        _tooltipManager.ShowToolTip(this, data);
    }

    void IPointerUp.OnPointerUp(PointerEvent pointer)
    {
        if (myTooltip != null)
            _tooltipManager.HideToolTip(quick: false).LogFailure(this);
    }
}
