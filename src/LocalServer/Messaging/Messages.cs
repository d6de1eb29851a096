using System.Text.Json;
using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.LocalServer;

/// <summary>What passes between the players: all of it goes through here to those who listen, and the chats are kept.</summary>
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

    /// <summary>Goes out to all who listen to its topic.</summary>
    public event Action<BrokerMessage>? Posted;

    /// <summary>Somebody has written in a chat.</summary>
    public event Action<string, ChatMessageData>? Said;

    /// <summary>Takes what a player sends.</summary>
    public void Receive(BrokerMessage message) => server.Enter(() => Post(message, server.Now));

    /// <summary>Sends something of the server's own.</summary>
    /// <param name="time">When it happened, in seconds.</param>
    public void Post(string topic, Record record, int time) => Post(new BrokerMessage(topic, ThriftCodec.ToBytes(record)), time);

    /// <summary>What was last said on a topic, the oldest first.</summary>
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
