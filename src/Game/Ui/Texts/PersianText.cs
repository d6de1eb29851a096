namespace Pellorin.Ui;

/// <summary>A label for texts that contain words typed by players, which may be in any language.</summary>
public sealed class PersianText : Label
{
    /// <summary>
    /// Displays a localized text in the reading direction of the player's language, even if the text contains a name in another language.
    /// </summary>
    public void SetGameText(string text) => Text = PersianFixer.ForLabel(text.AsTyped(), Localization.instance?.isRTL == true);

    /// <summary>Displays a text that a player has typed, in the reading direction of the text's own language.</summary>
    public void SetText(string text)
    {
        text = text.AsTyped();
        if (Enabled)
            Text = Toolbox.IsTextPersian(text) ? PersianFixer.ForLabel(text) : text;
    }

    public void SetAlignment(Anchor anchor) => Anchor = anchor;
}
