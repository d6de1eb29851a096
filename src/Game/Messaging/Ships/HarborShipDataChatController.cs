namespace Pellorin.Messaging;

/// <summary>What is told of the league's ship. While the league rests it has no topic.</summary>
public sealed class HarborShipDataChatController : ShipDataChatController
{
    public HarborShipDataChatController() => chatType = ChatWatchdogHandler.SubChannelType.ShipData;

    public HarborChatConnector harborChatConnector { get; } = new();
}
