/*
 * Builds the account dialog's controls once and then shows, hides or locks them as the state
 * changes. The constructor creates the rows and buttons and fills the steps table, and Build
 * places them in the popup frame. Setting currentState calls SetMessageString and
 * SetElementsVisibility, which look up the new state in that table. Requests lock the controls
 * through SetEnableButtons, and Result shows a message and unlocks them.
 */
using static Pellorin.Players.UserPassPopup.States;

namespace Pellorin.Players;

public sealed partial class UserPassPopup
{
    readonly TextInput usernameInputField = new(), passwordInputField = new() { IsPassword = true }, restoreInputField = new(),
        recoveryEmailInputField = new(), recoveryPhoneInputField = Kit.PhoneInput(), emailOrPhoneInputField = new(),
        confirmationCodeInputField = new(), stationNameInputField = Kit.NameInput();

    readonly Button restoreButton = new(), passwordRecoveryButton = new(), useGameCenterButton = new(), usePasswordButton = new(),
        resendCodeButton = new();

    readonly ListUI suggestionsList = new(SuggestionItemRenderer.Build);
    readonly TextLocalization titleText = new(), messageText = new(), errorTextLocalization = new(), resendCodeInSecondsText = new();
    readonly FadingText errorFading = new() { lifeTime = 6 };
    readonly Label errorLabel = Kit.Caption(24);
    readonly SceneObject[] parts;
    readonly SceneObject suggestions, choices, errorLine, resendButton, waitingImage = WaitingSign.Build(64);
    readonly SceneObject cancelView, cancelButtonCloseIcon = Caption("close_button"), cancelButtonBackIcon = Caption("back_button");

    /// <summary>
    /// Open clears these inputs and SetEnableButtons locks them. An input missing here would keep
    /// its text from the last opening and stay editable during a request.
    /// </summary>
    TextInput[] Inputs =>
    [
        usernameInputField, passwordInputField, restoreInputField, recoveryEmailInputField, recoveryPhoneInputField,
        emailOrPhoneInputField, confirmationCodeInputField, stationNameInputField,
    ];

    public UserPassPopup()
    {
        var name = Kit.Field(new("field_name"), usernameInputField);
        var password = Kit.Field(new("field_password"), passwordInputField);
        var restoreCode = Kit.Field(new("field_restore_code"), restoreInputField);
        var email = Kit.Field(new("field_email"), recoveryEmailInputField);
        var phone = Kit.Field(new("field_phone"), recoveryPhoneInputField);
        var emailOrNumber = Kit.Field(new("field_email_or_phone"), emailOrPhoneInputField);
        var code = Kit.Field(new("field_code"), confirmationCodeInputField);
        var cityName = Kit.Field(new("field_city_name"), stationNameInputField);
        suggestions = new SceneObject("Suggestions", Box.Top())
        {
            new Grid(200, 62) { Columns = 3, Spacing = new(12), Align = Anchor.Top }, suggestionsList,
        };

        resendButton = SmallButton("resend_code_button", resendCodeButton, ResendCode);
        var resend = new SceneObject("ResendCode", Box.Top(66))
        {
            new Row { Align = Anchor.Center }, resendButton, Kit.Line(resendCodeInSecondsText, 22, 40, anchor: Anchor.Center),
        };
        var recoverPassword = SmallButton("password_recovery_button", passwordRecoveryButton, ShowRecoverView);
        var usePassword = SmallButton("use_password_button", usePasswordButton, ShowUserPassView);
        var usePlatform = SmallButton("use_game_center_button", useGameCenterButton, SignInWithGameCenter_Click);
        var useRestoreCode = SmallButton("restore_button", restoreButton, ShowRestoreView);
        errorLine = new("Result", Box.Top(), active: false) { errorLabel, errorTextLocalization, errorFading };
        (errorLabel.Wraps, errorLabel.Anchor) = (true, Anchor.Center);
        // The button has no text of its own. Both captions are added to it, and
        // SetElementsVisibility shows one of them at a time.
        cancelView = Kit.Button("red", new(), cancelButton = new());
        cancelView.Add(cancelButtonCloseIcon);
        cancelView.Add(cancelButtonBackIcon);

        // Each state needs an entry, because the lookups by state throw if the key is missing.
        // Rows are shared between states: the e-mail row serves recoverPass and insertEmail, and
        // the code row serves three confirmation states. A shared row therefore keeps its text
        // when the state changes.
        steps = new()
        {
            [userPass] = new("recovery_enter_userpass", LoadByUserPass, emailOrPhone, name, password, recoverPassword),
            [restoreKey] = new("restore_key_message", LoadByRestoreKey, userPass, restoreCode),
            [recoverPass] = new("recover_pass_message", RecoverPass, userPass, email),
            [selectName] = new("enter_station_name", SelectName, null, cityName, suggestions),
            [insertEmail] = new("popup_insert_email_message", InsertEmail, null, email),
            [emailOrPhone] = new("email_or_phone_text", SendConfirmationCode, null, emailOrNumber, usePassword, usePlatform,
                useRestoreCode),
            [phoneConfirmationCode] = new("confirmation_code_text", LoadByPhoneConfirmationCode, emailOrPhone, code, resend),
            [emailConfirmationCode] = new("confirmation_code_text", LoadByEmailConfirmationCode, emailOrPhone, code, resend),
            [insertPhone] = new("popup_insert_phone", InsertPhone, null, phone),
            [insertPhoneConfirmation] = new("confirmation_code_text", ConfirmInsertPhone, null, code, resend),
        };
        // The order here is the order in which Build passes the rows to the frame. Suggestions and
        // choices are left out because Build places them after the error line.
        parts = [name, password, restoreCode, email, phone, emailOrNumber, code, cityName, resend];
        choices = PopupFrame.Buttons(recoverPassword, usePassword, usePlatform, useRestoreCode);
    }

    /// <summary>
    /// The frame has to be built before the waiting sign is added, because the popup's content is
    /// used right after it. No state is chosen here; Open does that by setting currentState.
    /// </summary>
    public static SceneObject Build()
    {
        var popup = new UserPassPopup();
        var view = PopupFrame.Build(popup, popup.titleText,
        [
            Kit.Paragraph(popup.messageText, 25), .. popup.parts, popup.errorLine, popup.suggestions, popup.choices,
            PopupFrame.Buttons(popup.cancelView, Kit.Button("green", new("ok_button"), popup.acceptButton = new())),
        ]);
        popup.content!.Add(popup.waitingImage);
        popup.content.Get<Column>()!.Spacing = 12;
        return view;
    }

    /// <summary>
    /// Reads currentState, so the setter has to store the new value before it calls this method.
    /// </summary>
    void SetMessageString()
    {
        titleText.SetText(true, currentState == selectName ? "city_name_title" : "account_title");
        messageText.SetText(true, steps[currentState].Message);
    }

    /// <summary>
    /// Goes through the parts of all steps, so that those of the previous state are hidden. A part
    /// shared by several steps is visited more than once, with the same result each time. In
    /// emailOrPhone, for example, the address row and the buttons for password and platform appear,
    /// but the restore button appears only in development mode.
    /// </summary>
    void SetElementsVisibility(States state)
    {
        var shown = steps[state].Parts;
        foreach (var part in steps.Values.SelectMany(step => step.Parts))
            part.Active = shown.Contains(part) && (part != restoreButton.SceneObject || _appController.developmentMode);
        // Has to follow the loop, because it depends on which buttons the loop left active. In
        // insertPhone none is, so the whole row disappears.
        choices.Active = choices.Children.Any(choice => choice.Active);
        // A message belongs to the state in which it was shown. Code that changes the state and
        // shows a message must therefore call Result last.
        errorLine.Active = false;
        // The player cannot cancel while naming the city.
        cancelView.Active = state != selectName;
        cancelButtonCloseIcon.Active = state == emailOrPhone;
        cancelButtonBackIcon.Active = state != emailOrPhone;
    }

    /// <summary>
    /// The accept button is created in Build and the cancel button in the constructor, so this may
    /// run only on a dialog that Build has completed. The waiting sign is visible exactly while the
    /// controls are locked.
    /// </summary>
    void SetEnableButtons(bool enabled)
    {
        waitingImage.Active = !enabled;
        foreach (var button in (Button?[])[acceptButton, cancelButton, restoreButton, passwordRecoveryButton, usePasswordButton,
            resendCodeButton])
            button!.Interactable = enabled;
        foreach (var input in Inputs)
            input.Interactable = enabled;
        FocusOnlyField();
    }

    /// <summary>
    /// Shows a message about the player's last action in the account dialog for some seconds, and enables the buttons again.
    /// </summary>
    /// <param name="isError">Whether to show the message in the color for errors.</param>
    public void Result(string resultKey, bool isError)
    {
        // Ends an animation still running on the line from an earlier message, so that it does not
        // affect the new one.
        App.Tweens.Stop(errorLine);
        errorLine.Active = true;
        errorLabel.Color = isError ? Kit.Alarm : Color.White;
        // White text needs an outline to be readable on the light background.
        errorLabel.Outline = isError ? null : new(3, Kit.Night);
        errorTextLocalization.SetText(true, resultKey);
        errorFading.StartFading();
        // Since this unlocks the dialog, a failed check or request needs only a call to Result to
        // let the player try again.
        SetEnableButtons(true);
    }

    static SceneObject SmallButton(string key, Button button, Action click)
    {
        button.Clicked += click;
        return Kit.Button("blue", new(key), button, 300);
    }

    /// <summary>
    /// Has to be static, because field initializers call it and they cannot use the instance.
    /// </summary>
    static SceneObject Caption(string key) => new("Caption", Box.Fill(new(18, 4, 18, 14))) { Kit.Caption(27), new TextLocalization(key) };
}
