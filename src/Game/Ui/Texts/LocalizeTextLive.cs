namespace Pellorin.Ui;

/// <summary>Mirrors what is being typed in a label. Nothing in the game uses it.</summary>
public sealed class LocalizeTextLive : Component
{
    public static LocalizeTextLive? instance => Single<LocalizeTextLive>.Instance;

    public required Label textField { get; init; }

    /// <summary>To be subscribed to a <see cref="TextInput"/>.</summary>
    public void OnTextChanged(string textValue) => textField.Text = PersianFixer.ForLabel(Toolbox.FilterWhiteList(textValue).AsTyped());
}
