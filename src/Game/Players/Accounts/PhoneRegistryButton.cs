/*
 * Presents the phone number as done and not clickable once the loaded data marks it verified or
 * the user manager holds one, and checks again whenever OnPhoneVerified fires.
 */
namespace Pellorin.Players;

public sealed class PhoneRegistryButton() : RegistryButton(UserPassPopup.States.insertPhone)
{
    public static SceneObject Build() => Build(new PhoneRegistryButton(), "settings_phone_title");

    protected override void OnStarted()
    {
        base.OnStarted();
        _userManager.OnPhoneVerified += SetButtonAppearance;
    }

    protected override void OnDestroyed() => UserManager.instance?.OnPhoneVerified -= SetButtonAppearance;

    protected override void SetButtonAppearance()
    {
        // A verified number in the loaded data takes precedence over registeredPhone; if it is
        // null, an empty string is passed.
        if (_player.loadedData.PhoneVerified)
            Show("settings_button_phone_registry_done", _player.loadedData.PhoneNumber ?? "", isClickable: false);
        else if (!string.IsNullOrWhiteSpace(_userManager.registeredPhone))
            Show("settings_button_phone_registry_done", _userManager.registeredPhone, isClickable: false);
        else
            Show("settings_button_phone_registry", null, isClickable: null);
    }
}
