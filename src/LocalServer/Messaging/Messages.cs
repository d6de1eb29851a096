using System.Text.Json;
using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.LocalServer;

/// <summary>Distributes the messages between the players, and stores the latest messages of each chat.</summary>
public sealed class Messages
{
    const int KeptInATopic = 100;

    readonly GameServer server;

    public Messages(GameServer server)
    {
        this.server = server;
        server.Paths["history/"] = request => new Reply(200, JsonSerializer.SerializeToUtf8Bytes(
            Last(request["topic"]).Select(message => Convert.ToBase64String(ThriftCodec.ToBytes(message)))));
    }

    /// <summary>Raised for each message that must be sent to all subscribers of its topic.</summary>
    public event Action<BrokerMessage>? Posted;

    /// <summary>Raised when a chat message has been received, with the chat's topic and the message.</summary>
    public event Action<string, ChatMessageData>? Said;

    /// <summary>Receives a message from a player's game, and distributes it.</summary>
    public void Receive(BrokerMessage message) => server.Enter(() => Post(message, server.Now));

    /// <summary>Sends a message of the server to all subscribers of a topic.</summary>
    /// <param name="time">The time of the message, in seconds.</param>
    public void Post(string topic, Record record, int time) => Post(new BrokerMessage(topic, ThriftCodec.ToBytes(record)), time);

    /// <summary>Returns the latest messages of a chat, with the oldest first.</summary>
    public IReadOnlyList<ChatMessageData> Last(string topic) => server.World.Topics.Find(kept => kept.Name == topic)?.Messages ?? [];

    void Post(BrokerMessage message, int time)
    {
        if (MQTTManager.getTypeByTopic(message.Topic) is SubChannelType.TribeChat or SubChannelType.HarborChat)
        {
            var said = ThriftCodec.FromBytes<ChatMessageData>(message.Payload);
            said.Timestamp = time;
            Keep(message.Topic, said);
            Said?.Invoke(message.Topic, said);
        }
        Posted?.Invoke(message);
    }

    void Keep(string topic, ChatMessageData message)
    {
        var topics = server.World.Topics;
        if (topics.Find(known => known.Name == topic) is not { } kept)
            topics.Add(kept = new(topic, []));
        kept.Messages.Add(message);
        if (kept.Messages.Count > KeptInATopic)
            kept.Messages.RemoveAt(0);
    }
}
