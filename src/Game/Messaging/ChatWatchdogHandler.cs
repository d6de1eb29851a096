namespace Pellorin.Messaging;

/// <summary>Manages the session's connection to the message broker, which delivers chat messages and news from the server.</summary>
/// <remarks>
/// Each received message is passed to all registered observers. Operations that wait for the connection are canceled when the session ends.
/// </remarks>
public sealed class ChatWatchdogHandler : LoadingStateHandler
{
    public enum SubChannelType { None, General, HarborChat, ShipData, CoopData, TribeChat }

    /// <summary>An empty topic name, which means that there is no chat.</summary>
    /// <remarks>Requests to subscribe to this topic are ignored.</remarks>
    public const string notInitializedString = "";

    const string topicPrefix = "kovin/pellorin/";
    const int subscriptionTryCount = 3;

    static readonly TimeSpan retryDelay = TimeSpan.FromSeconds(5);

    readonly List<string> inProgressSubscribeTopics = [];
    readonly List<IChatWatchdogProvider> observers = [];
    readonly SemaphoreQueue semaphoreQueue = new(1, 1);
    readonly CancellationTokenSource end = new();

    public static ChatWatchdogHandler? instance => Single<ChatWatchdogHandler>.Instance;

    /// <summary>The session's connection to the message broker. Null while the player visits another city.</summary>
    public static MQTTManager? mqttManager { get; private set; }

    /// <summary>Opens the session's connection to the message broker, unless the player visits another city.</summary>
    /// <remarks>
    /// During a visit, the current player is the owner of the visited city. A connection with that player's id would close the owner's own
    /// connection, and would receive notifications that are meant for the owner.
    /// </remarks>
    public void InitializeMqttManager() => Connect().LogFailure(this);

    async Task Connect()
    {
        DestroyMqttManager();
        if (AppController.MAP_VISIT)
            return;
        var manager = mqttManager = new();
        manager.OnMessageReceived += (_, args) => Tell(observer => observer.OnChatMessageReceived(args));
        manager.OnShipDataReceived += (_, args) => Tell(observer => observer.OnShipDataReceived(args));
        manager.OnCoopDataReceived += (_, args) => Tell(observer => observer.OnCoopDataReceived(args));
        manager.OnGeneralNotificationReceived += (_, message) => Tell(observer => observer.OnUserGeneralNotificationReceived(message));
        manager.OnDisconnected += _ => Tell(observer => observer.OnMqttDisconnected());
        manager.OnSuccessfullyConnected += _ => Tell(observer => observer.OnMqttConnected());
        manager.OnConnectionAttemptFailed += _ => Tell(observer => observer.OnMqttConnectionAttemptFailed());
        await manager.Connect();
    }

    /// <summary>
    /// Adds an observer, which from now on receives all messages from the message broker, and is notified when the game has connected to
    /// the broker or has failed to do so.
    /// </summary>
    public void Subscribe(IChatWatchdogProvider? observer)
    {
        if (observer == null)
            Qeltlogger.LogWarning("Observer is null during subscription");
        else if (!observers.Contains(observer))
            observers.Add(observer);
    }

    public static string GetChannelTopic(SubChannelType type, string id)
    {
        var word = type switch
        {
            SubChannelType.General => "user",
            SubChannelType.HarborChat => "harbor",
            SubChannelType.ShipData => "ship",
            SubChannelType.CoopData => "coop",
            SubChannelType.TribeChat => "tribe",
            _ => null,
        };
        if (word != null)
            return topicPrefix + word + id;
        Qeltlogger.LogWarning("Channel type not defined");
        return notInitializedString;
    }

    public static bool IsSubscribeToChatChannel(string topic)
    {
        if (mqttManager == null)
            Qeltlogger.LogInfo("MqttManager is null during subscribe to chat channel " + topic);
        return mqttManager?.IsSubscribed(topic) == true;
    }

    public bool IsInprogressSubscription(string topic) => inProgressSubscribeTopics.Contains(topic);

    /// <summary>Subscribes to a topic of the message broker. Returns whether the subscription exists.</summary>
    /// <remarks>
    /// Retries a few times if the broker refuses. Also returns false while another request to subscribe to the same topic is in progress.
    /// </remarks>
    public async Task<bool> RequestToSubscribe(string topic)
    {
        if (mqttManager == null || IsInprogressSubscription(topic))
            return false;
        inProgressSubscribeTopics.Add(topic);
        try
        {
            for (var i = 0; i < subscriptionTryCount; i++)
            {
                if (await mqttManager.Subscribe(topic))
                    return true;
                await Wait();
            }
            return false;
        }
        finally
        {
            inProgressSubscribeTopics.Remove(topic);
        }
    }

    public async Task RequestToUnsubscribe(string topic)
    {
        for (var i = 0; i < subscriptionTryCount; i++)
        {
            if (mqttManager == null)
            {
                Qeltlogger.LogWarning("MqttManager is null during request to unsubscribe from " + topic);
                return;
            }
            if (await mqttManager.Unsubscribe(topic))
                return;
            await Wait();
        }
    }

    /// <summary>Returns the earlier messages of a chat topic.</summary>
    /// <remarks>Retries until the chat history service responds.</remarks>
    public async Task<List<ChatMessageData>> RequestToGetChatHistory(string topic)
    {
        while (true)
        {
            Qeltlogger.LogInfo($"Trying to get chat history of {topic}.");
            if (await ChatHistoryHelper.TryGetChatHistoryAsync(topic) is { } history)
                return history;
            await Wait();
        }
    }

    /// <summary>Sends a chat message to a topic of the message broker.</summary>
    /// <remarks>Messages are sent one after the other, in the order of the calls.</remarks>
    public async Task Send(string topic, ChatMessageData message)
    {
        await semaphoreQueue.WaitAsync();
        try
        {
            if (mqttManager == null)
                Qeltlogger.LogWarning($"MqttManager is null during send message {message.Message} to channel {topic}");
            else
                await mqttManager.Send(topic, message);
        }
        finally
        {
            semaphoreQueue.Release();
        }
    }

    protected override void OnDestroyed()
    {
        end.Cancel();
        DestroyMqttManager();
    }

    void DestroyMqttManager()
    {
        if (mqttManager is not { } old)
            return;
        mqttManager = null;
        End(old).LogFailure(this);
    }

    static async Task End(MQTTManager manager)
    {
        try
        {
            await manager.RequestToDisconnectAsync();
        }
        finally
        {
            manager.Dispose();
        }
    }

    /// <summary>Calls a method of every registered observer.</summary>
    /// <remarks>Observers that were destroyed are removed first.</remarks>
    void Tell(Action<IChatWatchdogProvider> call)
    {
        if (IsDestroyed)
            return;
        observers.RemoveAll(observer => observer is Component { IsDestroyed: true });
        foreach (var observer in observers.ToList())
            try
            {
                call(observer);
            }
            catch (Exception error)
            {
                Log.Error(error, observer);
            }
    }

    Task Wait() => Task.Delay(retryDelay, App.Clock, end.Token);
}
