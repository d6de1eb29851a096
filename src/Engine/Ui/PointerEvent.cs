using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// The state of a finger or the mouse when an event happens. The same object is reused for the next event, so copy the values that are
/// needed later.
/// </summary>
public sealed class PointerEvent
{
    /// <summary>
    /// The distance in design units that a pressed finger may move before the press becomes a drag. It is about the same as on the city
    /// map.
    /// </summary>
    public const float DragThreshold = 16;

    public int FingerId { get; internal set; }

    /// <summary>The current position in screen pixels, from the bottom left.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The position where the finger was pressed, in screen pixels from the bottom left.</summary>
    public Vector2 PressPosition { get; internal set; }

    /// <summary>The movement since the previous event, in screen pixels.</summary>
    public Vector2 Movement { get; internal set; }

    /// <summary>The steps by which the mouse wheel was turned. They are positive if it was turned away from the user.</summary>
    public float Wheel { get; internal set; }

    /// <summary>
    /// Whether the press has already had its effect while the finger was down. Set it to true to prevent the click that would follow.
    /// </summary>
    public bool PreventsClick { get; set; }

    /// <summary>The topmost object under the finger. Null if there is none.</summary>
    public SceneObject? Hit { get; internal set; }
}

/// <summary>A component that handles touches. It catches them in its whole box, even where nothing is drawn.</summary>
/// <remarks>An event that the topmost object does not handle goes to its nearest parent that does.</remarks>
public interface ITouchable;

/// <summary>A component that is called when a finger or the mouse button is pressed on it.</summary>
public interface IPointerDown : ITouchable
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>
/// A component that is called when the finger that has pressed it is lifted, wherever the finger is then, or when that finger starts a
/// drag.
/// </summary>
public interface IPointerUp : ITouchable
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>A component that is called when a finger is pressed and lifted on it without a drag.</summary>
public interface IPointerClick : ITouchable
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>A component that is called when the pointer moves onto its object or onto an object below it.</summary>
public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}

/// <summary>A component that is called when the pointer leaves its object and all objects below it.</summary>
public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}

/// <summary>
/// A component that can be dragged. A drag starts when the pressed finger has moved a few pixels, and no click follows it.
/// </summary>
public interface IDragged : ITouchable
{
    /// <summary>
    /// Whether this component should get a drag that starts in the given direction. If false, a parent that can be dragged gets it.
    /// </summary>
    bool WantsDrag(Vector2 way) => true;

    /// <summary>Called when a finger is pressed on this component or on something in it. A drag may follow.</summary>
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
