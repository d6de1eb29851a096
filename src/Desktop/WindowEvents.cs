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
    const int ControlOrCommand = 0x0CC0, Alt = 0x0300;
    const int EventSize = 56;

    readonly Fingers fingers = new();
    readonly EventWatch watch; // held here, or the collector takes it while SDL still calls it
    readonly Func<(int Width, int Height)> screenSize;

    readonly List<Key> keysDown = [], keysUp = [];

    /// <summary>Copies of events that have to wait for a later frame, and of all that came after them.</summary>
    readonly Queue<byte[]> later = [];

    Vector2 pointer;
    float wheel;
    string typed = "", unfinished = "";
    string? composed; // the same while it is news
    string ending = ""; // what a key has written that ends it
    bool isAfterKey;
    ClipRectangle caret;
    bool isMinimized, isShortcut;

    public event Action<bool>? Minimized;
    public event Action<bool>? Focused;

    public WindowEvents(Func<(int Width, int Height)> screenSize)
    {
        this.screenSize = screenSize;
        watch = (_, message) =>
        {
            var kind = (EventKind)Marshal.ReadInt32(message);
            if (kind == EventKind.Window || later.Count == 0 && !MustWait(kind))
                Take(kind, message);
            else
            {
                var copy = new byte[EventSize];
                Marshal.Copy(message, copy, 0, EventSize);
                later.Enqueue(copy);
            }
            return 0;
        };
        SDL_AddEventWatch(watch, 0);
        // before the window shows, as Windows' input methods look then
        SDL_SetHint("SDL_IME_SHOW_UI", "1"); // their lists of candidates
        SDL_SetHint("SDL_IME_SUPPORT_EXTENDED_TEXT", "1"); // or more than ten Japanese letters come in pieces
    }

    /// <summary>Hands over what happened since the last frame.</summary>
    public void Fill(InputState input)
    {
        TakeLater(all: false);
        input.Clear();
        input.Pointer = pointer;
        input.Wheel = wheel;
        input.Typed = typed;
        input.Composed = composed;
        input.KeysDown.AddRange(keysDown);
        input.KeysUp.AddRange(keysUp);
        fingers.Fill(input.Touches);
        wheel = 0;
        typed = "";
        composed = null;
        keysDown.Clear();
        keysUp.Clear();
    }

    /// <summary>
    /// Tells the system's input method where people write, and to forget what the text does not know as unfinished: it is part of it
    /// by now, or nobody writes. Never before the text has had it: a method that is stopped hands over nothing.
    /// </summary>
    public void Follow(TextInput? writing)
    {
        if (unfinished != "" && writing?.IsComposing != true)
        {
            SDL_StopTextInput(); // SDL_ClearComposition does it on Windows only
            SDL_StartTextInput();
            (typed, unfinished, composed, ending) = ("", "", null, ""); // also what it has handed over on that
        }
        if (writing?.CaretArea is not { } area || area == caret)
            return;
        caret = area;
        SDL_SetTextInputRect([(int)area.Left, (int)(screenSize().Height - area.Top), 1, (int)(area.Top - area.Bottom)]);
    }

    /// <summary>A click takes two frames. Letters that were typed after it wait until it has chosen their field.</summary>
    bool MustWait(EventKind kind) => fingers.AreEnding
        && kind is EventKind.KeyDown or EventKind.TextInput or EventKind.TextEditing or EventKind.LongTextEditing;

    void TakeLater(bool all)
    {
        while (later.TryPeek(out var next) && (EventKind)BitConverter.ToInt32(next) is var kind && (all || !MustWait(kind)))
        {
            var message = GCHandle.Alloc(later.Dequeue(), GCHandleType.Pinned);
            Take(kind, message.AddrOfPinnedObject());
            message.Free();
        }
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
            case EventKind.KeyDown when unfinished != "" && OperatingSystem.IsMacOS():
                break; // the input method takes it; elsewhere SDL keeps such keys to itself
            case EventKind.KeyDown when Shortcut() == 'v':
                typed += Machine.ReadClipboard();
                break;
            case EventKind.KeyDown when Shortcut() == 'a':
                keysDown.Add(Key.MarkAll);
                break;
            case EventKind.KeyDown or EventKind.KeyUp:
                (kind == EventKind.KeyDown ? keysDown : keysUp).Add(ToKey(Number(20)));
                break;
            case EventKind.TextInput:
                var written = Marshal.PtrToStringUTF8(message + 12);
                if (isAfterKey && isShortcut)
                    break;
                // on Linux a space or a digit comes before the syllable that it ends, and keys that the method uses do not come at all
                if (isAfterKey && unfinished != "" && OperatingSystem.IsLinux())
                    ending += written;
                else
                    Type(written);
                break;
            case EventKind.TextEditing or EventKind.LongTextEditing:
                var text = kind == EventKind.TextEditing ? message + 12 : Marshal.ReadIntPtr(message, 16);
                composed = unfinished = Marshal.PtrToStringUTF8(text) ?? "";
                if (unfinished == "")
                    (typed, ending) = (typed + ending, "");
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
        isAfterKey = kind == EventKind.KeyDown;

        // A keyboard without Latin letters, such as a Persian one, has other signs on these keys. There the system may hand
        // over the sign, too, which nobody has meant to write.
        char? Shortcut()
        {
            const int FirstLetter = 4; // keys are numbered by their places, with A to Z first
            var (sign, place) = (Number(20), Number(16) - FirstLetter);
            var letter = sign is >= 'a' and <= 'z' ? sign : sign is > 0x7f and < 0x10000 && place is >= 0 and < 26 ? 'a' + place : 0;
            isShortcut = letter != 0 && (Number(24) & ControlOrCommand) != 0 && (Number(24) & Alt) == 0;
            return isShortcut ? (char)letter : null;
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
                {
                    TakeLater(all: true);
                    fingers.ReleaseAll();
                    Type(unfinished); // SDL drops it now
                }
                Focused?.Invoke(what == WindowEvent.FocusGained);
                break;
        }
    }

    /// <summary>In the place of what was unfinished.</summary>
    void Type(string? text)
    {
        typed += text + ending;
        unfinished = ending = "";
        composed = null;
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
        Window = 0x200, KeyDown = 0x300, KeyUp, TextEditing, TextInput, LongTextEditing = 0x305,
        MouseMotion = 0x400, MouseDown, MouseUp, MouseWheel, FingerDown = 0x700, FingerUp, FingerMotion,
    }

    enum WindowEvent : byte { Minimized = 7, Maximized, Restored, FocusGained = 12, FocusLost }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate int EventWatch(nint userData, nint message);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_AddEventWatch(EventWatch watch, nint userData);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_SetHint([MarshalAs(UnmanagedType.LPUTF8Str)] string name, [MarshalAs(UnmanagedType.LPUTF8Str)] string value);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_StartTextInput();

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_StopTextInput();

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_SetTextInputRect(int[] area);
}
