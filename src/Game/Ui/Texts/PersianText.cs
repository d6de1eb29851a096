namespace Pellorin.Ui;

/// <summary>A label for what players write, in whatever language.</summary>
public sealed class PersianText : Label
{
    public void SetText(string text)
    {
        text = text.AsTyped();
        if (Enabled)
            Text = Toolbox.IsTextPersian(text) ? PersianFixer.ForLabel(text) : text;
    }

    public void SetAlignment(Anchor anchor) => Anchor = anchor;
}
