/*
 * Checks and sends the city's name, the e-mail address and the phone number, and controls when a
 * confirmation code may be requested again. Name and e-mail requests are answered by events of
 * UserManager, so their handlers subscribe just before the request and remove themselves when they
 * run. Phone requests return a status and go through Wait, which drops the answer if the dialog is
 * no longer current. A registered phone number leads to the state insertPhoneConfirmation, where
 * the code is verified.
 */
using System.Net;

namespace Pellorin.Players;

// These steps register the city's name, the e-mail address and the phone number, with which the player can later return to the account.
public sealed partial class UserPassPopup
{
    /// <summary>The maximum length of a city's name, in UTF-16 code units.</summary>
    const int MaxNameLength = 20;

    /// <summary>
    /// Kept in a field because the event that confirms the name does not carry it.
    /// </summary>
    string chosenName = "";

    /// <summary>
    /// Until a first code is sent this is the default date in the year 1, so the delay counts as
    /// over. The value survives closing the dialog, so a running countdown continues when the same
    /// dialog is opened again.
    /// </summary>
    DateTimeOffset lastPhoneConfirmationSentDate;
    TimeSpan timeDiffBetweenPhoneConfirmations = TimeSpan.FromSeconds(120);

    void SelectName()
    {
        chosenName = stationNameInputField.Text.Trim();
        if (chosenName == "")
            Result("must_enter_name", isError: true);
        else if (chosenName.Length > MaxNameLength)
            Result("name_too_long", isError: true);
        else if (_appController.connection == AppConfig.Connection.serverLess)
        {
            // No request is sent in this mode, so the handler is called directly. It was never
            // subscribed on this path, and removing a handler that is not subscribed does nothing.
            UserManager_OnSendPlayerInfo();
            // Without a server there is no sign-up, so a tutorial step that waits for it ends here.
            _trainingManager.OnStepFinished("signup");
        }
        else
        {
            SetEnableButtons(false);
            _userManager.OnSendPlayerInfo -= UserManager_OnSendPlayerInfo;
            _userManager.OnSendPlayerInfo += UserManager_OnSendPlayerInfo;
            _userManager.SelectName(chosenName, "", "");
        }
    }

    /// <summary>Applies the city's name that the server has accepted, and closes the dialog.</summary>
    /// <remarks>The name is also applied if the dialog has been closed since the request.</remarks>
    void UserManager_OnSendPlayerInfo()
    {
        _userManager.OnSendPlayerInfo -= UserManager_OnSendPlayerInfo;
        _player.playerName = chosenName;
        if (!IsCurrent)
            return;
        SetEnableButtons(true);
        AcceptAndClose(null);
    }

    /// <summary>
    /// Called when the server refuses a name with status 409. The list receives its own copy of the
    /// names, and it is emptied when the dialog next enters the state selectName.
    /// </summary>
    public void ShowSuggestions(List<string> names)
    {
        suggestionsList.data = null;
        suggestionsList.data = [.. names];
    }

    /// <summary>
    /// Choosing a suggestion only fills the input. The name is sent when the player presses the
    /// accept button.
    /// </summary>
    void SuggestionsList_ChangeHandler(ListUI sender, ListEvent.ListChangeEventArgs args) =>
        stationNameInputField.Text = (string)args.selectedItem!;

    /// <summary>Sends the e-mail address that the player has entered to the server.</summary>
    /// <remarks>Raises the accept event before the server has responded.</remarks>
    void InsertEmail()
    {
        var email = Written(recoveryEmailInputField);
        if (!Toolbox.ValidateEmailAddress(email))
        {
            Result("invalid_email", isError: true);
            return;
        }
        SetEnableButtons(false);
        CallAcceptEvent(item);
        AllowAnotherAnswer();
        _userManager.OnEmailRegistered -= UserManager_OnEmailRegistered;
        _userManager.OnEmailRegistered += UserManager_OnEmailRegistered;
        _userManager.RegisterEmail(email);
    }

    void UserManager_OnEmailRegistered()
    {
        _userManager.OnEmailRegistered -= UserManager_OnEmailRegistered;
        if (IsCurrent)
        {
            SetEnableButtons(true);
            AcceptAndClose(null);
        }
        ShowEmailReceivedNotice();
    }

    static void ShowEmailReceivedNotice() =>
        _popupManager.AddNotice("email_received_notice_title", "email_received_notice_message", "email_received_notice_button");

    void InsertPhone()
    {
        var phone = Toolbox.ToPhoneNumber(recoveryPhoneInputField.Text);
        if (!Toolbox.IsValidPhoneNumber(phone))
        {
            Result("invalid_phone_number", isError: true);
            return;
        }
        Wait(async () =>
        {
            var status = await _userManager.RegisterPhone(phone);
            return () =>
            {
                // A refusal by status is a normal answer here, so 409 would show
                // insert_phone_failed_409. Only an exception leads to insert_phone_error.
                if (status != HttpStatusCode.OK)
                {
                    Result($"insert_phone_failed_{(int)status}", isError: true);
                    return;
                }
                StartResendCountdown();
                currentState = States.insertPhoneConfirmation;
            };
        }, "insert_phone_error", nameof(InsertPhone)).LogFailure(this);
    }

    void ConfirmInsertPhone()
    {
        // The phone number comes from the input of the state insertPhone, which is hidden now but
        // keeps its text, so the code is checked against the number it was requested for.
        var (phone, code) = (Toolbox.ToPhoneNumber(recoveryPhoneInputField.Text), Written(confirmationCodeInputField));
        if (code == "")
        {
            Result("must_enter_confirmation_code", isError: true);
            return;
        }
        Wait(async () =>
        {
            var status = await _userManager.VerifyPhone(phone, code);
            return () =>
            {
                if (status == HttpStatusCode.OK)
                    Close();
                else
                    Result($"confirmation_code_failed_{(int)status}", isError: true);
            };
        }, "confirmation_code_error", nameof(ConfirmInsertPhone)).LogFailure(this);
    }

    void ResendCode()
    {
        // The resend button bypasses AcceptButton_clicked, so the opening is recorded here.
        // Without this, Wait could discard the answer as belonging to an earlier opening.
        requestOpening = openings;
        if (currentState == States.insertPhoneConfirmation)
            InsertPhone();
        else
            SendConfirmationCode();
    }

    /// <summary>
    /// If the constant is not a number, the delay keeps its last value, which is 120 seconds at
    /// first.
    /// </summary>
    void ReadResendDelay()
    {
        if (double.TryParse(_scriptEngine.GetConstant("SMS_RESEND_MIN_DELAY"), out var seconds))
            timeDiffBetweenPhoneConfirmations = TimeSpan.FromSeconds(seconds);
        else
            Qeltlogger.LogWarningFormat("Couldn't read SMS_RESEND_MIN_DELAY from script: {0}", "it is no number");
    }

    void StartResendCountdown()
    {
        lastPhoneConfirmationSentDate = App.Clock.GetUtcNow();
        ShowResendCountdown();
    }

    void TimeManager_SecondPulse(TimeManager sender, Events.TimeChangeEventArgs args)
    {
        if (currentState is States.phoneConfirmationCode or States.emailConfirmationCode or States.insertPhoneConfirmation)
            ShowResendCountdown();
    }

    void ShowResendCountdown()
    {
        // With a delay of 120 seconds and a code sent 45.5 seconds ago, 74.5 seconds remain and
        // the text shows 74, because the cast drops the fraction. The button replaces the text
        // only once the remaining time is below zero, so the text shows 0 during the last second.
        var remaining = lastPhoneConfirmationSentDate + timeDiffBetweenPhoneConfirmations - App.Clock.GetUtcNow();
        var mayResend = remaining < TimeSpan.Zero;
        resendButton.Active = mayResend;
        resendCodeInSecondsText.SceneObject.Active = !mayResend;
        if (!mayResend)
            resendCodeInSecondsText.SetText(true, "resend_confirmation_code_in_seconds", (int)remaining.TotalSeconds);
    }
}
