/*
 * Sends the code and both names to the server, along with the phone number that the first step
 * saved. That number is not passed in: VandrelRegisterPhonePopup stores it in UserPrefs before it
 * adds this popup, so the order of the two steps matters. The accept button checks for empty
 * fields first, and the inherited Send then handles the server's answer.
 */
namespace Pellorin.Social;

/// <summary>
/// The second step of signing up for the sky cup, a competition for experience. Asks for the code that the player has received by phone,
/// and for the player's name.
/// </summary>
public sealed class VandrelCompleteRegistrationPopup : VandrelPopup
{
    readonly TextInput verifyInput = new() { MaxLength = 10 }, firstnameInput = new() { MaxLength = 40 },
        lastnameInput = new() { MaxLength = 40 };
    readonly TextLocalization verificationText = new();
    readonly Button retryButton = new();

    /// <summary>
    /// Read from the preferences at each use, so the displayed number and the sent one both come
    /// from the stored value.
    /// </summary>
    static string Phone => UserPrefs.GetString(UserPrefs.prefKey.vandrelregisterphone);

    public static SceneObject Build()
    {
        var popup = new VandrelCompleteRegistrationPopup();
        return PopupFrame.Build(popup, new("vandrel_title"), Kit.Paragraph(popup.verificationText, 24),
            Kit.Field(new("vandrel_code_field"), popup.verifyInput),
            new SceneObject("Names", Box.Top(90))
            {
                new Row { Spacing = 16 },
                new SceneObject("First", Box.Fill()) { new Column(), Kit.Field(new("vandrel_firstname_field"), popup.firstnameInput) },
                new SceneObject("Last", Box.Fill()) { new Column(), Kit.Field(new("vandrel_lastname_field"), popup.lastnameInput) },
            },
            Kit.Error(popup.errorText, popup.verifyInput, popup.firstnameInput, popup.lastnameInput),
            PopupFrame.Buttons(Kit.Button("blue", new("vandrel_retry_button"), popup.retryButton, 280),
                Kit.Button("green", new("ok_button"), popup.acceptButton = new())),
            PopupFrame.CloseButton(popup.cancelButton = new()));
    }

    public override void Open(object? data)
    {
        // The base class also hides the last error and enables the accept button again, which Send
        // disables.
        base.Open(data);
        verifyInput.Text = firstnameInput.Text = lastnameInput.Text = "";
        verificationText.SetText(true, "vandrel_insert_verification_code", Phone);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        retryButton.Clicked += () =>
        {
            // Going back sends nothing and keeps the stored number, which is replaced only when
            // the server accepts another one.
            Close();
            _popupManager.Add(PopupManager.PopupType.vandrelregisterphone);
        };
    }

    protected override void AcceptButton_clicked()
    {
        var isIncomplete = verifyInput.Text == "" || firstnameInput.Text == "" || lastnameInput.Text == "";
        // Called even when all fields are filled, because passing false clears an error from an
        // earlier try.
        ShowError(isIncomplete, "vandrel_completion_some_fields_is_empty");
        // Only the code has its digits converted here, since the phone number was normalized
        // before it was stored. The reload popup opens only after an OK response.
        if (!isIncomplete)
            Send("vandrel/completeRegistration", "vandrel_completion_data_is_invalid",
                () => _gameManager.OpenReloadGamePopUp("vandrel_reload_title", "vandrel_need_to_reload_game", "ok_button", ""),
                ("phone", Phone), ("verifyCode", Toolbox.ToLatinDigits(verifyInput.Text)), ("firstName", firstnameInput.Text),
                ("lastName", lastnameInput.Text));
    }
}
