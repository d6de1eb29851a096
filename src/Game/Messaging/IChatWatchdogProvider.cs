namespace Pellorin.Messaging;

/// <summary>
/// An observer of the session's connection to the message broker. Each observer receives the messages of all topics and must ignore those
/// that it does not need.
/// </summary>
public interface IChatWatchdogProvider
{
    /// <summary>Registers this observer with <see cref="ChatWatchdogHandler.Subscribe"/>.</summary>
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
