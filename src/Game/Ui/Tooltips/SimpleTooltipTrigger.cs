namespace Pellorin.Ui;

/// <summary>Opens a tooltip with a single text when the player clicks the object on which this component is placed.</summary>
/// <remarks>Example: <c>new SimpleTooltipTrigger("population_hint")</c>.</remarks>
public sealed class SimpleTooltipTrigger(string messageKey) : BaseUIToolTipTrigger(nameof(SimpleTooltip))
{
    public override void OnPointerDown(PointerEvent? pointer)
    {
        data = messageKey;
        base.OnPointerDown(pointer);
    }
}
