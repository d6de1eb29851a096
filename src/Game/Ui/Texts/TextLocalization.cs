namespace Pellorin.Ui;

/// <summary>Displays the translation of a text key, or a fixed text, in the label on the same object.</summary>
/// <remarks>
/// The label is updated whenever the object becomes active, so that it follows a change of the language. Never pass texts in which Persian
/// letters are already joined.
/// </remarks>
public sealed class TextLocalization : Component
{
    Label? _text;

    public TextLocalization()
    {
    }

    /// <summary>Creates a component that displays the translation of a text key.</summary>
    public TextLocalization(string key, params object?[] arguments) =>
        (localize, localizationKey, this.arguments) = (true, key, arguments);

    /// <summary>Whether <see cref="localizationKey"/> is a text key that has to be translated, and not the displayed text itself.</summary>
    public bool localize { get; set; }

    public string localizationKey { get; set; } = "";
    public object?[] arguments { get; set; } = [];

    /// <summary>Whether the lines of a Persian text run from bottom to top when the text wraps.</summary>
    /// <remarks>
    /// Applies only without <see cref="persianMultilineEnhancement"/>. Such a text would otherwise start in its last line.
    /// </remarks>
    public bool persianLineWrap { get; set; }

    /// <summary>Whether the lines of a Persian text stay in the correct order when the text wraps.</summary>
    public bool persianMultilineEnhancement { get; set; } = true;

    /// <summary>Displays a text in the label.</summary>
    /// <param name="localize">Whether the input is a text key.</param>
    /// <param name="args">The arguments that are inserted into the text, or null to keep the previous arguments.</param>
    public void SetText(bool localize, string? input, params object?[]? args)
    {
        (this.localize, localizationKey, arguments) = (localize, input ?? "", args ?? arguments);
        if ((_text ??= Get<Label>()) is not { } text)
            return;
        var localization = Localization.instance;
        var shown = localize && localizationKey != "" && localization != null
            ? localization.GetString(localizationKey, arguments) : localizationKey;
        if (text is AnimatedText animated)
            animated.SetText(shown, persianMultilineEnhancement, persianLineWrap);
        else if (localize && localization?.isLTR == true)
            // A sentence in a language such as English keeps its direction, even if it contains a Persian name.
            text.Text = PersianFixer.ForLabel(shown, rtl: false);
        else
            text.Text = text.GetDisplayText(shown, persianMultilineEnhancement, persianLineWrap);
    }

    public void SetTextAlignment(Anchor alignment)
    {
        if ((_text ??= Get<Label>()) is { } text)
            text.Anchor = alignment;
    }

    protected override void OnActivated() => SetText(localize, localizationKey, arguments);
}
