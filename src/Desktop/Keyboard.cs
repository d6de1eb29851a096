using System.Runtime.InteropServices;
using static Pellorin.Desktop.WindowEvents;

namespace Pellorin.Desktop;

/// <summary>
/// Keys, and what people write with them. Often the system's input method stands between: it makes a Korean syllable or a Japanese word
/// of several keys, and shows it unfinished meanwhile.
/// </summary>
sealed class Keyboard
{
    const int ControlOrCommand = 0x0CC0, Alt = 0x0300;

    readonly List<Key> keysDown = [], keysUp = [];
    string typed = "", unfinished = "";
    string? composed; // the same while it is news
    string ending = ""; // what a key has written that ends it
    bool isAfterKey, isShortcut;
    ClipRectangle caret;

    public Keyboard()
    {
        // before the window shows, as Windows' input methods look then
        SDL_SetHint("SDL_IME_SHOW_UI", "1"); // their lists of candidates
        SDL_SetHint("SDL_IME_SUPPORT_EXTENDED_TEXT", "1"); // or more than ten Japanese letters come in pieces
    }

    /// <summary>
    /// What is written now comes after a key such as Backspace. The game takes text before keys, so it has to wait for the next frame.
    /// An input method's text comes late, and so belongs before that key.
    /// </summary>
    public bool IsAfterEdit =>
        isAfterKey && unfinished == "" && keysDown is [.., Key.Other] && keysDown.Exists(static key => key != Key.Other);

    /// <summary>Hands over what happened since the last frame.</summary>
    public void Fill(InputState input)
    {
        input.Typed = typed;
        input.Composed = composed;
        input.KeysDown.AddRange(keysDown);
        input.KeysUp.AddRange(keysUp);
        typed = "";
        composed = null;
        keysDown.Clear();
        keysUp.Clear();
    }

    /// <summary>
    /// Tells the system's input method where people write, and to forget what the text does not know as unfinished: it is part of it
    /// by now, or nobody writes. Never before the text has had it: a method that is stopped hands over nothing.
    /// </summary>
    public void Follow(TextInput? writing, int screenHeight)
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
        SDL_SetTextInputRect([(int)area.Left, (int)(screenHeight - area.Top), 1, (int)(area.Top - area.Bottom)]);
    }

    /// <summary>Hears of all events, since a letter may belong to the key just before it.</summary>
    public void Take(EventKind kind, nint message)
    {
        // the numbers are byte offsets in SDL 2's event structures
        switch (kind)
        {
            case EventKind.KeyDown when unfinished != "" && OperatingSystem.IsMacOS():
                break; // the input method takes it; elsewhere SDL keeps such keys to itself
            case EventKind.KeyDown:
                var key = Shortcut(message) switch
                {
                    'a' => Key.MarkAll,
                    'c' => Key.Copy,
                    'v' => Key.Paste,
                    'x' => Key.Cut,
                    _ => ToKey(Marshal.ReadInt32(message, 20)),
                };
                if (key == Key.Back && Marshal.ReadByte(message, 13) != 0)
                    break; // held: it would open and close the last question again and again
                keysDown.Add(key);
                break;
            case EventKind.KeyUp:
                keysUp.Add(ToKey(Marshal.ReadInt32(message, 20)));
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
        }
        isAfterKey = kind == EventKind.KeyDown;
    }

    /// <summary>What is unfinished stays as it is: SDL drops it when another window gets the keys.</summary>
    public void Finish() => Type(unfinished);

    /// <summary>In the place of what was unfinished.</summary>
    void Type(string? text)
    {
        typed += text + ending;
        unfinished = ending = "";
        composed = null;
    }

    /// <summary>
    /// A keyboard without Latin letters, such as a Persian one, has other signs on these keys. There the system may hand over the sign,
    /// too, which nobody has meant to write.
    /// </summary>
    char? Shortcut(nint message)
    {
        const int FirstLetter = 4; // keys are numbered by their places, with A to Z first
        var (place, sign, held) = (Marshal.ReadInt32(message, 16) - FirstLetter, Marshal.ReadInt32(message, 20), Marshal.ReadInt32(message, 24));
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
