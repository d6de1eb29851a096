using System.Numerics;
using System.Runtime.InteropServices;

namespace Pellorin.Desktop;

/// <summary>
/// What people do to the window, taken from SDL as it happens. MonoGame only offers the state of the moment, where a
/// quick click is lost, and tells neither several fingers nor a minimised window.
/// </summary>
sealed class WindowEvents
{
    const long Mouse = -1;
    const uint MouseMadeOfTouch = uint.MaxValue;
    const byte LeftButton = 1;
    const int ControlOrCommand = 0x0CC0;

    readonly Fingers fingers = new();
    readonly EventWatch watch; // held here, or the collector takes it while SDL still calls it
    readonly Func<(int Width, int Height)> screenSize;

    readonly List<Key> keysDown = [], keysUp = [];

    Vector2 pointer;
    float wheel;
    string typed = "";
    bool isMinimized;

    public event Action<bool>? Minimized;
    public event Action<bool>? Focused;

    public WindowEvents(Func<(int Width, int Height)> screenSize)
    {
        this.screenSize = screenSize;
        watch = (_, message) =>
        {
            Take((EventKind)Marshal.ReadInt32(message), message);
            return 0;
        };
        SDL_AddEventWatch(watch, 0);
    }

    /// <summary>Hands over what happened since the last frame.</summary>
    public void Fill(InputState input)
    {
        input.Clear();
        input.Pointer = pointer;
        input.Wheel = wheel;
        input.Typed = typed;
        input.KeysDown.AddRange(keysDown);
        input.KeysUp.AddRange(keysUp);
        fingers.Fill(input.Touches);
        wheel = 0;
        typed = "";
        keysDown.Clear();
        keysUp.Clear();
    }

    // the numbers below are byte offsets in SDL 2's event structures
    void Take(EventKind kind, nint message)
    {
        int Number(int offset) => Marshal.ReadInt32(message, offset);
        float Fraction(int offset) => BitConverter.Int32BitsToSingle(Number(offset));

        switch (kind)
        {
            case EventKind.Window:
                TakeWindowEvent((WindowEvent)Marshal.ReadByte(message, 12));
                break;
            case EventKind.KeyDown when Number(20) == 'v' && (Number(24) & ControlOrCommand) != 0:
                typed += Machine.ReadClipboard();
                break;
            case EventKind.KeyDown when Number(20) == 'a' && (Number(24) & ControlOrCommand) != 0:
                keysDown.Add(Key.MarkAll);
                break;
            case EventKind.KeyDown or EventKind.KeyUp:
                (kind == EventKind.KeyDown ? keysDown : keysUp).Add(ToKey(Number(20)));
                break;
            case EventKind.TextInput:
                typed += Marshal.PtrToStringUTF8(message + 12);
                break;
            case EventKind.MouseWheel:
                wheel += Fraction(32);
                break;
            case EventKind.MouseMotion or EventKind.MouseDown or EventKind.MouseUp when (uint)Number(12) == MouseMadeOfTouch:
                break;
            case EventKind.MouseMotion:
                Touch(kind, Mouse, Number(20), Number(24));
                break;
            case EventKind.MouseDown or EventKind.MouseUp when Marshal.ReadByte(message, 16) == LeftButton:
                Touch(kind, Mouse, Number(20), Number(24));
                break;
            case EventKind.FingerDown or EventKind.FingerMotion or EventKind.FingerUp:
                var (width, height) = screenSize();
                Touch(kind, Marshal.ReadInt64(message, 16), Fraction(24) * width, Fraction(28) * height);
                break;
        }
    }

    void TakeWindowEvent(WindowEvent what)
    {
        switch (what)
        {
            // a window that was never minimised is restored, too, when it leaves full size
            case WindowEvent.Minimized or WindowEvent.Maximized or WindowEvent.Restored when isMinimized != (what == WindowEvent.Minimized):
                isMinimized = !isMinimized;
                Minimized?.Invoke(isMinimized);
                break;
            case WindowEvent.FocusGained or WindowEvent.FocusLost:
                if (what == WindowEvent.FocusLost)
                    fingers.ReleaseAll();
                Focused?.Invoke(what == WindowEvent.FocusGained);
                break;
        }
    }

    void Touch(EventKind kind, long source, float x, float fromTop)
    {
        pointer = new(x, screenSize().Height - fromTop);
        if (kind is EventKind.MouseDown or EventKind.FingerDown)
            fingers.Press(source, pointer);
        else
            fingers.Move(source, pointer);
        if (kind is EventKind.MouseUp or EventKind.FingerUp)
            fingers.Release(source);
    }

    static Key ToKey(int symbol) => symbol switch
    {
        27 => Key.Back,
        13 or 0x40000058 => Key.Enter,
        9 => Key.Tab,
        8 => Key.Backspace,
        127 => Key.Delete,
        0x40000050 => Key.Left,
        0x4000004F => Key.Right,
        0x40000052 => Key.Up,
        0x40000051 => Key.Down,
        0x4000004A => Key.Home,
        0x4000004D => Key.End,
        0x40000042 => Key.F9,
        _ => Key.Other,
    };

    enum EventKind
    {
        Window = 0x200, KeyDown = 0x300, KeyUp, TextInput = 0x303, MouseMotion = 0x400, MouseDown, MouseUp, MouseWheel,
        FingerDown = 0x700, FingerUp, FingerMotion,
    }

    enum WindowEvent : byte { Minimized = 7, Maximized, Restored, FocusGained = 12, FocusLost }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate int EventWatch(nint userData, nint message);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_AddEventWatch(EventWatch watch, nint userData);
}
