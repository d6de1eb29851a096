namespace Pellorin.Messaging;

/// <summary>Receives live data of the trade ship, which players of the same league load together.</summary>
/// <remarks>No server currently offers this ship, so there is nothing to subscribe to.</remarks>
public sealed class HarborShipDataChatController : ShipDataChatController
{
    public HarborShipDataChatController() => chatType = ChatWatchdogHandler.SubChannelType.ShipData;

    public HarborChatConnector harborChatConnector { get; } = new();
}
