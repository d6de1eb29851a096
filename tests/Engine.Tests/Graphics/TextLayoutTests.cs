/*
 * These tests check how a text is broken into lines, measured, placed in its box and drawn. Most
 * of them set up a TextLayout and look at its letters without drawing anything. LinesOf rebuilds
 * the visible lines by grouping the letters by height, sorting them by their horizontal position,
 * and looking up each character through its index. Where the shapes of letters matter, Draw
 * renders the layout and the tests compare the bytes of the screen. One test changes the static
 * Fonts.HasPersianDigits and has to set it back.
 */
using System.Numerics;

namespace Pellorin.Engine;

public class TextLayoutTests
{
    /// <summary>Returns the lines of the text from top to bottom, each in display order.</summary>
    static string[] LinesOf(TextLayout text) =>
        [.. text.Letters.ToArray().GroupBy(letter => letter.Position.Y).OrderByDescending(line => line.Key)
            .Select(line => string.Concat(line.OrderBy(letter => letter.Position.X).Select(letter => text.Text[letter.Index])).Trim())];

    /// <summary>
    /// Boxes are sized by measuring sample texts in the default font size, so the tests do not
    /// depend on the exact widths of the font.
    /// </summary>
    static float WidthOf(string text) => new TextLayout { Text = text }.PreferredWidth;

    [Fact]
    public void Lines_break_at_spaces_and_within_words_that_are_too_long()
    {
        // The box is as wide as "three", so "one two" breaks at its space, and "threethree", which
        // has none, breaks in the middle.
        var text = new TextLayout { Text = "one two\nthreethree", Box = new(WidthOf("three"), 500) };
        Assert.Equal(["one", "two", "three", "three"], LinesOf(text));

        text.Wraps = false;
        Assert.Equal(["one two", "threethree"], LinesOf(text));

        // A negative spacing puts the second line above the first. LinesOf reads from top to
        // bottom and therefore returns them in reverse.
        text.LineSpacing = -1;
        Assert.Equal(["threethree", "one two"], LinesOf(text));
    }

    /// <summary>A line must not start with a closing mark or a small letter, or end with an opening mark. Phrases stay together.</summary>
    [Theory]
    [InlineData("にんじんを買う", "にんじん", "を買う")]
    [InlineData("にんじん、買う", "にんじ", "ん、買う")]
    [InlineData("さあ、「出発」", "さあ、", "「出発」")]
    [InlineData("今日はチェック", "今日は", "チェック")]
    [InlineData("金はGEM", "金は", "GEM")]
    [InlineData("人参を買おう", "人参を", "買おう")]
    public void Japanese_lines_break_only_at_allowed_positions(string text, params string[] lines)
    {
        // The box has room for four full characters and one unit to spare. In the second case the
        // comma must not start a line, so the character before it moves down as well and only
        // three remain above.
        var layout = new TextLayout { Text = text, Box = new(WidthOf("四文字分") + 1, 500), SmallestSize = 10 };
        Assert.Equal(lines, LinesOf(layout));
        // Smaller letters would be allowed, but the text must be wrapped in its full size when
        // that is enough.
        Assert.Equal(layout.FontSize, layout.FittedSize);
    }

    [Fact]
    public void Centered_lines_have_about_the_same_length()
    {
        // Three words would fit into the first line and leave one for the second. For centered
        // text the words are divided evenly instead.
        var text = new TextLayout { Text = "one one one one", Box = new(WidthOf("one one one"), 500), Anchor = Anchor.Center };
        Assert.Equal(["one one", "one one"], LinesOf(text));
    }

    [Fact]
    public void Right_to_left_text_wraps_in_reading_order()
    {
        // The control characters force the direction: U+202E starts right to left, U+202D starts
        // left to right, and U+202C ends the latest one. The words are therefore reversed while
        // the numbers keep their order, and the beginning of the text must still be in the upper
        // line.
        var text = new TextLayout { Text = "\u202ethree \u202d12 34\u202c one two\u202c", Box = new(WidthOf("three 12 34"), 500) };
        Assert.Equal(["12 34 eerht", "owt eno"], LinesOf(text));
        Assert.All(text.Letters.ToArray(), letter => Assert.InRange(letter.Position.X, -0.01f, text.Box.X));
    }

    [Fact]
    public void Tags_have_no_width_and_other_brackets_are_shown()
    {
        Assert.Equal(WidthOf("red"), WidthOf("<color=#ff0000>red</color>"));
        Assert.Equal(WidthOf("red"), WidthOf("<color=\"red\"><i>red</i></color>"));
        // A size of 48 doubles the width, since the default font size is 24.
        Assert.Equal(WidthOf("red") * 2, WidthOf("<size=48>red</size>"), 0.01f);
        var red = new TextLayout { Text = "<color=red>red</color>" }.Letters.ToArray();
        Assert.Equal(WidthOf("red"), red.Sum(letter => letter.Advance), 0.01f);
        // A tag that is unknown, has no beginning or names no color is ordinary text, so each of
        // its characters must become a letter.
        foreach (var text in new[] { "1 < 2 > 0", "<unknown>", "</color>", "<color=bluish>" })
            Assert.Equal(text.Length, new TextLayout { Text = text }.Letters.Length);
        // An invalid size is treated differently: the tag stays hidden and the surrounding size of
        // 48 remains in effect.
        foreach (var size in new[] { "-90", "0", "NaN" })
            Assert.Equal(WidthOf("<size=48>red</size>"), WidthOf($"<size=48><size={size}>red</size></size>"), 0.01f);
    }

    [Theory]
    [InlineData(Anchor.TopLeft, 0, 1)]
    [InlineData(Anchor.Center, 0.5f, 0.5f)]
    [InlineData(Anchor.BottomRight, 1, 0)]
    public void The_anchor_places_the_text_in_its_box(Anchor anchor, float x, float y)
    {
        var text = new TextLayout { Text = "gem", Anchor = anchor, Box = new(300, 200) };
        // The room is what the text leaves free in its box, and the anchor decides which share of
        // it lies to the left and below. Measured from the lower left, TopLeft moves the text by
        // the whole free height and not sideways.
        var room = new Vector2(300 - text.PreferredWidth, 200 - text.PreferredHeight);
        var atLowerLeft = new TextLayout { Text = "gem", Anchor = Anchor.BottomLeft, Box = text.Box };
        var moved = text.Letters[0].Position - atLowerLeft.Letters[0].Position;
        Assert.Equal(room.X * x, moved.X, 0.01f);
        Assert.Equal(room.Y * y, moved.Y, 0.01f);
    }

    [Fact]
    public void A_text_shrinks_until_it_fits_but_never_below_its_smallest_size()
    {
        var text = new TextLayout { Text = "a few words that need room", FontSize = 60, SmallestSize = 10, Box = new(200, 60) };
        // The text cannot fit into 200 x 60 in its full size of 60. The right edge of the last
        // letter and its position above the bottom confirm that the fitted size really fits.
        Assert.InRange(text.FittedSize, 15, 30);
        var last = text.Letters[^1];
        Assert.True(last.Position.X + last.Advance <= 200 && last.Position.Y > 0);

        // Nothing fits into this box, so shrinking stops at the smallest size and the text may
        // overflow. In the large box it grows back, but not beyond its font size.
        text.Box = new(20, 10);
        Assert.Equal(10, text.FittedSize);
        text.Box = new(2000, 100);
        Assert.Equal(60, text.FittedSize);
    }

    [Fact]
    public void Joined_Persian_letters_are_available_and_marks_are_drawn_over_their_letter()
    {
        // Both texts contain the joined letters of "بچه" in display order, so the mark comes before its letter.
        var plain = new TextLayout { Text = "\uFEEA\uFB7D\uFE91", FontSize = 100, Box = new(500, 300) };
        var marked = new TextLayout { Text = "\uFEEA\uFB7D\u064E\uFE91", FontSize = 100, Box = new(500, 300) };
        Assert.All(plain.Letters.ToArray(), letter => Assert.True(letter.Advance > 0));
        // U+064E is a mark and U+200C a joining control, so neither may move the letters that
        // follow. The mark has index 2, and its letter is the one at index 3.
        Assert.Equal(0, marked.Letters[2].Advance);
        Assert.Equal(0, plain.AdvanceOf('\u200c'));

        var (with, without) = (Draw(marked), Draw(plain));
        // A pixel has four bytes and a row has 1280 pixels, so this gives the column of each
        // changed byte. Byte 5128, for example, belongs to pixel 1282, which is in column 2.
        var changed = Enumerable.Range(0, with.Length).Where(i => with[i] != without[i]).Select(i => i / 4 % 1280).ToList();
        var letter = marked.Letters[3];
        // The two texts differ only in the mark, so the changed columns show where it was drawn.
        // It may extend up to 20 pixels beyond its letter on either side.
        Assert.InRange(changed.Min(), letter.Position.X - 20, letter.Position.X + letter.Advance);
        Assert.InRange(changed.Max(), letter.Position.X, letter.Position.X + letter.Advance + 20);
    }

    [Fact]
    public void Bold_letters_are_wider() =>
        Assert.True(new TextLayout { Text = "wider", IsBold = true }.PreferredWidth > WidthOf("wider"));

    /// <summary>A new game starts in Persian, so the Persian digits were already drawn when the player selects Arabic.</summary>
    [Fact]
    public void Digits_change_their_shape_when_the_language_changes_from_Persian_to_Arabic()
    {
        static byte[] DrawFour() => Draw(new() { Text = "٤", FontSize = 100, Box = new(500, 300) });

        // The Persian digit must be drawn first, so that a shape kept from it would be noticed in
        // the second drawing. The setting is static and is restored before the assertion, because
        // a failure would otherwise leave it changed for other tests.
        var persian = DrawFour();
        Fonts.HasPersianDigits = false;
        var arabic = DrawFour();
        Fonts.HasPersianDigits = true;
        Assert.NotEqual(persian, arabic);
    }

    /// <summary>The game writes Persian numbers with Arabic digits, which the font draws as Persian ones.</summary>
    [Fact]
    public void Outlined_Arabic_digits_are_farther_apart() =>
        Assert.True(new TextLayout { Text = "١٢", Outline = new(3, Color.White) }.PreferredWidth > WidthOf("١٢"));

    /// <summary>
    /// Uses a new screen and painter for each call, so that the bytes of two results differ only
    /// because of the text or the fonts.
    /// </summary>
    static byte[] Draw(TextLayout text)
    {
        using var screen = new BitmapGraphics();
        var painter = new Painter(screen);
        painter.Begin();
        painter.Draw(text, Matrix3x2.Identity, Color.White);
        painter.End();
        return screen.ReadScreen();
    }
}
