namespace Pellorin.Players;

/// <summary>
/// Creates the buttons with which the player registers an e-mail address or phone number, links a platform account, or restores a city.
/// </summary>
/// <remarks>The settings page and the account popup show these buttons.</remarks>
public static class AccountButtons
{
    public static SceneObject[] Build() =>
    [
        GoogleSettingsButtonView.Build(),
        EmailRegisteryButton.Build(),
        PhoneRegistryButton.Build(),
        Build(new RecoveryButton(), "settings_recovery"),
        Build(new EnterCodeButton(), "settings_invitation_code"),
    ];

    /// <param name="component">The component that opens a popup when the button is clicked.</param>
    /// <param name="key">The text key of the button. With the ending "_title" it is the key of the text beside the button.</param>
    static SceneObject Build(Component component, string key)
    {
        var button = Kit.Button("blue", new(key), new(), 206);
        button.Add(component);
        return Kit.Setting(new(key + "_title"), null, button);
    }
}
