namespace Pellorin.Tutorial;

/// <summary>Points at a thing. It belongs to the thing's object, and goes with it. Its drawing bounces by itself.</summary>
public abstract class BaseArrow : DravelObject
{
    protected TrainingFocusListener arrowListener { get; private set; } = null!;

    public virtual void ShowArrow(TrainingFocusListener arrowListener)
    {
        this.arrowListener = arrowListener;
        SceneObject.SetParent(arrowListener.SceneObject, keepWorldPlacement: true);
        Transform.LocalScale = Vector3.One;
    }

    /// <param name="moveDistance">Beside its place.</param>
    public abstract void SetPosition(Vector3 moveDistance);
}
