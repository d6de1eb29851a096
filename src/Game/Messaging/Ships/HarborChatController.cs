using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>The chat of all players who load the same trade ship.</summary>
public sealed class HarborChatController : ChatController
{
    public HarborChatController()
    {
        chatType = SubChannelType.HarborChat;
        harborChatConnector.NewHarborShipDetected += (_, args) => JoinChat(args.shipId).LogFailure(this);
        harborChatConnector.HarborShipNoLongerExisted += (_, args) => Leave(args.shipId).LogFailure(this);
    }

    public static HarborChatController? instance => Single<HarborChatController>.Instance;

    public HarborChatConnector harborChatConnector { get; } = new();

    public override string GetChatTopic() => GetChannelTopic(chatType, validChatID.ToString());

    async Task JoinChat(int ship)
    {
        validChatID = ship;
        if (!IsSubscribeToChatChannel())
            await InitialChatMessages();
    }

    async Task Leave(int ship)
    {
        validChatID = ship;
        ClearChatlist();
        await UnsubscribeFromChat();
    }
}
