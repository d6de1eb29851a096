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
        // who goes on to scroll, or lets go elsewhere, asks nothing
        if (SceneObject.Box.Contains(pointer.Position) && Vector2.Distance(pointer.Position, pointer.PressPosition) < 8 * SceneObject.Box.Scale.X)
            OnPointerUp(pointer);
    }
}
