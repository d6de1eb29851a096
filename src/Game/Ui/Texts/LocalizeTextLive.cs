namespace Pellorin.Ui;

/// <summary>Displays in a label the text that the player is typing in a text field.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public sealed class LocalizeTextLive : Component
{
    public static LocalizeTextLive? instance => Single<LocalizeTextLive>.Instance;

    public required Label textField { get; init; }

    /// <summary>Displays the text that the player is typing.</summary>
    /// <remarks>Subscribe this method to the event of a <see cref="TextInput"/> that reports changes.</remarks>
    public void OnTextChanged(string textValue) => textField.Text = PersianFixer.ForLabel(Toolbox.FilterWhiteList(textValue).AsTyped());
}
