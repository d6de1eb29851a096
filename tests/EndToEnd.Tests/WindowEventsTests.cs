using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Pellorin.Desktop;
using static Pellorin.Desktop.WindowEvents;

namespace Pellorin.EndToEnd;

/// <summary>Tests how the events of the window become input of the game. The events come from SDL, as in a real window.</summary>
public sealed class WindowEventsTests
{
    const int LeftButton = 1, RightButton = 3, MouseMadeOfTouch = -1;
    const int Control = 0x40, RightAlt = 0x200;
    const byte Minimized = 7, Maximized = 8, Restored = 9, FocusLost = 13;

    // SDL calls this object until the process ends, so all tests share it.
    static readonly WindowEvents events;

    static WindowEventsTests()
    {
        RuntimeHelpers.RunClassConstructor(typeof(MainWindow).TypeHandle); // Tells .NET where SDL is.
        events = new(() => (100, 100));
    }

    [Fact]
    public void A_tap_on_a_touch_screen_is_one_touch_and_a_right_click_is_none()
    {
        // SDL reports each finger as a mouse, too.
        Finger(EventKind.FingerDown);
        Mouse(EventKind.MouseDown, LeftButton, MouseMadeOfTouch);
        Finger(EventKind.FingerUp);
        Mouse(EventKind.MouseUp, LeftButton, MouseMadeOfTouch);
        Mouse(EventKind.MouseDown, RightButton);
        Mouse(EventKind.MouseUp, RightButton);

        Assert.Equal(["Began", "Ended", ""], Frames(3));
    }

    [Fact]
    public void Text_that_is_typed_right_after_a_click_follows_the_click()
    {
        Mouse(EventKind.MouseDown, LeftButton);
        Mouse(EventKind.MouseUp, LeftButton);
        Press('a');
        Write(EventKind.TextInput, "a");

        Assert.Equal(["Began", "Ended", "Other a"], Frames(3));
    }

    [Fact]
    public void A_window_that_loses_the_focus_releases_the_mouse_and_keeps_unfinished_text()
    {
        Mouse(EventKind.MouseDown, LeftButton);
        Write(EventKind.TextEditing, "안");
        Assert.Equal(["Began"], Frames(1));
        Send(EventKind.Window, (12, FocusLost));

        Assert.Equal(["Canceled 안", ""], Frames(2));
    }

    /// <summary>On Linux, a digit that completes a Korean syllable arrives before the syllable.</summary>
    [Fact]
    public void A_digit_that_completes_a_syllable_follows_it()
    {
        Write(EventKind.TextEditing, "안");
        Press('1');
        Write(EventKind.TextInput, "1");
        Write(EventKind.TextInput, "안");

        Assert.Equal(["Other 안1"], Frames(1));
    }

    [Fact]
    public void Unfinished_text_is_discarded_after_its_text_field_was_left()
    {
        Write(EventKind.TextEditing, "안");
        Frames(1);
        events.Follow(null);
        Send(EventKind.Window, (12, FocusLost));

        Assert.Equal([""], Frames(1));
    }

    [Fact]
    public void A_held_Escape_key_and_a_turn_of_the_mouse_wheel_count_only_once()
    {
        Send(EventKind.KeyDown, (20, 27));
        Send(EventKind.KeyDown, (12, 0x100), (20, 27)); // The system repeats the event of a held key.
        Send(EventKind.MouseWheel, (32, BitConverter.SingleToInt32Bits(1)));

        Assert.Equal(["Back Wheel", ""], Frames(2));
    }

    [Fact]
    public void A_maximized_window_that_is_restored_was_not_minimized()
    {
        var changes = new List<bool>();
        events.Minimized += changes.Add;
        foreach (var change in (byte[])[Maximized, Restored, Minimized, Restored])
            Send(EventKind.Window, (12, change));
        events.Minimized -= changes.Add;

        Assert.Equal([true, false], changes);
    }

    /// <param name="key">The character of the key, which is at the position of the letter V.</param>
    /// <param name="held">The keys that are held down meanwhile.</param>
    /// <param name="input">The input that the game receives if the system also reports the character as text.</param>
    [Theory]
    [InlineData('v', Control, "Paste")]
    [InlineData('ر', Control, "Paste")]
    [InlineData('v', Control | RightAlt, "Other v")]
    [InlineData('ر', 0, "Other ر")]
    public void A_keyboard_shortcut_types_no_text(char key, int held, string input)
    {
        Press(key, held);
        Write(EventKind.TextInput, $"{key}");

        Assert.Equal([input], Frames(1));
    }

    /// <summary>Returns the touches, keys, turns of the mouse wheel and texts that the game receives in each of the next frames.</summary>
    static string[] Frames(int count) => [.. Enumerable.Range(0, count).Select(_ =>
    {
        var input = new InputState();
        events.Fill(input);
        string[] parts = [.. input.Touches.Select(touch => $"{touch.Phase}"), .. input.KeysDown.Select(key => $"{key}"),
            input.Wheel == 0 ? "" : "Wheel", input.Typed];
        return string.Join(' ', parts.Where(part => part != ""));
    })];

    static void Mouse(EventKind kind, int button, int mouse = 0) => Send(kind, (12, mouse), (16, button));

    static void Finger(EventKind kind) => Send(kind);

    /// <summary>Presses the key at the position of the letter V.</summary>
    static void Press(char character, int held = 0) =>
        Send(EventKind.KeyDown, (16, 4 + 'v' - 'a'), (20, character), (24, held));

    static void Write(EventKind kind, string text) =>
        Send(kind, (12, BitConverter.ToInt32([.. Encoding.UTF8.GetBytes(text), 0, 0, 0])));

    /// <summary>Sends an event with the given numbers, each at its byte offset in the event structure.</summary>
    static void Send(EventKind kind, params (int Offset, int Value)[] numbers)
    {
        var message = new int[32];
        message[0] = (int)kind;
        foreach (var (offset, value) in numbers)
            message[offset / 4] = value;
        _ = SDL_PushEvent(message);
    }

    [DllImport("libSDL2-2.0.so.0", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_PushEvent([In, Out] int[] message);
}
