using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.EndToEnd;

public sealed class FriendTests : SocialTest
{
    static List<InboxMessage> Letters => InboxIndicator.instance!.messages!;

    /// <summary>Reloads the club's list of friends from the server, which may not know yet what the player has just done.</summary>
    void Refresh()
    {
        SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.InvokeUpdateData();
        Pass(1);
    }

    /// <summary>The player types another letter, but then sees the right player in the results of the previous search.</summary>
    [Fact]
    public void A_click_on_a_search_result_does_not_start_another_search()
    {
        Open(Navigator.ScreenType.club, ("selectedTab", 2));
        var field = App.Scenes.Find<SearchField>()!;
        Click(field.SceneObject);
        Type("e", Key.Enter);
        Type("l");
        Assert.Equal("el", field.Text);
        Choose("Elka", ListButtonData.Type.playerProfileView);
        Assert.Equal("relation/search query=e", SentRequests.Last(asked => asked.StartsWith("relation/search")));
    }

    [Fact]
    public void The_hint_below_the_search_field_is_red_until_the_player_enters_a_name()
    {
        Open(Navigator.ScreenType.club, ("selectedTab", 2));
        Click(App.Scenes.Find<SearchField>()!.SceneObject);
        Type("", Key.Enter);
        Assert.Equal(Kit.Alarm, ColorOf("empty_inputfield_error"));
        Type("e");
        Assert.Equal(Kit.Ink, ColorOf("search_enter_message"));

        static Color ColorOf(string key) =>
            App.Scenes.FindAll<TextLocalization>().First(text => text.localizationKey == key).Get<Label>()!.Color;
    }

    [Fact]
    public void Each_message_can_be_answered_even_if_the_first_response_is_lost()
    {
        Write(MESSAGE_EVENT_FRIEND_REQUEST, "Juno");
        InviteIntoPaperBoats();
        Pass(3);
        var (gems, carrots) = (Player.pearl, Player.storage.Count(Resource.Type.carrot));
        Open(Navigator.ScreenType.allrankings); // This page also sends requests to the server.
        Close();
        LoseFirstResponse(Gifts.BroadcastPath);
        LoseFirstResponse("relation/decideFriendship");
        Open(Navigator.ScreenType.inbox);
        Answer(MESSAGE_EVENT_BROADCAST_GIFT, "");
        App.Scenes.Find<GiftMessagePopup>()!.Close();
        Pass(1);
        Open(Navigator.ScreenType.inbox);
        Answer(MESSAGE_EVENT_RESOURCE_PACKAGE, "");
        Answer(MESSAGE_EVENT_FRIEND_REQUEST, "accept");
        Answer(MESSAGE_EVENT_INVITE_TO_TRIBE, "accept"); // The player already has a tribe, so the invitation stays in the inbox.
        Assert.Contains(Letters, letter => letter.Type == (short)MESSAGE_EVENT_INVITE_TO_TRIBE);
        Answer(MESSAGE_EVENT_INVITE_TO_TRIBE, "reject");
        Assert.Equal((gems + 5, carrots + 4), (Player.pearl, Player.storage.Count(Resource.Type.carrot)));
        Assert.DoesNotContain(Letters, letter => letter.Type is >= 8 and < 16 or 18);

        StartGame();
        Pass(3);
        Assert.Equal((gems + 5, carrots + 4), (Player.pearl, Player.storage.Count(Resource.Type.carrot)));
        Assert.NotNull(Server.FindTie(Tie.Kinds.friend, (int)Account.Id, Server.FindPlayer("Juno")!.Value));
    }

    /// <summary>The server responds slowly, so the player presses again.</summary>
    [Fact]
    public void A_gift_for_all_players_is_received_only_once()
    {
        Pass(3);
        var (gems, give) = (Player.pearl, Server.Paths[Gifts.BroadcastPath]);
        Server.Paths[Gifts.BroadcastPath] = request => give(request) with { After = TimeSpan.FromSeconds(3) };
        Open(Navigator.ScreenType.inbox);
        var row = App.Scenes.FindAll<InboxItemRenderer>().First(row => row.inboxMessageItem.messageType == MESSAGE_EVENT_BROADCAST_GIFT);
        for (var press = 0; press < 2; press++)
        {
            Touch(MiddleOfButton(row, "collect"));
            Pass(2);
        }
        for (var answer = 0; answer < 2; answer++)
        {
            PopupManager.instance!.RemoveAll(); // Closing the popup collects the gift.
            Pass(2);
        }
        Assert.Equal(gems + 5, Player.pearl);
    }

    /// <summary>
    /// The player presses twice. Then the server sends the inbox again, before it has received the event with which the player has collected
    /// the gift.
    /// </summary>
    [Fact]
    public void A_gift_from_a_friend_is_received_only_once()
    {
        Write(MESSAGE_EVENT_GIFT, "Juno");
        PassUntil(() => Letters.Exists(letter => letter.Type == (short)MESSAGE_EVENT_GIFT));
        var carrots = Player.storage.Count(Resource.Type.carrot);
        Open(Navigator.ScreenType.inbox);
        var button = MiddleOfButton(
            App.Scenes.FindAll<InboxItemRenderer>().First(row => row.inboxMessageItem.messageType == MESSAGE_EVENT_GIFT), "collect");
        Touch(button);
        Touch(button);
        InboxIndicator.instance!.RequestUpdate();
        Pass(0.5);
        Assert.Equal(carrots + 3, Player.storage.Count(Resource.Type.carrot));
        Assert.DoesNotContain(Letters, letter => letter.Type == (short)MESSAGE_EVENT_GIFT);
    }

    [Fact]
    public void A_collected_gift_reloads_the_list_of_friends()
    {
        Write(MESSAGE_EVENT_GIFT, "Juno");
        PassUntil(() => Letters.Exists(letter => letter.Type == (short)MESSAGE_EVENT_GIFT));
        Open(Navigator.ScreenType.inbox);
        var (list, requests) = (Server.Paths["relation/getAllFriends"], 0);
        Server.Paths["relation/getAllFriends"] = request =>
        {
            requests++;
            return list(request);
        };
        Answer(MESSAGE_EVENT_GIFT, "");
        Assert.Equal(1, requests);
    }

    /// <summary>Until then no row moves, so that the player does not press a button of the wrong message.</summary>
    [Fact]
    public void A_message_that_arrives_while_the_inbox_is_open_appears_with_the_next_answer()
    {
        InviteIntoPaperBoats();
        Pass(3);
        Open(Navigator.ScreenType.inbox);
        var first = First();
        Write(MESSAGE_EVENT_FRIEND_REQUEST, "Marlo");
        PassUntil(() => Letters[0].SenderName == "Marlo");
        Assert.Equal((first, Kit.Number(1)), (First(), Shown<InboxIndicator>())); // The badge counts only the new message.
        Answer(MESSAGE_EVENT_INVITE_TO_TRIBE, "reject");
        Assert.Equal("Marlo", First());

        static string First() => App.Scenes.FindAll<InboxMessageItem>().MaxBy(row => row.Transform.Position.Y)!.messageData.SenderName;
    }

    [Fact]
    public void A_message_that_arrived_while_the_computer_slept_is_loaded()
    {
        Pass(3);
        Broker.IsDead = true;
        Write(MESSAGE_EVENT_FRIEND_REQUEST, "Marlo");
        Clock.Advance(TimeSpan.FromHours(2));
        Broker.IsDead = false;
        PassUntil(() => Letters[0].SenderName == "Marlo");
    }

    /// <summary>When a message has been answered, the next message moves to its position.</summary>
    [Fact]
    public void A_quick_second_press_does_not_answer_the_next_message()
    {
        foreach (var name in new[] { "Marlo", "Juno" })
            Write(MESSAGE_EVENT_FRIEND_REQUEST, name);
        PassUntil(() => Letters.Count(letter => letter.SenderName is "Marlo" or "Juno") == 2);
        Open(Navigator.ScreenType.inbox);
        Pass(1);
        var all = Letters.Count;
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
    public void A_new_friend_receives_a_gift_and_sends_one_back()
    {
        Open(Navigator.ScreenType.club, ("selectedTab", 2));
        Choose("Marlo", ListButtonData.Type.addFriend);
        PassUntil(() => Letters.Exists(letter => letter.Type == (short)MESSAGE_EVENT_FRIEND_ACCEPTED));
        Open(Navigator.ScreenType.club, ("selectedTab", 0));
        Choose("Marlo", ListButtonData.Type.sendGift);
        Refresh();
        Choose("Marlo", ListButtonData.Type.sendGift); // A friend can get only one gift a day.
        Assert.Equal(["OnGiftSend toPlayerId=102"], SentEvents);
        Close();
        StartGame(); // The restart sends the event to the server.
        Clock.PassFrame(4 * 3600);
        PassUntil(() => Letters?.Exists(letter => letter.Type == (short)MESSAGE_EVENT_GIFT) == true);
        var carrots = Player.storage.Count(Resource.Type.carrot);
        Open(Navigator.ScreenType.inbox);
        Answer(MESSAGE_EVENT_GIFT, "");
        StartGame();
        Assert.Equal((carrots + 3, 1), (Player.storage.Count(Resource.Type.carrot), ProfileKeyValueManager.instance.totalGiftsSent));
    }

    /// <summary>Such news arrives when another player accepts a friend request.</summary>
    [Fact]
    public void News_about_friends_does_not_scroll_their_list()
    {
        foreach (var id in Server.Players.Where(id => id != Account.Id).Take(10).ToList())
            Server.Befriend((int)Account.Id, id);
        Open(Navigator.ScreenType.club, ("selectedTab", 0));
        var list = App.Scenes.Find<SortableFriendListItemRenderer>()!.SceneObject.GetInParents<ScrollView>()!;
        list.VerticalPosition = 0;
        Pass(0.5);
        Refresh();
        Assert.Equal(0, list.VerticalPosition, tolerance: 0.01);

        var friend = App.Scenes.FindAll<SortableFriendListItemRenderer>().Select(row => row.GetData()!)
            .Last(friend => Server.Players.Contains(friend.Id) && friend.Id != Account.Id);
        Choose(friend.Name, ListButtonData.Type.removeFriend);
        Question.acceptButton!.Click();
        Pass(1);
        Assert.Equal(1, list.VerticalPosition, tolerance: 0.01);

        list.VerticalPosition = 0;
        App.Scenes.Find<AllFriendListView>()!.ChangeCategory(FriendMeasure.Category.xp, ascend: false);
        Assert.Equal(1, list.VerticalPosition, tolerance: 0.01);
    }

    /// <summary>In cities from older versions, the gift has the same id as the reminder.</summary>
    [Fact]
    public void The_reminder_to_add_an_email_address_does_not_take_a_gift_with_it()
    {
        Server.Accounts[0].Player.Verified = false;
        Server.Accounts[0].Data.Inbox!.Find(message => message.Type == (short)MESSAGE_EVENT_BROADCAST_GIFT)!.Id = 1;
        StartServer();
        StartGame();
        Pass(3);
        Open(Navigator.ScreenType.inbox);
        Answer(MESSAGE_ENTER_YOUR_EMAIL, "");
        Assert.Contains(Letters, letter => letter.Type == (short)MESSAGE_EVENT_BROADCAST_GIFT);
    }

    /// <summary>The game reports its sound settings at the start of each visit, and the response contains the visitor's settings.</summary>
    [Fact]
    public void The_settings_of_a_visitor_do_not_replace_those_of_the_citys_owner()
    {
        Server.Accounts[0].Player.SettingsData.SettingsData["flag.visitor"] = "1";
        VisitCity("Sahar");
        Pass(1);
        Assert.DoesNotContain("flag.visitor", ProfileKeyValueManager.instance.Settings.Keys);
    }

    [Fact]
    public void In_an_upright_window_a_visitor_sees_as_much_of_the_city_as_possible()
    {
        WindowSize = (480, 800);
        VisitCity("Sahar");
        Pass(5);
        Assert.Equal(CameraPan.instance!.maxZoom, CameraPan.instance.zoom, 0.01f);
    }

    /// <summary>The building of the other player may have the same id as one of the player's own buildings.</summary>
    [Fact]
    public void A_building_finished_during_a_visit_is_not_reported_as_the_players_own()
    {
        var site = Register("Neighbour").Player.Residents[0];
        (site.Status, site.FinishTime) = ((int)Building.State.underConstruction, Server.Now + 30);
        VisitCity("Neighbour");
        Assert.Contains(App.Scenes.FindAll<Residency>(), home => home.state == Building.State.underConstruction);
        Pass(31);
        var house = App.Scenes.FindAll<Factory2>().First(house => house.CanStationarySelect());
        CameraPan.instance!.MovetoImmediate(house.Transform.Position, Vector2.Zero);
        Hold(house);
        Assert.Null(TileTouchHandler.DISPLACED_ELEMENT); // A visitor cannot move buildings.
        Assert.DoesNotContain(App.Scenes.FindAll<Residency>(), home => home.state == Building.State.underConstruction);
        StartGame(); // The restart sends all remaining events to the server.
        Assert.DoesNotContain(Server.Accounts[0].Events, told => told.Type == "OnCreateFinished");
    }

    /// <summary>Only the hall of fame opens, because it shows the achievements of the city's owner.</summary>
    [Fact]
    public void A_visitors_taps_on_buildings_open_no_page_and_collect_no_product()
    {
        VisitCity("کیوان");
        Pass(1);
        var stock = Player.storage.sum;
        foreach (var building in SceneManager.instance!.mapElements.OfType<Building>()
            .Where(building => building is not (AchievementBuilding or Decorative)).ToList())
        {
            building.Select(false);
            Assert.False(Navigator.instance!.IsAnyScreenOpen(), $"{building.type} opens a page.");
        }
        Assert.Equal(stock, Player.storage.sum);
    }

    [Fact]
    public void A_gift_counts_even_if_the_list_of_friends_was_updated_while_the_menu_was_open()
    {
        Server.Befriend((int)Account.Id, 102);
        Refresh();
        var club = SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!;
        var shown = club.friends.Single(friend => friend.Id == 102);
        Refresh();
        new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.sendGift, shown);
        new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.sendGift, club.friends.Single(friend => friend.Id == 102));
        Pass(1);
        Assert.Single(SentEvents, told => told.StartsWith("OnGiftSend"));
    }

    /// <summary>
    /// Every few seconds the server sends all settings. These do not include the latest gifts yet, and not the start of a new day.
    /// </summary>
    [Fact]
    public void The_daily_limit_of_gifts_is_reset_while_the_game_is_running()
    {
        foreach (var person in Content.People.All.Take(7))
            Server.Befriend((int)Account.Id, person.Id);
        Refresh();
        for (var day = 1; day <= 2; day++)
        {
            foreach (var friend in SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.friends.FindAll(friend =>
                friend.Id != Player.id))
            {
                new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.sendGift, friend);
                Pass(6, frame: 0.5);
            }
            Assert.Equal(5 * day, SentEvents.Count(told => told.StartsWith("OnGiftSend")));
            Clock.PassFrame(86400);
            Pass(1);
        }
    }

    /// <summary>The player is west of Greenwich, where midnight in UTC is in the afternoon.</summary>
    [Fact]
    public void The_daily_limit_of_gifts_is_reset_at_midnight_in_the_players_time_zone()
    {
        Clock.SetLocalTimeZone(TimeZoneInfo.CreateCustomTimeZone("west", TimeSpan.FromHours(-8), "west", "west"));
        foreach (var person in Content.People.All.Take(12))
            Server.Befriend((int)Account.Id, person.Id);
        Refresh();
        // The test starts at four in the morning, local time. On the first day, the player also restarts the game.
        foreach (var (hours, sent) in new[] { (11.5, 5), (1, 5), (24, 10), (8, 15) })
        {
            Clock.PassFrame(hours * 3600);
            if (sent == 5)
                StartGame();
            foreach (var friend in SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.friends.FindAll(friend =>
                friend.Id != Player.id))
                new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.sendGift, friend);
            Pass(1);
            Assert.Equal(sent, SentEvents.Count(told => told.StartsWith("OnGiftSend")));
        }
    }

    /// <summary>
    /// The player has three invitees. Two are simulated players, whom older versions gave to every player. The first has already paid a
    /// reward and can now pay the others, too. The second has paid nothing and is removed. The third is a real friend, who reaches new
    /// levels.
    /// </summary>
    [Fact]
    public void Invited_players_bring_a_reward_for_each_level_that_they_have_reached()
    {
        var me = Server.Accounts[0];
        me.Data.Invitees =
        [
            new() { Id = 1, PlayerId = 106, Name = "Odalys", InvitedPlayerPhase = 1, InvitationRewardCollectPhase = 1 },
            new() { Id = 2, PlayerId = 107, Name = "Pim", InvitedPlayerPhase = 3 },
        ];
        var friend = Register("Friend");
        (friend.Player.Level, friend.Player.InvitationCode) = (2, "FRIEND");
        Assert.Equal(200, As(friend, "relation/invitedByFriend", $"invitationCode={me.Player.InvitationCode}"));
        Assert.Equal(404, As(me, "relation/invitedByFriend", "invitationCode=friend")); // Two players cannot invite each other.
        Refresh();
        var gems = Player.pearl;
        Open(Navigator.ScreenType.inviteFriends);
        Click("club");
        Click("invited_friends");
        Click(Reward(2)); // This click also collects the reward before it.
        Refresh();
        Click(Reward(2));
        Assert.Equal(gems + 10 + 15, Player.pearl);
        Click(Reward(4));
        Assert.IsType<SimpleTooltip>(ToolTipManager.instance!.toolTip);
        Assert.Equal(gems + 25, Player.pearl);
        friend.Player.Level = 10;
        Refresh();
        Assert.NotNull(Balloon());
        Click(Reward(4));
        Assert.Equal((gems + 25 + 5 + 10, null), (Player.pearl, Balloon()));
        Assert.Equal(4, SentEvents.Count(told => told.StartsWith("OnInviteRewardCollect")));
        StartGame();
        Assert.Equal(gems + 40, Player.pearl);

        static ProductBalloonRenderer? Balloon() =>
            SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.SceneObject.GetInChildren<ProductBalloonRenderer>();

        static SceneObject Reward(int index) =>
            App.Scenes.FindAll<InviteeButtonRenderer>().OrderByDescending(reward => reward.Transform.Position.Y)
            .ThenBy(reward => reward.data!.buttonIndex).ElementAt(index).SceneObject;
    }

    /// <summary>The rankings that open during a visit also list the player, and offer a visit to each listed city.</summary>
    [Fact]
    public void A_visitor_who_chooses_their_own_city_returns_home()
    {
        VisitCity("Sahar");
        GameManager.instance!.VisitMap(Account.Name, flushEvents: true);
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Pass(1);
        Click("mapvisit_player_not_available_button");
        PassUntil(() => !AppController.MAP_VISIT && AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
    }

    [Fact]
    public void A_game_that_was_closed_during_a_visit_starts_in_the_players_own_city()
    {
        VisitCity("کیوان");
        StartGame();
        Assert.False(AppController.MAP_VISIT);
    }

    /// <summary>The player opens a profile from the rankings, visits that city, likes it and returns home.</summary>
    [Fact]
    public void A_visit_leaves_the_players_own_data_unchanged_and_reveals_no_secrets()
    {
        var (money, gems, name) = (Player.money, Player.pearl, Player.playerName);
        Open(Navigator.ScreenType.allrankings, ("selectedTab", RankingTab.Types.xp));
        Choose("آرش", ListButtonData.Type.playerProfileView);
        Pass(1);
        var levelInProfile = App.Scenes.Find<PlayerProfilePopup>()!.SceneObject.GetAllInChildren<Label>().ElementAt(1).Text;
        PopupManager.instance!.RemoveAll();
        Pass(1);
        Choose("آرش", ListButtonData.Type.visitMap);
        PassUntil(() => AppController.MAP_VISIT && AppController.instance!.loadingState == AppController.LoadingStates.loaderKilled);
        Pass(2);
        var labels = App.Scenes.Find<CityOwnerPanel>()!.SceneObject.GetAllInChildren<Label>().ToList();
        Assert.Equal((Kit.Number(Player.level), Kit.Number(Player.rank)), (labels[0].Text, labels[^1].Text));
        Assert.Equal(labels[0].Text, levelInProfile);
        var likes = Player.likesReceivedTotal;
        App.Scenes.Find<LikeButton>()!.SceneObject.GetInChildren<Button>()!.Click();
        Pass(1);
        Assert.Equal(("آرش", likes + 1, "player/like targetPlayerId=105&toggle=1"),
            (Player.playerName, Player.likesReceivedTotal, SentRequests[^1]));
        Click("home");
        PassUntil(() => !AppController.MAP_VISIT && AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        Assert.Equal((money, gems, name), (Player.money, Player.pearl, Player.playerName));

        Register("Neighbour").Player.EmailAddress = "somebody@example.com";
        LoadData? seen = null;
        SocialRequest.Post(AppConfig.DEF_VISIT_URL, result => seen = ThriftCodec.FromBytes<LoadData>(result.data!), ("name", "Neighbour"));
        PassUntil(() => seen != null);
        Assert.Equal(("", "", null, null), (seen!.Salt, seen.InvitationCode, seen.EmailAddress, seen.PhoneNumber));
    }
}
