namespace Pellorin.Players;

/// <summary>How the account is linked, with the buttons that change it. The settings show them, and a popup of their own.</summary>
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

    /// <param name="component">Opens something when the button is clicked.</param>
    /// <param name="key">Of the button's text; with "_title" of what it is.</param>
    static SceneObject Build(Component component, string key)
    {
        var button = Kit.Button("blue", new(key), new(), 206);
        button.Add(component);
        return Kit.Setting(new(key + "_title"), null, button);
    }
}
