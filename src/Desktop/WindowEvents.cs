using System.Numerics;
using System.Runtime.InteropServices;

namespace Pellorin.Desktop;

/// <summary>Collects mouse movements, touches, pressed keys and changes of the window.</summary>
/// <remarks>
/// They are received from SDL as soon as they occur. MonoGame provides only the current state. It would miss quick clicks, and it does not
/// report several simultaneous touches or a minimized window.
/// </remarks>
sealed class WindowEvents
{
    const long Mouse = -1;
    const uint MouseMadeOfTouch = uint.MaxValue;
    const byte LeftButton = 1;
    const int EventSize = 56;

    readonly TouchTracker fingers = new();
    readonly Keyboard keyboard = new();
    // This reference prevents the garbage collector from removing the callback while SDL still calls it.
    readonly EventWatch watch;
    readonly Func<(int Width, int Height)> screenSize;

    /// <summary>Copies of the input events that have to wait for a later frame, and of all input events that followed them.</summary>
    readonly Queue<byte[]> later = [];

    Vector2 pointer;
    float wheel;
    bool isMinimized;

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
        // The click with which a player returns from another window also has its effect in the game, so that no second click is necessary.
        SDL_SetHint("SDL_MOUSE_FOCUS_CLICKTHROUGH", "1");
    }

    /// <summary>Copies the user's input since the last frame into the given input state.</summary>
    public void Fill(InputState input)
    {
        TakeLater(all: false);
        input.Clear();
        input.Pointer = pointer;
        input.Wheel = wheel;
        fingers.Fill(input.Touches);
        keyboard.Fill(input);
        wheel = 0;
    }

    /// <inheritdoc cref="Keyboard.Follow"/>
    public void Follow(TextInput? writing) => keyboard.Follow(writing, screenSize().Height);

    /// <summary>Whether an event of the given type has to wait for a later frame, until the game has processed earlier input.</summary>
    /// <remarks>A click takes two frames, and text that is typed after it must wait until the click has selected a text field.</remarks>
    bool MustWait(EventKind kind) => kind == EventKind.KeyDown ? fingers.HasPendingRelease
        : kind is EventKind.TextInput or EventKind.TextEditing or EventKind.LongTextEditing
            && (fingers.HasPendingRelease || keyboard.IsAfterEdit);

    /// <summary>Processes the waiting events whose turn has come, or all of them if <paramref name="all"/> is true.</summary>
    void TakeLater(bool all)
    {
        while (later.TryPeek(out var next) && (EventKind)BitConverter.ToInt32(next) is var kind && (all || !MustWait(kind)))
        {
            var message = GCHandle.Alloc(later.Dequeue(), GCHandleType.Pinned);
            Take(kind, message.AddrOfPinnedObject());
            message.Free();
        }
    }

    // The numbers below are byte offsets in the event structures of SDL 2.
    void Take(EventKind kind, nint message)
    {
        int Number(int offset) => Marshal.ReadInt32(message, offset);
        float Fraction(int offset) => BitConverter.Int32BitsToSingle(Number(offset));

        keyboard.Take(kind, message);
        switch (kind)
        {
            case EventKind.Window:
                TakeWindowEvent((WindowEvent)Marshal.ReadByte(message, 12));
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
            // SDL also reports "restored" when a maximized window becomes smaller, although the window was never minimized.
            case WindowEvent.Minimized or WindowEvent.Maximized or WindowEvent.Restored when isMinimized != (what == WindowEvent.Minimized):
                isMinimized = !isMinimized;
                Minimized?.Invoke(isMinimized);
                break;
            case WindowEvent.FocusGained or WindowEvent.FocusLost:
                if (what == WindowEvent.FocusLost)
                {
                    TakeLater(all: true);
                    fingers.ReleaseAll();
                    keyboard.Finish();
                }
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

    public enum EventKind
    {
        Window = 0x200, KeyDown = 0x300, KeyUp, TextEditing, TextInput, LongTextEditing = 0x305,
        MouseMotion = 0x400, MouseDown, MouseUp, MouseWheel, FingerDown = 0x700, FingerUp, FingerMotion,
    }

    enum WindowEvent : byte { Minimized = 7, Maximized, Restored, FocusGained = 12, FocusLost }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate int EventWatch(nint userData, nint message);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    internal static extern int SDL_SetHint([MarshalAs(UnmanagedType.LPUTF8Str)] string name,
        [MarshalAs(UnmanagedType.LPUTF8Str)] string value);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_AddEventWatch(EventWatch watch, nint userData);
}
