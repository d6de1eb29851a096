namespace Pellorin.Ui;

/// <summary>A label for what holds words of players, in whatever language.</summary>
public sealed class PersianText : Label
{
    /// <summary>What the game itself says runs as the player reads, whoever's name stands in it.</summary>
    public void Say(string text) => Text = PersianFixer.ForLabel(text.AsTyped(), Localization.instance?.isRTL == true);

    /// <summary>What somebody typed follows its own letters.</summary>
    public void SetText(string text)
    {
        text = text.AsTyped();
        if (Enabled)
            Text = Toolbox.IsTextPersian(text) ? PersianFixer.ForLabel(text) : text;
    }

    public void SetAlignment(Anchor anchor) => Anchor = anchor;
}
