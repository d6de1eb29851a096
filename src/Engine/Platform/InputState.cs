using System.Numerics;

namespace Pellorin.Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>
/// The state of a finger on the screen in the current frame. The left mouse button counts as a finger, too. Positions are in pixels from
/// the bottom left.
/// </summary>
public readonly record struct Touch(int FingerId, TouchPhase Phase, Vector2 Position, Vector2 Movement)
{
    /// <summary>All positions that the finger has passed since the previous frame, in this order.</summary>
    /// <remarks>In a long frame they may not lie on a straight line.</remarks>
    public Vector2[] PassedPositions { get => field ?? []; init; }
}

/// <summary>The keys and keyboard shortcuts to which the game reacts.</summary>
/// <remarks>The shortcuts are those of the system, such as Ctrl+A for selecting all text. The Escape key is called "Back".</remarks>
public enum Key { Back, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, SelectAll, Copy, Cut, Paste, F9, Other }

/// <summary>The user's touches, mouse movements and pressed keys since the previous frame. The window fills it before each frame.</summary>
public sealed class InputState
{
    /// <summary>The position of the mouse, even if no button is pressed. On a touch screen, the position of the last touch.</summary>
    public Vector2 Pointer { get; set; }

    public List<Touch> Touches { get; } = [];

    /// <summary>
    /// The number of steps by which the mouse wheel was turned since the previous frame, positive if it was turned away from the user.
    /// </summary>
    public float Wheel { get; set; }

    public List<Key> KeysDown { get; } = [];
    public List<Key> KeysUp { get; } = [];

    /// <summary>The text that the user has typed since the previous frame.</summary>
    /// <remarks>It consists of whole code points, and is handled before the pressed keys.</remarks>
    public string Typed { get; set; } = "";

    /// <summary>
    /// The text that the user is still composing, such as an unfinished Korean syllable. Null if it has not changed since the previous
    /// frame.
    /// </summary>
    /// <remarks>It follows the typed text.</remarks>
    public string? UnfinishedText { get; set; }

    public void Clear()
    {
        Touches.Clear();
        KeysDown.Clear();
        KeysUp.Clear();
        Wheel = 0;
        Typed = "";
        UnfinishedText = null;
    }
}
