namespace Pellorin.Ui;

/// <summary>Explains something in a sentence: <c>new SimpleTooltipTrigger("population_hint")</c> beside its picture.</summary>
public sealed class SimpleTooltipTrigger(string messageKey) : BaseUIToolTipTrigger(nameof(SimpleTooltip))
{
    public override void OnPointerDown(PointerEvent? pointer)
    {
        data = messageKey;
        base.OnPointerDown(pointer);
    }
}
