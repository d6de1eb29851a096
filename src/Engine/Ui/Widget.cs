namespace Pellorin.Engine;

/// <summary>A component of the user interface. Its object has a <see cref="Engine.Box"/>.</summary>
public abstract class Widget : Component
{
    public Box Box => SceneObject.Box;
}
