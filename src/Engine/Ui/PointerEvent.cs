using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// The state of the pointer (a finger or the mouse) at the time of an event. The object is reused, so copy the values that are needed
/// later.
/// </summary>
public sealed class PointerEvent
{
    /// <summary>The distance in design units that the pointer may move during a press before the press becomes a drag.</summary>
    /// <remarks>It is about the same as the distance before the city map moves.</remarks>
    public const float DragThreshold = 16;

    public int FingerId { get; internal set; }

    /// <summary>The current position in screen pixels, from the bottom left.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The position where the current press started, in screen pixels from the bottom left.</summary>
    public Vector2 PressPosition { get; internal set; }

    /// <summary>The movement since the previous event, in screen pixels.</summary>
    public Vector2 Movement { get; internal set; }

    /// <summary>The number of steps by which the mouse wheel was turned, positive if it was turned away from the user.</summary>
    public float Wheel { get; internal set; }

    /// <summary>
    /// Whether no click follows when the pointer is released. Set it to true if the press itself has already had an effect.
    /// </summary>
    public bool PreventsClick { get; set; }

    /// <summary>The topmost object under the pointer. Null if there is none.</summary>
    public SceneObject? Hit { get; internal set; }
}

/// <summary>A component that receives touches in its whole box, even where nothing is drawn.</summary>
/// <remarks>An event that the topmost object does not handle goes to its nearest parent that does.</remarks>
public interface ITouchable;

/// <summary>A component that is called when the pointer (a finger or the mouse) is pressed on it.</summary>
public interface IPointerDown : ITouchable
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>A component that is called when a press on it ends, because the pointer is released or starts a drag.</summary>
/// <remarks>It is called wherever the finger is lifted.</remarks>
public interface IPointerUp : ITouchable
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>A component that is called when the pointer is pressed and released on it without a drag.</summary>
public interface IPointerClick : ITouchable
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>A component that is called when the pointer moves onto its object or a child of that object.</summary>
public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}

/// <summary>A component that is called when the pointer leaves its object and all children of that object.</summary>
public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}

/// <summary>A component that the user can drag.</summary>
/// <remarks>
/// A drag starts when the pressed finger has moved further than <see cref="PointerEvent.DragThreshold"/>, or has moved at all on a
/// scrollbar. No click follows a drag.
/// </remarks>
public interface IDragged : ITouchable
{
    /// <summary>
    /// Whether this component accepts a drag in the given direction. If false, the drag goes to a parent that accepts it.
    /// </summary>
    /// <remarks>If no parent accepts it either, the component nearest to the pressed object is dragged anyway.</remarks>
    bool WantsDrag(Vector2 way) => true;

    /// <summary>Called when the pointer is pressed on this component or its content, before a possible drag.</summary>
    void OnTouched(PointerEvent pointer) { }

    void OnDragBegin(PointerEvent pointer) { }

    void OnDrag(PointerEvent pointer);

    void OnDragEnd(PointerEvent pointer) { }
}

/// <summary>A component that is called when the mouse wheel is turned over it.</summary>
public interface IWheelTurned : ITouchable
{
    /// <summary>Whether this component can react to the mouse wheel now. If false, a parent gets the event.</summary>
    bool WantsWheel => true;

    void OnWheel(PointerEvent pointer);
}
