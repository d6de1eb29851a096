using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>Receives the notifications that the server sends only to this player, and raises an event for each of them.</summary>
public sealed class UserMQTTNotificationManager : LoadingStateHandler, IChatWatchdogProvider
{
    /// <summary>
    /// The types of notifications that the server sends to a single player. The values are those of <see
    /// cref="UserMQTTNotification.Type"/>.
    /// </summary>
    public enum UserMQTTNotifType
    {
        inboxChange = 1,
        mapLike,
        autoLogUploadRequest,
    }

    /// <summary>
    /// Raised when the server has sent a notification to this player. The event is static, so each subscriber must unsubscribe when its
    /// session ends.
    /// </summary>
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

    /// <summary>
    /// Announces a change in the inbox whenever the connection is restored. The server does not repeat notifications that were missed, for
    /// example while the computer slept.
    /// </summary>
    public void OnMqttConnected() => Tell(new() { Type = (int)UserMQTTNotifType.inboxChange });

    /// <summary>Raises the event for a received notification. Ignores messages that cannot be read.</summary>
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
