/*
 * Runs the game's tribe chat, and MQTT connections of its own, against brokers over a real
 * network. The connections work in background tasks while Play keeps the game going until a
 * condition holds. Each task is awaited only after that, which brings its exceptions into the
 * test. Besides the exchange of messages, the tests cover failed connections and a broker that is
 * disposed while a message arrives.
 */
using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

public sealed class ChatLineTests : RealNetworkTest
{
    [Fact]
    public async Task Tribe_members_receive_each_others_chat_messages_until_they_leave()
    {
        // The game must have subscribed before the friend publishes, or it could miss "hi".
        Play(() => Player.instance!.hasTribe && TribeChatController.instance!.IsSubscribeToChatChannel());
        var topic = TribeChatController.instance!.GetChatTopic();
        var heard = new List<string>();
        using var friend = new MqttConnection();
        friend.Received += message => heard.Add(ThriftCodec.FromBytes<ChatMessageData>(message.Payload).Message);
        var broker = ChatWatchdogHandler.mqttManager!.mqttConnectionOptions;
        var ready = Task.Run(async () =>
        {
            await friend.ConnectAsync(
                new("friend", broker.ProperBrokerHostName, broker.ProperPort, CleanSession: true, TimeSpan.FromSeconds(10)));
            await friend.SubscribeAsync([topic], quality: 1);
            // The friend has already subscribed to this topic, so its own message comes back to it
            // and "hi" is the first entry in heard.
            await friend.PublishAsync(new(topic, ThriftCodec.ToBytes(new ChatMessageData(new(101, "Sahar"), "hi", 1) { Id = "a" })), 1);
        });
        Play(() => ready.IsCompleted && TribeChatController.instance.GetChatList().Exists(message => message.Message == "hi"));
        await ready;
        var sent = TribeChatController.instance.SendChatMessage("hello", withPostCaching: true);
        Play(() => sent.IsCompleted && heard.Contains("hello"));
        Assert.Equal(["hi", "hello"], heard);

        // When a player leaves the tribe, the game unsubscribes in the same way.
        var left = Task.Run(async () =>
        {
            await friend.SubscribeAsync(["end"], quality: 1);
            await friend.UnsubscribeAsync([topic]);
            // "bye" marks the end: it follows "secret" on the same connection, so once it is
            // heard, a "secret" that was still delivered would be in the list before it.
            foreach (var (place, text) in new[] { (topic, "secret"), ("end", "bye") })
                await friend.PublishAsync(new(place, ThriftCodec.ToBytes(new ChatMessageData(new(101, "Sahar"), text, 1))), quality: 1);
        });
        Play(() => left.IsCompleted && heard.Contains("bye"));
        await left;
        Assert.Equal(["hi", "hello", "bye"], heard);
    }

    [Fact]
    public async Task A_failed_connection_throws_an_IOException()
    {
        using var line = new MqttConnection();
        var attempt = Task.Run(async () =>
        {
            // Port 0 lets the system choose a free port, which broker.Port then returns. This
            // broker admits "friend", so "stranger" is refused.
            using var broker = await Broker.Open(Server, port: 0, user: "friend");
            await line.ConnectAsync(new("stranger", "127.0.0.1", broker.Port, CleanSession: true, TimeSpan.FromSeconds(10)));
        });
        // The chat tries again only after an IOException. Nothing answers at port 1.
        using var nowhere = new MqttConnection();
        var unanswered = Task.Run(() => nowhere.ConnectAsync(new("friend", "127.0.0.1", 1, CleanSession: true, TimeSpan.FromSeconds(10))));
        // A failed task also counts as completed, so the exceptions appear only in the assertions
        // below.
        Play(() => attempt.IsCompleted && unanswered.IsCompleted);
        Assert.Contains("NotAuthorized", (await Assert.ThrowsAsync<IOException>(() => attempt)).Message);
        await Assert.ThrowsAsync<IOException>(() => unanswered);
    }

    [Fact]
    public async Task A_message_that_arrives_while_the_broker_is_disposed_causes_no_error()
    {
        // The handler reads this variable when a message is posted, so it can be registered before
        // the broker exists.
        Broker? broker = null;
        // This handler runs before the broker's own handler, which then receives the message although the broker is disposed.
        Server.Messages.Posted += _ => broker?.Dispose();
        var opening = Task.Run(() => Broker.Open(Server, port: 0, user: "friend"));
        Play(() => opening.IsCompleted);
        broker = await opening;
        Server.Messages.Receive(new("anything", []));
    }
}
