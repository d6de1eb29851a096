/*
 * Plays through the tribe chat with simulated members: they answer messages, fulfill the player's
 * requests and make their own. The tests act through the game's chat and donation classes, let
 * simulated time pass, and compare the chat list with the server's account. Run carries
 * asynchronous calls to their end by running frames, and AssertSameAfterReload checks that game
 * and server agree on the outcome. Several tests start a second session, because stored history
 * must give the same chat as live messages.
 */
namespace Pellorin.Messaging;

public sealed class TribeStoryTests : ChatTest
{
    const int Carrot = (int)Resource.Type.carrot;

    static int Carrots => Player.instance!.storage.Count(Resource.Type.carrot);

    /// <summary>
    /// The expected language depends on the text and on the language of the game. Persian text is
    /// answered in Persian even in an Arabic game, while the Arabic texts get an English answer in
    /// a Persian or English game.
    /// </summary>
    [Theory]
    [InlineData("hello", "en_US")]
    [InlineData("سلام carrot", "fa_IR", "fa_IR")]
    [InlineData("گربه", "fa_IR", "ar_SA")]
    [InlineData("مدينة جميلة", "en_US", "fa_IR")]
    [InlineData("مرحبا", "en_US")]
    public void SomebodyAnswersInTheLanguageOfTheMessage(string text, string language, string playedIn = "en_US")
    {
        Play();
        // The server chooses the answer after the message arrives, so the language can still be
        // changed here.
        Account.Data.Language = playedIn;
        Chat.SendChatMessage(text, withPostCaching: true).LogFailure(this);
        // The message is listed at once and counts as undelivered until the server has sent it
        // back, which takes a few frames.
        Assert.True(Chat.lastMessage!.NotDeliveredYet);
        Pass(0.1);
        Assert.False(Chat.lastMessage!.NotDeliveredYet);
        Pass(10);
        Assert.Equal(Toolbox.FontCorrection(text), Texts[0]);
        // Skip(1) leaves out the player's own message, and Single allows no second answer.
        Assert.Contains(Assert.Single(Texts.Skip(1)), Server.Content.People.Answers[language]);
    }

    [Fact]
    public void WhoWritesManyLinesGetsOneAnswer()
    {
        Play();
        // The lines take 28 seconds, so the answer may come between them or in the 20 seconds
        // after them.
        for (var line = 0; line < 14; line++)
        {
            Chat.SendChatMessage("hi", withPostCaching: true).LogFailure(this);
            Pass(2);
        }
        Pass(20);
        Assert.Single(Texts, text => text != "hi");
    }

    /// <summary>What is no letter to the game is left out.</summary>
    [Theory]
    [InlineData("[hello]", true)]
    [InlineData("[COOP_EVENT_ENDED]", true)]
    [InlineData("😀", false)]
    public void WhatStandsInBracketsIsALineLikeAnyOther(string text, bool isSent)
    {
        Play();
        Chat.SendChatMessage(text, withPostCaching: true).LogFailure(this);
        Pass(1);
        Assert.Equal(isSent ? [text] : [], Texts.Select(shown => shown.Trim()));
        // The server's own notices have the same form in brackets, so the text alone must not
        // decide the type. For the emoji, the list is empty and this check passes by itself.
        Assert.All(Chat.GetChatList(), message => Assert.Equal(TribeChatController.ChatMessageType.message, TribeChatController.GetMessageType(message)));
    }

    [Fact]
    public void WhatThePlayerAsksForComesWhileTheGameIsClosed()
    {
        Play();
        Run(DonationRequestManager.SendDonationRequst(new("carrot", 3)));
        Assert.Equal(0, Assert.Single(Chat.GetChatList()).DonationRequest!.CurrentValue);
        Run(DonationRequestManager.SendDonationRequst(new("carrot", 10))); // too soon
        // The second request comes within the 3600 seconds of requestDelayTime, so the request for
        // 3 carrots is still the last one.
        Assert.Equal(3, DonationRequestManager.lastDoantionRequestOfCurrentPlayer!.MaxValue);

        App.Start(new Platform());
        Server.Dispose();
        // The clock moves while no server is running, so the restarted server must catch up on
        // five hours of the members' actions.
        Clock.Advance(TimeSpan.FromHours(5));
        RestartServer();
        Play();
        var row = Chat.GetChatList().Find(TribeMessages.IsRequest)!;
        Assert.Equal(3, row.DonationRequest!.CurrentValue);
        // Three different members have given one carrot each.
        Assert.Equal(3, Chat.GetChatList().Where(TribeMessages.IsCounter).Select(message => message.Player.Id).Distinct().Count());

        // The storage needs room before the collection, or no carrots would be taken.
        Player.instance!.storageMaxCapacity = 50;
        Run(DonationRequestManager.TryToCollectDonation(row, default));
        // The same row is used again although its request is already collected, so the count must
        // stay 3 and not become 6.
        Run(DonationRequestManager.TryToCollectDonation(row, default)); // a second tap
        Assert.Equal(3, Carrots);
        Assert.DoesNotContain(Chat.GetChatList(), TribeMessages.IsRequest);
        AssertSameAfterReload();
    }

    [Fact]
    public void WhatThePlayerGivesBringsExperience()
    {
        // The game loads the storage from the account, so the carrots must be there before Play.
        Account.Player.Storage[Carrot] = 5;
        Server.Plan("ask", MyTribe.Id, Server.Now);
        Server.World.Acts.RemoveAll(act => act.Name == "enroll"); // nobody talks of a race meanwhile
        Play();
        var row = Assert.Single(Chat.GetChatList());
        for (var given = 1; given <= 3; given++)
        {
            // SendDonation does not take the carrot from the storage, so this is done first, as a
            // separate step.
            Player.instance!.RemoveResource(new("carrot", 1), Player.ResourceUpdateEvent.Donate, "");
            Run(DonationRequestManager.SendDonation(row));
        }
        // 5 - 3 = 2 carrots are left, and the rule OnDonate adds 4 experience for each of the
        // three given.
        Assert.Equal((2, 3 + 3 * 4), (Carrots, Player.instance!.xp));
        Assert.Empty(Chat.GetChatList()); // it is full
        // A full request accepts nothing more. No carrot was removed for this attempt, so the
        // amounts stay the same.
        Assert.False(Run(DonationRequestManager.SendDonation(row)));
        AssertSameAfterReload();

        // Longer frames keep the number of frames for this long wait low.
        Pass(200, frame: 0.5); // the next one asks
        Assert.NotEqual(row.Player.Id, Assert.Single(Chat.GetChatList()).Player.Id);
    }

    [Theory]
    [InlineData("[TRIBE_MEMBER_PROMOTE]")]
    [InlineData("[TRIBE_CHANGE_NOTIFICATION]")]
    public void ANoticeCountsOnce(string notice)
    {
        Play();
        var asked = Count("tribe/getmytribe");
        Server.Messages.Post(Topic, new ChatMessageData(MyTribe.Members[1], notice, Server.Now) { Id = "a" }, Server.Now);
        // Loading the tribe's data can bring the notice again. If it counted a second time, it
        // would start another request within these 20 seconds.
        Pass(20);
        Assert.Equal(asked + 1, Count("tribe/getmytribe"));
    }

    /// <summary>The same request comes live, with the tribe's record and with the next session.</summary>
    [Fact]
    public void WhatWasSeenStaysSeen()
    {
        Play();
        Post("hello");
        Server.Plan("ask", MyTribe.Id, Server.Now);
        Pass(1);
        SeenMessages.Update(Chat.GetChatList());
        Player.instance!.tribe!.RequestTribeData();
        Pass(1);
        // The list has two messages and both were seen, so 1 agrees with the index of the later
        // one. Repeated copies must not change it.
        Assert.Equal(1, SeenMessages.Find(Chat.GetChatList()));
        Play();
        Assert.Equal(1, SeenMessages.Find(Chat.GetChatList()));
    }

    /// <summary>It has no id, either, and comes once more with the history.</summary>
    [Fact]
    public void AMessageFromTheFutureIsOneOfNow()
    {
        Play();
        var late = Server.Now + 1_000_000;
        Server.Messages.Post(Topic, new ChatMessageData(MyTribe.Members[0], "so, late", late), Server.Now);
        // The stored message gets its wrong time back, so the history differs from what was
        // received live.
        Server.Messages.Last(Topic)[0].Timestamp = late; // not all histories correct it
        Pass(1);
        Post("later");
        Pass(1);
        // Sorted by its own time, "so, late" would come after "later".
        Assert.Equal(["so, late", "later"], Texts);
        // Connecting again loads the history. The repeated message has no id, so it must be
        // recognized in another way, or it would appear twice.
        Chat.OnMqttConnected();
        Pass(5);
        Assert.Equal(["so, late", "later"], Texts);
        Play();
        Assert.Equal(["so, late", "later"], Texts);
    }

    [Fact]
    public void WhoIsRemovedLosesTheChat()
    {
        Play();
        Post("hello");
        Pass(0.1);
        // The broker cannot confirm that the topic was left, yet the chat must be gone within a
        // second.
        Broker.IsDead = true; // which nobody waits for
        MyTribe.Members.RemoveAll(member => member.Id == Account.Id);
        Player.instance!.tribe!.ScheduleTribeDataRequest();
        Pass(1);
        Assert.False(Player.instance.hasTribe);
        Assert.Empty(Texts);
        Assert.False(ChatWatchdogHandler.IsSubscribeToChatChannel(Topic));
    }

    /// <summary>The account has followed what the requests cost and gave.</summary>
    void AssertSameAfterReload()
    {
        var before = (Carrots, Player.instance!.xp);
        Core.GameManager.instance!.Reload(newSession: false);
        // The reload must first leave the finished state, or PassUntilPlaying would accept the old
        // session and the comparison would prove nothing.
        PassUntil(() => Core.AppController.instance is not { loadingState: Core.AppController.LoadingStates.loaderKilled });
        PassUntilPlaying();
        Assert.Equal(before, (Carrots, Player.instance!.xp));
        // The account is compared as well, because the server must have booked the same changes as
        // the game.
        Assert.Equal(before, (Account.Player.Storage[Carrot], Account.Player.Xp));
    }

    T Run<T>(Task<T> task)
    {
        // The cast selects the overload without a result. Without it, this method would call
        // itself forever.
        Run((Task)task);
        return task.GetAwaiter().GetResult();
    }

    void Run(Task task)
    {
        // The task needs running frames to make progress, so blocking on it here would never end.
        PassUntil(() => task.IsCompleted);
        // GetResult throws the task's own exception if it has failed, so the test fails with the
        // real cause.
        task.GetAwaiter().GetResult();
        Pass(0.1);
    }
}
