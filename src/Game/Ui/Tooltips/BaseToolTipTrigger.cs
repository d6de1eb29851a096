using static Pellorin.Ui.ToolTipManager;

namespace Pellorin.Ui;

/// <summary>Stands on something that can be touched, and knows which card explains it.</summary>
/// <param name="toolTipItem">The card's template.</param>
public abstract class BaseToolTipTrigger(string toolTipItem) : DravelObject, IFrameHook
{
    public enum InterractionModes { Release, Down }

    Vector3 lastPosition;

    /// <summary>It moved while its card was open.</summary>
    public event PositionChangedEvent? OnPositionChange;

    /// <summary>Whether the card opens when the finger comes or when it goes.</summary>
    public InterractionModes interractionMode { get; init; }

    public TooltipAppearance appearance { get; internal set; }
    public string toolTipItem { get; } = toolTipItem;

    /// <summary>Where the mouse rests, if that and no finger has asked.</summary>
    public Vector2? place { get; protected set; }

    /// <summary>The card that it has open.</summary>
    public BaseTooltip? myTooltip { get; internal set; }

    /// <summary>What the card shows.</summary>
    public object? data { get; protected set; }

    public virtual void OnPointerDown(PointerEvent? pointer) => TriggerDown();

    public virtual void OnPointerUp(PointerEvent? pointer) => TriggerUp();

    public void OnFrame()
    {
        if (myTooltip == null || lastPosition == Transform.Position)
            return;
        lastPosition = Transform.Position;
        OnPositionChange.Raise(handler => handler(this, new(lastPosition)));
    }

    protected void TriggerDown()
    {
        if (interractionMode == InterractionModes.Down)
            Ask();
    }

    protected void TriggerUp()
    {
        if (interractionMode == InterractionModes.Release && myTooltip == null)
            Ask();
    }

    protected override void OnDeactivated()
    {
        if (myTooltip != null && ToolTipManager.instance is { } manager && manager.toolTip == myTooltip)
            manager.HideToolTip(quick: false).LogFailure(this);
    }

    void Ask()
    {
        lastPosition = Transform.Position;
        _tooltipManager.ShowToolTip(this, data);
    }
}
