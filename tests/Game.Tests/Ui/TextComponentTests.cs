/*
 * Checks how labels turn localization keys, literal texts and names typed by players into the
 * letters on the screen. The constructor puts the texts, a controller and a canvas into the scene
 * without starting a session, and selects Persian. A test may then change the language with Choose
 * and places its label on the canvas, mostly through Show. Label.Text gives the prepared string
 * including marks and markup, while LettersOf gives what is visible in the order of display.
 */
namespace Pellorin.Ui;

public class TextComponentTests : GameTest
{
    readonly Localization texts = new();
    readonly SceneObject root = new("Texts", Box.Fill()) { new Canvas() };

    public TextComponentTests()
    {
        var controller = new AppController();
        App.Scenes.Open.Last().Add(new SceneObject("Session") { texts, controller });
        controller.CancelDelays(); // Otherwise the controller would start a session.
        App.Scenes.Open.Last().Add(root);
        Choose(Localization.Locales.fa_IR);
    }

    void Choose(Localization.Locales locale)
    {
        texts.locale = locale;
        texts.FetchData(AppConfig.Connection.serverLess);
    }

    /// <summary>
    /// The label and its TextLocalization share one object, so the tests reach the second through
    /// the first.
    /// </summary>
    T Show<T>(T label) where T : Label
    {
        root.Add(new SceneObject("Text", new Box(300)) { label, new TextLocalization() });
        return label;
    }

    [Fact]
    public void A_hidden_text_uses_the_new_language_when_it_is_shown_again()
    {
        var label = new Label();
        var o = new SceneObject("Retry", new Box(300)) { label, new TextLocalization("retry_button") };
        root.Add(o);
        var persian = label.Text;
        Choose(Localization.Locales.en_US);
        // A change of language alone does not touch the label. The tuple below assigns from left
        // to right, so the object is switched off and then on, which renews the text.
        Assert.Equal(persian, label.Text);
        (o.Active, o.Active) = (false, true);
        Assert.Equal(texts.GetString("retry_button"), label.Text);
        Assert.NotEqual(persian, label.Text);

        o.Get<TextLocalization>()!.SetText(true, "store_bonus_percentage", 34);
        (o.Active, o.Active) = (false, true);
        // The argument 34 must survive the reactivation together with the key.
        Assert.Equal(texts.GetString("store_bonus_percentage", 34), label.Text);
    }

    [Theory]
    [InlineData(Localization.Locales.fa_IR, "12/50", "١٢/٥٠")]
    [InlineData(Localization.Locales.en_US, "12/50", "12/50")]
    [InlineData(Localization.Locales.en_US, "ا 5", "\u202eا \u202d٥\u202c\u202c")]
    [InlineData(Localization.Locales.fa_IR, null, "")]
    public void Literal_texts_get_the_digits_and_direction_of_the_language(Localization.Locales locale, string? text, string shown)
    {
        Choose(locale);
        var label = Show(new Label());
        // In English "12/50" stays as it is, but a text with a Persian letter gets Persian digits
        // and is marked as right-to-left, with the number inside marked as left-to-right. A null
        // text is shown as an empty one.
        label.Get<TextLocalization>()!.SetText(false, text);
        Assert.Equal(shown, label.Text);
    }

    [Theory]
    [InlineData("<size=-90>Ali", "<size=-90>Ali")]
    [InlineData("a </color><b>b</b>\u202e", "a </color><b>b</b>")]
    [InlineData("ا <b> د", "د <b> ا")]
    public void Markup_that_a_player_has_typed_has_no_effect(string name, string shown)
    {
        Choose(Localization.Locales.en_US);
        var label = Show(new Label { Wraps = false });
        // The outer color tag belongs to the game and leaves no letters. Tags inside the typed
        // name appear as plain letters, and its direction mark is dropped.
        label.Get<TextLocalization>()!.SetText(false, "<color=red>" + name.AsTyped() + "</color>");
        Assert.Equal(shown, LettersOf(label));
        Assert.Equal(name.AsTyped(), name.AsName());

        var description = Show(new PersianText { Wraps = false });
        description.SetText(name);
        Assert.Equal(shown, LettersOf(description));
        description.SetGameText(name); // The parts of the text are in the order of the player's language.
        Assert.Equal(shown.Length, LettersOf(description).Length);
    }

    /// <summary>The name alone and in a Persian sentence, in the order of display from left to right.</summary>
    [Theory]
    [InlineData("ali2@example.com", "ali2@example.com", "ali2@example.com ا ٣")]
    [InlineData("1001", "1001", "1001 ا ٣")]
    [InlineData("ا1", "١ا", "١ا ا ٣")]
    public void A_name_without_Persian_letters_keeps_its_digits(string name, string alone, string within)
    {
        var label = Show(new Label { Wraps = false });
        label.Get<TextLocalization>()!.SetText(false, name.AsTyped());
        Assert.Equal(alone, LettersOf(label));
        // The 3 of the sentence becomes ٣ while the digits of "1001" stay. The sentence runs from
        // right to left, so the name at its end is displayed first.
        label.Get<TextLocalization>()!.SetText(false, "3 ا " + name.AsTyped());
        Assert.Equal(within, LettersOf(label));
    }

    [Theory]
    [InlineData(30, 30)]
    [InlineData(500, 31)]
    public void A_name_that_is_too_long_is_cut(int length, int shown)
    {
        Assert.Equal(shown, new string('x', length).AsName().Length);
        // A tulip takes two chars, so runes are counted. The cut must not split such a pair.
        Assert.Equal(shown, string.Concat(Enumerable.Repeat("🌷", length)).AsName().EnumerateRunes().Count());
    }

    /// <summary>
    /// Each letter points to its place in the text, and Shown turns the stored character into the
    /// visible one.
    /// </summary>
    static string LettersOf(Label label) =>
        string.Concat(label.Letters.ToArray().Select(letter => TypedText.Shown(label.Text[letter.Index])));

    [Fact]
    public void An_animated_text_appears_letter_by_letter_until_another_text_replaces_it()
    {
        Choose(Localization.Locales.en_US);
        var label = Show(new AnimatedText { delayMilliSeconds = 100 });
        var text = label.Get<TextLocalization>()!;
        text.SetText(false, "first");
        Pass(0.2);
        text.SetText(false, "ab <color=red>cd</color> e");
        // The new text starts again with one letter, although the first animation was still
        // running.
        Assert.Equal(["ab <color=red>cd</color> e", "a"], [label.Text, label.Text[..label.ShownLength]]);
        Pass(0.35, 0.01);
        // One letter follows every 0.1 seconds and spaces take no time: "b", "c" and "d" appear at
        // 0.1, 0.2 and 0.3.
        Assert.Equal("ab <color=red>cd</color>", label.Text[..label.ShownLength]);
        Pass(0.4, 0.01);
        Assert.False(label.GetAnimationActivity());

        text.SetText(false, "سلام به همه");
        Pass(0.1);
        Assert.True(label.GetAnimationActivity());
        label.CutAnimation();
        Pass(0.3);
        // The nine letters would need about 0.8 seconds, so only the cut can have shown them all
        // by now. A length beyond the end means the whole text.
        Assert.True(label.ShownLength > label.Text.Length);
    }
}
