using System.Numerics;

namespace Pellorin.Engine;

/// <summary>What a finger or the mouse does. The same object tells of the finger's next step, so take from it what you need.</summary>
public sealed class PointerEvent
{
    /// <summary>Distance in design units that a finger may move before a press becomes a drag; about the same as on the map.</summary>
    public const float Trembling = 16;

    public int FingerId { get; internal set; }

    /// <summary>In pixels of the screen.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Where the finger went down.</summary>
    public Vector2 PressPosition { get; internal set; }

    /// <summary>The way since the last event, in pixels.</summary>
    public Vector2 Movement { get; internal set; }

    /// <summary>Steps of the wheel, away from the person above 0.</summary>
    public float Wheel { get; internal set; }

    /// <summary>The press has done its work while the finger was still down, so that no click follows.</summary>
    public bool IsUsed { get; set; }

    /// <summary>The topmost object under the finger.</summary>
    public SceneObject? Hit { get; internal set; }
}

/// <summary>
/// A component that wants touches: they end at its box, also where nothing is painted. What the topmost object does not
/// want goes to its nearest parent that does.
/// </summary>
public interface ITouchable;

public interface IPointerDown : ITouchable
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>The finger that went down here is gone, wherever it is now, or drags something.</summary>
public interface IPointerUp : ITouchable
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Pressed and released here, without a drag.</summary>
public interface IPointerClick : ITouchable
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>The pointer came over this object or one below it.</summary>
public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}

public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}

/// <summary>Can be dragged. The drag begins once the finger has moved a few pixels, and takes the click away.</summary>
public interface IDragged : ITouchable
{
    /// <summary>Whether a drag that begins this way is meant for this one, and not for a parent that drags.</summary>
    bool WantsDrag(Vector2 way) => true;

    /// <summary>A finger went down that may begin a drag.</summary>
    void OnTouched(PointerEvent pointer) { }

    void OnDragBegin(PointerEvent pointer) { }

    void OnDrag(PointerEvent pointer);

    void OnDragEnd(PointerEvent pointer) { }
}

public interface IWheelTurned : ITouchable
{
    /// <summary>Whether there is something to turn; otherwise a parent gets it.</summary>
    bool WantsWheel => true;

    void OnWheel(PointerEvent pointer);
}
