using System.Numerics;
using System.Text;

namespace Pellorin.Engine;

/// <summary>A text field, which the user can edit after clicking on it.</summary>
/// <remarks>The Enter key or a touch elsewhere ends the editing.</remarks>
public class TextInput : Label, IPointerClick
{
    const float BlinkSeconds = 0.5f;

    string text = "";
    double typedAt;

    /// <summary>The position of the text cursor, as an index into the typed text.</summary>
    /// <remarks>The index never splits a code point.</remarks>
    int caret;

    /// <summary>Whether the whole text is selected, so that the next typed character replaces it.</summary>
    bool isAllSelected;

    /// <summary>
    /// The number of characters before the text cursor that the user is still composing, such as an unfinished Korean syllable.
    /// </summary>
    int composed;

    /// <summary>How far a text that is wider than its box is shifted to the left.</summary>
    float scrolled;

    public TextInput()
    {
        Layout.HasTags = false;
        Layout.Wraps = false;
        Anchor = Anchor.Left;
    }

    /// <summary>The text as the user has typed it, before it is converted for display.</summary>
    public override string Text
    {
        get => text;
        set
        {
            if (text == value)
                return;
            text = value;
            caret = value.Length;
            composed = 0;
            Show();
            if (!IsFocused)
                ScrollToStart();
            Changed.Raise(listener => listener(value));
        }
    }

    /// <summary>A function that converts the typed text for display, for example to join Persian letters.</summary>
    /// <remarks>For Persian, it also marks the reading direction. Null displays the text as it was typed.</remarks>
    public Func<string, string>? Display
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    public bool IsPassword
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>The maximum number of characters (Unicode code points) in the text. 0 means no limit.</summary>
    public int MaxLength { get; set; }

    /// <summary>A function that returns whether a character may be typed. Null allows all characters.</summary>
    /// <remarks>
    /// Text that the user is still composing may contain other characters: an emoji among the suggestions for a Japanese word must not end
    /// the composing.
    /// </remarks>
    public Predicate<Rune>? Accepts { get; set; }

    /// <summary>
    /// A larger box that also starts the editing when it is clicked, such as the frame around the text. Null if there is none.
    /// </summary>
    public Box? TouchArea { get; set; }

    public bool Interactable { get; set; } = true;
    public bool IsFocused => App.Ui.Focus == this;

    /// <summary>Whether the text contains characters that the user is still composing, such as an unfinished Korean syllable.</summary>
    /// <remarks>If the editing ends, those that the text field accepts stay in the text.</remarks>
    public bool IsComposing => composed > 0;

    /// <summary>The position of the text cursor on the screen, in pixels from the bottom left.</summary>
    public ClipRectangle CaretArea
    {
        get
        {
            var place = CaretPosition();
            var corner = Box.LocalMin + place - new Vector2(ScrollTo(place), FontSize * 0.3f);
            var (low, high) = (Box.ToWorld(new(corner, 0)), Box.ToWorld(new(corner + new Vector2(0, FontSize * 1.2f), 0)));
            return new(low.X, low.Y, high.X, high.Y);
        }
    }

    /// <summary>Raised with the new text whenever the text changes.</summary>
    public event Action<string>? Changed;

    /// <summary>Raised with the final text when the user stops editing, with the Enter key or in any other way.</summary>
    public event Action<string>? Ended;

    /// <summary>Raised when the user ends the editing with the Enter key, after <see cref="Ended"/>.</summary>
    public event Action? Entered;

    public void Focus()
    {
        if (!Interactable || !IsActive)
            return;
        App.Ui.Focus = this;
        typedAt = App.Time;
        EndComposing();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        // Find the position before the field gets the focus, because the text then moves to show the cursor.
        var touched = Box.FractionAt(pointer.Position) * Box.ActualSize + new Vector2(ScrollTo(CaretPosition()), -FontSize * 0.3f);
        Focus();
        isAllSelected = false;
        var (nearest, distance) = (caret, float.MaxValue);
        for (caret = 0; ; caret = After(caret))
        {
            // Two letters such as "لا" are drawn as one, so several indices have the same position. The last index is after both letters.
            if (Vector2.Distance(CaretPosition(), touched) is var way && way <= distance)
                (nearest, distance) = (caret, way);
            if (caret == text.Length)
                break;
        }
        caret = Continues(touched.X) ? text.Length : nearest;
    }

    protected internal override void OnDeactivated()
    {
        if (IsFocused)
            App.Ui.Focus = null;
    }

    internal override bool Catches(Vector2 point) => IsActive && (TouchArea ?? Box).Contains(point);

    internal void End()
    {
        isAllSelected = false;
        EndComposing();
        Ended.Raise(listener => listener(text));
    }

    /// <summary>Keeps the text that the user is still composing, but without characters that the text field does not accept.</summary>
    void EndComposing()
    {
        if (IsComposing)
            Write(text[(caret - composed)..caret]);
    }

    internal void Type(InputState input)
    {
        if (input.Typed != "" || input.UnfinishedText == "" && IsComposing)
            Write(input.Typed);
        if (IsComposing)
            // The input method uses the keys itself while the user composes text, so they must not change the text here.
            return;
        foreach (var key in input.KeysDown)
        {
            if (IsPassword && key is Key.Copy or Key.Cut)
                continue;
            typedAt = App.Time;
            var wasMarked = isAllSelected;
            isAllSelected = key == Key.SelectAll || key is Key.Other or Key.Copy or Key.Paste && wasMarked;
            if (key is Key.Copy or Key.Cut && wasMarked && text != "")
                App.Platform.Device.Clipboard = text;
            switch (key)
            {
                case Key.Backspace or Key.Delete or Key.Cut when wasMarked: Cut(0, text.Length); break;
                case Key.Backspace: Cut(Before(caret), caret); break;
                case Key.Delete: Cut(caret, After(caret)); break;
                case Key.Left or Key.Right: caret = key == Key.Left != IsRightToLeftText ? Before(caret) : After(caret); break;
                case Key.Home:
                    caret = 0;
                    ScrollToStart();
                    break;
                case Key.End: caret = text.Length; break;
                case Key.Paste when App.Platform.Device.Clipboard is not "" and var copied:
                    // The text field removes line breaks. Without a space instead, the words before and after them would run together.
                    Write(copied.Trim('\r', '\n').ReplaceLineEndings(" "));
                    break;
                case Key.Tab: FocusNext(); return;
                case Key.Enter:
                    App.Ui.Focus = null;
                    Entered.Raise(static listener => listener());
                    return;
            }
        }
    }

    /// <summary>Inserts text that the user is still composing, such as an unfinished Korean syllable.</summary>
    /// <remarks>The text comes from the system's input method. It stays until it changes or is replaced by typed text.</remarks>
    internal void Compose(string? unfinished)
    {
        if (!string.IsNullOrEmpty(unfinished))
            // A listener may have replaced the text with a shorter one, so that fewer characters are left before the cursor.
            composed = Math.Min(Write(unfinished, isFinished: false), caret);
    }

    /// <summary>Moves the keyboard focus to the next text field, and from the last one to the first.</summary>
    /// <remarks>Text fields that are disabled or covered are skipped.</remarks>
    void FocusNext()
    {
        var inputs = App.Scenes.FindAll<TextInput>().Where(static input => input.IsActive && input.Interactable && input.IsOnTop).ToList();
        if (inputs.Count > 0)
            inputs[(inputs.IndexOf(this) + 1) % inputs.Count].Focus();
    }

    /// <summary>Inserts typed text at the cursor and returns the number of characters that were accepted.</summary>
    /// <remarks>The new text replaces selected or unfinished text.</remarks>
    int Write(string typed, bool isFinished = true)
    {
        var (from, to) = isAllSelected ? (0, text.Length) : (caret - composed, caret);
        (isAllSelected, composed) = (false, 0);
        var rest = text.Remove(from, to - from);
        var room = MaxLength > 0 ? MaxLength - rest.EnumerateRunes().Count() : int.MaxValue;
        var accepted = new StringBuilder();
        foreach (var rune in typed.EnumerateRunes())
            if (room > 0 && !Rune.IsControl(rune) && (!isFinished || Accepts?.Invoke(rune) != false))
            {
                accepted.Append(rune);
                room--;
            }
        Change(rest.Insert(from, accepted.ToString()), from + accepted.Length);
        return accepted.Length;
    }

    void Cut(int from, int to)
    {
        if (from < to)
            Change(text.Remove(from, to - from), from);
    }

    void Change(string changed, int newCaret)
    {
        typedAt = App.Time;
        Text = changed;
        // A listener may have replaced the text with a shorter one.
        caret = Math.Min(newCaret, text.Length);
    }

    int Before(int index) => index >= 2 && char.IsSurrogatePair(text, index - 2) ? index - 2 : Math.Max(0, index - 1);

    int After(int index) => index + 1 < text.Length && char.IsSurrogatePair(text, index) ? index + 2 : Math.Min(text.Length, index + 1);

    string Shown(string part)
    {
        if (IsPassword)
            return new('•', part.EnumerateRunes().Count());
        try
        {
            return Display?.Invoke(part) ?? part;
        }
        catch (Exception error)
        {
            Log.Error(error, this);
            return part;
        }
    }

    void Show() => base.Text = Shown(text);

    protected internal override void Draw(Painter painter, in Matrix3x2 placement, in Color color)
    {
        var clip = painter.Clip;
        painter.Clip = clip.Intersect(Box.WorldRectangle);
        var place = CaretPosition();
        var moved = Matrix3x2.CreateTranslation(-ScrollTo(place), 0) * placement;
        if (isAllSelected)
            DrawBehind(0, text.Length, FontSize * 1.2f, painter, moved, color.WithAlpha(color.A * 0.25f));
        if (IsComposing)
            DrawBehind(caret - composed, caret, 2, painter, moved, color);
        base.Draw(painter, moved, color);
        if (IsFocused && (App.Time - typedAt) % (2 * BlinkSeconds) < BlinkSeconds)
        {
            var corner = Matrix3x2.CreateTranslation(place - new Vector2(1, FontSize * 0.3f));
            painter.DrawRectangle(new(2, FontSize * 1.2f), corner * moved, color);
        }
        painter.Clip = clip;
    }

    /// <summary>Draws a selection or an underline behind the characters between two indices of the typed text.</summary>
    void DrawBehind(int from, int to, float height, Painter painter, in Matrix3x2 placement, in Color color)
    {
        (from, to) = (ToDisplayedIndex(from), ToDisplayedIndex(to));
        foreach (var letter in Letters)
            if (letter.Index >= from && letter.Index < to)
                painter.DrawRectangle(new(letter.Advance, height),
                    Matrix3x2.CreateTranslation(letter.Position - new Vector2(0, FontSize * 0.3f)) * placement, color);
    }

    /// <summary>Scrolls a long text to its first character, which is on the right in a Persian text.</summary>
    void ScrollToStart() => scrolled = IsRightToLeftText ? float.MaxValue : float.MinValue;

    /// <summary>
    /// Scrolls a long text that the user is editing so that a cursor at the given position is visible. Returns how far the text is shifted
    /// to the left.
    /// </summary>
    /// <remarks>
    /// The text moves no further than necessary, so it stays in place when the user clicks on it. A text that fits in its box moves by no
    /// more than the width of the cursor.
    /// </remarks>
    float ScrollTo(Vector2 place)
    {
        if (Wraps)
            return 0;
        var (leftmost, rightmost) = (Math.Min(0, Ends.Left), Math.Max(0, Ends.Right - Box.Width));
        scrolled = Math.Clamp(scrolled, leftmost, rightmost);
        if (IsFocused)
        {
            // A number or emoji at the end of a Persian text is displayed to the left of the cursor, and must be visible as well.
            if (caret == text.Length)
                scrolled = IsRightToLeftText ? leftmost : rightmost;
            scrolled = Math.Max(Math.Min(scrolled, place.X - 2), place.X + 2 - Box.Width);
        }
        return scrolled;
    }

    /// <summary>Whether a click at the given horizontal position is beside the text and continues it.</summary>
    /// <remarks>
    /// Some texts start on the side where their box is empty, for example a phone number in a Persian game, or a Persian text in an English
    /// game. On this side, only a click close to the text puts the cursor before the first character.
    /// </remarks>
    bool Continues(float x)
    {
        var (left, right) = (Ends.Left - x, x - Ends.Right);
        var (afterEnd, beforeStart) = IsRightToLeftText ? (left, right) : (right, left);
        return !Wraps && (afterEnd > 0 || IsRightToLeftText != Box.IsRightToLeft && beforeStart > FontSize / 3);
    }

    /// <summary>Returns the position of the text cursor, relative to the box's bottom left corner.</summary>
    Vector2 CaretPosition()
    {
        var letters = Letters;
        var start = Box.Width * (Box.IsRightToLeft ? Anchor.Mirrored() : Anchor).Point().X;
        var shown = base.Text;
        var index = ToDisplayedIndex(caret);
        Letter? before = null, after = null;
        foreach (var letter in letters)
        {
            if (letter.Glyph.IsMark)
                continue; // A mark is drawn over the middle of its letter, but the cursor belongs at the letter's end.
            if (letter.Index < index && !(letter.Index < before?.Index))
                before = letter;
            if (letter.Index >= index && !(letter.Index > after?.Index))
                after = letter;
        }
        if (before == null && after == null)
            return new(start, (Box.Height - FontSize * 0.7f) / 2);

        // After a space at which the line was broken, the caret belongs at the start of the next word, not at the end of the line.
        var isBroken = index > 0 && shown[index - 1] == ' ' && after?.Position.Y < before?.Position.Y;
        if (before is { } last && shown[last.Index] != '\n' && !isBroken)
            // In a Persian text, the left end of a word is the right end of the number after it, so the cursor would have the same position
            // after both. The small distance lets a click distinguish them.
            return last.Position + new Vector2(last.IsRightToLeft ? 0.1f : last.Advance, 0);
        if (after is { } next)
            return next.Position + new Vector2(next.IsRightToLeft ? next.Advance : 0, 0);
        return new(start, before!.Value.Position.Y - FontSize * Fonts.LineHeight * LineSpacing);
    }

    /// <summary>
    /// Converts an index in the typed text into the corresponding index in the displayed text, which may also contain invisible direction
    /// marks.
    /// </summary>
    /// <remarks>The displayed text may have other characters, but in the same order.</remarks>
    int ToDisplayedIndex(int index)
    {
        var shown = base.Text;
        var letters = Shown(text[..index]).Count(IsLetter);
        var displayed = 0;
        for (; letters > 0 && displayed < shown.Length; displayed++)
            letters -= IsLetter(shown[displayed]) ? 1 : 0;
        return displayed;
    }

    /// <summary>
    /// Whether a character takes a place in the text, as letters, digits and spaces do. False for Unicode direction marks, and for the
    /// second half of a character that consists of two <c>char</c> values.
    /// </summary>
    /// <remarks>Only these characters are counted when an index in the typed text is converted into one in the displayed text.</remarks>
    static bool IsLetter(char character) =>
        character is not (ReadingDirection.RightToLeft or ReadingDirection.LeftToRight or ReadingDirection.End)
            && !char.IsLowSurrogate(character);

    /// <summary>The horizontal positions of the left and the right end of the displayed text.</summary>
    (float Left, float Right) Ends =>
        Letters is [var first, ..] and [.., var last] ? (first.Position.X, last.Position.X + last.Advance) : default;

    bool IsOnTop => App.Ui.ObjectAt(Box.WorldRectangle.Middle) == SceneObject;

    /// <summary>Whether at least a part of the displayed text is read from right to left.</summary>
    /// <remarks>A phone number is read from left to right, even if it consists of Persian digits.</remarks>
    bool IsRightToLeftText => base.Text.Contains(ReadingDirection.RightToLeft);
}
