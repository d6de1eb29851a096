namespace Pellorin.Core;

/// <summary>Opens a popup for each message that the server attaches to its responses to the player's actions.</summary>
public sealed class ServerMessageManager : LoadingStateHandler
{
    /// <summary>
    /// The type of a message to the player, such as an announcement or a gift, which appears in a popup or in the player's inbox.
    /// </summary>
    public enum MessageType
    {
        MESSAGE_ERROR,
        MESSAGE_ANNOUNCEMENT,
        MESSAGE_EVENT_HUNTER,
        MESSAGE_EVENT_ORDER,
        MESSAGE_EVENT_OFFER,
        MESSAGE_EVENT_OFFERCOMPLETED,
        MESSAGE_EVENT_TASK,
        MESSAGE_EVENT_REWARD,
        MESSAGE_EVENT_INVITE_TO_TRIBE,
        MESSAGE_EVENT_JOIN_REQUEST,
        MESSAGE_EVENT_GIFT,
        MESSAGE_EVENT_FRIEND_REQUEST,
        MESSAGE_EVENT_FRIEND_ACCEPTED,
        MESSAGE_EVENT_BROADCAST_GIFT,
        MESSAGE_EVENT_JOIN_RESULT,
        MESSAGE_EVENT_INVITE_RESULT,
        MESSAGE_EVENT_MAP_VISIT,
        MESSAGE_ENTER_YOUR_EMAIL,
        MESSAGE_EVENT_RESOURCE_PACKAGE,
    }

    protected override Task OnLoaderKilled()
    {
        _networkManager.EventsReceived += NetworkManager_EventsReceivedHandler;
        return base.OnLoaderKilled();
    }

    void NetworkManager_EventsReceivedHandler(NetworkManager sender, NetEvent.NetworkReceivedEventArgs args)
    {
        if (args.data?.ServerMessage is { } message)
            ScreenController.instance!.CallWhenScreenIsFree(() =>
                _popupManager.Add(PopupManager.PopupType.serverMessage, new Dictionary<string, object> { ["inboxMessage"] = message }));
    }
}
