using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>Receives the notifications that the server sends only to this player, and raises an event for each of them.</summary>
public sealed class UserMQTTNotificationManager : LoadingStateHandler, IChatWatchdogProvider
{
    /// <summary>The types of notifications that the server sends to a single player.</summary>
    /// <remarks>The values are those of <see cref="UserMQTTNotification.Type"/>.</remarks>
    public enum UserMQTTNotifType
    {
        inboxChange = 1,
        mapLike,
        autoLogUploadRequest,
    }

    /// <summary>Raised when the server has sent a notification to this player.</summary>
    /// <remarks>The event is static, so each subscriber must unsubscribe when its session ends.</remarks>
    public static event ChatEvent.UsreGeneralNotificationReceived? GeneralNotificationReceived;

    static string chatTopic => GetChannelTopic(SubChannelType.General, _player.id.ToString());

    protected override async Task OnLoaderKilled()
    {
        await Subscribe();
        ChatWatchdogHandler.instance!.RequestToSubscribe(chatTopic).LogFailure(this);
    }

    public Task Subscribe()
    {
        ChatWatchdogHandler.instance!.Subscribe(this);
        return Task.CompletedTask;
    }

    public void OnUserGeneralNotificationReceived(BrokerMessage message) => HandleUserGeneralNotification(message);

    /// <summary>Raises the event for a changed inbox whenever the connection to the message broker is restored.</summary>
    /// <remarks>The server does not repeat notifications that were missed, for example while the computer slept.</remarks>
    public void OnMqttConnected() => Tell(new() { Type = (int)UserMQTTNotifType.inboxChange });

    /// <summary>Reads a notification from the server, and raises the event for it.</summary>
    /// <remarks>Messages that cannot be read are ignored.</remarks>
    void HandleUserGeneralNotification(BrokerMessage message)
    {
        var data = new UserMQTTNotification { Type = -1 };
        try
        {
            ThriftCodec.Update(data, message.Payload);
        }
        catch (Exception)
        {
            return;
        }
        if (data.Type != -1)
            Tell(data);
    }

    void Tell(UserMQTTNotification data) => GeneralNotificationReceived.Raise(handler => handler(this, new(data)));
}
