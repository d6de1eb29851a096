using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.EndToEnd;

/// <summary>Tests several players on the same server, when another player acts before the player does.</summary>
public sealed class RivalTests : SocialTest
{
    const string TooLate = "coop_ship_load_too_late";

    public RivalTests() => Register("Rival");

    Account Me => Server.Accounts[0];

    /// <summary>Another elder of the player's tribe.</summary>
    Account Rival => Server.Accounts[1];

    TribeData Mine => Server.TribeOf(Me.Id)!;

    static List<InboxMessage> Letters => InboxIndicator.instance!.messages ?? [];

    static (int Carrots, int Gems) Has => (Player.storage.Count(Resource.Type.carrot), Player.pearl);

    /// <summary>
    /// A slot of the ship takes six carrots, and the player pays gems for missing carrots. The server receives the load too late.
    /// </summary>
    [Theory]
    [InlineData(8, "somebody loads")]
    [InlineData(2, "somebody loads")]
    [InlineData(0, "somebody loads")]
    [InlineData(2, "somebody loads while he thinks")]
    [InlineData(2, "he leaves his tribe")]
    [InlineData(2, "days pass")]
    public void A_player_who_loads_the_ship_too_late_gets_everything_back(int carrots, string meanwhile)
    {
        Pass(21 * 60, frame: 30);
        var tribe = Server.World.Race!.Tribes.Find(racing => racing.Id == Mine.Id)!;
        Server.ChooseShip(tribe, Server.World.Race.Ships[0], Rival.Id, Server.Now);
        var line = tribe.Ship!.ShipOrderLines[0];
        line.AvailableSlots = 1;
        (Me.Player.Storage[(int)Resource.Type.carrot], Me.Player.Pearl) = (carrots, 50);
        StartGame();
        CoopEventView.OpenShipScreen();
        Pass(12);
        var before = Has;
        IsOnline = false;
        LoadSlot(0, meanwhile == "somebody loads while he thinks" ? Load : null);
        var cost = (before.Carrots - Has.Carrots, before.Gems - Has.Gems);
        Assert.Equal((Math.Min(carrots, 6), carrots < 6), (cost.Item1, cost.Item2 > 0));

        if (meanwhile == "somebody loads")
            Load();
        else if (meanwhile == "he leaves his tribe")
            As(Me, "tribe/kick", $"targetPlayerId={Me.Id}");
        else if (meanwhile == "days pass")
            Clock.Advance(TimeSpan.FromDays(3));
        IsOnline = true;
        StartGame(); // The restart sends the event to the server.
        PassUntil(() => Letters.Exists(letter => letter.Body == TooLate));
        before = Has;
        Open(Navigator.ScreenType.inbox);
        Answer(MESSAGE_EVENT_RESOURCE_PACKAGE, "");
        Assert.Equal(cost, (Has.Carrots - before.Carrots, Has.Gems - before.Gems));

        var (has, xp) = (Has, Player.xp);
        StartGame();
        StartServer();
        StartGame();
        Assert.Equal((has, xp), (Has, Player.xp));
        Pass(3);
        Assert.DoesNotContain(Letters, letter => letter.Body == TooLate);

        void Load()
        {
            Server.Enter(() => Server.FillSlot(tribe, tribe.Ship, line, Rival.Id, Server.Now));
            Pass(0.5);
        }
    }

    [Fact]
    public void A_decision_of_one_tribe_leader_applies_to_all_leaders()
    {
        Mine.Members.RemoveAll(member => !Server.IsAccount(member.Id)); // Otherwise the simulated members would decide about the requests.
        var guest = Register("Guest");
        As(guest, "tribe/kick", $"targetPlayerId={guest.Id}");
        for (var i = 0; i < 2; i++) // A repeated request must have no further effect.
        {
            As(guest, "tribe/joinrequest", $"tribeId={Mine.Id}");
            As(guest, "relation/addFriend", $"friendPlayerName={Player.playerName}");
        }
        Pass(3);
        Assert.Equal((1, 1), (CountFrom(guest, MESSAGE_EVENT_JOIN_REQUEST), CountFrom(guest, MESSAGE_EVENT_FRIEND_REQUEST)));
        Open(Navigator.ScreenType.inbox);

        Mine.Members.AddRange(Enumerable.Range(900, 12).Select(id => new PlayerRecord(id, "Somebody")));
        Assert.Equal(409, AcceptAsRival());
        Mine.Members.RemoveAll(member => member.Name == "Somebody"); // Now the tribe has space, and the guest is still waiting.
        Assert.Equal(200, AcceptAsRival());
        Answer(MESSAGE_EVENT_JOIN_REQUEST, "reject"); // The player answers the same request at the same moment.
        Assert.Equal("inbox_decided_already", Alert);
        Assert.Equal(Mine, Server.TribeOf(guest.Id));
        Assert.Equal("decision=accept", Assert.Single(guest.Data.Inbox!, letter => letter.Type == (short)MESSAGE_EVENT_JOIN_RESULT).Url);

        As(Me, "relation/addFriend", "friendPlayerName=Guest"); // Now both players have asked each other for friendship.
        var answer = guest.Data.Inbox!.Single(letter => letter.SenderId == Me.Id);
        As(guest, "relation/decideFriendship", $"inboxMessageId={answer.Id}&decision=accept");
        Pass(1);
        Assert.Equal(0, CountFrom(guest, MESSAGE_EVENT_FRIEND_REQUEST)); // The request disappears even while the inbox is open.

        int AcceptAsRival()
        {
            var asked = Rival.Data.Inbox!.Single(letter => letter.Type == (short)MESSAGE_EVENT_JOIN_REQUEST);
            return As(Rival, "tribe/decidejoin", $"tribeId={Mine.Id}&inboxMessageId={asked.Id}&decision=accept");
        }
    }

    /// <summary>
    /// The tribe's leaders change, and finally the tribe is deleted. A new tribe must get a new id, or it would inherit the old chat and
    /// invitations.
    /// </summary>
    [Fact]
    public void A_request_to_join_moves_on_to_the_tribes_current_leaders()
    {
        Mine.Members.RemoveAll(member => !Server.IsAccount(member.Id));
        Mine.Members.Find(member => member.Id == Me.Id)!.TribeRole = (int)Tribe.TribeRole.CREATOR;
        var guest = Register("Guest");
        As(guest, "tribe/kick", $"targetPlayerId={guest.Id}");
        As(guest, "tribe/joinrequest", $"tribeId={Mine.Id}");
        Assert.True(IsAsked());
        As(Me, "tribe/demote", $"targetPlayerId={Rival.Id}");
        Assert.False(IsAsked());
        As(Me, "tribe/promote", $"targetPlayerId={Rival.Id}");
        Assert.True(IsAsked());

        As(Me, "tribe/demote", $"targetPlayerId={Rival.Id}");
        As(Me, "tribe/kick", $"targetPlayerId={Me.Id}");
        Assert.True(IsAsked());
        As(Rival, "tribe/kick", $"targetPlayerId={Rival.Id}");
        Assert.False(IsAsked());
        Assert.Equal("decision=reject", Assert.Single(guest.Data.Inbox!, letter => letter.Type == (short)MESSAGE_EVENT_JOIN_RESULT).Url);

        var ids = new HashSet<long>();
        for (var i = 0; i < 2; i++)
        {
            As(guest, "tribe/create", "name=Again&description=x&gems=0");
            ids.Add(Server.TribeOf(guest.Id)!.Id);
            As(guest, "tribe/kick", $"targetPlayerId={guest.Id}");
        }
        Assert.Equal(2, ids.Count);

        bool IsAsked() => Rival.Data.Inbox?.Exists(letter => letter.Type == (short)MESSAGE_EVENT_JOIN_REQUEST
            && letter.SenderId == guest.Id) == true;
    }

    /// <summary>
    /// The first response is lost, so the game repeats the request. The same request arrives once more after a restart of the server and
    /// many chat messages.
    /// </summary>
    [Fact]
    public void A_donation_counts_once_even_if_its_request_is_repeated()
    {
        var row = TribeChatController.instance!.GetChatList().Find(message => message.DonationRequest != null)!;
        var (wish, product) = (row.DonationRequest!.Id, row.DonationRequest.Product);
        Me.Player.Storage[product] = 5;
        StartGame();
        var (give, sent) = (Server.Paths["donation/donateOneItem"], new List<GameRequest>());
        Server.Paths["donation/donateOneItem"] = request =>
        {
            sent.Add(request);
            var answer = give(request);
            return sent.Count == 1 ? Reply.LostConnection : answer;
        };
        Player.RemoveResource(new(product, 1), Player.ResourceUpdateEvent.Donate, "");
        Assert.True(Ask(DonationRequestManager.SendDonation(row)));
        Assert.Equal((2, 1), (sent.Count, Server.FindRequest(wish)!.CurrentValue));

        for (var i = 0; i < 120; i++)
            Server.Say(Mine, Rival.Id, "hi", Server.Now);
        StartServer();
        Assert.Equal(200, Server.Paths["donation/donateOneItem"](sent[0] with { Sender = Me }).Status);
        Assert.Equal(1, Server.FindRequest(wish)!.CurrentValue);
        StartGame();
        Assert.Equal(4, Player.storage.Count((Resource.Type)product));
    }

    static int CountFrom(Account sender, ServerMessageManager.MessageType type) =>
        Letters.Count(letter => letter.SenderId == sender.Id && letter.Type == (short)type);
}
