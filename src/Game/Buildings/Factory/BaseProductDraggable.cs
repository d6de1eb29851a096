using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Map;

namespace Pellorin.Buildings;

/// <summary>A product's icon that follows the finger.</summary>
public abstract class BaseProductDraggable : DravelObject
{
    public delegate void RemoveHandler(BaseProductDraggable sender);

    /// <summary>The drag has ended, for whatever reason.</summary>
    public event RemoveHandler? Removed;

    public static SceneObject Build(BaseProductDraggable draggable) => new(draggable.GetType().Name, new Box(110, 110), active: false)
    {
        draggable,
        new Picture { PreservesAspect = true, CatchesTouches = false },
    };

    public virtual void Remove()
    {
        CameraPan.instance?.lockForProductDrag = false;
        Removed.Raise(handler => handler(this));
        SceneObject.Active = false;
    }
}

/// <summary>For factories with one place: each one that the finger passes takes the product.</summary>
public sealed class SingleProductDraggable : BaseProductDraggable;

/// <summary>For factories with a queue: the product is dropped into it.</summary>
public sealed class QueueProductDraggable : BaseProductDraggable;
