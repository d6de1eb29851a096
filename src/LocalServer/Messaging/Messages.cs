using System.Text.Json;
using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.LocalServer;

/// <summary>Sends chat messages and notifications to the players, and stores the latest messages of each chat.</summary>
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

    /// <summary>Raised when a message must be sent to all clients that have subscribed to its topic.</summary>
    public event Action<BrokerMessage>? Posted;

    /// <summary>Raised when a chat has a new message. The arguments are the chat's topic and the message.</summary>
    public event Action<string, ChatMessageData>? Said;

    /// <summary>Sends a message from a player's game to all subscribers of its topic.</summary>
    public void Receive(BrokerMessage message) => server.Enter(() => Post(message, server.Now));

    /// <summary>
    /// Sends a message from the server to all clients that have subscribed to a topic. A chat message is also stored, and gets the given
    /// time there, in seconds since 1970.
    /// </summary>
    public void Post(string topic, Record record, int time) => Post(new BrokerMessage(topic, ThriftCodec.ToBytes(record)), time);

    /// <summary>Returns the latest messages of the chat with the given topic, with the oldest first.</summary>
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
