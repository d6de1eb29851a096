namespace Pellorin.Tutorial;

/// <summary>
/// An arrow with which the tutorial points at a button or map element. The arrow is a child of that object, and is destroyed together with
/// it.
/// </summary>
public abstract class BaseArrow : DravelObject
{
    protected TrainingFocusListener arrowListener { get; private set; } = null!;

    public virtual void ShowArrow(TrainingFocusListener arrowListener)
    {
        this.arrowListener = arrowListener;
        SceneObject.SetParent(arrowListener.SceneObject, keepWorldPlacement: true);
        Transform.LocalScale = Vector3.One;
    }

    /// <param name="moveDistance">An additional distance from the arrow's normal position.</param>
    public abstract void SetPosition(Vector3 moveDistance);
}
