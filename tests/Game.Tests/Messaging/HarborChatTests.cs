/*
 * Follows the harbor chat as it joins the topic of a ship and leaves it again when there is no
 * ship.
 */
namespace Pellorin.Messaging;

public sealed class HarborChatTests : ChatTest
{
    [Fact]
    public void Harbor_chat_subscribes_only_to_the_topic_of_the_current_ship()
    {
        Play();
        var chat = HarborChatController.instance!;
        var ship = new HarborShipData { Id = 77 };
        const string topic = "kovin/pellorin/harbor77";
        // The message is posted before the game subscribes, so the chat must also fetch earlier
        // messages.
        Server.Messages.Post(topic, new ChatMessageData(new(101, "Sahar"), "ahoy", Server.Now) { Id = "a" }, Server.Now);
        chat.harborChatConnector.UpdateChatState(ship);
        // Repeating the same ship must not list the message twice.
        chat.harborChatConnector.UpdateChatState(ship);
        Pass(1);
        Assert.Equal("ahoy", Assert.Single(chat.GetChatList()).Message);
        Assert.Contains(topic, Broker.Topics);

        chat.harborChatConnector.UpdateChatState(null);
        Pass(1);
        Assert.Empty(chat.GetChatList());
        Assert.DoesNotContain(topic, Broker.Topics);
    }
}
