using System.Runtime.InteropServices;
using static Pellorin.Desktop.WindowEvents;

namespace Pellorin.Desktop;

/// <summary>Collects the keys that the player presses, and the text that results from them.</summary>
/// <remarks>
/// For many languages, the system's input method produces the text. It combines several keys into a Korean syllable or a Japanese word, and
/// displays the unfinished text until then.
/// </remarks>
sealed class Keyboard
{
    const int ControlOrCommand = 0x0CC0, Alt = 0x0300;

    readonly List<Key> keysDown = [], keysUp = [];
    string typed = "", unfinished = "";
    // The text that the player is still composing, for the next frame. Null if it has not changed since the last frame.
    string? composed;
    // Text from a key that completes the unfinished text, such as a space. It has to follow the completed text.
    string ending = "";
    bool isAfterKey, isShortcut;
    ClipRectangle caret;

    public Keyboard()
    {
        // These hints are set here, because input methods on Windows read them when the window opens.
        SDL_SetHint("SDL_IME_SHOW_UI", "1"); // Displays the input method's list of suggestions.
        SDL_SetHint("SDL_IME_SUPPORT_EXTENDED_TEXT", "1"); // Without this, more than ten Japanese characters would arrive in several parts.
    }

    /// <summary>Whether text that is typed now must wait for the next frame, because it follows a key such as Backspace.</summary>
    /// <remarks>
    /// The game processes the text of a frame before its keys. Text from an input method does not wait. It arrives late and belongs before
    /// that key.
    /// </remarks>
    public bool IsAfterEdit =>
        isAfterKey && unfinished == "" && keysDown is [.., Key.Other] && keysDown.Exists(static key => key != Key.Other);

    /// <summary>Copies the keys and the text that the player has typed since the last frame into the given input state.</summary>
    public void Fill(InputState input)
    {
        input.Typed = typed;
        input.UnfinishedText = composed;
        input.KeysDown.AddRange(keysDown);
        input.KeysUp.AddRange(keysUp);
        typed = "";
        composed = null;
        keysDown.Clear();
        keysUp.Clear();
    }

    /// <summary>
    /// Reports the position of the text cursor in the given text field to the system's input method, which displays its suggestions there.
    /// </summary>
    /// <remarks>
    /// Also discards unfinished text that no text field displays as unfinished any more. Must be called after the text field has received
    /// the typed text, because text that it has not received yet is discarded as well.
    /// </remarks>
    public void Follow(TextInput? writing, int screenHeight)
    {
        if (unfinished != "" && writing?.IsComposing != true)
        {
            // Restarting text input discards the input method's unfinished text. SDL_ClearComposition does so on Windows only.
            SDL_StopTextInput();
            SDL_StartTextInput();
            // This also discards the text that the input method may have delivered when it was stopped.
            (typed, unfinished, composed, ending) = ("", "", null, "");
        }
        if (writing?.CaretArea is not { } area || area == caret)
            return;
        caret = area;
        SDL_SetTextInputRect([(int)area.Left, (int)(screenHeight - area.Top), 1, (int)(area.Top - area.Bottom)]);
    }

    /// <summary>Collects the pressed key or the typed text from an event of the window.</summary>
    /// <remarks>Must be called for all events, because a character may belong to the key directly before it.</remarks>
    public void Take(EventKind kind, nint message)
    {
        // The numbers are byte offsets in the event structures of SDL 2.
        switch (kind)
        {
            case EventKind.KeyDown when unfinished != "" && OperatingSystem.IsMacOS():
                // The input method uses this key, so the game must ignore it. On other systems than macOS, SDL does not report such keys.
                break;
            case EventKind.KeyDown:
                var key = Shortcut(message) switch
                {
                    'a' => Key.SelectAll,
                    'c' => Key.Copy,
                    'v' => Key.Paste,
                    'x' => Key.Cut,
                    _ => ToKey(Marshal.ReadInt32(message, 20)),
                };
                if (key == Key.Back && Marshal.ReadByte(message, 13) != 0)
                    // A held key sends repeated events. For the Back key, they would open and close the last dialog again and again.
                    break;
                keysDown.Add(key);
                break;
            case EventKind.KeyUp:
                keysUp.Add(ToKey(Marshal.ReadInt32(message, 20)));
                break;
            case EventKind.TextInput:
                var written = Marshal.PtrToStringUTF8(message + 12);
                if (isAfterKey && isShortcut)
                    break;
                // On Linux, a space or digit that completes a syllable arrives before the syllable. Keys that the input method uses do not
                // arrive at all.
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
        }
        isAfterKey = kind == EventKind.KeyDown;
    }

    /// <summary>Accepts the text that the player is still composing, such as an unfinished Korean syllable, as typed text.</summary>
    /// <remarks>Called when another window gets the keyboard focus, because SDL then discards unfinished text.</remarks>
    public void Finish() => Type(unfinished);

    /// <summary>Adds finished text to the typed text, in place of the text that the player was still composing.</summary>
    void Type(string? text)
    {
        typed += text + ending;
        unfinished = ending = "";
        composed = null;
    }

    /// <summary>Returns the letter of a shortcut such as Ctrl+C, or null if the pressed key is not part of a shortcut.</summary>
    /// <remarks>
    /// A keyboard without Latin letters, such as a Persian one, has other characters on these keys, so their position is used. The system
    /// may also report such a character as text, which must be ignored.
    /// </remarks>
    char? Shortcut(nint message)
    {
        // SDL numbers the keys by their position on the keyboard. The letters A to Z come first.
        const int FirstLetter = 4;
        var (place, sign, held) =
            (Marshal.ReadInt32(message, 16) - FirstLetter, Marshal.ReadInt32(message, 20), Marshal.ReadInt32(message, 24));
        var letter = sign is >= 'a' and <= 'z' ? sign : sign is > 0x7f and < 0x10000 && place is >= 0 and < 26 ? 'a' + place : 0;
        isShortcut = letter != 0 && (held & ControlOrCommand) != 0 && (held & Alt) == 0;
        return isShortcut ? (char)letter : null;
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

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_StartTextInput();

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_StopTextInput();

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_SetTextInputRect(int[] area);
}
