namespace Pellorin.Messaging;

/// <summary>An observer that receives messages from the message broker, and is notified when the game has connected to it.</summary>
/// <remarks>
/// Each observer receives the messages of all topics, and must ignore those that it does not need. A lost connection is not reported,
/// so <see cref="OnMqttDisconnected"/> is never called.
/// </remarks>
public interface IChatWatchdogProvider
{
    /// <summary>Registers this observer, so that it receives messages from the message broker.</summary>
    /// <remarks>Implementations call <see cref="ChatWatchdogHandler.Subscribe"/>.</remarks>
    Task Subscribe();

    void OnMqttDisconnected()
    {
    }

    void OnChatMessageReceived(ChatEvent.ChatMessageEventArgs args)
    {
    }

    void OnUserGeneralNotificationReceived(BrokerMessage message)
    {
    }

    void OnMqttConnected()
    {
    }

    void OnShipDataReceived(ChatEvent.ShipDataArgs args)
    {
    }

    void OnCoopDataReceived(ChatEvent.CoopDataArgs args)
    {
    }

    void OnMqttConnectionAttemptFailed()
    {
    }
}
