namespace Pellorin.Players;

/// <summary>
/// The one dialog about the account: names the city, registers the addresses of its owner, and gets a city back. What each state
/// shows and does stands in <see cref="steps"/>.
/// </summary>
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

    /// <param name="Message">A key.</param>
    /// <param name="Accept">What the accept button does.</param>
    /// <param name="Back">Where cancel leads; without a state it ends the dialog.</param>
    /// <param name="Parts">What shows in this state alone, or in some.</param>
    sealed record Step(string Message, Action Accept, States? Back, params SceneObject[] Parts);

    readonly Dictionary<States, Step> steps;

    /// <summary>What the dialog is about, which the accept event hands on.</summary>
    object? item;

    /// <summary>The opening that sent the last request. What it brings concerns no other one.</summary>
    int askedIn;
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

    bool IsCurrent => isOpen && askedIn == openings && !IsDestroyed;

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
        Unsubscribe(); // it may have been opened over itself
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
        askedIn = openings;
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

    /// <summary>An address or a code: Persian digits are as good as others.</summary>
    static string Written(TextInput input) => Toolbox.ToLatinDigits(input.Text.Trim());

    /// <summary>Does what takes a while, with the buttons off. A failure of the line ends as a line in the dialog, too.</summary>
    /// <param name="ask">Says what is to be done with the answer. It is not, if the dialog was closed meanwhile.</param>
    /// <param name="failure">The key of the line.</param>
    async Task Wait(Func<Task<Action>> ask, string failure)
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
            Qeltlogger.LogErrorFormat("The account dialog failed ({0}): {1}", currentState, error);
            if (IsCurrent)
                Result(failure, isError: true);
        }
    }
}
