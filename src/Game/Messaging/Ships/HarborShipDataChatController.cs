namespace Pellorin.Messaging;

/// <summary>
/// The subscription to live data of the trade ship, which players of the same league load together. No server currently offers this ship,
/// so there is nothing to subscribe to.
/// </summary>
public sealed class HarborShipDataChatController : ShipDataChatController
{
    public HarborShipDataChatController() => chatType = ChatWatchdogHandler.SubChannelType.ShipData;

    public HarborChatConnector harborChatConnector { get; } = new();
}
