namespace Pellorin.Ui;

/// <summary>Explains a part of the user interface that is touched itself, such as an icon.</summary>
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

    /// <summary>False if the finger scrolled, was lifted elsewhere, or only stopped a scrolling list.</summary>
    protected bool IsTap(PointerEvent pointer) =>
        !pointer.IsUsed && SceneObject.Box.Contains(pointer.Position) && IsNear(pointer.Position, pointer.PressPosition);

    /// <summary>A hand that trembles gets no further.</summary>
    protected bool IsNear(Vector2 one, Vector2 other) => Vector2.Distance(one, other) < PointerEvent.Trembling * SceneObject.Box.Scale.X;
}
