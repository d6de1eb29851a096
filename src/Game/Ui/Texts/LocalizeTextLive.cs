namespace Pellorin.Ui;

/// <summary>Repeats in a label what the player is typing elsewhere. Nothing in the game uses it.</summary>
public sealed class LocalizeTextLive : Component
{
    public static LocalizeTextLive? instance => Single<LocalizeTextLive>.Instance;

    public required Label textField { get; init; }

    /// <summary>
    /// Displays the typed text in the label. To be subscribed to the event of a <see cref="TextInput"/> that reports changes.
    /// </summary>
    public void OnTextChanged(string textValue) => textField.Text = PersianFixer.ForLabel(Toolbox.FilterWhiteList(textValue).AsTyped());
}
