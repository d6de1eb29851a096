/*
 * Tests the message line against an MQTT broker on this machine. The other side works in a
 * background task while Play keeps the game running until a condition holds, so game and network
 * can advance together.
 */
using System.Text;
using MQTTnet.Protocol;
using MQTTnet.Server;

namespace Pellorin.LocalServer;

public sealed class ChatLineTests : LineTest
{
    [Fact]
    public async Task MembersHearEachOther()
    {
        // The topic can be asked for only when the player has a tribe and its channel is
        // subscribed.
        Play(() => Player.instance!.hasTribe && TribeChatController.instance!.IsSubscribeToChatChannel());
        var topic = TribeChatController.instance!.GetChatTopic();
        var heard = new List<string>();
        using var friend = new Platform().OpenMessageLine();
        friend.Received += message => heard.Add(ThriftCodec.FromBytes<ChatMessageData>(message.Payload).Message);
        var port = ChatWatchdogHandler.mqttManager!.mqttConnectionOptions.ProperPort;
        var ready = Task.Run(async () =>
        {
            await friend.ConnectAsync(new("friend", "127.0.0.1", port, CleanSession: true, TimeSpan.FromSeconds(10)));
            // The friend subscribes before it publishes, so it also hears its own "hi". That is
            // why `heard` starts with it.
            await friend.SubscribeAsync([topic], quality: 1);
            await friend.PublishAsync(new(topic, ThriftCodec.ToBytes(new ChatMessageData(new(101, "Sahar"), "hi", 1) { Id = "a" })), 1);
        });
        Play(() => ready.IsCompleted && TribeChatController.instance.GetChatList().Exists(message => message.Message == "hi"));
        await ready;
        var sent = TribeChatController.instance.SendChatMessage("hello", withPostCaching: true);
        Play(() => sent.IsCompleted && heard.Contains("hello"));
        Assert.Equal(["hi", "hello"], heard);
    }

    [Fact]
    public async Task ABrokerThatRefusesSaysSo()
    {
        var port = Broker.FindPort(0);
        using var broker = new MqttServerFactory().CreateMqttServer(new MqttServerOptionsBuilder().WithDefaultEndpoint().WithDefaultEndpointPort(port).Build());
        // The handler is set before the broker starts, so the first connection is already refused.
        broker.ValidatingConnectionAsync += args =>
        {
            args.ReasonCode = MqttConnectReasonCode.NotAuthorized;
            return Task.CompletedTask;
        };
        using var line = new Platform().OpenMessageLine();
        var attempt = Task.Run(async () =>
        {
            await broker.StartAsync();
            await line.ConnectAsync(new("friend", "127.0.0.1", port, CleanSession: true, TimeSpan.FromSeconds(10)));
        });
        // A failed task is completed too, so the waiting ends and the exception can be examined
        // below.
        Play(() => attempt.IsCompleted);
        Assert.Contains("NotAuthorized", (await Assert.ThrowsAsync<IOException>(() => attempt)).Message);
    }
}
