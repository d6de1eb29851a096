/*
 * Normalizes and checks the entered phone number, then has the server confirm it through the
 * inherited Send. Only an accepted number is stored and leads to VandrelCompleteRegistrationPopup,
 * which reads it back from UserPrefs.
 */
namespace Pellorin.Social;

/// <summary>The first step of signing up for the sky cup, a competition for experience. Asks for the player's phone number.</summary>
public sealed class VandrelRegisterPhonePopup : VandrelPopup
{
    readonly TextInput input = Kit.PhoneInput();

    public static SceneObject Build()
    {
        var popup = new VandrelRegisterPhonePopup();
        return PopupFrame.Build(popup, new("vandrel_title"), Kit.Icon("sky-cup", 84),
            Kit.Paragraph(new("vandrel_register_phone_message"), 24),
            Kit.Field(new("vandrel_phone_field"), popup.input), Kit.Error(popup.errorText, popup.input),
            PopupFrame.Buttons(Kit.Button("green", new("ok_button"), popup.acceptButton = new())),
            PopupFrame.CloseButton(popup.cancelButton = new()));
    }

    protected override void AcceptButton_clicked()
    {
        var phone = Toolbox.ToPhoneNumber(input.Text);
        // Lengths 10 to 15 pass and clear an earlier error. An empty result gets its own message,
        // while 9 characters give the "invalid" one.
        ShowError(phone.Length is < 10 or > 15, phone == "" ? "vandrel_register_phone_is_empty" : "vandrel_register_phone_is_invalid");
        if (phone.Length is < 10 or > 15)
            return;
        Send("vandrel/registerPhone", "vandrel_register_phone_is_invalid", () =>
        {
            // Must come before the next popup is added, because that popup reads the number when
            // it opens.
            UserPrefs.SetString(UserPrefs.prefKey.vandrelregisterphone, phone);
            _popupManager.Add(PopupManager.PopupType.vandrelcompleteregistration);
        }, ("phone", phone));
    }
}
