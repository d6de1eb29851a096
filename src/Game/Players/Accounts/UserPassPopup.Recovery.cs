/*
 * Opens an existing account by name and password, restore key, confirmation code or platform
 * sign-in. The password and code steps check the inputs, then pass their request to LoadAccount,
 * which locks the dialog and subscribes to the success events of UserManager. A success signs out
 * the platform user and reloads the game, while a failure comes back through
 * UserManager.OnFailure, whose handler shows the error and unlocks the inputs. Password recovery
 * and SendConfirmationCode only prepare a later log-in, so they reload nothing.
 */
namespace Pellorin.Players;

// These steps open an account whose key is not stored on this device. After each success the game reloads, even if the dialog has been
// closed, because the session already belongs to the other account.
public sealed partial class UserPassPopup
{
    void LoadByUserPass()
    {
        var (name, password) = (usernameInputField.Text.Trim(), passwordInputField.Text);
        if (name == "")
            Result("must_enter_name", isError: true);
        else if (password == "")
            Result("invalid_password", isError: true);
        else if (IsModeratorUserPass())
        {
            _appController.moderatorMode = true;
            Result("moderator_mode_enabled", isError: true);
        }
        else
            LoadAccount(() => _userManager.Load(password, name));
    }

    bool IsModeratorUserPass() => _appController.appConfig.IsModerator(usernameInputField.Text, passwordInputField.Text);

    void LoadByRestoreKey() => LoadByCode(restoreInputField, "must_enter_code", _userManager.RestoreAccount);

    /// <summary>
    /// The phone number is read again from the input of the previous state, which is hidden now but
    /// still holds its text.
    /// </summary>
    void LoadByPhoneConfirmationCode() => LoadByCode(confirmationCodeInputField, "must_enter_confirmation_code",
        code => _userManager.LoadAccountWithConfirmationCode("", Toolbox.ToPhoneNumber(emailOrPhoneInputField.Text), code));

    void LoadByEmailConfirmationCode() => LoadByCode(confirmationCodeInputField, "must_enter_confirmation_code",
        code => _userManager.LoadAccountWithConfirmationCode(Written(emailOrPhoneInputField), "", code));

    void LoadByCode(TextInput input, string missing, Action<string> load)
    {
        var code = Written(input);
        if (code == "")
            Result(missing, isError: true);
        else
            LoadAccount(() => load(code));
    }

    /// <summary>
    /// A log-in by password reports success through OnLoadPlayerSuccess and one by code through
    /// OnRestoreSuccess, so one handler listens to both. The inputs stay locked after the call
    /// until a failure reaches Result or the game reloads.
    /// </summary>
    void LoadAccount(Action load)
    {
        SetEnableButtons(false);
        // The player may try to log in several times. Unsubscribe first, so that a success runs the handler only once.
        _userManager.OnLoadPlayerSuccess -= userManager_OnLoadPlayerSuccess;
        _userManager.OnLoadPlayerSuccess += userManager_OnLoadPlayerSuccess;
        _userManager.OnRestoreSuccess -= userManager_OnLoadPlayerSuccess;
        _userManager.OnRestoreSuccess += userManager_OnLoadPlayerSuccess;
        load();
    }

    /// <summary>
    /// Only one of the two events has been raised, so the handler leaves both. A subscription left
    /// behind could reload the game again on a later success.
    /// </summary>
    void userManager_OnLoadPlayerSuccess()
    {
        _userManager.OnLoadPlayerSuccess -= userManager_OnLoadPlayerSuccess;
        _userManager.OnRestoreSuccess -= userManager_OnLoadPlayerSuccess;
        // The signed-in platform user is linked with the city that the player is leaving, so sign that user out.
        _socialManager.SignOutOfPlatform();
        _gameManager.ReloadToInGameLoadedPlayer();
    }

    /// <summary>
    /// The answer arrives as an event, so this does not use Wait. Failures go to
    /// UserManager_OnFailurehandler, where status 404 gives the text key
    /// response_404_recoverPassword.
    /// </summary>
    void RecoverPass()
    {
        var email = Written(recoveryEmailInputField);
        if (!Toolbox.ValidateEmailAddress(email))
        {
            Result("invalid_email", isError: true);
            return;
        }
        SetEnableButtons(false);
        _userManager.OnPasswordRecoveryInfo -= UserManager_OnPasswordRecoveryInfo;
        _userManager.OnPasswordRecoveryInfo += UserManager_OnPasswordRecoveryInfo;
        _userManager.RecoverPassword(email);
    }

    void UserManager_OnPasswordRecoveryInfo()
    {
        _userManager.OnPasswordRecoveryInfo -= UserManager_OnPasswordRecoveryInfo;
        if (IsCurrent)
            Result("recovery_email_done", isError: false);
    }

    void SendConfirmationCode()
    {
        var address = Written(emailOrPhoneInputField);
        if (Toolbox.ValidateEmailAddress(address))
            Send(address, null, States.emailConfirmationCode);
        else if (Toolbox.ToPhoneNumber(address) is var phone && Toolbox.IsValidPhoneNumber(phone))
            Send(null, phone, States.phoneConfirmationCode);
        else
            Result("invalid_email_or_phone", isError: true);

        void Send(string? email, string? phone, States next) => Wait(async () =>
        {
            // The exception sends a refusal down the same path as a failed request: Wait logs it
            // and shows email_confirm_failed, and the state does not change.
            if (!await _userManager.RequestConfirmationCode(email, phone))
                throw new InvalidOperationException("The server sends no code to that address.");
            return () =>
            {
                if (phone != null)
                    StartResendCountdown();
                currentState = next;
            };
        }, "email_confirm_failed", "SendEmailConfirmationCode").LogFailure(this);
    }

    void SignInWithGameCenter_Click()
    {
        // This click does not pass through AcceptButton_clicked, so it has to record the opening
        // itself. Otherwise IsCurrent could be false when the result arrives.
        requestOpening = openings;
        SocialManager.AuthenticationFinished -= SocialManager_AuthenticationFinishedHandler;
        SocialManager.AuthenticationFinished += SocialManager_AuthenticationFinishedHandler;
        _socialManager.SignOutOfPlatform();
        _socialManager.Authenticate(saveUser: true, forceConfirm: true);
    }

    /// <summary>
    /// Only closing the dialog depends on IsCurrent. The alert and the reload also happen if the
    /// player has closed the dialog in the meantime, and a result type without a case changes
    /// nothing.
    /// </summary>
    void SocialManager_AuthenticationFinishedHandler(object sender, Events.SocialEventArgs args)
    {
        SocialManager.AuthenticationFinished -= SocialManager_AuthenticationFinishedHandler;
        switch (args.resultType)
        {
            case Events.SocialEventArgs.ResultType.duplicatedAccount:
                LogManager.Alert("gamecenter_login_same_user");
                break;
            case Events.SocialEventArgs.ResultType.loadExistButCurrentUserSelectedAgain when IsCurrent:
                Close();
                break;
            case Events.SocialEventArgs.ResultType.loadExistUserAccepted:
                _gameManager.Reload(newSession: false);
                break;
        }
    }
}
