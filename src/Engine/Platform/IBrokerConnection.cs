namespace Pellorin.Engine;

/// <summary>
/// A connection to a message broker, a server that forwards each message to all clients that have subscribed to its topic.
/// </summary>
/// <remarks>Requests fail with an <see cref="IOException"/> if the connection is lost.</remarks>
public interface IBrokerConnection : IDisposable
{
    /// <summary>The value that <see cref="SubscribeAsync"/> returns for a topic if the broker refuses the subscription.</summary>
    const byte Refused = 0x80;

    bool IsConnected { get; }

    /// <summary>Raised for each message that arrives, one after the other, on any thread.</summary>
    event Action<BrokerMessage>? Received;

    Task ConnectAsync(BrokerConnectionOptions options);

    Task DisconnectAsync();

    /// <summary>
    /// Subscribes to topics with the given quality of service, so that their messages arrive through <see cref="Received"/>.
    /// </summary>
    /// <param name="quality">How often each message may arrive: 0 for at most once, 1 for at least once, 2 for exactly once.</param>
    /// <returns>For each topic, the quality that the broker grants, or <see cref="Refused"/>.</returns>
    Task<IReadOnlyList<byte>> SubscribeAsync(IReadOnlyCollection<string> topics, int quality);

    Task UnsubscribeAsync(IReadOnlyCollection<string> topics);

    Task PublishAsync(BrokerMessage message, int quality);
}

/// <summary>A broker connection for a computer that is offline: every attempt to connect fails.</summary>
public sealed class NoBrokerConnection : IBrokerConnection
{
    public bool IsConnected => false;

    public event Action<BrokerMessage>? Received
    {
        add { }
        remove { }
    }

    public Task ConnectAsync(BrokerConnectionOptions options) => Fail<bool>();

    public Task DisconnectAsync() => Task.CompletedTask;

    public Task<IReadOnlyList<byte>> SubscribeAsync(IReadOnlyCollection<string> topics, int quality) => Fail<IReadOnlyList<byte>>();

    public Task UnsubscribeAsync(IReadOnlyCollection<string> topics) => Fail<bool>();

    public Task PublishAsync(BrokerMessage message, int quality) => Fail<bool>();

    public void Dispose() { }

    static Task<T> Fail<T>() => Task.FromException<T>(new IOException("This platform has no connection to a message broker."));
}

public sealed record BrokerMessage(string Topic, byte[] Payload);

/// <summary>The settings for a connection to a message broker.</summary>
/// <param name="ClientId">Identifies this client. The broker closes an older connection that uses the same id.</param>
/// <param name="CleanSession">Whether the broker forgets the client's subscriptions when the connection ends.</param>
/// <param name="KeepAlive">The time without messages after which the client checks the connection.</param>
public sealed record BrokerConnectionOptions(string ClientId, string Host, int Port, bool CleanSession, TimeSpan KeepAlive);
