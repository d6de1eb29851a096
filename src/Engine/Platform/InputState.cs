using System.Numerics;

namespace Pellorin.Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>
/// The state of a finger on the screen in the current frame. The left mouse button counts as finger 0. Positions are in pixels from the
/// bottom left.
/// </summary>
public readonly record struct Touch(int FingerId, TouchPhase Phase, Vector2 Position, Vector2 Movement)
{
    /// <summary>
    /// The positions that the finger has passed since the previous frame, in this order. In a long frame they may not lie on a straight
    /// line.
    /// </summary>
    public Vector2[] PassedPositions { get => field ?? []; init; }
}

/// <summary>
/// The keys that the game handles. Some stand for a shortcut of the system, such as Ctrl+A for selecting all text. The Escape key is called
/// "Back".
/// </summary>
public enum Key { Back, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, SelectAll, Copy, Cut, Paste, F9, Other }

/// <summary>The user's touches, mouse movements and pressed keys since the previous frame. The window fills it before each frame.</summary>
public sealed class InputState
{
    /// <summary>The position of the mouse, even if no button is pressed. On a touch screen, the position of the last touch.</summary>
    public Vector2 Pointer { get; set; }

    public List<Touch> Touches { get; } = [];

    /// <summary>
    /// The steps by which the mouse wheel was turned since the previous frame. They are positive if it was turned away from the user.
    /// </summary>
    public float Wheel { get; set; }

    public List<Key> KeysDown { get; } = [];
    public List<Key> KeysUp { get; } = [];

    /// <summary>The text that was typed since the previous frame, in whole code points. It is handled before the pressed keys.</summary>
    public string Typed { get; set; } = "";

    /// <summary>
    /// The text after the typed one that the system's input method has not finished yet, such as a Korean syllable. Null if it has not
    /// changed since the previous frame.
    /// </summary>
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
