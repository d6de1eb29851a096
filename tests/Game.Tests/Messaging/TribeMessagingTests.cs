namespace Pellorin.Messaging;

public sealed class TribeMessagingTests : ChatTest
{
    const int Carrot = (int)Resource.Type.carrot;

    static int Carrots => Player.instance!.storage.Count(Resource.Type.carrot);

    [Theory]
    [InlineData("hello", "en_US")]
    [InlineData("hello", "ja_JP", "ja_JP")]
    [InlineData("hello", "en_US", "sv_SE")]
    [InlineData("سلام carrot", "fa_IR", "fa_IR")]
    [InlineData("گربه", "fa_IR", "ar_SA")]
    [InlineData("مدينة جميلة", "ar_SA", "ar_SA")]
    [InlineData("مرحبا", "en_US")]
    public void A_tribe_member_answers_in_the_language_of_the_players_game_or_in_Persian(
        string text, string language, string playedIn = "en_US")
    {
        Play();
        Account.Data.Language = playedIn;
        Chat.SendChatMessage(text, withPostCaching: true).LogFailure(this);
        Assert.True(Chat.lastMessage!.NotDeliveredYet);
        Pass(0.1);
        Assert.False(Chat.lastMessage!.NotDeliveredYet);
        Pass(10);
        Assert.Equal(Toolbox.FontCorrection(text), Texts[0]);
        Assert.Contains(Assert.Single(Texts.Skip(1)), Server.Content.People.Answers[language]);
    }

    [Fact]
    public void Many_messages_in_a_row_get_only_one_answer()
    {
        Play();
        for (var line = 0; line < 14; line++)
        {
            Chat.SendChatMessage("hi", withPostCaching: true).LogFailure(this);
            Pass(2);
        }
        Pass(20);
        Assert.Single(Texts, text => text != "hi");
    }

    /// <summary>
    /// The server's own notices to the tribe are texts in brackets. The game removes emoji, and does not send a message without any other
    /// text.
    /// </summary>
    [Theory]
    [InlineData("[hello]", true)]
    [InlineData("[COOP_EVENT_ENDED]", true)]
    [InlineData("😀", false)]
    public void A_players_text_in_brackets_is_an_ordinary_chat_message(string text, bool isSent)
    {
        Play();
        Chat.SendChatMessage(text, withPostCaching: true).LogFailure(this);
        Pass(1);
        Assert.Equal(isSent ? [text] : [], Texts.Select(shown => shown.Trim()));
        Assert.All(Chat.GetChatList(),
            message => Assert.Equal(TribeChatController.ChatMessageType.message, TribeChatController.GetMessageType(message)));
    }

    [Fact]
    public void Tribe_members_fulfill_the_players_request_while_the_game_is_closed()
    {
        Play();
        Run(DonationRequestManager.SendDonationRequst(new("carrot", 3)));
        Assert.Equal(0, Assert.Single(Chat.GetChatList()).DonationRequest!.CurrentValue);
        Run(DonationRequestManager.SendDonationRequst(new("carrot", 10))); // The player must wait for an hour before the next request.
        Assert.Equal(3, DonationRequestManager.lastDoantionRequestOfCurrentPlayer!.MaxValue);

        App.Start(new Platform());
        Server.Dispose();
        Clock.Advance(TimeSpan.FromHours(5));
        RestartServer();
        Play();
        var row = Chat.GetChatList().Find(TribeMessages.IsRequest)!;
        Assert.Equal(3, row.DonationRequest!.CurrentValue);
        Assert.Equal(3, Chat.GetChatList().Where(TribeMessages.IsDonationNotice).Select(message => message.Player.Id).Distinct().Count());

        Run(DonationRequestManager.TryToCollectDonation(row, default)); // The warehouse has no room yet.
        Assert.Equal(0, Carrots);
        Player.instance!.storageMaxCapacity = 50;
        Run(DonationRequestManager.TryToCollectDonation(row, default));
        Run(DonationRequestManager.TryToCollectDonation(row, default)); // A second tap must have no effect.
        Assert.Equal(3, Carrots);
        Assert.DoesNotContain(Chat.GetChatList(), TribeMessages.IsRequest);
        AssertSameAfterReload();
    }

    [Fact]
    public void Donating_items_gives_the_player_experience()
    {
        Account.Player.Storage[Carrot] = 5;
        Server.Plan("ask", MyTribe.Id, Server.Now);
        Server.World.Acts.RemoveAll(act => act.Name == "enroll"); // Otherwise members would also write about the ship race.
        Play();
        var row = Assert.Single(Chat.GetChatList());
        for (var given = 1; given <= 3; given++)
        {
            Player.instance!.RemoveResource(new("carrot", 1), Player.ResourceUpdateEvent.Donate, "");
            Run(DonationRequestManager.SendDonation(row));
        }
        Assert.Equal((2, 3 + 3 * 4), (Carrots, Player.instance!.xp));
        Assert.Empty(Chat.GetChatList()); // The request is full, so it disappears.
        Assert.False(Run(DonationRequestManager.SendDonation(row)));
        AssertSameAfterReload();

        Pass(200, frame: 0.5); // Meanwhile, another member makes a request.
        Assert.NotEqual(row.Player.Id, Assert.Single(Chat.GetChatList()).Player.Id);
    }

    /// <summary>
    /// A request for items follows the notice. When it is fulfilled, it disappears, and the notice is the newest message again.
    /// </summary>
    [Theory]
    [InlineData("[TRIBE_MEMBER_PROMOTE]")]
    [InlineData("[TRIBE_CHANGE_NOTIFICATION]")]
    public void A_tribe_notice_reloads_the_tribe_data_only_once(string notice)
    {
        Play();
        var asked = Count("tribe/getmytribe");
        var request = new DonationRequest(Carrot, 0, 1, Server.Now + 10, MyTribe.Members[1]);
        Tell(1, notice);
        Tell(1, "", request);
        request.CurrentValue = 1;
        Tell(0, "", request);
        Assert.Equal(asked + 1, Count("tribe/getmytribe"));

        void Tell(int member, string text, DonationRequest? wish = null)
        {
            Server.Messages.Post(Topic, new ChatMessageData(MyTribe.Members[member], text, Server.Now)
            {
                Id = Guid.NewGuid().ToString(), DonationRequest = wish,
            }, Server.Now);
            Pass(10);
        }
    }

    /// <summary>The same message arrives immediately, again with the tribe's data, and again in the next session.</summary>
    [Fact]
    public void Seen_messages_stay_seen_when_they_are_received_again()
    {
        Play();
        Post("hello");
        Server.Plan("ask", MyTribe.Id, Server.Now);
        Pass(1);
        SeenMessages.Update(Chat.GetChatList());
        Player.instance!.tribe!.RequestTribeData();
        Pass(1);
        Assert.Equal(1, SeenMessages.Find(Chat.GetChatList()));
        Play();
        Assert.Equal(1, SeenMessages.Find(Chat.GetChatList()));
    }

    /// <summary>The message has no id, either, so the game must recognize it when the history repeats it.</summary>
    [Fact]
    public void A_message_with_a_future_time_is_treated_as_current()
    {
        Play();
        var late = Server.Now + 1_000_000;
        Server.Messages.Post(Topic, new ChatMessageData(MyTribe.Members[0], "so, late", late), Server.Now);
        Server.Messages.Last(Topic)[0].Timestamp = late; // Some histories keep the wrong time.
        Pass(1);
        Post("later");
        Pass(1);
        Assert.Equal(["so, late", "later"], Texts);
        Chat.OnMqttConnected();
        Pass(5);
        Assert.Equal(["so, late", "later"], Texts);
        Play();
        Assert.Equal(["so, late", "later"], Texts);
    }

    /// <summary>The server has stored the player's message, but the connection is lost before the game receives it back.</summary>
    [Fact]
    public void A_message_sent_right_before_the_connection_is_lost_counts_as_delivered_after_reconnecting()
    {
        Play();
        Server.Messages.Said += (_, message) => Broker.IsDead |= message.Message == "hello";
        Chat.SendChatMessage("hello", withPostCaching: true).LogFailure(this);
        Pass(1);
        Assert.True(Chat.lastMessage!.NotDeliveredYet);
        Broker.IsDead = false;
        Pass(60);
        Assert.False(Assert.Single(Chat.GetChatList(), message => message.Message == "hello").NotDeliveredYet);
    }

    [Fact]
    public void A_player_removed_from_the_tribe_loses_the_chat()
    {
        Play();
        Post("hello");
        Pass(0.1);
        // The game loads the chat's history again, which arrives only after the player was removed.
        var history = Server.Paths["history/"];
        Server.Paths["history/"] = request => history(request) with { After = TimeSpan.FromSeconds(3) };
        Chat.OnMqttConnected();
        Broker.IsDead = true; // The chat must disappear even if the game cannot unsubscribe from the topic.
        MyTribe.Members.RemoveAll(member => member.Id == Account.Id);
        Player.instance!.tribe!.ScheduleTribeDataRequest();
        Pass(1);
        Assert.False(Player.instance.hasTribe);
        Assert.Empty(Texts);
        Assert.False(ChatWatchdogHandler.IsSubscribeToChatChannel(Topic));
        Pass(3);
        Assert.Empty(Texts);
    }

    /// <summary>
    /// Checks that the server's account has the same carrots and experience as the game, and that a reload does not change them.
    /// </summary>
    void AssertSameAfterReload()
    {
        var before = (Carrots, Player.instance!.xp);
        Core.GameManager.instance!.Reload(newSession: false);
        PassUntil(() => Core.AppController.instance is not { loadingState: Core.AppController.LoadingStates.loaderKilled });
        PassUntilPlaying();
        Assert.Equal(before, (Carrots, Player.instance!.xp));
        Assert.Equal(before, (Account.Player.Storage[Carrot], Account.Player.Xp));
    }

    T Run<T>(Task<T> task)
    {
        Run((Task)task);
        return task.GetAwaiter().GetResult();
    }

    void Run(Task task)
    {
        PassUntil(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
        Pass(0.1);
    }
}
