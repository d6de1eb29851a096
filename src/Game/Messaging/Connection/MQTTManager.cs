using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>Exchanges messages with the message broker, which delivers chat messages and news from the server.</summary>
/// <remarks>For each received message, an event that depends on the type of the message is raised on the game thread.</remarks>
public sealed class MQTTManager : IDisposable
{
    /// <summary>
    /// For each type of topic, the word by which it is recognized. For example, a topic with "tribe" in its name is the chat of a tribe.
    /// </summary>
    /// <remarks>If a name contains several of these words, the first one in this list decides.</remarks>
    static readonly (string Word, SubChannelType Type)[] channels =
    [
        ("tribe", SubChannelType.TribeChat), ("harbor", SubChannelType.HarborChat), ("coop", SubChannelType.CoopData),
        ("user", SubChannelType.General), ("ship", SubChannelType.ShipData),
    ];

    readonly PersistentMqttClient client;

    public MQTTManager()
    {
        var config = AppController.instance!.appConfig;
        mqttConnectionOptions = new()
        {
            CleanSession = true,
            QosLevels = 1,
            KeepAliveInterval = TimeSpan.FromSeconds(10),
            ProperBrokerHostName = config.GetBrokerHostName(),
            ProperPort = config.GetBrokerPort(),
        };
        client = new(mqttConnectionOptions, new(Player.instance!.id.ToString(), mqttConnectionOptions.ProperBrokerHostName,
            mqttConnectionOptions.ProperPort, mqttConnectionOptions.CleanSession, mqttConnectionOptions.KeepAliveInterval));
        client.ConnectionAttemptFailed += () => OnConnectionAttemptFailed?.Invoke(this);
        client.Connected += () => OnSuccessfullyConnected?.Invoke(this);
        client.ApplicationMessageReceived += Client_ApplicationMessageReceived;
        client.Disconnected += Client_Disconnected;
    }

    public MqttConnectionOptions mqttConnectionOptions { get; }

    public event ChatEvent.UnsubscribeHandler? OnUnsubscribed;
    public event ChatEvent.DisconnectedHandler? OnDisconnected;
    public event ChatEvent.ChatMessageEventHandler? OnMessageReceived;
    public event ChatEvent.ShipDataReceivedHandler? OnShipDataReceived;
    public event ChatEvent.CoopDataReceivedHandler? OnCoopDataReceived;
    public event ChatEvent.SuccessfullyConnectedHandler? OnSuccessfullyConnected;
    public event ChatEvent.GeneralNotificationHandler? OnGeneralNotificationReceived;
    public event ChatEvent.ConnectionAttemptFailedHandler? OnConnectionAttemptFailed;

    public static SubChannelType getTypeByTopic(string topic) =>
        channels.FirstOrDefault(channel => topic.Contains(channel.Word)).Type;

    /// <summary>Connects to the message broker. The task completes when the connection exists.</summary>
    /// <remarks>A connection that is lost later is restored automatically.</remarks>
    public Task Connect() => client.ConnectAsync();

    public bool IsSubscribed(string topic) => client.subscribedTopics.Contains(topic);

    /// <summary>Subscribes to a topic of the message broker. Returns false if the broker refuses the subscription.</summary>
    /// <exception cref="MQTTSubscriptionFailed">The request failed.</exception>
    public async Task<bool> Subscribe(string topic)
    {
        Qeltlogger.LogInfo($"subscription request for topic {topic} received at {Now}");
        if (topic == notInitializedString)
        {
            Qeltlogger.LogWarning($"ignoring subscribe request to empty string {topic} at {Now}");
            return false;
        }
        if (IsSubscribed(topic))
        {
            Qeltlogger.LogInfo($"subscription request for topic {topic} failed: topic is already in subscription list at {Now}");
            return true;
        }
        try
        {
            var granted = await client.SubscribeAsync([topic], mqttConnectionOptions.QosLevels);
            if (granted[0] != IBrokerConnection.Refused)
                return true;
            Qeltlogger.LogWarning($"subscription request for topic {topic} failed at {Now}: request error {granted[0]}");
            return false;
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            Qeltlogger.LogWarning($"subscription request for topic {topic} failed at {Now}: request error {error}");
            throw new MQTTSubscriptionFailed(topic, error);
        }
    }

    /// <summary>
    /// Unsubscribes from a topic of the message broker. Returns false if there was no subscription or the request failed.
    /// </summary>
    public async Task<bool> Unsubscribe(string topic)
    {
        Qeltlogger.LogInfo($"unsubscription request for topic {topic} reveived at {Now}");
        if (topic == notInitializedString || !IsSubscribed(topic))
        {
            var reason = topic == notInitializedString ? "topic is an empty string" : "topic is not in the subscription list";
            Qeltlogger.LogWarning($"unsubscription request for topic {topic} ignored: {reason} at {Now}");
            return false;
        }
        try
        {
            await client.UnsubscribeAsync([topic]);
            OnUnsubscribed?.Invoke(this, new(topic));
            return true;
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            Qeltlogger.LogError($"Unsubscribe async from {topic} failed: {error.Message}");
            return false;
        }
    }

    public async Task Send(string topic, ChatMessageData message)
    {
        Qeltlogger.LogInfo($"publish request for topic {topic} received at {Now}");
        await client.PublishAsync(new(topic, ThriftCodec.ToBytes(message)), mqttConnectionOptions.QosLevels);
        Qeltlogger.LogInfo($"publish request for topic {topic} succeeded at {Now}");
    }

    /// <summary>Closes the connection to the message broker permanently, without raising <see cref="OnDisconnected"/>.</summary>
    public Task RequestToDisconnectAsync()
    {
        client.Disconnected -= Client_Disconnected;
        return client.DisconnectAsync();
    }

    public void Dispose() => client.Dispose();

    static DateTimeOffset Now => App.Clock.GetLocalNow();

    void Client_Disconnected() => OnDisconnected?.Invoke(this);

    /// <summary>Reads a message from the message broker, and raises the event for its type on the game thread.</summary>
    /// <remarks>Called on any thread.</remarks>
    void Client_ApplicationMessageReceived(BrokerMessage message)
    {
        var topic = message.Topic;
        Qeltlogger.LogInfo($"mqtt message received on topic {topic} at {Now}");
        if (!IsSubscribed(topic))
        {
            Qeltlogger.LogWarning($"message from topic {topic} is not in user topic list");
            return;
        }
        switch (getTypeByTopic(topic))
        {
            case SubChannelType.General:
                RunOnGameThread(() => OnGeneralNotificationReceived?.Invoke(this, message));
                break;
            case SubChannelType.ShipData:
                var port = new PortData();
                if (Read(message, port, "port data"))
                    RunOnGameThread(() => OnShipDataReceived?.Invoke(this, new(port)));
                break;
            case SubChannelType.CoopData:
                var news = new CoopMQTTNotification();
                // The result is ignored on purpose: even a damaged notification is passed on, with the fields that could be read.
                Read(message, news, "coop data");
                RunOnGameThread(() => OnCoopDataReceived?.Invoke(this, new(news, topic)));
                break;
            case SubChannelType.HarborChat or SubChannelType.TribeChat:
                var chatMessage = new ChatMessageData();
                if (Read(message, chatMessage, "chat message data"))
                    RunOnGameThread(() => ReceiveChatMessage(chatMessage, topic));
                break;
        }
    }

    void ReceiveChatMessage(ChatMessageData message, string topic)
    {
        Qeltlogger.LogInfo($"handling chat message {message.Message} from {message.Player.Name}");
        if (!string.IsNullOrEmpty(message.Id))
            // The message has just been sent, so use the current time. The sender's clock may be wrong.
            message.Timestamp = TimeManagerCore.UtcNowTimestamp;
        if (message.Message == TribeChatController.TribeChanged)
            Player.instance?.tribe?.ScheduleTribeDataRequest();
        OnMessageReceived?.Invoke(this, new(message, topic));
    }

    static void RunOnGameThread(Action call) => App.MainThread.Post(_ => call(), null);

    static bool Read(BrokerMessage message, Record record, string kind)
    {
        try
        {
            ThriftCodec.Update(record, message.Payload);
            return true;
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning($"Can not read {kind} from mqtt channel. {error.Message}");
            return false;
        }
    }
}
