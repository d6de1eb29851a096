namespace Pellorin.Ui;

/// <summary>
/// Shows a translation, or a text as it is, in the label beside it. It does so again whenever the object becomes active, so
/// what comes back is in the language of the day. Never pass texts that are shaped already.
/// </summary>
public sealed class TextLocalization : Component
{
    Label? _text;

    public TextLocalization()
    {
    }

    /// <summary>Shows a key's translation.</summary>
    public TextLocalization(string key, params object?[] arguments) =>
        (localize, localizationKey, this.arguments) = (true, key, arguments);

    /// <summary>Whether <see cref="localizationKey"/> is a key, or the text itself.</summary>
    public bool localize { get; set; }

    public string localizationKey { get; set; } = "";
    public object?[] arguments { get; set; } = [];

    /// <summary>For a text that is not wrapped by <see cref="persianMultilineEnhancement"/>: its lines run upwards.</summary>
    public bool persianLineWrap { get; set; }

    public bool persianMultilineEnhancement { get; set; } = true;

    /// <param name="localize">Whether the input is a key.</param>
    /// <param name="input">The key, or the text itself.</param>
    /// <param name="args">What is filled in; null keeps the last ones.</param>
    public void SetText(bool localize, string? input, params object?[]? args)
    {
        (this.localize, localizationKey, arguments) = (localize, input ?? "", args ?? arguments);
        if ((_text ??= Get<Label>()) is not { } text)
            return;
        var localization = Localization.instance;
        var shown = localize && localizationKey != "" && localization != null ? localization.GetString(localizationKey, arguments) : localizationKey;
        if (text is AnimatedText animated)
            animated.SetText(shown, persianMultilineEnhancement, persianLineWrap);
        else if (localize && localization?.isLTR == true)
            // an English sentence stays one, also around a Persian name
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
