using static Pellorin.Ui.ToolTipManager;

namespace Pellorin.Ui;

/// <summary>Opens a tooltip that explains the object on which this component is placed.</summary>
/// <param name="toolTipItem">The name of the tooltip's template.</param>
public abstract class BaseToolTipTrigger(string toolTipItem) : DravelObject, IFrameHook
{
    public enum InterractionModes { Release, Down }

    Vector3 lastPosition;

    /// <summary>Raised when the object has moved while its tooltip is open.</summary>
    public event PositionChangedEvent? OnPositionChange;

    /// <summary>Whether the tooltip opens when the player presses the object or when the player releases it.</summary>
    public InterractionModes interractionMode { get; init; }

    public TooltipAppearance appearance { get; internal set; }
    public string toolTipItem { get; } = toolTipItem;

    /// <summary>
    /// The screen position of the mouse if the mouse opened the tooltip by resting on the object, or null if the player pressed the object.
    /// </summary>
    public Vector2? place { get; protected set; }

    /// <summary>The open tooltip of this trigger, or null if no such tooltip is open.</summary>
    public BaseTooltip? myTooltip { get; internal set; }

    /// <summary>The data that the tooltip displays.</summary>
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
