/*
 * Checks how the game keeps its connection to the message broker through failures, reloads, visits
 * and refused topics. The tests switch the simulated broker off or let it refuse a topic, run
 * frames for a number of simulated seconds, and then compare the broker's records with the state
 * of the game. The waiting times depend on the client's retry intervals, so they must grow if
 * those intervals do.
 */
namespace Pellorin.Messaging;

public sealed class BrokerConnectionTests : ChatTest
{
    [Fact]
    public void A_restored_broker_connection_has_all_topics_and_the_missed_messages()
    {
        Play();
        Post("before");
        Pass(1);
        var topics = Broker.Topics.Order().ToList();
        Assert.Equal([Topic, "kovin/pellorin/user" + Account.Id], topics);

        Broker.IsDead = true;
        var diedAt = Clock.GetUtcNow();
        Post("meanwhile");
        Chat.SendChatMessage("mine", withPostCaching: true).LogFailure(this);
        // The first six gaps between attempts add up to 30.5 seconds, so 32 seconds are enough for
        // the seven attempts compared below.
        Pass(32);
        Assert.Equal(["before", "mine"], Texts);
        var tries = Broker.Attempts.Where(time => time > diedAt).ToList();
        // Each attempt is paired with the next one to get the gaps. They double from 0.5 to 8
        // seconds and then stop at 15 instead of 16.
        Assert.Equal([0.5, 1, 2, 4, 8, 15], tries.Zip(tries.Skip(1), (first, next) => Math.Round((next - first).TotalSeconds, 1)).Take(6));

        Broker.IsDead = false;
        // The next attempt can be up to 15 seconds away.
        Pass(16);
        Assert.Equal(topics, Broker.Topics.Order());
        // Only the first three texts are compared, because a tribe member may answer "mine". They
        // are sorted because their order after reconnecting does not matter here.
        Assert.Equal(["before", "meanwhile", "mine"], Texts.Take(3).Order());
        Assert.DoesNotContain(Chat.GetChatList(), message => message.NotDeliveredYet);
        // The missed messages must not be listed twice.
        Assert.Equal(Texts.Distinct(), Texts);
    }

    [Fact]
    public void Each_session_has_one_broker_connection_and_a_visit_has_none()
    {
        Play();
        for (var i = 0; i < 20; i++)
        {
            Broker.IsDead = i % 3 == 0; // In every third session, the game cannot connect to the broker.
            GameManager.instance!.Reload(newSession: false);
            // The old session is still in the state loaderKilled at first. Without this wait,
            // PassUntilPlaying could return before the reload has begun.
            PassUntil(() => AppController.instance is not { loadingState: AppController.LoadingStates.loaderKilled });
            PassUntilPlaying();
        }
        Broker.IsDead = false;
        Pass(20);
        // A connection left over from one of the 20 earlier sessions would appear here as a second
        // client.
        Assert.Equal([Account.Id.ToString()], Broker.Clients);

        GameManager.instance!.VisitMap("Sahar", flushEvents: true);
        PassUntil(() => AppController.MAP_VISIT && Controller.loadingState == AppController.LoadingStates.loaderKilled);
        // A late attempt to connect during the visit would show within this time.
        Pass(20);
        Assert.Empty(Broker.Clients);
    }

    [Fact]
    public void The_client_can_subscribe_again_to_a_topic_that_was_refused()
    {
        // The topic must be refused before Play, which already subscribes to it.
        Broker.RefusedTopics.Add(Topic);
        Play();
        Assert.False(ChatWatchdogHandler.IsSubscribeToChatChannel(Topic));
        Assert.True(ChatWatchdogHandler.instance!.IsInprogressSubscription(Topic)); // The client makes three attempts, 5 seconds apart.
        Pass(16);
        Assert.False(ChatWatchdogHandler.instance.IsInprogressSubscription(Topic));
        Broker.RefusedTopics.Clear();
        ChatWatchdogHandler.instance.RequestToSubscribe(Topic).LogFailure(this);
        Pass(1);
        Assert.True(ChatWatchdogHandler.IsSubscribeToChatChannel(Topic));
    }

    [Fact]
    public void Valid_personal_notifications_raise_an_event()
    {
        var heard = new List<int>();
        void Hear(UserMQTTNotificationManager sender, ChatEvent.UserMQTTNotificationArgs args) => heard.Add(args.data.Type);
        // The event is static, so the handler must be removed again below, or it would outlive
        // this test.
        UserMQTTNotificationManager.GeneralNotificationReceived += Hear;
        Play();
        var topic = "kovin/pellorin/user" + Player.instance!.id;
        foreach (var type in (int[])[2, -1, 7])
            Server.Messages.Post(topic, new UserMQTTNotification { Type = type }, Server.Now);
        // These bytes are no notification. Like the type -1, they must not raise the event.
        Server.Messages.Receive(new(topic, [1, 2, 3]));
        Pass(0.1);
        UserMQTTNotificationManager.GeneralNotificationReceived -= Hear;
        Assert.Equal([2, 7], heard);
    }
}
