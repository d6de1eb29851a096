/*
 * Plays through founding, joining, upgrading and leaving a tribe by driving the game's screens
 * against a test server, and also covers refused, late and lost responses. The player starts as a
 * member of a tribe, so tests that found or join one call LeaveTribe first. Nothing arrives until
 * time moves on, which Pass and PassUntil do between a click and its check. A balance written to
 * Account reaches the game with the next StartGame, so it has to be set before that call. Many
 * tests end with another StartGame to show that the result is also what the server has stored.
 */
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.EndToEnd;

public sealed class TribeTests : SocialTest
{
    /// <summary>
    /// Reads the tribe anew at each use, so no test keeps an object from before a restart. It may
    /// only be used while the player has a tribe.
    /// </summary>
    static Tribe MyTribe => Player.tribe!;

    [Fact]
    public void A_player_can_change_the_tribe_be_promoted_and_leave_again()
    {
        var id = Player.id;
        LeaveTribe();
        Assert.False(Player.hasTribe);
        Pass(5); // By then, the notification about leaving the tribe has also arrived. It must not open a popup.
        Assert.Empty(PopupManager.instance!.openPopups);

        Open(Navigator.ScreenType.tribe);
        var boats = Server.World.Tribes.Find(tribe => tribe.Name == "Paper Boats")!;
        InviteIntoPaperBoats();
        // The invitation has to be in the inbox before the player asks to join, because the test
        // later checks that joining this way removes it.
        PassUntil(() => Messages(MESSAGE_EVENT_INVITE_TO_TRIBE) == 1);
        Click(App.Scenes.FindAll<TribeListItemRenderer>().Single(row => row.GetData()!.Id == boats.Id).SceneObject);
        Click("button_text_tribeProfileView");
        Pass(1);
        Click("button_text_requestTribeMembership");
        // The player joined by request and not through the invitation, yet the pending invitation
        // must disappear too.
        PassUntil(() => Player.hasTribe && Messages(MESSAGE_EVENT_INVITE_TO_TRIBE) == 0);
        Assert.Equal(("Paper Boats", TribeBaseView.Type.chat), (MyTribe.tribeData!.Name, Screen<TribeScreen>().currentTab));
        Close();

        Pass(3);
        // Changes the role directly on the server; the chat message in the next line is what tells
        // the running game about it. After StartGame the role has to come from the server's data
        // instead.
        boats.Members.Find(member => member.Id == id)!.TribeRole = (int)Tribe.TribeRole.ELDER;
        Server.Say(boats, (int)id, "[TRIBE_MEMBER_PROMOTE]", Server.Now);
        PassUntil(() => Player.iAmTribeAuthority);
        StartGame();
        PassUntil(() => Player.iAmTribeAuthority);

        LeaveTribe();
        var leaving = $"tribe/kick targetPlayerId={id}";
        // Leaving is sent as a kick aimed at the player's own id, so the same request stands at
        // both ends. The list also fixes the order and rules out further tribe requests, apart
        // from searches, whose number does not matter here.
        Assert.Equal([leaving, "tribe/profile name=Paper+Boats", "tribe/joinrequest tribeId=3", leaving],
            SentRequests.Where(asked => asked.StartsWith("tribe") && !asked.StartsWith("tribe/search")));
        StartGame();
        Pass(3);
        Assert.False(Player.hasTribe);
    }

    [Fact]
    public void A_founder_can_accept_members_upgrade_the_tribe_and_remove_a_member()
    {
        LeaveTribe();
        // Forgets the request for leaving, so the checks below see only what follows.
        SentRequests.Clear();
        Player.AddMoney(5000, Player.ResourceUpdateEvent.Gift, "");
        // AddMoney raised the balance in the game; the account has to hold the same amount for the
        // comparison after the restart.
        Account.Money = Player.money;
        var (money, gems) = (Player.money, Player.pearl);
        AskToFound("Salt & Sky & Sand & Sun");
        Assert.Empty(PopupManager.instance!.openPopups); // The name is too long, so the popup with the price does not open.
        // The leading space is deliberate: it is still in the request checked below, but the
        // tribe's name comes back without it.
        Found(" Salt & Sky");
        Assert.Equal(("Salt & Sky", money - 3000), (MyTribe.tribeData!.Name, Player.money));
        Assert.IsType<TribeChatView>(App.Scenes.Find<TribeChatView>());
        Close();

        PassUntil(() => Messages(MESSAGE_EVENT_JOIN_REQUEST) == 2);
        Open(Navigator.ScreenType.inbox);
        Answer(MESSAGE_EVENT_JOIN_REQUEST, "accept");
        Answer(MESSAGE_EVENT_JOIN_REQUEST, "accept");
        // The founder and the two accepted players.
        Assert.Equal(3, MyTribe.tribeData.Members.Count);
        Close();

        Open(Navigator.ScreenType.tribe, ("selectedTab", (int)TribeBaseView.Type.profile));
        // Relies on the order of the buttons in the profile: the first one upgrades, the second
        // one leaves (see LeaveTribe).
        App.Scenes.Find<MyTribeProfileView>()!.SceneObject.GetAllInChildren<Button>().First().Click();
        Pass(1);
        Accept();
        Assert.Equal((2, gems - 15), (MyTribe.level, Player.pearl));
        // Kept before the removal, because the name is needed to choose the member and the id to
        // check the request afterwards.
        var unlucky = MyTribe.tribeData.Members[^1];
        Choose(unlucky.Name, ListButtonData.Type.kickFromTribe);
        Accept();
        PassUntil(() => MyTribe.tribeData.Members.Count == 2);

        // The ampersand in the name must be sent as %26, or it would start a new parameter. The
        // description is the text from AskToFound in percent-encoded UTF-8. As this is the first
        // request of its kind, the name that was too long never reached the server.
        Assert.Equal($"tribe/create name=+Salt+%26+Sky&description=%d8%a8%d8%a7%d9%84%d8%a7&status=2&gems=0&cgem={gems}",
            SentRequests.First(asked => asked.StartsWith("tribe/create")));
        Assert.Contains($"tribe/upgrade level=1&gems=15&cgem={gems}", SentRequests);
        Assert.Contains($"tribe/kick targetPlayerId={unlucky.Id}", SentRequests);
        StartGame();
        PassUntil(() => Player.hasTribe);
        Assert.Equal((2, 2, money - 3000, gems - 15), (MyTribe.level, MyTribe.tribeData!.Members.Count, Player.money, Player.pearl));
    }

    /// <summary>A response that still contains the tribe arrives after the player has left.</summary>
    [Fact]
    public void A_player_who_leaves_the_tribe_gets_no_message_about_being_removed()
    {
        var tell = Server.Paths["tribe/getmytribe"];
        // The replacement calls the handler saved in the line before; looking it up by path here
        // would make it call itself. Only the delivery is delayed by two seconds, so the answer
        // arrives after the player has left.
        Server.Paths["tribe/getmytribe"] = request => tell(request) with { After = TimeSpan.FromSeconds(2) };
        MyTribe.RequestTribeData();
        // Lets the request go out before the one for leaving.
        Pass(0.1);
        MyTribe.Leave().LogFailure(this);
        Pass(10);
        Assert.False(Player.hasTribe);
        Assert.Empty(PopupManager.instance!.openPopups);
    }

    /// <summary>
    /// Before founding a tribe, the player has applied to two other tribes. A simulated player leads one of them, and a real player the
    /// other. Both leaders decide only after the player has founded the new tribe.
    /// </summary>
    [Fact]
    public void Earlier_requests_to_join_do_not_move_a_founder_to_another_tribe()
    {
        Account.Money = 5000;
        StartGame();
        LeaveTribe();
        var rival = Register("Rival");
        // The rival leaves its tribe by kicking itself, since the server refuses tribe/create with
        // 403 to a player who is still in one.
        As(rival, "tribe/kick", $"targetPlayerId={rival.Id}");
        As(rival, "tribe/create", "name=Rivals&description=x&gems=0");
        foreach (var name in (string[])["Paper Boats", "Rivals"])
            SocialRequest.AskToJoin(Server.Show(Server.World.Tribes.Find(tribe => tribe.Name == name)!));
        Pass(1);
        // Kept now, because founding a tribe must remove this letter from the rival's inbox. Its
        // id is then used to try accepting it anyway, which must give 404.
        var asked = rival.Data.Inbox!.Single(letter => letter.SenderId == Player.id);
        Found("My own");

        Assert.DoesNotContain(asked, rival.Data.Inbox!);
        Assert.Equal(404, As(rival, "tribe/decidejoin",
            $"tribeId={Server.TribeOf(rival.Id)!.Id}&inboxMessageId={asked.Id}&decision=accept"));
        // Gives the simulated leader of the other tribe time to decide.
        Pass(60);
        var money = Player.money;
        StartGame();
        PassUntil(() => Player.hasTribe);
        Assert.Equal(("My own", money), (MyTribe.tribeData!.Name, Player.money));
    }

    [Fact]
    public void A_tribe_can_be_founded_for_gems_if_money_is_missing()
    {
        LeaveTribe();
        // Brings the balance to exactly 1000, whether it was higher or lower. With a price of
        // 3000, 2000 are missing.
        Player.AddMoney(1000 - Player.money, Player.ResourceUpdateEvent.Gift, "");
        Player.AddPearl(1000, Player.ResourceUpdateEvent.Gift, "");
        (Account.Money, Account.Pearl) = (Player.money, Player.pearl);
        var gems = Player.pearl;
        Found("Penniless");
        Accept(); // Pays for the missing money with gems.
        Assert.Equal("Penniless", MyTribe.tribeData!.Name);
        Assert.Equal((0, true), (Player.money, Player.pearl < gems));
        // Read again after the payment, so the restart is compared with the reduced number of
        // gems.
        gems = Player.pearl;
        StartGame();
        Assert.Equal((0, gems), (Player.money, Player.pearl));
    }

    /// <summary>
    /// The game recreates the page for the new window size, so the page that has opened the popup with the price no longer exists.
    /// </summary>
    [Fact]
    public void Founding_a_tribe_takes_its_price_even_if_the_window_was_resized()
    {
        LeaveTribe();
        Account.Money = 5000;
        StartGame();
        AskToFound("My own");
        // The popup with the price stays open while the page behind it is replaced. Accepting it
        // afterwards must still take 3000 of the 5000.
        WindowSize = (1440, 900);
        Open(Navigator.ScreenType.inbox);
        Accept();
        Assert.Equal((2000, "My own"), (Player.money, MyTribe.tribeData!.Name));
    }

    /// <summary>
    /// The name is already taken, or another tribe has accepted the player meanwhile. If the first response is lost, the player continues
    /// to play before the refusal arrives.
    /// </summary>
    [Theory]
    [InlineData("Paper Boats", false)]
    [InlineData("Paper Boats", true)]
    [InlineData("My own", false)]
    public void A_refused_foundation_of_a_tribe_returns_the_gems(string name, bool playsOn)
    {
        LeaveTribe();
        (Account.Money, Account.Pearl) = (1000, 1000);
        StartGame();
        // Returned money must not count as income, so this total has to be the same at the end.
        var income = ProfileKeyValueManager.instance.totalGoldIncome;
        if (playsOn)
            LoseFirstResponse("tribe/create");
        Found(name);
        // Joins on the server after the price was accepted but before the gems are confirmed. The
        // request goes out only with that confirmation, so the server then refuses it because the
        // player already has a tribe.
        if (name == "My own")
            Server.Join(Server.World.Tribes[0], (int)Player.id, Tribe.TribeRole.MEMBER);
        Question.acceptButton!.Click(); // Pays for the missing money with gems.
        // Makes sure that gems were really part of the request; otherwise there would be nothing
        // to return.
        Assert.DoesNotContain("&gems=0&", SentRequests.Last(asked => asked.StartsWith("tribe/create")));
        if (playsOn)
            Build(Map.MapElement.Type.legoRed0);
        Pass(60);
        // What the player builds while waiting costs 30, so 1000 becomes 970. The refund must add
        // to the current balance and not restore the old one, which would make the building free.
        var has = (playsOn ? 970 : 1000, 1000, income);
        Assert.Equal(has, (Player.money, Player.pearl, ProfileKeyValueManager.instance.totalGoldIncome));
        Assert.Equal((has.Item1, has.Item2), (Account.Money, Account.Pearl));
        Assert.Equal((Kit.Number(has.Item1), Kit.Number(1000)), (Shown<Hud.MoneyIndicator>(), Shown<Hud.GemIndicator>()));
    }

    [Theory]
    [InlineData("tribe/decideinvite")]
    [InlineData("tribe/create")]
    public void A_player_gets_the_tribe_even_if_the_first_response_is_lost(string path)
    {
        LeaveTribe();
        Account.Money = 5000;
        StartGame();
        // Has to be set up before the request is sent.
        LoseFirstResponse(path);
        if (path == "tribe/create")
            Found("My own");
        else
        {
            InviteIntoPaperBoats();
            Pass(1);
            // Otherwise the invitation would be below the visible rows.
            Hud.InboxIndicator.instance!.messages!.RemoveAll(letter => letter.Type != (short)MESSAGE_EVENT_INVITE_TO_TRIBE);
            Open(Navigator.ScreenType.inbox);
            Answer(MESSAGE_EVENT_INVITE_TO_TRIBE, "accept");
        }
        PassUntil(() => Player.hasTribe);
        var has = (MyTribe.tribeData!.Name, Player.money);
        // Founding costs 3000 of the 5000, while accepting an invitation is free.
        Assert.Equal(path == "tribe/create" ? ("My own", 2000) : ("Paper Boats", 5000), has);
        StartGame();
        PassUntil(() => Player.hasTribe);
        Assert.Equal(has, (MyTribe.tribeData!.Name, Player.money));
    }

    /// <summary>The response may also arrive after the page that sent the request has been removed.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_tribe_upgrade_takes_its_price_once_even_if_the_response_is_lost(bool turnsWindow)
    {
        Account.Pearl = 100;
        StartGame();
        LoseFirstResponse("tribe/upgrade");
        Open(Navigator.ScreenType.tribe, ("selectedTab", (int)TribeBaseView.Type.profile));
        App.Scenes.Find<MyTribeProfileView>()!.SceneObject.GetAllInChildren<Button>().First().Click();
        Pass(1);
        if (turnsWindow)
        {
            WindowSize = (800, 1000);
            Open(Navigator.ScreenType.inbox);
        }
        Accept();
        Pass(5);
        var has = (MyTribe.level, Player.pearl);
        // The upgrade costs 30 of the 100 gems. If the repeated request were charged again, fewer
        // than 70 would remain.
        Assert.Equal((3, 70), has);
        StartGame();
        PassUntil(() => Player.hasTribe);
        Assert.Equal(has, (MyTribe.level, Player.pearl));
    }

    /// <summary>The simple list of members must follow changes just like the tribe's complete profile.</summary>
    [Fact]
    public void The_list_of_members_updates_when_the_tribe_changes()
    {
        var members = new TribeMembersView();
        App.Scenes.Find<Canvas>()!.SceneObject.Add(TribeMembersView.Build(members));
        // Without data of its own, the view shows the player's tribe, so it has to follow the
        // changes made to MyTribe below.
        members.SetData(null);
        Assert.Equal(["Night Gardeners", "Sahar", Kit.Number(8)], members.SceneObject.GetAllInChildren<TextLocalization>().Take(3)
            .Select(text => text.localizationKey));
        MyTribe.tribeData!.Members.RemoveAt(3);
        MyTribe.tribeData.MemberCount = 7;
        MyTribe.FireDataChanged();
        Assert.Equal(Kit.Number(7), members.SceneObject.GetAllInChildren<TextLocalization>().ElementAt(2).localizationKey);
        Assert.All(MyTribe.tribeData.Members, member => Assert.Equal((int)PlayerRelation.Type.tribeElder, member.RelationType));
    }

    /// <summary>The tribe changes twice in quick succession, so the first response is already outdated.</summary>
    [Fact]
    public void The_latest_of_two_quick_changes_to_the_tribe_is_loaded()
    {
        var tribe = Server.TribeOf((int)Player.id)!;
        MyTribe.ScheduleTribeDataRequest();
        Pass(0.5);
        tribe.Description = "New";
        MyTribe.ScheduleTribeDataRequest();
        MyTribe.ScheduleTribeDataRequest();
        Pass(0.5);
        // One second after the first call, the game still has the old description. The change came
        // after 0.5 seconds, together with two more calls, and must be loaded within the following
        // four seconds.
        Assert.NotEqual("New", MyTribe.tribeData!.Description);
        Pass(4);
        Assert.Equal("New", MyTribe.tribeData.Description);
    }

    [Fact]
    public void The_server_refuses_forbidden_tribe_actions_and_invalid_names()
    {
        Open(Navigator.ScreenType.tribe, ("selectedTab", (int)TribeBaseView.Type.profile));
        var sahar = MyTribe.tribeData!.CreatorPlayerId;
        var answers = new List<int>();
        // The player lacks the rank for these actions, and founding is refused because the player
        // is still in a tribe. All requests carry the same two parameters, so the target is 0
        // where none is needed.
        foreach (var (path, target) in ((string, int)[])[("tribe/kick", sahar), ("tribe/demote", 102), ("tribe/promote", sahar),
            ("tribe/create", 0), ("tribe/editdescription", 0)])
            SocialRequest.Post(path, result => answers.Add((int)result.response), ("targetPlayerId", target.ToString()), ("name", "x"));
        Pass(2);
        Assert.Equal([403, 403, 403, 403, 403], answers);
        LeaveTribe();
        // Outside a tribe, the name itself is checked: one that is taken gives 409, one with 21
        // characters gives 406.
        foreach (var name in (string[])["Paper Boats", new('x', 21)])
            SocialRequest.Post("tribe/create", result => answers.Add((int)result.response), ("name", name), ("description", "x"));
        Pass(2);
        Assert.Equal([409, 406], answers[^2..]);
    }

    /// <summary>
    /// Accepts only the price. If money is missing, a second question about gems follows, which the
    /// caller has to answer.
    /// </summary>
    void Found(string name)
    {
        AskToFound(name);
        Accept();
    }

    /// <summary>
    /// Stops at the popup with the price, so a test can act before accepting. For a name that is
    /// too long, no popup opens. The first input is the name, the second the description, and the
    /// last button submits the form.
    /// </summary>
    void AskToFound(string name)
    {
        Open(Navigator.ScreenType.tribe, ("selectedTab", (int)TribeBaseView.Type.create));
        var form = App.Scenes.Find<TribeCreateView>()!.SceneObject;
        var inputs = form.GetAllInChildren<TextInput>().ToList();
        (inputs[0].Text, inputs[1].Text) = (name, "بالا");
        form.GetAllInChildren<Button>().Last().Click();
        Pass(1);
    }

    /// <summary>
    /// Needs a player who is in a tribe, as the profile has to be there. The first wait lets the
    /// question appear, the second lets the server answer.
    /// </summary>
    void LeaveTribe()
    {
        Open(Navigator.ScreenType.tribe, ("selectedTab", (int)TribeBaseView.Type.profile));
        App.Scenes.Find<MyTribeProfileView>()!.SceneObject.GetAllInChildren<Button>().ElementAt(1).Click();
        Pass(1);
        Accept();
        Pass(1);
    }

    /// <summary>
    /// Counts in the game's inbox, not the server's. It gives 0 while no messages are loaded, so
    /// PassUntil can already ask during that time.
    /// </summary>
    static int Messages(ServerMessageManager.MessageType type) =>
        Hud.InboxIndicator.instance!.messages?.Count(message => message.Type == (short)type) ?? 0;
}
