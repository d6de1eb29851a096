namespace Pellorin.Ui;

/// <summary>Opens a tooltip when the player clicks an element of the user interface, such as an icon.</summary>
public class BaseUIToolTipTrigger(string toolTipItem) : BaseToolTipTrigger(toolTipItem), IPointerDown, IPointerUp
{
    public override void OnPointerDown(PointerEvent? pointer)
    {
        if (!TrainingManager.IsLocked)
            TriggerDown();
    }

    void IPointerUp.OnPointerUp(PointerEvent pointer)
    {
        if (IsTap(pointer))
            OnPointerUp(pointer);
    }

    /// <summary>Whether the given pointer event was a click on this element.</summary>
    /// <remarks>False if the player scrolled, released the pointer elsewhere, or only stopped a scrolling list.</remarks>
    protected bool IsTap(PointerEvent pointer) =>
        !pointer.PreventsClick && Contains(pointer.Position) && IsNear(pointer.Position, pointer.PressPosition);

    /// <summary>Whether the given screen position is on this element.</summary>
    protected virtual bool Contains(Vector2 position) => SceneObject.Box.Contains(position);

    /// <summary>Whether two screen positions are so close together that the press is still a click and not a drag.</summary>
    /// <remarks>This allows for a trembling hand.</remarks>
    protected bool IsNear(Vector2 one, Vector2 other) =>
        Vector2.Distance(one, other) < PointerEvent.DragThreshold * SceneObject.Box.Scale.X;
}
