/*
 * Fills the input with the best number known, and on acceptance normalizes, checks and saves what
 * the player entered. Only a valid number reaches the base class's accept handling; any other
 * shows an error for a few seconds. Other code reads the saved result through Number.
 */
namespace Pellorin.Store;

/// <summary>Asks the player for a mobile number, which banks require for a payment.</summary>
/// <remarks>The number is saved on this device.</remarks>
public sealed class MobileNumberRequestPopup : BaseConfirmPopup
{
    const float errorSeconds = 3;

    readonly TextLocalization titleText = new(), messageText = new(), errorTextLocalization = new();
    readonly TextInput mobileNumberInputField = Kit.PhoneInput();

    /// <summary>The mobile number that the player last entered for a payment, or an empty string.</summary>
    public static string Number => UserPrefs.GetString(UserPrefs.prefKey.last_phone_number_entered_for_payment);

    public static SceneObject Build()
    {
        var popup = new MobileNumberRequestPopup();
        return PopupFrame.Build(popup, popup.titleText,
            Kit.Paragraph(popup.messageText),
            Kit.Field(new("mobile_number_field"), popup.mobileNumberInputField),
            Kit.Error(popup.errorTextLocalization),
            PopupFrame.Buttons(Kit.Button("green", new("ok_button"), popup.acceptButton = new())),
            PopupFrame.CloseButton(popup.cancelButton = new()));
    }

    public override void Open(object? data)
    {
        base.Open(data);
        titleText.SetText(true, Read("title", titleText.localizationKey));
        messageText.SetText(true, Read("message", messageText.localizationKey));
        // Called directly, without a delay, to clear an error left from an earlier attempt.
        HideErrorTextAfterAWhile();
        var player = _player.loadedData;
        // A number saved by this popup wins over the player's verified number, and the registered
        // phone comes last.
        mobileNumberInputField.Text = UserPrefs.HasKey(UserPrefs.prefKey.last_phone_number_entered_for_payment) ? Number
            : player.PhoneVerified && !string.IsNullOrWhiteSpace(player.PhoneNumber) ? player.PhoneNumber
            : _userManager.registeredPhone;
    }

    protected override void AcceptButton_clicked()
    {
        var number = Toolbox.ToPhoneNumber(mobileNumberInputField.Text);
        // Adds the leading zero if it was left out: 9000000000 has 10 digits and becomes
        // 09000000000 with 11.
        if (number.StartsWith('9') && number.Length == 10)
            number = "0" + number;
        // Returning here keeps the previously saved number.
        if (!ValidateMobileNumber(number))
            return;
        // Saved before the base class handles the acceptance, so that code which runs from there
        // already finds the new value in Number.
        UserPrefs.SetString(UserPrefs.prefKey.last_phone_number_entered_for_payment, number);
        base.AcceptButton_clicked();
    }

    bool ValidateMobileNumber(string number)
    {
        if (number.StartsWith("09", StringComparison.Ordinal) && number.Length == 11)
            return true;
        errorTextLocalization.SetText(true, number == "" ? "popup_insert_phone" : "invalid_phone_number");
        // Without this, an error shown two seconds after another would vanish after one second,
        // because the first timer would still be running.
        CancelDelay(HideErrorTextAfterAWhile);
        Delay(HideErrorTextAfterAWhile, errorSeconds);
        return false;
    }

    void HideErrorTextAfterAWhile() => errorTextLocalization.SetText(false, "");
}
