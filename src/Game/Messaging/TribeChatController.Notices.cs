namespace Pellorin.Messaging;

// This part reacts to notices that the server sends to the tribe's chat.
public partial class TribeChatController
{
    string lastNoticeKey = "";

    public event TribeEvents.ShipChooseToastClickedHandler? ShipChooseToastClicked;
    public event TribeEvents.OnCoopEventStartedNotificationReceivedHandler? OnCoopEventStartedNotificationReceived;
    public event TribeEvents.OnCoopEventEndedNotificationReceivedHandler? OnCoopEventEndedNotificationReceived;
    public event TribeEvents.OnCoopEventClosingNotificationReceivedHandler? OnCoopEventClosingNotificationReceived;

    /// <summary>Reacts to a notice from the server in the tribe chat, for example by showing a short message to the player.</summary>
    /// <remarks>Each notice causes only one reaction, however often the list is refreshed.</remarks>
    void ReactToNotice(ChatMessageData message)
    {
        if (message.chatMessageKey == lastNoticeKey)
            return;
        var type = GetMessageType(message);
        Qeltlogger.LogInfo($"the last message is arrived less than a minute ago and it's type is {type}");
        // Only notices are remembered. A request for items disappears when it is fulfilled, and the notice before it is the newest message
        // again. That notice must not count as new.
        if (type < ChatMessageType.tribeChangeNotification)
            return;
        lastNoticeKey = message.chatMessageKey;
        if (type is ChatMessageType.tribeChangeNotification or ChatMessageType.tribeMemberLeftNotification
            or ChatMessageType.tribeMemberPromoteNotification or ChatMessageType.tribeMemberDemoteNotification)
            _player.tribe!.ScheduleTribeDataRequest();
        else if (_player.level >= Coop.GetUnlockLevel())
            ReactToCoopEvent(type, message.Player.Name);
    }

    void ReactToCoopEvent(ChatMessageType type, string member)
    {
        switch (type)
        {
            case ChatMessageType.coopShipEnrollNotification when member != _player.playerName:
                _player.tribe!.ScheduleTribeDataRequest();
                _player.tribe.tribeData?.HasEnrolledForCoop = 1;
                _coopManager.SetCoopState();
                ShowToast("coop_enrolment_toast_message", _coopManager.OpenProperView);
                break;
            case ChatMessageType.coopShipPickedNotification when _coopManager.AllowedToCooperate():
                ShowToast("coop_ship_pick_toast_message_with_name", CoopShipPickedToast_CallbackHandler, member.AsName());
                break;
            case ChatMessageType.coopEventStartedNotification:
                OnCoopEventStartedNotificationReceived.Raise(handler => handler(this));
                break;
            case ChatMessageType.coopEventEndedNotification:
                OnCoopEventEndedNotificationReceived.Raise(handler => handler(this));
                break;
            case ChatMessageType.coopCurrentShipEndedNotification
                when _coopManager.AllowedToCooperate() && _coopManager.coopState == CoopManager.CoopState.DuringTheEvent:
                ShowToast("tribe_coop_current_ship_ended_chat_message", _coopManager.OpenProperView);
                break;
            case ChatMessageType.coopEventIsColsingNotification when _coopManager.AllowedToCooperate():
                ShowToast("tribe_coop_event_is_closing_chat_message", null);
                OnCoopEventClosingNotificationReceived.Raise(handler => handler(this));
                break;
        }
    }

    static void ShowToast(string text, Action? callback, string? textParam = null)
    {
        var bundle = new Dictionary<string, object> { ["text"] = text, ["icon"] = "ship-icon" };
        if (textParam != null)
            bundle["textParam"] = textParam;
        _toastManager.AddToQueue(new(ToastManager.Type.simple, callback, bundle));
    }

    void CoopShipPickedToast_CallbackHandler()
    {
        _navigator.Push(Navigator.ScreenType.coopship, new ScreenArgs(_sceneManager.mapElements.Get<Harbor>(MapElement.Type.harbor), null));
        if (!_coopManager.InRewardStates())
            ShipChooseToastClicked.Raise(handler => handler(this));
    }
}
