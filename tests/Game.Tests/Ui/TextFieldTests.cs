/*
 * Drives a text input with simulated touches and key presses and checks the text, the caret or the
 * displayed letters afterwards. Open builds a page for one locale around the shared `input`; Click
 * and Type then act on it and run the frames themselves, so a test can read the result at once.
 * Many tests type an "X" as a probe: its place in the text tells where the cursor stood in the
 * logical order, which can differ from the order on the screen when Persian, Latin and digits are
 * mixed.
 */
using static Pellorin.Ui.Localization.Locales;

namespace Pellorin.Ui;

/// <summary>Tests the cursor and the typing in the text fields of a Persian and an English game.</summary>
public class TextFieldTests : GameTest
{
    readonly TextInput input = new();

    /// <summary>
    /// The locale is set before the data is fetched and before isRTL is read for the direction of
    /// the field. The closing frame lets the field take up the text before a test uses its
    /// rectangle or caret.
    /// </summary>
    void Open(Localization.Locales locale, string text)
    {
        var texts = new Localization();
        var controller = new AppController();
        App.Scenes.Open.Last().Add(new SceneObject("Session") { texts, controller });
        controller.CancelDelays(); // Otherwise the controller would start a session.
        texts.locale = locale;
        texts.FetchData(AppConfig.Connection.serverLess);
        var field = Kit.FieldWithoutName(new Box(300, 58) { RightToLeft = texts.isRTL }, input);
        App.Scenes.Open.Last().Add(new SceneObject("Page", Box.Fill()) { new Canvas(), field });
        input.Text = text;
        App.Frame();
    }

    /// <summary>
    /// Touches the field at a horizontal window position, at half its height. Press and release get
    /// a frame each, so the game sees them one after the other.
    /// </summary>
    void Click(float x)
    {
        var area = input.Box.WorldRectangle;
        foreach (var phase in (TouchPhase[])[TouchPhase.Began, TouchPhase.Ended])
        {
            App.Input.Touches.Add(new(0, phase, new(x, area.Middle.Y), default));
            App.Frame();
        }
    }

    /// <summary>
    /// Keys get a frame of their own before the text, so the text lands where the keys have moved
    /// the cursor. Repeated keys count as repeated steps, and an empty text only presses the keys.
    /// </summary>
    static void Type(string text, params Key[] keys)
    {
        App.Input.KeysDown.AddRange(keys);
        App.Frame();
        App.Input.Typed = text;
        App.Frame();
    }

    /// <summary>
    /// The `&lt;b&gt;` must come out the same in both labels, although it looks like markup.
    /// </summary>
    [Theory]
    [InlineData(en_US, "سلام! فردا می‌روم (OK 12)، باشه؟")]
    [InlineData(en_US, "Ali, 12 <b>")]
    [InlineData(fa_IR, "Ali, 12 <b>")]
    public void A_text_field_displays_a_text_like_the_chat(Localization.Locales locale, string text)
    {
        Open(locale, text);
        var (message, chat) = (new TextLocalization(), new Label { FontSize = input.FontSize });
        App.Scenes.Open.Last().Add(new SceneObject("Message", Box.Fill()) { new Canvas(), chat, message });
        message.SetText(false, text.AsTyped());
        Assert.Equal(InDisplayOrder(chat), InDisplayOrder(input));

        // The labels lie in different places, so positions are cleared; the order and the other
        // values of the letters must match.
        static Letter[] InDisplayOrder(Label label) => [.. label.Letters.ToArray().Select(letter => letter with { Position = default })];
    }

    /// <summary>
    /// The direction of the field decides where its empty part lies, not the text: far left in
    /// Persian, far right in English. In the Persian game "0912" therefore continues after the 2,
    /// although the click is nearer to the 0. The emoji takes two chars, which the cursor has to
    /// pass together.
    /// </summary>
    [Theory]
    [InlineData(fa_IR, "0912")]
    [InlineData(fa_IR, "ali@example.com")]
    [InlineData(fa_IR, "شهر 12")]
    [InlineData(fa_IR, "سلام Ali")]
    [InlineData(fa_IR, "سلام 😀")]
    [InlineData(fa_IR, "حالا")]
    [InlineData(fa_IR, "لطفاً")]
    [InlineData(en_US, "0912")]
    [InlineData(en_US, "سلام")]
    [InlineData(en_US, "Ali سلام")]
    [InlineData(en_US, "شهر 12")]
    public void A_click_on_the_empty_part_of_a_field_continues_the_text(Localization.Locales locale, string text)
    {
        Open(locale, text);
        Click(locale == fa_IR ? input.Box.WorldRectangle.Left + 5 : input.Box.WorldRectangle.Right - 5);
        Type("X");
        Assert.Equal(text + "X", input.Text);
    }

    /// <summary>
    /// The caret is moved by keys first, and a click on that spot must find the same place again.
    /// Three steps left pass three letters: in "دستَم" these are د, س and ت, the last one together
    /// with its mark. In "سلام" the joined ل and ا are still two steps.
    /// </summary>
    [Theory]
    [InlineData("سلام", "سلاXم")]
    [InlineData("دستَم", "دستَXم")]
    [InlineData("دستَّم", "دستَّXم")]
    public void A_click_beside_joined_letters_or_a_vowel_mark_does_not_separate_them(string text, string written)
    {
        Open(fa_IR, text);
        input.Focus();
        Type("", Key.Home, Key.Left, Key.Left, Key.Left);
        Click(input.CaretArea.Left);
        Type("X");
        Assert.Equal(written, input.Text);
    }

    /// <summary>
    /// A mark is drawn on a letter and takes no width, so the comparison is exact. This also holds
    /// for a mark in an empty field and for two marks typed at once.
    /// </summary>
    [Theory]
    [InlineData("", "َ")]
    [InlineData("دست", "َّ")]
    public void The_cursor_does_not_move_when_the_player_types_a_vowel_mark(string text, string mark)
    {
        Open(fa_IR, text);
        input.Focus();
        var place = input.CaretArea.Left;
        Type(mark);
        Assert.Equal(place, input.CaretArea.Left);
    }

    [Theory]
    [InlineData(fa_IR, "912", "0912")]
    [InlineData(en_US, "912", "0912")]
    [InlineData(fa_IR, "شهر 12", "شهر 120")]
    [InlineData(en_US, "شهر 12", "شهر 120")]
    public void A_click_left_of_a_number_adds_digits_before_a_phone_number_but_after_a_Persian_text(
        Localization.Locales locale, string text, string written)
    {
        Open(locale, text);
        var area = input.Box.WorldRectangle;
        // In the Persian game the click lies 4 units left of the right-aligned text, in the
        // English one 15 units left of the input's rectangle. That spot is the start of "912", but
        // the end of "شهر 12", because the number stands left of the word there.
        Click(locale == fa_IR ? area.Right - input.PreferredWidth - 4 : area.Left - 15);
        Type("0");
        Assert.Equal(written, input.Text);
    }

    /// <summary>The number ends at its right edge, where the word before it also ends.</summary>
    [Theory]
    [InlineData(1, "کشتی X12 رسید")]
    [InlineData(-1, "کشتی 12X رسید")]
    public void A_click_beside_a_number_in_a_Persian_text_continues_what_the_player_touched(float distance, string written)
    {
        Open(fa_IR, "کشتی 12 رسید");
        input.Focus();
        // The five steps pass the four letters of the first word and the space, so the caret
        // stands at the right edge of the number. One unit to the right is the space, and X goes
        // before the 1. One unit to the left is the digit 2, and X goes after it.
        Type("", Key.Home, Key.Left, Key.Left, Key.Left, Key.Left, Key.Left);
        Click(input.CaretArea.Left + distance);
        Type("X");
        Assert.Equal(written, input.Text);
    }

    /// <summary>
    /// Arrows move by sight, so their effect on the text depends on its direction: Right goes back
    /// by a letter in "سلام", but forward in "ali". Persian digits also run from left to right, so
    /// Left goes back there.
    /// </summary>
    [Theory]
    [InlineData("سلام", "سلاXم", Key.End, Key.Right)]
    [InlineData("۰۹۱۲", "۰۹۱X۲", Key.End, Key.Left)]
    [InlineData("ali", "aXli", Key.Home, Key.Right)]
    public void The_arrow_keys_move_the_cursor_in_their_direction_in_a_Persian_game(string text, string written, params Key[] keys)
    {
        Open(fa_IR, text);
        input.Focus();
        Type("X", keys);
        Assert.Equal(written, input.Text);
    }

    [Theory]
    [InlineData(fa_IR, "سلام بچه‌ها، امروز کشتی می‌رسد و ما فقط دو صندوق هویج کم داریم")]
    [InlineData(en_US, "سلام بچه‌ها، امروز کشتی می‌رسد و ما فقط دو صندوق هویج کم داریم")]
    [InlineData(en_US, "Hello everybody, the ship comes today and we only lack two boxes")]
    [InlineData(fa_IR, "Hello everybody, the ship comes today and we only lack two boxes")]
    public void A_long_text_shows_its_start_and_stays_in_place_when_the_player_edits_its_middle(Localization.Locales locale, string text)
    {
        Open(locale, text);
        var area = input.Box.WorldRectangle;
        // Persian letters have higher codes than 'z', so this picks the edge where the text
        // starts, whatever the locale. An X in front of the text proves that its start was
        // visible.
        Click(text[0] > 'z' ? area.Right : area.Left);
        Type("X");
        Assert.Equal("X" + text, input.Text);
        Type("", Key.End);
        Click(area.Middle.X);
        Assert.InRange(input.CaretArea.Left, area.Middle.X - 10, area.Middle.X + 10);
        Type("X");
        // The wider range leaves room for the typed letter, but not for a text that scrolls to
        // another place.
        Assert.InRange(input.CaretArea.Left, area.Middle.X - 30, area.Middle.X + 30);
    }

    [Theory]
    [InlineData(fa_IR, "سلام ")]
    [InlineData(en_US, "Hello ")]
    public void The_cursor_stays_visible_in_a_long_text(Localization.Locales locale, string word)
    {
        Open(locale, string.Concat(Enumerable.Repeat(word, 20)));
        input.Focus();
        var area = input.Box.WorldRectangle;
        // End comes first, so Home has to scroll the whole way back.
        foreach (var key in (Key[])[Key.End, Key.Home])
        {
            Type("", key);
            Assert.InRange(input.CaretArea.Left, area.Left, area.Right);
        }
    }

    [Theory]
    [InlineData(fa_IR)]
    [InlineData(en_US)]
    public void A_Latin_word_at_the_start_and_a_number_at_the_end_of_a_long_Persian_text_are_visible(Localization.Locales locale)
    {
        const string Text = " سلام، امروز کشتی می‌رسد و ما فقط دو صندوق هویج کم داریم ";
        Open(locale, $"Ali{Text}12");
        input.Focus();
        var area = input.Box.WorldRectangle;
        // The text runs from right to left in both locales, although it starts with a Latin word.
        // Its end, the number, is therefore at the left edge. After Home the right edge shows
        // "Ali", whose right side is the place behind the i.
        Click(area.Left + 1);
        Type("X");
        Assert.Equal($"Ali{Text}1X2", input.Text);
        Type("", Key.Home);
        Click(area.Right - 1);
        Type("X");
        Assert.Equal($"AliX{Text}1X2", input.Text);
    }
}
