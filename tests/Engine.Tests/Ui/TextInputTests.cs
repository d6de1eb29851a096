/*
 * Checks focus, editing, the clipboard, caret movement and input methods of a text input. The
 * constructor records each change in story, and each end of the input with the prefix "end: ", so
 * a test can compare both the texts and their order. Type and Compose fill the input of one frame
 * and run it. Within a frame the typed text takes effect first, then the keys in their order, then
 * the unfinished text of an input method.
 */
using System.Text;

namespace Pellorin.Engine;

public class TextInputTests : UiTest
{
    readonly List<string> story = [];
    readonly TextInput input = new();

    public TextInputTests()
    {
        input.Changed += text => story.Add(text);
        input.Ended += text => story.Add($"end: {text}");
        // The input spans 540 to 740 and 340 to 380 on the screen, which the clicks below rely on.
        Canvas.Add(new SceneObject("Name", new Box(200, 40)) { input });
    }

    static void Type(string text, params Key[] keys)
    {
        App.Input.Typed = text;
        App.Input.KeysDown.AddRange(keys);
        App.Frame();
    }

    /// <summary>
    /// The unfinished text is set before Type, because Type runs the frame that reads it.
    /// </summary>
    static void Compose(string typed, string unfinished, params Key[] keys)
    {
        App.Input.UnfinishedText = unfinished;
        Type(typed, keys);
    }

    [Fact]
    public void A_text_input_accepts_keys_from_a_click_until_Enter()
    {
        // Without focus the letters are dropped, and they do not appear later either. The same
        // holds after Enter.
        Type("lost");
        Click(640, 360);
        Type("ab");
        Type("c", Key.Enter);
        Type("lost");
        Assert.Equal(["ab", "abc", "end: abc"], story);
        Assert.False(input.IsFocused);

        // The chat does this after each message that the player sends with the Enter key.
        input.Text = "";
        input.Focus();
        Type("d");
        Assert.Equal("d", input.Text);
    }

    [Fact]
    public void Selected_text_is_replaced_by_the_next_letter()
    {
        var entered = 0;
        input.Entered += () => entered++;
        input.Focus();
        Type("first");
        Type("", Key.SelectAll);
        // Key.Other stands beside a typed letter here and must not clear the selection before the
        // letter replaces it.
        Type("s", Key.Other);
        // Left ends the selection and puts the caret at its start, so "b" lands before "s".
        Type("", Key.SelectAll, Key.Left);
        Type("b", Key.Other);
        Assert.Equal("bs", input.Text);
        // Entered is raised even though the text is empty by then.
        Type("", Key.SelectAll, Key.Backspace, Key.Enter);
        Assert.Equal(("", 1), (input.Text, entered));
    }

    [Fact]
    public void Selected_text_can_be_copied_cut_and_replaced()
    {
        input.Focus();
        // Nothing is selected, so Copy leaves the clipboard as it is.
        Type("first", Key.Copy);
        Assert.Equal("", App.Platform.Device.Clipboard);
        Type("", Key.SelectAll, Key.Paste); // The clipboard contains no text, so nothing is pasted.
        Type("", Key.SelectAll, Key.Other, Key.Copy);
        Assert.Equal(("first", "first"), (input.Text, App.Platform.Device.Clipboard));
        // "second" first replaces the selected "first" and is then cut. The second Cut finds an
        // empty text and must not empty the clipboard.
        Type("second", Key.SelectAll, Key.Cut, Key.SelectAll, Key.Cut);
        Assert.Equal(("", "second"), (input.Text, App.Platform.Device.Clipboard));
        // The first Paste replaces the selected "third", the second one adds to it at the caret.
        Type("third", Key.SelectAll, Key.Paste, Key.Paste);
        Assert.Equal("secondsecond", input.Text);

        input.IsPassword = true;
        Assert.Single(input.Letters.ToArray().Select(letter => letter.Advance).Distinct()); // All characters look the same.
        // A password can be neither copied nor cut, so both the text and the clipboard keep their
        // values.
        Type("", Key.SelectAll, Key.Copy, Key.Cut);
        Assert.Equal(("secondsecond", "second"), (input.Text, App.Platform.Device.Clipboard));
    }

    [Fact]
    public void Pasted_lines_are_joined_with_spaces()
    {
        // The pair \r\n gives one space and not two, and the line break at the end gives none.
        App.Platform.Device.Clipboard = "first line\r\nsecond line\n";
        input.Focus();
        Type("", Key.Paste);
        Assert.Equal("first line second line", input.Text);
    }

    [Fact]
    public void A_second_press_that_is_ignored_does_not_end_the_text_input()
    {
        Canvas.Add(new SceneObject("Copy", Box.At(0, 200, 100, 50)) { new Button(input.Focus) });
        Click(640, 560);
        // The button would only focus the input again. Even if this press is ignored, it must not
        // count as a touch elsewhere, which would add "end: " to story.
        Click(640, 560);
        Type("hi");
        Assert.Equal(["hi"], story);
    }

    [Fact]
    public void A_touch_elsewhere_ends_the_text_input_before_it_clicks_a_button()
    {
        Canvas.Add(new SceneObject("Send", Box.At(0, 200, 100, 50)) { new Button(() => story.Add("send")) });
        input.Focus();
        Type("hi");
        // A click on the input itself does not end it.
        Click(640, 360);
        Click(640, 560);
        Assert.Equal(["hi", "end: hi", "send"], story);

        input.Focus();
        // Hiding the object ends the input too, as a touch elsewhere does.
        input.SceneObject.Active = false;
        Assert.Equal("end: hi", story[^1]);
    }

    [Fact]
    public void Letters_typed_in_the_frame_of_a_touch_elsewhere_are_kept()
    {
        input.Focus();
        // Set without running a frame, so the first frame of the click sees the letters and the
        // touch together.
        App.Input.Typed = "안";
        App.Input.UnfinishedText = "녕";
        Click(640, 560);
        Assert.Equal("end: 안녕", story[^1]);
    }

    [Fact]
    public void The_whole_touch_area_of_a_text_input_accepts_touches()
    {
        var paper = new Box(240, 60);
        input.TouchArea = paper;
        Canvas.Add(new SceneObject("Paper", paper));
        // The paper spans 520 to 760 and 330 to 390, so 331 and 389 are just inside it, though
        // outside the input, and 329 is just below it.
        Click(640, 331);
        Type("a");
        // Left of the text, so the caret goes to its start and "b" is written before "a".
        Click(521, 389);
        Type("b");
        Click(640, 329);
        Type("lost");
        Assert.Equal(["a", "ba", "end: ba"], story);
    }

    [Fact]
    public void Tab_switches_between_the_text_inputs_that_nothing_covers()
    {
        TextInput last = new(), covered = new();
        Canvas.Add(new SceneObject("Last", Box.At(0, 100, 200, 40)) { last });
        Canvas.Add(new SceneObject("Covered", Box.At(0, 200, 200, 40)) { covered });
        // Added later at the same place, so it lies above the covered input, and Tab skips that
        // one.
        Canvas.Add(new SceneObject("Cover", Box.At(0, 200, 200, 40)) { new Button() });
        input.Focus();
        Type("a", Key.Tab);
        Type("b", Key.Tab);
        Type("c");
        Assert.Equal(("ac", "b", ""), (input.Text, last.Text, covered.Text));
    }

    [Fact]
    public void The_caret_moves_over_whole_code_points()
    {
        input.Focus();
        Type("a😀b");
        // The emoji consists of two chars. The second Left has to pass both of them, so that
        // Backspace removes "a" and not half of the emoji.
        Type("", Key.Left, Key.Left, Key.Backspace);
        Assert.Equal("😀b", input.Text);
        Type("", Key.Delete, Key.End);
        Type("c", Key.Home);
        Type("", Key.Delete);
        Assert.Equal("c", input.Text);
    }

    [Theory]
    [InlineData("gem", 541, Key.Right, "gXem")]
    [InlineData("gem", 738, Key.Left, "geXm")]
    [InlineData("سلام", 738, Key.Left, "سXلام")]
    [InlineData("سلام", 541, Key.Right, "سلاXم")]
    public void Clicks_and_arrow_keys_move_the_caret_in_display_order(string text, float x, Key arrow, string written)
    {
        // Persian letters come after 'z' in Unicode, Latin ones do not. Display adds the marks for
        // the direction only to what is shown, so Text and the expected results contain none.
        var isPersian = text[0] > 'z';
        input.Anchor = isPersian ? Anchor.Right : Anchor.Left;
        input.Display = text => isPersian ? ReadingDirection.RightToLeft + text + ReadingDirection.End : text;
        input.Text = text;
        // The click lands at an outer edge of the text. In "سلام" the right edge is the start, so
        // Left moves forward by one letter there, while in "gem" it moves back.
        Click(x, 360);
        Type("", arrow);
        Type("X");
        Assert.Equal(written, input.Text);
    }

    [Theory]
    [InlineData("برگ سبز", 1, 1, "Xبرگ سبز")]
    [InlineData("برگ سبز", 0, 1, "برگX سبز")]
    [InlineData("برگ سبز", 1, 0, "برگ Xسبز")]
    [InlineData("برگ سبز", 0, 0, "برگ سبزX")]
    [InlineData("leaf green", 0, 0, "leaf Xgreen")]
    [InlineData("leaf\n", 0, 0, "leaf\nX")]
    public void A_click_puts_the_caret_into_the_touched_line(string text, int right, int upper, string written)
    {
        var isPersian = text[0] > 'z';
        (input.Wraps, input.Anchor) = (true, isPersian ? Anchor.Right : Anchor.Left);
        input.Display = text => isPersian ? ReadingDirection.RightToLeft + text + ReadingDirection.End : text;
        input.Text = text;
        var box = (Box)input.SceneObject.Transform;
        // At 80% of its width the text no longer fits into one line and wraps at the space. The
        // width depends on the text and its display, so both are set before.
        box.Size = new(input.PreferredWidth * 0.8f, 2 * input.FontSize);
        var area = box.WorldRectangle;
        // One pixel inside a side edge means the start or the end of a line, and 5 pixels from the
        // top or bottom choose the line.
        Click(right == 1 ? area.Right - 1 : area.Left + 1, upper == 1 ? area.Top - 5 : area.Bottom + 5);
        Type("X");
        Assert.Equal(written, input.Text);
    }

    [Fact]
    public void Unfinished_text_of_an_input_method_stays_in_the_text_only_once()
    {
        Canvas.Add(new SceneObject("Send", Box.At(0, 200, 100, 50)) { new Button(() => story.Add("send")) });
        input.Focus();
        Compose("", "안");
        // The finished "안" takes the place of the unfinished one, so the text becomes "안ㄴ" and not
        // "안안ㄴ".
        Compose("안", "ㄴ");
        Compose("", "녕", Key.Backspace); // The input method has already handled this key.
        Click(640, 560);
        Assert.Equal(["안", "안ㄴ", "안녕", "end: 안녕", "send"], story);
        Assert.False(input.IsComposing);
    }

    [Fact]
    public void Characters_that_may_not_be_typed_are_removed_only_when_the_composed_text_is_finished()
    {
        input.Accepts = Rune.IsLetter;
        input.Focus();
        Compose("", "えがお");
        Compose("", "😊");
        Compose("", "笑顔");
        // "だ😊" is still unfinished and may keep the emoji. The click elsewhere finishes it, which
        // removes the emoji before Ended is raised.
        Compose("笑顔", "だ😊");
        Assert.Equal("笑顔だ😊", input.Text);
        Click(640, 560);
        Assert.Equal(["えがお", "😊", "笑顔", "笑顔だ😊", "笑顔だ", "end: 笑顔だ"], story);

        input.Focus();
        Compose("", "😊");
        // A click into the input itself also finishes the composed text.
        Click(640, 360);
        Assert.Equal("笑顔だ", input.Text);
    }

    [Fact]
    public void A_key_between_two_composed_syllables_takes_effect_between_them()
    {
        input.MaxLength = 3;
        input.Focus();
        Compose("", "한");
        // "한" is finished first, then Left moves before it, and only then is "글" inserted there.
        Compose("한", "글", Key.Left);
        Assert.Equal("글한", input.Text);
        Compose("", "");
        // Only 2 letters fit beside "한" with a limit of 3, so the unfinished text is cut to "にほ".
        // The finished "日本" then replaces it as a whole.
        Compose("", "にほん");
        Assert.Equal("にほ한", input.Text);
        Compose("日本", "");
        Assert.Equal("日本한", input.Text);
    }

    [Fact]
    public void The_length_and_the_characters_of_a_text_input_can_be_limited()
    {
        (input.MaxLength, input.Accepts) = (3, Rune.IsDigit);
        input.Focus();
        // Characters that are not accepted do not use up the limit: "a" and the line break go
        // first, then 123 fits and 4 is dropped.
        Type("1a2\n34");
        Assert.Equal("123", input.Text);
    }
}
