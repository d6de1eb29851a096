/*
 * Ties chat membership to the current trade ship: the connector compares ship ids, and its two
 * events lead to JoinChat or Leave. It receives ship data only after OnLoaderKilled has attached
 * it to the harbor's ship.
 */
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

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        if (ShipScreen.harbor?.harborShip is not { } ship)
            return;
        ship.DataUpdate += harborChatConnector.HarborShip_UpdateHandler;
        // The event reports only later updates, so a ship that is already there is passed in once
        // by hand.
        harborChatConnector.HarborShip_UpdateHandler(ship);
    }

    async Task JoinChat(int ship)
    {
        ClearChatlist(); // It may contain messages about the previous ship.
        // GetChatTopic builds the topic from this id, so it must be set before subscribing.
        validChatID = ship;
        if (!IsSubscribeToChatChannel())
            await InitialChatMessages();
    }

    async Task Leave(int ship)
    {
        // The connector passes the id of the ship that is gone.
        validChatID = ship;
        ClearChatlist();
        await UnsubscribeFromChat();
    }
}
