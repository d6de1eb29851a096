using System.Numerics;

namespace Pellorin.Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>A finger (or the mouse's left button, as finger 0) in this frame; positions are pixels from the bottom left.</summary>
public readonly record struct Touch(int FingerId, TouchPhase Phase, Vector2 Position, Vector2 Movement)
{
    /// <summary>Where it has been since the last frame, in that order. In a long frame that is no straight line.</summary>
    public Vector2[] Way { get => field ?? []; init; }
}

/// <summary>"MarkAll", "Copy", "Cut" and "Paste" are what the system has for that, such as Ctrl+A.</summary>
public enum Key { Back, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, MarkAll, Copy, Cut, Paste, F9, Other }

/// <summary>What people did with fingers, mouse and keys since the last frame. The window fills it before each frame.</summary>
public sealed class InputState
{
    /// <summary>Where the mouse is, pressed or not; on a touch screen, the last touch.</summary>
    public Vector2 Pointer { get; set; }

    public List<Touch> Touches { get; } = [];

    /// <summary>Steps of the wheel, away from the person above 0.</summary>
    public float Wheel { get; set; }

    public List<Key> KeysDown { get; } = [];
    public List<Key> KeysUp { get; } = [];

    /// <summary>Typed text, in whole code points. It comes before the keys.</summary>
    public string Typed { get; set; } = "";

    /// <summary>What the system's input method now has unfinished behind that, such as a Korean syllable; null: as before.</summary>
    public string? Composed { get; set; }

    public void Clear()
    {
        Touches.Clear();
        KeysDown.Clear();
        KeysUp.Clear();
        Wheel = 0;
        Typed = "";
        Composed = null;
    }
}
