/*
 * Shows the tribe's chat under a header with the tribe's name, a time label and two buttons, one
 * to ask for items and one to jump to the open request. SetData runs when the tab is selected: it
 * fills the header, opens the chat box and starts listening for chat notifications, and
 * OnDeactivated undoes the last two. ActivateProperButton derives the whole header from the
 * player's last request, so selection, new messages, a sent or collected request and the end of
 * the countdown all lead to it.
 */
namespace Pellorin.Social;

/// <summary>The tab with the chat of the player's tribe, in which the player can also request items from other members.</summary>
public sealed class TribeChatView : TribeBaseView
{
    public enum RequestButtonStates { NoRequest, GoToRequest, Waiting }

    readonly TextLocalization tribeName = new(), requestTime = new();
    readonly Button donationRequestButton = new(), goToDonationRequest = new();

    public override Type type => Type.chat;

    public TribeChatBox chatBox { get; } = new();

    /// <summary>
    /// The state of the player's requests for items from the tribe: a new request is possible, a request is open, or the player has to
    /// wait.
    /// </summary>
    public RequestButtonStates RequestButtonState =>
        DonationRequestManager.lastDoantionRequestOfCurrentPlayer is not { } last ? RequestButtonStates.NoRequest
        : last.IsCollected ? Remaining > 0 ? RequestButtonStates.Waiting : RequestButtonStates.NoRequest
        : Remaining > 0 || last.CurrentValue > 0 ? RequestButtonStates.GoToRequest : RequestButtonStates.NoRequest;

    /// <summary>
    /// Calculated anew at each read, so the state and the label follow the clock without a stored
    /// value.
    /// </summary>
    static int Remaining => TribeChatController.GetRemainedTime(DonationRequestManager.lastDoantionRequestOfCurrentPlayer);

    public static SceneObject Build(TribeChatView view) => new("ChatTab", Box.Fill())
    {
        view,
        new Column { Spacing = 12 },
        new SceneObject("Head", Box.Top(76))
        {
            new Row { Spacing = 14, Align = Anchor.Center },
            new SceneObject("Tribe", Box.Fill()) { Kit.Line(view.tribeName, 28, 60) },
            new SceneObject("Time", new Box(230, 60)) { Kit.Line(view.requestTime, 19, 60, 0.75f, Anchor.Right) },
            Kit.Button("blue", new("donation_request_button"), view.donationRequestButton, 250),
            Kit.Button("blue", new("go_to_donation_request_button"), view.goToDonationRequest, 250),
        },
        TribeChatBox.Build(view.chatBox),
    };

    /// <summary>
    /// Ignores the argument, because the chat is about the player's own tribe. That tribe's data
    /// must have arrived before the tab is selected, as its name is read without a null check.
    /// </summary>
    public override void SetData(object? data)
    {
        tribeName.SetText(true, "chat_tribe_header", _player.tribe!.tribeData!.Name.AsName());
        ActivateProperButton();
        chatBox.Open();
        TribeChatController.instance!.NotificationChanged += Chat_NotificationChangedHandler;
    }

    protected override void OnStarted()
    {
        donationRequestButton.Clicked += OpenDonateRequestPopup;
        goToDonationRequest.Clicked += chatBox.GoToDonationRequest;
        // This event is static and would keep a destroyed view referenced, so OnDestroyed must
        // remove the handler. It also arrives while the tab is hidden.
        DonationRequestManager.OnDonationRequestCollect += ActivateProperButton;
    }

    protected override void OnDeactivated()
    {
        StopCountdown();
        chatBox.Close();
        TribeChatController.instance!.NotificationChanged -= Chat_NotificationChangedHandler;
    }

    protected override void OnDestroyed() => DonationRequestManager.OnDonationRequestCollect -= ActivateProperButton;

    /// <summary>Updates the buttons for requesting items from the tribe, when the chat has received new messages.</summary>
    /// <remarks>The player's own request may only now be among the chat's messages.</remarks>
    void Chat_NotificationChangedHandler(ChatEvent.ChatNotificationArgs args) => ActivateProperButton();

    void OpenDonateRequestPopup()
    {
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.donateRequest,
            new Dictionary<string, object> { ["overlayEnabled"] = true });
        popup.OnAccept += (_, args) => SendDonationRequst((Requirement)args.data!).LogFailure(this);
    }

    async Task SendDonationRequst(Requirement requested)
    {
        await DonationRequestManager.SendDonationRequst(requested);
        // The view may have been destroyed while the request was being sent, and its buttons must
        // not be touched then.
        if (!IsDestroyed)
            ActivateProperButton();
    }

    void ActivateProperButton()
    {
        StopCountdown();
        var state = RequestButtonState;
        // An open request can be missing from the chat's list, which gives a negative index. There
        // is nothing to jump to then, so the request button stays visible, disabled for as long as
        // time remains.
        var goes = state == RequestButtonStates.GoToRequest && chatBox.GetLastDonationRequestIndexChatList() >= 0;
        goToDonationRequest.SceneObject.Active = goes;
        donationRequestButton.SceneObject.Active = !goes;
        donationRequestButton.Interactable = Remaining <= 0;
        requestTime.SceneObject.Active = state != RequestButtonStates.NoRequest;
        if (state == RequestButtonStates.NoRequest)
            return;
        SetTextOfRequestTime(Remaining);
        // A hidden tab gets no countdown, since OnDeactivated has already stopped it and a
        // collected request can still call this method. At zero the state is evaluated again: an
        // open request with CurrentValue 0 becomes NoRequest, while one with CurrentValue 3 stays
        // GoToRequest.
        if (Remaining > 0 && IsActive)
            StartCountdown(Remaining, (remaining, _, _) =>
            {
                if (remaining > 0)
                    SetTextOfRequestTime(remaining);
                else
                    ActivateProperButton();
            }, autoStop: true);
    }

    void SetTextOfRequestTime(int remaining) =>
        requestTime.SetText(true, remaining > 0 ? "remained_time" : "request_time_finished",
            Toolbox.ConvertToTimeFormat(Math.Max(0, remaining)));
}
