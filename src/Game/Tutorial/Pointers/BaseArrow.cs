namespace Pellorin.Tutorial;

/// <summary>The base class for the arrows with which the tutorial points at a button or at a map element, such as a building.</summary>
/// <remarks>The arrow is a child of the object at which it points, and is destroyed together with that object.</remarks>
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
