namespace Pellorin.Messaging;

/// <summary>Hears all that happens on the line, of every channel; each one picks its own.</summary>
public interface IChatWatchdogProvider
{
    /// <summary>Registers itself with <see cref="ChatWatchdogHandler.Subscribe"/>.</summary>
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
