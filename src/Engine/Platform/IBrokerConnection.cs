namespace Pellorin.Engine;

/// <summary>A line to a message broker, which passes on what others send to a topic. A dead line is an <see cref="IOException"/>.</summary>
public interface IBrokerConnection : IDisposable
{
    /// <summary>The answer to a topic that the broker refuses.</summary>
    const byte Refused = 0x80;

    bool IsConnected { get; }

    /// <summary>Called on any thread, one message after the other.</summary>
    event Action<BrokerMessage>? Received;

    Task ConnectAsync(BrokerConnectionOptions options);

    Task DisconnectAsync();

    /// <param name="quality">0: at most once, 1: at least once, 2: exactly once.</param>
    /// <returns>For each topic the quality that is granted, or <see cref="Refused"/>.</returns>
    Task<IReadOnlyList<byte>> SubscribeAsync(IReadOnlyCollection<string> topics, int quality);

    Task UnsubscribeAsync(IReadOnlyCollection<string> topics);

    Task PublishAsync(BrokerMessage message, int quality);
}

/// <summary>The connection of a machine that is offline: every attempt to connect fails.</summary>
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

/// <param name="ClientId">The broker ends the line that has the same one.</param>
/// <param name="CleanSession">The broker forgets the client's topics with its line.</param>
public sealed record BrokerConnectionOptions(string ClientId, string Host, int Port, bool CleanSession, TimeSpan KeepAlive);
