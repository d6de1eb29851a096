namespace Pellorin.Engine;

/// <summary>A line to a message broker, which passes on what others send to a topic. A dead line is an <see cref="IOException"/>.</summary>
public interface IMessageLine : IDisposable
{
    /// <summary>The answer to a topic that the broker refuses.</summary>
    const byte Refused = 0x80;

    bool IsConnected { get; }

    /// <summary>Called on any thread, one message after the other.</summary>
    event Action<BrokerMessage>? Received;

    Task ConnectAsync(MessageLineOptions options);

    Task DisconnectAsync();

    /// <param name="quality">0: at most once, 1: at least once, 2: exactly once.</param>
    /// <returns>For each topic the quality that is granted, or <see cref="Refused"/>.</returns>
    Task<IReadOnlyList<byte>> SubscribeAsync(IReadOnlyCollection<string> topics, int quality);

    Task UnsubscribeAsync(IReadOnlyCollection<string> topics);

    Task PublishAsync(BrokerMessage message, int quality);
}

public sealed record BrokerMessage(string Topic, byte[] Payload);

/// <param name="ClientId">The broker ends the line that has the same one.</param>
/// <param name="CleanSession">The broker forgets the client's topics with its line.</param>
public sealed record MessageLineOptions(string ClientId, string Host, int Port, bool CleanSession, TimeSpan KeepAlive);
