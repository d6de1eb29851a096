/*
 * Plays the social side of the game against the test server: search, inbox, gifts between friends,
 * rewards for invitees and visits to other cities. A test prepares people or letters on the
 * server, lets time pass until the game has heard of them, and then acts through the screens or
 * calls the game's own objects. Results are checked on both sides: in Player and Letters, and in
 * what the server was asked (Asked) or told (Told). Many tests start the game again before the
 * last check, so that a value which only the running game knew would be noticed.
 */
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.EndToEnd;

public sealed class FriendLifeTests : SocialLifeTest
{
    static List<InboxMessage> Letters => InboxIndicator.instance!.messages!;

    /// <summary>The club asks the server, which does not know yet what the player has just done.</summary>
    void Refresh()
    {
        SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.InvokeUpdateData();
        // The new list arrives in a later frame, so callers can rely on it only after this second.
        Pass(1);
    }

    /// <summary>Who has begun to search, and then sees whom he meant, finds him where he is.</summary>
    [Fact]
    public void AClickOnSomebodyWhoWasFoundIsNoSearch()
    {
        Open(Navigator.ScreenType.club, ("selectedTab", 2));
        var field = App.Scenes.Find<SearchField>()!;
        Click(field.SceneObject);
        Type("e", Key.Enter);
        Type("l");
        Assert.Equal("el", field.Text);
        Choose("Elka", ListButtonData.Type.playerProfileView);
        // Enter sent the search for "e". The "l" typed afterwards changes the field to "el" but
        // was not confirmed, so the click on Elka must leave "e" as the last search.
        Assert.Equal("relation/search query=e", Asked.Last(asked => asked.StartsWith("relation/search")));
    }

    [Fact]
    public void EveryLetterIsAnswered()
    {
        Write(MESSAGE_EVENT_FRIEND_REQUEST, "Juno");
        InviteIntoPaperBoats();
        Pass(3);
        // Both rewards are measured from here: 5 gems from the gift for everybody and 4 carrots
        // from the package.
        var (gems, carrots) = (Player.pearl, Player.storage.Count(Resource.Type.carrot));
        Open(Navigator.ScreenType.allrankings); // of which the server is told, too
        Close();
        // The game has to ask again for these two, and the repetition must neither fail nor pay
        // twice.
        LoseFirstAnswer(Gifts.BroadcastPath);
        LoseFirstAnswer("relation/decideFriendship");
        Open(Navigator.ScreenType.inbox);
        Answer(MESSAGE_EVENT_BROADCAST_GIFT, "");
        App.Scenes.Find<GiftMessagePopup>()!.Close();
        Pass(1);
        Open(Navigator.ScreenType.inbox);
        Answer(MESSAGE_EVENT_RESOURCE_PACKAGE, "");
        Answer(MESSAGE_EVENT_FRIEND_REQUEST, "accept");
        Answer(MESSAGE_EVENT_INVITE_TO_TRIBE, "accept"); // he is in one: it stays
        Assert.Contains(Letters, letter => letter.Type == (short)MESSAGE_EVENT_INVITE_TO_TRIBE);
        Answer(MESSAGE_EVENT_INVITE_TO_TRIBE, "reject");
        Assert.Equal((gems + 5, carrots + 4), (Player.pearl, Player.storage.Count(Resource.Type.carrot)));
        // "and" binds more tightly than "or", so this matches the types 8 to 15 and also 18: 15
        // must be gone, while 16 and 17 may stay.
        Assert.DoesNotContain(Letters, letter => letter.Type is >= 8 and < 16 or 18);

        StartGame();
        Pass(3);
        Assert.Equal((gems + 5, carrots + 4), (Player.pearl, Player.storage.Count(Resource.Type.carrot)));
        // The friendship must exist on the server too, not just in the game's own list.
        Assert.NotNull(Server.FindTie(Tie.Kinds.friend, Account.Id is var id ? (int)id : 0, Server.FindPlayer("Juno")!.Value));
    }

    /// <summary>The server takes its time, and he presses again.</summary>
    [Fact]
    public void APresentForEverybodyComesOnce()
    {
        Pass(3);
        var (gems, give) = (Player.pearl, Server.Paths[Gifts.BroadcastPath]);
        // The real handler still does its work at once, and only its answer is held back for three
        // seconds. The presses come at about 0 and 2 seconds, so the second one falls before the
        // first answer.
        Server.Paths[Gifts.BroadcastPath] = request => give(request) with { After = TimeSpan.FromSeconds(3) };
        Open(Navigator.ScreenType.inbox);
        var row = App.Scenes.FindAll<InboxItemRenderer>().First(row => row.inboxMessageItem.messageType == MESSAGE_EVENT_BROADCAST_GIFT);
        for (var press = 0; press < 2; press++)
        {
            Touch(MiddleOfButton(row, "collect"));
            Pass(2);
        }
        // Two rounds, because a second answer would arrive about two seconds after the first and
        // bring its own popup. Closing that one too would show a double payment as 10 gems instead
        // of 5.
        for (var answer = 0; answer < 2; answer++)
        {
            PopupManager.instance!.RemoveAll(); // he takes it
            Pass(2);
        }
        Assert.Equal(gems + 5, Player.pearl);
    }

    /// <summary>Or the wrong one would come under a finger that is on its way.</summary>
    [Fact]
    public void ALetterThatComesWhileTheInboxIsOpenShowsTheNextTime()
    {
        Pass(3);
        Open(Navigator.ScreenType.inbox);
        var first = First();
        Write(MESSAGE_EVENT_FRIEND_REQUEST, "Marlo");
        PassUntil(() => Letters[0].SenderName == "Marlo");
        // Marlo already leads the list in memory, but the topmost row must still be the one from
        // before.
        Assert.Equal(first, First());
        Close();
        Open(Navigator.ScreenType.inbox);
        Assert.Equal("Marlo", First());

        // The topmost row is the one with the greatest Y, whatever the order in which the scene
        // lists the rows.
        static string First() => App.Scenes.FindAll<InboxMessageItem>().MaxBy(row => row.Transform.Position.Y)!.messageData.SenderName;
    }

    [Fact]
    public void ALetterThatCameWhileTheMachineSleptIsThere()
    {
        Pass(3);
        // The letter is written while the broker is dead, so the game cannot hear of it at that
        // moment and has to catch up after the two hours.
        Broker.IsDead = true;
        Write(MESSAGE_EVENT_FRIEND_REQUEST, "Marlo");
        Clock.Advance(TimeSpan.FromHours(2));
        Broker.IsDead = false;
        PassUntil(() => Letters[0].SenderName == "Marlo");
    }

    /// <summary>The next letter stands where the last one was answered.</summary>
    [Fact]
    public void WhoPressesOnAnswersNoLetterUnseen()
    {
        foreach (var name in new[] { "Marlo", "Juno" })
            Write(MESSAGE_EVENT_FRIEND_REQUEST, name);
        // Both letters must have arrived before they are counted, or a late one would hide that
        // another was answered.
        PassUntil(() => Letters.Count(letter => letter.SenderName is "Marlo" or "Juno") == 2);
        Open(Navigator.ScreenType.inbox);
        Pass(1);
        var all = Letters.Count;
        // The position is taken once and pressed three times, as by a finger that stays in place.
        // The press a quarter of a second after the first letter has gone must do nothing, which
        // leaves all - 1; the one more than a second later counts and leaves all - 2.
        var accept = MiddleOfButton(App.Scenes.FindAll<InboxMessageItem>().MaxBy(row => row.Transform.Position.Y)!, "accept_button");
        Touch(accept);
        PassUntil(() => Letters.Count < all);
        Pass(0.25);
        Touch(accept);
        Pass(1);
        Assert.Equal(all - 1, Letters.Count);
        Touch(accept);
        PassUntil(() => Letters.Count == all - 2);
    }

    [Fact]
    public void AFriendIsFoundGetsAGiftAndReturnsIt()
    {
        Open(Navigator.ScreenType.club, ("selectedTab", 2));
        Choose("Marlo", ListButtonData.Type.addFriend);
        PassUntil(() => Letters.Exists(letter => letter.Type == (short)MESSAGE_EVENT_FRIEND_ACCEPTED));
        Open(Navigator.ScreenType.club, ("selectedTab", 0));
        Choose("Marlo", ListButtonData.Type.sendGift);
        // The list now comes from a server that may not know of the gift yet, so the limit must
        // hold from what the game itself remembers.
        Refresh();
        Choose("Marlo", ListButtonData.Type.sendGift); // one is enough for today
        Assert.Equal(["OnGiftSend toPlayerId=102"], Told);
        Close();
        StartGame(); // which tells the server of it
        Clock.PassFrame(4 * 3600);
        // After a start the messages may not be loaded yet, so a null list counts as "not yet"
        // here.
        PassUntil(() => Letters?.Exists(letter => letter.Type == (short)MESSAGE_EVENT_GIFT) == true);
        var carrots = Player.storage.Count(Resource.Type.carrot);
        Open(Navigator.ScreenType.inbox);
        Answer(MESSAGE_EVENT_GIFT, "");
        StartGame();
        // Both values are read after another start: the returned gift of 3 carrots and the one
        // gift sent must have outlived the session.
        Assert.Equal((carrots + 3, 1), (Player.storage.Count(Resource.Type.carrot), ProfileKeyValueManager.instance.totalGiftsSent));
    }

    /// <summary>His building may have the id of one of the player's own.</summary>
    [Fact]
    public void WhatAnotherPlayerHasBuiltMeanwhileEndsNothingAtHome()
    {
        var site = Register("Neighbour").Player.Residents[0];
        (site.Status, site.FinishTime) = ((int)Building.State.underConstruction, Server.Now + 30);
        GameManager.instance!.VisitMap("Neighbour", flushEvents: true);
        PassUntil(() => AppController.MAP_VISIT && AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        // The site must still be unfinished on arrival; otherwise the 31 seconds would not carry
        // it past its end, which is 30 seconds after it was set up.
        Assert.Contains(App.Scenes.FindAll<Residency>(), home => home.state == Building.State.underConstruction);
        Pass(31);
        Assert.DoesNotContain(App.Scenes.FindAll<Residency>(), home => home.state == Building.State.underConstruction);
        StartGame(); // the server has heard of all
        // The first account is the player's own, and it must not be credited with the neighbour's
        // building.
        Assert.DoesNotContain(Server.Accounts[0].Events, told => told.Type == "OnCreateFinished");
    }

    /// <summary>Every few seconds the server tells all settings, and it does not know yet of the last gifts, nor of the new day.</summary>
    [Fact]
    public void EachDayHasItsGiftsAlsoWhileTheGameRunsOn()
    {
        // Seven friends are more than the five gifts of a day, so the limit is reached on both
        // days: 5 events after the first and 10 after the second.
        foreach (var person in Content.People.All.Take(7))
            Server.Befriend((int)Account.Id, person.Id);
        Refresh();
        for (var day = 1; day <= 2; day++)
        {
            foreach (var friend in SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.friends.FindAll(friend => friend.Id != Player.id))
            {
                new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.sendGift, friend);
                // Six seconds between gifts let the server's settings arrive in the middle of the
                // series, where they could set the count back.
                Pass(6, frame: 0.5);
            }
            Assert.Equal(5 * day, Told.Count(told => told.StartsWith("OnGiftSend")));
            Clock.PassFrame(86400);
            Pass(1);
        }
    }

    /// <summary>West of Greenwich, whose midnight is his afternoon.</summary>
    [Fact]
    public void TheDaysGiftsBeginAnewAtHisOwnMidnight()
    {
        Clock.SetLocalTimeZone(TimeZoneInfo.CreateCustomTimeZone("west", TimeSpan.FromHours(-8), "west", "west"));
        foreach (var person in Content.People.All.Take(12))
            Server.Befriend((int)Account.Id, person.Id);
        Refresh();
        // it is four in the morning; on the first day he also starts the game again
        foreach (var (hours, sent) in new[] { (11.5, 5), (1, 5), (24, 10), (8, 15) })
        {
            // The clock goes from 4:00 to 15:30, then to 16:30, which is past midnight in UTC but
            // brings no new gifts. A day later it is 16:30 again, with 10 sent, and eight hours
            // more lead to 0:30 and 15.
            Clock.PassFrame(hours * 3600);
            if (sent == 5)
                StartGame();
            foreach (var friend in SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.friends.FindAll(friend => friend.Id != Player.id))
                new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.sendGift, friend);
            Pass(1);
            Assert.Equal(sent, Told.Count(told => told.StartsWith("OnGiftSend")));
        }
    }

    /// <summary>
    /// One is a made-up player from a time when everybody had one, and he had reached one phase of three for ever; another such,
    /// who has not paid yet, is gone. The third is a friend who grows.
    /// </summary>
    [Fact]
    public void InviteesPayWhatTheyHaveReachedAndTellOfTheRest()
    {
        var me = Server.Accounts[0];
        // Odalys has paid for phase 1, so phases 2 and 3 are still open, worth 10 and 15 gems. Pim
        // has paid nothing and must vanish, which makes the real friend the second row.
        me.Data.Invitees =
        [
            new() { Id = 1, PlayerId = 106, Name = "Odalys", InvitedPlayerPhase = 1, InvitationRewardCollectPhase = 1 },
            new() { Id = 2, PlayerId = 107, Name = "Pim", InvitedPlayerPhase = 3 },
        ];
        var friend = Register("Friend");
        (friend.Player.Level, friend.Player.InvitationCode) = (2, "FRIEND");
        Assert.Equal(200, As(friend, "relation/invitedByFriend", $"invitationCode={me.Player.InvitationCode}"));
        Assert.Equal(404, As(me, "relation/invitedByFriend", "invitationCode=friend")); // it cannot be both ways
        Refresh();
        var gems = Player.pearl;
        Open(Navigator.ScreenType.inviteFriends);
        Click("club");
        Click("invited_friends");
        Click(Reward(2)); // the one before comes with it
        Refresh();
        // The same reward is pressed again after the server's list has come in, and must not pay a
        // second time.
        Click(Reward(2));
        Assert.Equal(gems + 10 + 15, Player.pearl);
        // Index 4 is the middle button of the second row, the friend's phase 2. At level 2 it only
        // explains itself in a tooltip; at level 10 it pays 5 for phase 1 and 10 for phase 2.
        Click(Reward(4));
        Assert.IsType<SimpleTooltip>(ToolTipManager.instance!.toolTip);
        Assert.Equal(gems + 25, Player.pearl);
        friend.Player.Level = 10;
        Refresh();
        Click(Reward(4));
        Assert.Equal(gems + 25 + 5 + 10, Player.pearl);
        Assert.Equal(4, Told.Count(told => told.StartsWith("OnInviteRewardCollect")));
        StartGame();
        Assert.Equal(gems + 40, Player.pearl);

        // Rows are ordered from top to bottom and buttons by their index within a row. With three
        // buttons to a row, 2 is the last of the first row.
        static SceneObject Reward(int index) => App.Scenes.FindAll<InviteeButtonRenderer>().OrderByDescending(reward => reward.Transform.Position.Y)
            .ThenBy(reward => reward.data!.buttonIndex).ElementAt(index).SceneObject;
    }

    /// <summary>From a board to a profile, to the city, a like, and home again.</summary>
    [Fact]
    public void AVisitTouchesNothingOfOnesOwnAndShowsNoSecrets()
    {
        // During a visit Player describes the visited city, so the player's own values are noted
        // before it and compared only after the return.
        var (money, gems, name) = (Player.money, Player.pearl, Player.playerName);
        Account.EmailAddress = "somebody@example.com";
        Open(Navigator.ScreenType.allrankings, ("selectedTab", RankingTab.Types.xp));
        Choose("آرش", ListButtonData.Type.playerProfileView);
        Pass(1);
        PopupManager.instance!.RemoveAll();
        Pass(1);
        Choose("آرش", ListButtonData.Type.visitMap);
        PassUntil(() => AppController.MAP_VISIT && AppController.instance!.loadingState == AppController.LoadingStates.loaderKilled);
        Pass(2);
        var likes = Player.likesReceivedTotal;
        App.Scenes.Find<LikeButton>()!.SceneObject.GetInChildren<Button>()!.Click();
        Pass(1);
        Assert.Equal(("آرش", likes + 1, "player/like targetPlayerId=105&toggle=1"), (Player.playerName, Player.likesReceivedTotal, Asked[^1]));
        GameManager.instance!.VisitMap("", flushEvents: false);
        PassUntil(() => !AppController.MAP_VISIT && AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        Assert.Equal((money, gems, name), (Player.money, Player.pearl, Player.playerName));

        LoadData? seen = null;
        // The player's own city is requested as a visitor would get it. The address set above
        // gives the answer something to leave out.
        SocialRequest.Post(AppConfig.DEF_VISIT_URL, result => seen = ThriftCodec.FromBytes<LoadData>(result.data!), ("name", name));
        PassUntil(() => seen != null);
        Assert.Equal(("", "", null, null), (seen!.Salt, seen.InvitationCode, seen.EmailAddress, seen.PhoneNumber));
    }
}
