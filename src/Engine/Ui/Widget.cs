namespace Pellorin.Engine;

/// <summary>
/// Base class of all components of the user interface. An object with such a component must have a box (<see cref="Engine.Box"/>).
/// </summary>
public abstract class Widget : Component
{
    public Box Box => SceneObject.Box;
}
