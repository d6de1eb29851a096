/*
 * Keeps a broker connection usable across losses by polling. ConnectAsync runs Connect until the
 * client is connected, then leaves PeriodicConnectionCheck running, which calls Connect again
 * after a loss. Subscribing and publishing go through Retry, which waits in EnsureConnected and
 * repeats the work after an IOException. The topic list is shared state: requests edit it, and
 * AfterConnect subscribes from it on each new connection. ConnectAsync must be called before any
 * request, and once the token source is cancelled, waits are cancelled for good.
 */
using System.Collections.Immutable;

namespace Pellorin.Messaging;

/// <summary>
/// The game's one line to the message broker. It comes back whenever it breaks, with all topics that were asked for. What is
/// asked meanwhile waits for the line; when the session ends, all that waits is cancelled.
/// </summary>
public sealed class PersistentMqttClient : IDisposable
{
    public enum ConnectionState { NotConnected, Connected, Connecting }

    static readonly TimeSpan periodicConnectionCheckInterval = TimeSpan.FromSeconds(1);
    static readonly TimeSpan pauseAfterError = TimeSpan.FromMilliseconds(100);

    readonly IBrokerConnection client = App.Platform.OpenBrokerConnection();
    readonly CancellationTokenSource end = new();

    /// <summary>
    /// Connect and PeriodicConnectionCheck draw from this one provider, so failed attempts and
    /// repeated losses share a sequence of delays.
    /// </summary>
    readonly SteppedDelayProvider retryDelays = new()
    {
        initialDelay = TimeSpan.FromSeconds(0.5),
        timeToResetDelay = TimeSpan.FromSeconds(60),
        maxDelay = TimeSpan.FromSeconds(15),
    };

    // replaced and never changed: the line's thread reads it
    volatile ImmutableList<string> topics = [];
    /// <summary>
    /// Tells a lost connection from one that was never opened or was closed. Connect sets it,
    /// DisconnectAsync clears it.
    /// </summary>
    bool isSupposedToBeConnected;

    public PersistentMqttClient(MqttConnectionOptions connectionOptions, BrokerConnectionOptions clientOptions)
    {
        (mqttConnectionOptions, mqttClientOptions) = (connectionOptions, clientOptions);
        client.Received += message => ApplicationMessageReceived?.Invoke(message);
    }

    public MqttConnectionOptions mqttConnectionOptions { get; }
    public BrokerConnectionOptions mqttClientOptions { get; }

    /// <summary>All that were asked for, and neither refused nor given up. For any thread.</summary>
    public IReadOnlyList<string> subscribedTopics => topics;

    /// <summary>
    /// After a loss the flag is still true while the client is down, which gives Connecting, also
    /// during the pauses between attempts.
    /// </summary>
    public ConnectionState connectionState => !isSupposedToBeConnected ? ConnectionState.NotConnected
        : client.IsConnected ? ConnectionState.Connected : ConnectionState.Connecting;

    public bool IsConnected => connectionState == ConnectionState.Connected;

    /// <summary>The line is there, with all topics.</summary>
    public event Action? Connected;

    /// <summary>It was ended, not lost.</summary>
    public event Action? Disconnected;

    public event Action? ConnectionAttemptFailed;

    /// <summary>Comes on the line's own thread.</summary>
    public event Action<BrokerMessage>? ApplicationMessageReceived;

    /// <summary>Ends when there is a connection, however long that takes.</summary>
    public async Task ConnectAsync()
    {
        Qeltlogger.LogInfo("Connecting to mqtt server...");
        await Connect();
        // Started only once the first connection stands, so that it does not run a second Connect
        // loop beside the first. It is not awaited, because it lasts as long as the session.
        PeriodicConnectionCheck().LogFailure(this);
    }

    /// <summary>For good.</summary>
    public async Task DisconnectAsync()
    {
        // Cleared before the cancellation, because cancelling can resume waiting code at once, and
        // that code must already find the session ended.
        isSupposedToBeConnected = false;
        end.Cancel();
        // A session that is closed while the connection is down ends here, without raising
        // Disconnected.
        if (!client.IsConnected)
            return;
        await client.DisconnectAsync();
        Disconnected?.Invoke();
    }

    /// <returns>For each topic the quality of service that is granted, or <see cref="IBrokerConnection.Refused"/>.</returns>
    public async Task<IReadOnlyList<byte>> SubscribeAsync(IReadOnlyCollection<string> wanted, int quality)
    {
        // Except also drops duplicates: with [a] in the list and [a, b, b] wanted, b is added
        // once.
        topics = topics.AddRange(wanted.Except(topics)); // from now on: a connection that is just made brings them along
        try
        {
            var granted = await Retry("subscribe", () =>
            {
                Qeltlogger.LogInfo("Subscribing to mqtt topics " + string.Join(", ", wanted));
                return client.SubscribeAsync(wanted, quality);
            });
            // Answers are matched to topics by position, so they must come in the order of the
            // request.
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
            // Retry repeats the request after an IOException, so other errors arrive here. A
            // cancellation or a closed session leaves the list as it is.
            topics = topics.RemoveRange(wanted); // or the next try would take the topic for subscribed
            throw;
        }
    }

    /// <summary>Without a line the topics are only forgotten: the next one is made without them.</summary>
    public async Task UnsubscribeAsync(IReadOnlyCollection<string> unwanted)
    {
        // The state is checked again after each pause: if the connection drops meanwhile, the loop
        // ends and only the list changes. If the pause is cancelled, the exception skips the
        // removal.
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

    /// <summary>
    /// Retry needs a result, so the true carries no meaning. After an IOException the whole message
    /// is sent again.
    /// </summary>
    public Task PublishAsync(BrokerMessage message, int quality) => Retry("publish", async () =>
    {
        await client.PublishAsync(message, quality);
        return true;
    });

    public async Task EnsureConnected()
    {
        if (connectionState == ConnectionState.NotConnected)
        {
            // After DisconnectAsync callers get a cancellation here, so the error below is left
            // for requests made before ConnectAsync.
            end.Token.ThrowIfCancellationRequested();
            const string problem = "PersistentMqttClient is not initialized or something has gone very wrong.";
            Qeltlogger.LogError(problem);
            throw new InvalidOperationException(problem);
        }
        if (IsConnected)
            return;
        Qeltlogger.LogWarning("mqtt connection is not currently available. Will wait for reconnect. "
            + $"(isSupposedToBeConnected={isSupposedToBeConnected})");
        // This only polls; the reconnecting is done by Connect. If the session is closed
        // meanwhile, Wait throws and ends the loop.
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
        // Set before the first attempt, so that requests made during it find Connecting and wait
        // instead of failing.
        isSupposedToBeConnected = true;
        var address = $"{mqttConnectionOptions.ProperBrokerHostName}:{mqttConnectionOptions.ProperPort}";
        while (!client.IsConnected)
        {
            // TryToConnect catches every exception, so the end of the session has to be noticed
            // here or in Wait.
            end.Token.ThrowIfCancellationRequested();
            Qeltlogger.LogInfo($"Connecting to mqtt server {address}");
            await TryToConnect(address);
            if (client.IsConnected)
            {
                Qeltlogger.LogInfo($"Mqtt connection to {address} established at {App.Clock.GetLocalNow()}");
                // Not awaited, so Connect can return while topics are still being restored. The
                // Connected event marks the end of that work.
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
        // The loop walks the list as it was at the start, since later changes replace the list.
        // Topics added meanwhile are requested by their own SubscribeAsync call.
        foreach (var topic in topics)
            while (true)
            {
                if (!client.IsConnected)
                    return; // the next connection begins anew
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
            // Spaces out reconnections when the connection keeps breaking soon after it was made.
            await Wait(retryDelays.GetRetryDelay());
        }
    }

    /// <summary>Does something on the line until the line holds.</summary>
    async Task<T> Retry<T>(string what, Func<Task<T>> work)
    {
        while (true)
        {
            await EnsureConnected();
            try
            {
                // The await is needed inside the try: returning the bare task would let its
                // IOException get past the catch.
                return await work();
            }
            catch (IOException error)
            {
                Qeltlogger.LogWarning($"Mqtt {what} failed with error '{error.Message}'. Will retry.");
                await Wait(pauseAfterError);
            }
        }
    }

    /// <summary>
    /// All pauses of this class go through here, so cancelling the token ends any loop that is
    /// pausing.
    /// </summary>
    Task Wait(TimeSpan time) => Task.Delay(time, App.Clock, end.Token);
}
