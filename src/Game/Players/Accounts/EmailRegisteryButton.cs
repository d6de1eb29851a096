/*
 * Chooses the state of the e-mail button from the loaded player data and the user manager's
 * registered address, once more whenever OnEmailRegistered fires until the button is destroyed.
 */
namespace Pellorin.Players;

public sealed class EmailRegisteryButton() : RegistryButton(UserPassPopup.States.insertEmail)
{
    public static SceneObject Build() => Build(new EmailRegisteryButton(), "settings_email_title");

    protected override void OnStarted()
    {
        base.OnStarted();
        _userManager.OnEmailRegistered += SetButtonAppearance;
    }

    protected override void OnDestroyed() => UserManager.instance?.OnEmailRegistered -= SetButtonAppearance;

    protected override void SetButtonAppearance()
    {
        // The first match wins: a verified account, then an address in the loaded data, then one
        // that only the user manager holds. Blank counts as none.
        var (known, submitted) = (_player.loadedData.EmailAddress ?? "", _userManager.registeredEmail);
        if (_player.loadedData.Verified)
            Show("settings_button_email_registery_done", known, isClickable: false);
        else if (!string.IsNullOrWhiteSpace(known))
            Show("settings_button_email_registery_notverified", known, isClickable: true);
        else if (!string.IsNullOrWhiteSpace(submitted))
            Show(submitted, "settings_button_email_registery_notverified", isClickable: true);
        else
            Show("settings_button_email_registery", null, isClickable: null);
    }
}
