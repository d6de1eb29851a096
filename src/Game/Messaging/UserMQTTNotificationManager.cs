using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>Hears what the server has to tell this player alone, and passes it on to whom it concerns.</summary>
public sealed class UserMQTTNotificationManager : LoadingStateHandler, IChatWatchdogProvider
{
    /// <summary>As <see cref="UserMQTTNotification.Type"/> says.</summary>
    public enum UserMQTTNotifType
    {
        inboxChange = 1,
        mapLike,
        autoLogUploadRequest,
    }

    /// <summary>Subscribers of ended sessions must unsubscribe themselves.</summary>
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

    /// <summary>Nobody tells again what has come while the line was broken, as after each sleep of the machine.</summary>
    public void OnMqttConnected() => Tell(new() { Type = (int)UserMQTTNotifType.inboxChange });

    /// <summary>What is no such notice is dropped.</summary>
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
