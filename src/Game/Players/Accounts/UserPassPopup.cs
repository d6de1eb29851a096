namespace Pellorin.Players;

/// <summary>The dialog in which the player names the city, registers an e-mail address or phone number, or opens another account.</summary>
/// <remarks>The field <c>steps</c> defines what the dialog shows and does in each state.</remarks>
public sealed partial class UserPassPopup : BaseConfirmPopup
{
    public enum States
    {
        userPass,
        restoreKey,
        recoverPass,
        selectName,
        insertEmail,
        emailOrPhone,
        phoneConfirmationCode,
        emailConfirmationCode,
        insertPhone,
        insertPhoneConfirmation,
    }

    /// <summary>A state of the account dialog, which defines its message, its visible parts and what its buttons do.</summary>
    /// <param name="Message">The text key of the message.</param>
    /// <param name="Accept">The action of the accept button.</param>
    /// <param name="Back">The state to which the cancel button returns. Null if it closes the dialog.</param>
    /// <param name="Parts">The parts of the dialog that are visible in this state, but not in all others.</param>
    sealed record Step(string Message, Action Accept, States? Back, params SceneObject[] Parts);

    readonly Dictionary<States, Step> steps;

    /// <summary>
    /// An object that the caller can pass when it opens the dialog. The accept event returns it when the player enters an e-mail address.
    /// </summary>
    /// <remarks>No caller in the game passes one.</remarks>
    object? item;

    /// <summary>
    /// The number of times that the dialog had been opened when it last sent a request to the server. If the dialog has been closed or
    /// opened again since then, it ignores the response.
    /// </summary>
    int requestOpening;
    bool isOpen;

    public States currentState
    {
        get;
        set
        {
            if (value == States.selectName)
                suggestionsList.data = null;
            field = value;
            SetMessageString();
            SetElementsVisibility(value);
            FocusOnlyField();
        }
    }

    /// <summary>Whether the dialog has stayed open since it last sent a request to the server, so that it can show the response.</summary>
    bool IsCurrent => isOpen && requestOpening == openings && !IsDestroyed;

    public override void Open(object? data)
    {
        base.Open(data);
        isOpen = true;
        var state = bundle?.GetValueOrDefault("state") is string name ? Enum.Parse<States>(name) : currentState;
        currentState = state;
        item = bundle?.GetValueOrDefault("item");
        foreach (var input in Inputs)
            input.Text = "";
        SetEnableButtons(true);
        // The dialog may have been opened again without being closed. Unsubscribe first, so that the handlers do not run twice.
        Unsubscribe();
        _userManager.OnFailure += UserManager_OnFailurehandler;
        suggestionsList.Change += SuggestionsList_ChangeHandler;
        _timeManager.SecondPulse += TimeManager_SecondPulse;
        ReadResendDelay();
        ShowResendCountdown();
    }

    public override void Closed()
    {
        base.Closed();
        isOpen = false;
        Unsubscribe();
    }

    void Unsubscribe()
    {
        _userManager.OnFailure -= UserManager_OnFailurehandler;
        suggestionsList.Change -= SuggestionsList_ChangeHandler;
        _timeManager.SecondPulse -= TimeManager_SecondPulse;
    }

    protected override void AcceptButton_clicked()
    {
        requestOpening = openings;
        steps[currentState].Accept();
    }

    protected override void CancelButton_clicked()
    {
        if (steps[currentState].Back is { } back)
            currentState = back;
        else
            base.CancelButton_clicked();
    }

    public void ShowUserPassView() => currentState = States.userPass;

    public void ShowRecoverView() => currentState = States.recoverPass;

    public void ShowRestoreView() => currentState = States.restoreKey;

    public void ShowSelectNameView() => currentState = States.selectName;

    protected override void OnDestroyed() => SocialManager.AuthenticationFinished -= SocialManager_AuthenticationFinishedHandler;

    void UserManager_OnFailurehandler(UserManager.FailureType type, NetworkResult? result)
    {
        var status = (int)(result?.response ?? 0);
        if (type == UserManager.FailureType.selectName && status == 409)
            ShowSuggestions(ThriftCodec.FromBytes<NetworkResultData>(result!.data ?? []).Suggestions ?? []);
        Result((type, status) switch
        {
            (UserManager.FailureType.recoverPassword or UserManager.FailureType.confirmationCode, 404) => $"response_{status}_{type}",
            (UserManager.FailureType.registerEmail, 406) => "invalid_email",
            _ when result == null => "load_player_error_title",
            _ => $"response_{status}",
        }, isError: true);
    }

    /// <summary>Returns the text of an input field without surrounding spaces, and with Latin digits instead of Persian ones.</summary>
    static string Written(TextInput input) => Toolbox.ToLatinDigits(input.Text.Trim());

    /// <summary>
    /// Sends a request with <paramref name="ask"/> and disables the dialog's buttons until the response arrives. Shows the error with the
    /// text key <paramref name="failure"/> if the request fails.
    /// </summary>
    /// <param name="ask">
    /// Sends the request and returns the action that handles the response. That action does not run if the dialog has been closed.
    /// </param>
    /// <param name="operation">The operation's name for error messages.</param>
    async Task Wait(Func<Task<Action>> ask, string failure, string operation)
    {
        SetEnableButtons(false);
        try
        {
            var answer = await ask();
            if (!IsCurrent)
                return;
            SetEnableButtons(true);
            answer();
        }
        catch (Exception error)
        {
            Qeltlogger.LogErrorFormat("{0} threw exception: {1}", operation, error);
            if (IsCurrent)
                Result(failure, isError: true);
        }
    }
}
