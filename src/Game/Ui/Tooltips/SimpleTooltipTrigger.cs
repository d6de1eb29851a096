namespace Pellorin.Ui;

/// <summary>
/// Opens a tooltip with a single text when the player clicks the object: <c>new SimpleTooltipTrigger("population_hint")</c>.
/// </summary>
public sealed class SimpleTooltipTrigger(string messageKey) : BaseUIToolTipTrigger(nameof(SimpleTooltip))
{
    public override void OnPointerDown(PointerEvent? pointer)
    {
        data = messageKey;
        base.OnPointerDown(pointer);
    }
}
