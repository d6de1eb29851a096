/*
 * Opens dialogs through the navigator or the popup manager, and brings the account dialog into a
 * requested state with an error message chosen for that state.
 */
using static Pellorin.Players.UserPassPopup.States;

namespace Pellorin.Desktop;

/// <summary>Opens the settings, and the account dialog with its longest messages.</summary>
static class SampleAccount
{
    public static void OpenSettings(SettingsScreen.Tabs tab) =>
        ((SettingsScreen)Navigator.instance!.Push(Navigator.ScreenType.settings)!).SetTab(tab);

    public static void OpenRegistration()
    {
        // A number that is already stored is kept, and the sample only fills the gap.
        if (!UserPrefs.HasKey(UserPrefs.prefKey.vandrelregisterphone))
            UserPrefs.SetString(UserPrefs.prefKey.vandrelregisterphone, "09120001122");
        PopupManager.instance!.Add(PopupManager.PopupType.vandrelcompleteregistration);
    }

    public static void OpenDialog(UserPassPopup.States state)
    {
        var dialog = (UserPassPopup)PopupManager.instance!.Add(PopupManager.PopupType.userPass, new Dictionary<string, object>
        {
            ["state"] = state.ToString(),
        });
        if (state == selectName)
            dialog.ShowSuggestions(["Night Garden 2", "Night Garden 3", "Night Garden 4"]);
        // The error is set once the dialog is open and, for selectName, has its suggestions. Both
        // confirmation codes share one message, and a state without a case of its own gets
        // "response_403".
        dialog.Result(state switch
        {
            selectName => "response_409",
            phoneConfirmationCode or emailConfirmationCode => "response_404_confirmationCode",
            insertPhoneConfirmation => "confirmation_code_failed_404",
            insertPhone => "insert_phone_error",
            emailOrPhone => "email_confirm_failed",
            recoverPass => "response_404_recoverPassword",
            insertEmail => "invalid_email",
            _ => "response_403",
        }, isError: true);
    }
}
