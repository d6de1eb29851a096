namespace Pellorin.Engine;

/// <summary>A component of the user interface. Its object has a <see cref="Engine.Box"/>.</summary>
public abstract class Widget : Component
{
    public Box Box => Transform as Box ?? throw new InvalidOperationException(
        $"{this} needs a box, as in new SceneObject(\"{SceneObject.Name}\", Box.Fill()).");
}
