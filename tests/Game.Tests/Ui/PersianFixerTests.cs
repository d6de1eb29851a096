/*
 * Checks that PersianFixer turns text in reading order into the characters to draw from left to
 * right. The expected strings therefore begin with the leftmost character: Persian letters appear
 * reversed and in their joined shapes, while Latin words and numbers keep their inner order.
 * Further cases cover rich text tags, sentences that run from left to right, and vowel marks.
 */
namespace Pellorin.Ui;

public class PersianFixerTests
{
    /// <summary>
    /// In the first case, the last letter comes first and stands alone, because alef does not join
    /// the letter after it; lam and alef merge into U+FEFC. The zero-width non-joiner ends a joined
    /// group and is dropped, as are vowel marks and direction marks, but the hamza U+0654 is kept.
    /// </summary>
    [Theory]
    [InlineData("سلام", "\u0645\ufefc\ufeb3")]
    [InlineData("بت", "\ufe96\ufe91")]
    [InlineData("لا", "\ufefb")]
    [InlineData("می\u200cشود", "\u062f\ufeee\ufeb7\ufbfd\ufee3")]
    [InlineData("بَتّ", "\ufe96\ufe91")]
    [InlineData("خانهٔ ما", "\ufe8e\ufee3 \u0654\ufeea\ufee7\ufe8e\ufea7")]
    [InlineData("خانۀما", "\ufe8e\ufee3\ufba5\ufee7\ufe8e\ufea7")]
    [InlineData("\u202eبت\u200f", "\ufe96\ufe91")]
    [InlineData("", "")]
    public void Persian_letters_are_joined_and_run_from_right_to_left(string text, string shown) =>
        Assert.Equal(shown, PersianFixer.Fix(text));

    /// <summary>These texts consist of letters that are never joined, because joined letters are hard to read in code.</summary>
    [Theory]
    [InlineData("12:05", "١٢:٠٥")]
    [InlineData("Hello, world (12)!", "Hello, world (١٢)!")]
    [InlineData("ا 12", "١٢ ا")]
    [InlineData("ا (12)", "(١٢) ا")]
    [InlineData("ا (د) ر", "ر (د) ا")]
    [InlineData("«ا»", "«ا»")]
    [InlineData("ا Hello, world! د", "د !Hello, world ا")]
    [InlineData("ا Hello (old) world. د", "د .Hello (old) world ا")]
    [InlineData("ا f(x) د", "د f(x) ا")]
    [InlineData("ا Ali (5%, ok!) د (Ali) ر", "ر (Ali) د Ali (٥%, ok!) ا")]
    [InlineData("ا -5 50% @name د", "د -٥ ٥٠% @name ا")]
    [InlineData("ا Ali_7_ د", "د Ali_٧_ ا")]
    [InlineData("ا/hello", "hello/ا")]
    [InlineData("ا 0912 345 د 3/10", "٣/١٠ د ٠٩١٢ ٣٤٥ ا")]
    [InlineData("1، 2 و 3", "٣ و ٢ ،١")]
    [InlineData("1- ا 2_ د -3- ر", "ر -٣- د _٢ ا -١")]
    [InlineData("ا 😀🇮🇷 د", "د 😀🇮🇷 ا")]
    [InlineData("ا\nد ر\n", "ا\nر د\n")]
    public void Latin_text_and_numbers_keep_their_order(string text, string shown) => Assert.Equal(shown, PersianFixer.Fix(text));

    /// <summary>
    /// Digits inside a tag stay Latin. A bare &lt; is text, so it is mirrored to &gt;. If the text
    /// of one tag is split by the reordering, the tag is written around both pieces, and crossed
    /// closing tags come out properly nested. Unknown tags and surplus closing tags remain as text.
    /// </summary>
    [Theory]
    [InlineData("ا <color=#ff0010>د ر</color> ز", "ز <color=#ff0010>ر د</color> ا")]
    [InlineData("<b>ا</b> 5 < 6", "٦ > ٥ <b>ا</b>")]
    [InlineData("ا Hello <b>world د</b>", "<b>د </b>Hello <b>world</b> ا")]
    [InlineData("<size=30>ا\n<i>د</size></i>", "<size=30>ا\n<i>د</i></size>")]
    [InlineData("<b>12</b> <what> </b>", "<b>١٢</b> <what> </b>")]
    public void Tags_still_enclose_their_text(string text, string shown) => Assert.Equal(shown, PersianFixer.Fix(text));

    /// <summary>
    /// Only the two Persian letters at the start swap places; the sentence around them stays put.
    /// </summary>
    [Fact]
    public void Persian_names_do_not_change_the_order_of_an_English_sentence() =>
        Assert.Equal("ر ا sent 5 gems, Hello د!", PersianFixer.Fix("ا ر sent 5 gems, Hello د!", rtl: false));

    /// <summary>
    /// The range skips the last letter of the word, which is shown first. The first call keeps the
    /// two marks as separate characters, and the second merges them into U+FC60.
    /// </summary>
    [Fact]
    public void Vowel_marks_can_be_kept_and_combined() =>
        Assert.Equal(["\u0651\u064e\ufe91", "\ufc60\ufe91"],
            [PersianFixer.Fix("بَّد", true, false, true)[1..], PersianFixer.Fix("بَّد", true, true)[1..]]);

    [Fact]
    public void Text_fields_show_vowel_marks_and_labels_do_not()
    {
        var input = new TextInput();
        Kit.FieldWithoutName(new(), input);
        Assert.Contains('\u064b', input.Display!("حتماً"));
        Assert.DoesNotContain('\u064b', PersianFixer.ForLabel("حتماً"));
    }
}
