using System.Collections.Immutable;

namespace Pellorin.Messaging;

/// <summary>A connection to the message broker that is restored automatically, with all its subscriptions, whenever it is lost.</summary>
/// <remarks>Requests wait while the connection is lost. Closing the connection cancels all waiting requests.</remarks>
public sealed class PersistentMqttClient : IDisposable
{
    public enum ConnectionState { NotConnected, Connected, Connecting }

    static readonly TimeSpan periodicConnectionCheckInterval = TimeSpan.FromSeconds(1);
    static readonly TimeSpan pauseAfterError = TimeSpan.FromMilliseconds(100);

    readonly IBrokerConnection client = App.Platform.OpenBrokerConnection();
    readonly CancellationTokenSource end = new();

    readonly SteppedDelayProvider retryDelays = new()
    {
        initialDelay = TimeSpan.FromSeconds(0.5),
        timeToResetDelay = TimeSpan.FromSeconds(60),
        maxDelay = TimeSpan.FromSeconds(15),
    };

    // This list is replaced and never modified, because other threads read it when a message arrives.
    volatile ImmutableList<string> topics = [];
    bool isSupposedToBeConnected;

    public PersistentMqttClient(MqttConnectionOptions connectionOptions, BrokerConnectionOptions clientOptions)
    {
        (mqttConnectionOptions, mqttClientOptions) = (connectionOptions, clientOptions);
        client.Received += message => ApplicationMessageReceived?.Invoke(message);
    }

    public MqttConnectionOptions mqttConnectionOptions { get; }
    public BrokerConnectionOptions mqttClientOptions { get; }

    /// <summary>The topics that the client subscribes to, even while the connection is lost.</summary>
    /// <remarks>Topics that the broker has refused are not included. Any thread may read the list.</remarks>
    public IReadOnlyList<string> subscribedTopics => topics;

    public ConnectionState connectionState => !isSupposedToBeConnected ? ConnectionState.NotConnected
        : client.IsConnected ? ConnectionState.Connected : ConnectionState.Connecting;

    public bool IsConnected => connectionState == ConnectionState.Connected;

    /// <summary>Raised when the client is connected and has subscribed to all its topics.</summary>
    /// <remarks>Also raised when a lost connection has been restored.</remarks>
    public event Action? Connected;

    /// <summary>Raised when the game itself has closed the connection to the message broker.</summary>
    /// <remarks>A lost connection does not raise this event.</remarks>
    public event Action? Disconnected;

    public event Action? ConnectionAttemptFailed;

    /// <summary>Raised for each message from the message broker, on any thread.</summary>
    public event Action<BrokerMessage>? ApplicationMessageReceived;

    /// <summary>Connects to the message broker, and retries until that succeeds.</summary>
    public async Task ConnectAsync()
    {
        Qeltlogger.LogInfo("Connecting to mqtt server...");
        await Connect();
        PeriodicConnectionCheck().LogFailure(this);
    }

    /// <summary>Closes the connection to the message broker permanently.</summary>
    public async Task DisconnectAsync()
    {
        isSupposedToBeConnected = false;
        end.Cancel();
        if (!client.IsConnected)
            return;
        await client.DisconnectAsync();
        Disconnected?.Invoke();
    }

    /// <summary>
    /// Subscribes to topics of the message broker with the given quality of service (0 to 2), and returns the quality that the broker
    /// grants for each topic.
    /// </summary>
    /// <remarks>The value is <see cref="IBrokerConnection.Refused"/> for a refused topic.</remarks>
    public async Task<IReadOnlyList<byte>> SubscribeAsync(IReadOnlyCollection<string> wanted, int quality)
    {
        // Add the topics before the request, so that a connection that is just being established subscribes to them, too.
        topics = topics.AddRange(wanted.Except(topics));
        try
        {
            var granted = await Retry("subscribe", () =>
            {
                Qeltlogger.LogInfo("Subscribing to mqtt topics " + string.Join(", ", wanted));
                return client.SubscribeAsync(wanted, quality);
            });
            foreach (var (topic, answer) in wanted.Zip(granted))
                if (answer == IBrokerConnection.Refused)
                {
                    Qeltlogger.LogWarning($"Subscribe failed for mqtt topic {topic}.");
                    topics = topics.Remove(topic);
                }
            return granted;
        }
        catch (Exception error) when (error is not OperationCanceledException && isSupposedToBeConnected)
        {
            // Remove the topics again. Otherwise the next attempt would consider them subscribed and not request them again.
            topics = topics.RemoveRange(wanted);
            throw;
        }
    }

    /// <summary>Unsubscribes from the given topics of the message broker.</summary>
    /// <remarks>
    /// While the connection is lost, the client only forgets the topics, so that the next connection does not subscribe to them.
    /// </remarks>
    public async Task UnsubscribeAsync(IReadOnlyCollection<string> unwanted)
    {
        while (IsConnected)
            try
            {
                await client.UnsubscribeAsync(unwanted);
                break;
            }
            catch (IOException error)
            {
                Qeltlogger.LogWarning($"Mqtt unsubscribe failed with error '{error.Message}'. Will retry.");
                await Wait(pauseAfterError);
            }
        topics = topics.RemoveRange(unwanted);
    }

    public Task PublishAsync(BrokerMessage message, int quality) => Retry("publish", async () =>
    {
        await client.PublishAsync(message, quality);
        return true;
    });

    public async Task EnsureConnected()
    {
        if (connectionState == ConnectionState.NotConnected)
        {
            end.Token.ThrowIfCancellationRequested();
            const string problem = "PersistentMqttClient is not initialized or something has gone very wrong.";
            Qeltlogger.LogError(problem);
            throw new InvalidOperationException(problem);
        }
        if (IsConnected)
            return;
        Qeltlogger.LogWarning("mqtt connection is not currently available. Will wait for reconnect. "
            + $"(isSupposedToBeConnected={isSupposedToBeConnected})");
        while (!IsConnected)
            await Wait(pauseAfterError);
        Qeltlogger.LogWarning("mqtt connection appears to be reconnected. Will continue whatever I was doing.");
    }

    public void Dispose()
    {
        end.Cancel();
        client.Dispose();
    }

    async Task Connect()
    {
        Qeltlogger.LogInfo($"mqttLog: 3: (client.isConnected={client.IsConnected}, isSupposedToBeConnected={isSupposedToBeConnected})");
        isSupposedToBeConnected = true;
        var address = $"{mqttConnectionOptions.ProperBrokerHostName}:{mqttConnectionOptions.ProperPort}";
        while (!client.IsConnected)
        {
            end.Token.ThrowIfCancellationRequested();
            Qeltlogger.LogInfo($"Connecting to mqtt server {address}");
            await TryToConnect(address);
            if (client.IsConnected)
            {
                Qeltlogger.LogInfo($"Mqtt connection to {address} established at {App.Clock.GetLocalNow()}");
                AfterConnect().LogFailure(this);
            }
            else
                await Wait(retryDelays.GetRetryDelay());
        }
    }

    async Task TryToConnect(string address)
    {
        try
        {
            await client.ConnectAsync(mqttClientOptions);
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning($"Connecting to mqtt server {address} failed at {App.Clock.GetLocalNow()}. error: {error} ###");
            ConnectionAttemptFailed?.Invoke();
        }
    }

    async Task AfterConnect()
    {
        foreach (var topic in topics)
            while (true)
            {
                if (!client.IsConnected)
                    return; // The connection is lost again. The next one subscribes to all topics.
                try
                {
                    await client.SubscribeAsync([topic], quality: 0);
                    break;
                }
                catch (IOException error)
                {
                    Qeltlogger.LogWarning($"Subscribing after connect failed with error '{error.Message}'. Will retry.");
                    await Wait(pauseAfterError);
                }
            }
        if (client.IsConnected)
            Connected?.Invoke();
    }

    async Task PeriodicConnectionCheck()
    {
        while (isSupposedToBeConnected)
        {
            await Wait(periodicConnectionCheckInterval);
            if (client.IsConnected)
                continue;
            Qeltlogger.LogWarning("Periodic check found out that mqtt is not connected. Will force it.");
            await Connect();
            await Wait(retryDelays.GetRetryDelay());
        }
    }

    /// <summary>
    /// Runs an operation that needs the connection to the message broker, and repeats it if the connection is lost before the end. The log
    /// calls the operation <paramref name="what"/>.
    /// </summary>
    async Task<T> Retry<T>(string what, Func<Task<T>> work)
    {
        while (true)
        {
            await EnsureConnected();
            try
            {
                return await work();
            }
            catch (IOException error)
            {
                Qeltlogger.LogWarning($"Mqtt {what} failed with error '{error.Message}'. Will retry.");
                await Wait(pauseAfterError);
            }
        }
    }

    Task Wait(TimeSpan time) => Task.Delay(time, App.Clock, end.Token);
}
