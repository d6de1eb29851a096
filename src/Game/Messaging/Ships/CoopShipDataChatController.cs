using Pellorin.Engine;

namespace Pellorin.Messaging;

/// <summary>Tells at once what other members load into the tribe's ship.</summary>
public sealed class CoopShipDataChatController : ShipDataChatController, IChatWatchdogProvider
{
    /// <summary>It belongs to no session: whoever listens stops when he goes.</summary>
    public static event EventHandler<ChatEvent.ShipDataArgs>? OnShipPortDataReceived;

    public void OnShipDataReceived(ChatEvent.ShipDataArgs args) => OnShipPortDataReceived.Raise(handler => handler(this, args));
}
