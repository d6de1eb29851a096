using System.Text;
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.LocalServer;

/// <summary>
/// Tests that players get only what belongs to them, and get it only once, even if their games are modified or several players act at the
/// same time.
/// </summary>
public sealed class RightsTests : ServerTest
{
    const int Carrot = (int)Resource.Type.carrot, Ok = 200, NotFound = 404, Conflict = 409;

    // In a new world, the first tribe of a player would get the id of a simulated tribe.
    public RightsTests() => Server.World.LastNumber = 1000;

    /// <summary>The leader leaves, so the tribe needs another one.</summary>
    [Fact]
    public void The_member_with_the_highest_role_becomes_the_new_leader_of_a_tribe()
    {
        var (leader, member, elder) = (Register(), Register(), Register());
        var tribe = Found(leader);
        Server.Join(tribe, member.Id, Tribe.TribeRole.MEMBER);
        Server.Join(tribe, elder.Id, Tribe.TribeRole.ELDER);

        As(leader, "tribe/kick", $"targetPlayerId={leader.Id}");

        Assert.Equal((Tribe.TribeRole.CREATOR, Tribe.TribeRole.MEMBER), (Tribes.RoleIn(tribe, elder.Id), Tribes.RoleIn(tribe, member.Id)));
    }

    [Fact]
    public void An_invitation_is_valid_only_for_the_tribe_that_has_sent_it()
    {
        var (leader, guest) = (Register(), Register());
        var tribe = Found(leader);
        As(leader, "tribe/invite", $"targetPlayerId={guest.Id}");
        var other = Server.World.Tribes.First(other => other != tribe);

        Assert.Equal(NotFound, As(guest, "tribe/decideinvite", $"inboxMessageId={LastMessage(guest)}&tribeId={other.Id}&decision=accept"));
        Assert.Null(Server.TribeOf(guest.Id));
    }

    /// <summary>The second request is identical to the refused one, but must not get the same response.</summary>
    [Fact]
    public void An_invitation_to_a_full_tribe_can_be_accepted_as_soon_as_there_is_a_free_place()
    {
        var (leader, guest) = (Register(), Register());
        var tribe = Found(leader);
        As(leader, "tribe/invite", $"targetPlayerId={guest.Id}");
        var answer = $"inboxMessageId={LastMessage(guest)}&tribeId={tribe.Id}&decision=accept";
        tribe.Members.AddRange(Enumerable.Range(900, 20).Select(id => new PlayerRecord(id, "Somebody")));
        Assert.Equal(Conflict, As(guest, "tribe/decideinvite", answer));
        tribe.Members.RemoveAll(member => member.Name == "Somebody");

        Assert.Equal(Ok, As(guest, "tribe/decideinvite", answer));

        Assert.Equal(tribe, Server.TribeOf(guest.Id));
    }

    /// <summary>A modified game sends each event twice, and tries to collect a friend request as a gift.</summary>
    [Fact]
    public void A_gift_and_the_reward_for_an_invited_player_are_paid_only_once()
    {
        var (player, friend) = (Register(), Register());
        player.Data.Invitees = [new() { Id = 7, PlayerId = friend.Id, Name = "", InvitedPlayerPhase = 1 }];
        Server.Write(player.Id, MESSAGE_EVENT_FRIEND_REQUEST, friend.Id, "", Server.Now);
        var request = LastMessage(player);
        Server.Write(player.Id, MESSAGE_EVENT_GIFT, friend.Id, "", Server.Now);
        var gift = LastMessage(player);

        Do("OnGiftCollect", ("inboxMessageId", gift));
        Do("OnInviteRewardCollect", ("relationId", 7));
        var once = CountAfterEvents();
        Do("OnGiftCollect", ("inboxMessageId", gift));
        Do("OnGiftCollect", ("inboxMessageId", request));
        Do("OnInviteRewardCollect", ("relationId", 7));

        Assert.Equal(once, CountAfterEvents());

        int CountAfterEvents()
        {
            Server.ApplyEvents(player, ThriftCodec.FromBytes<LoginRequestData>(LogInRequest("")).RecoveryBatch!);
            return player.Player.Money + player.Player.Pearl + player.Player.Storage.Values.Sum();
        }
    }

    /// <summary>
    /// Only one piece is missing, but two are donated at the same time. The second request is collected before all pieces have arrived.
    /// </summary>
    [Fact]
    public void Donated_items_can_be_collected_only_once_and_only_by_the_player_who_has_requested_them()
    {
        var (owner, donor) = (Register(), Register());
        var tribe = Found(owner);
        Server.Join(tribe, donor.Id, Tribe.TribeRole.MEMBER);
        var request = Server.AddRequest(tribe, owner.Id, Carrot, count: 1, Server.Now);
        Assert.Equal(Conflict, Tell(owner, "donation/requestForDonation", "too early", request));

        Assert.Equal([Ok, Conflict], [Donate("first"), Donate("second")]);
        Assert.Equal([NotFound, Ok, Conflict], [Collect(donor, "1"), Collect(owner, "2"), Collect(owner, "3")]);

        request = Server.AddRequest(tribe, owner.Id, Carrot, count: 2, Server.Now);
        Assert.Equal([Ok, Ok, Conflict], [Donate("third"), Collect(owner, "4"), Donate("too late")]);

        int Donate(string message) => Tell(donor, "donation/donateOneItem", message, request);

        int Tell(Account who, string path, string message, DonationRequest about) => As(who, path,
            ThriftCodec.ToBytes(new ChatMessageData(Server.Describe(who.Id), "", Server.Now) { Id = message, DonationRequest = about }));

        // The server answers an identical request with its first response, so each request has another number.
        int Collect(Account who, string number) => As(who, "donation/collectById", $"donationRequestId={request.Id}&number={number}");
    }

    /// <summary>One player has left the tribe during the race. Another has not collected the greater reward of an earlier race yet.</summary>
    [Fact]
    public void A_race_rewards_only_the_remaining_members_and_replaces_no_greater_reward()
    {
        var (member, former, winner) = (Register(), Register(), Register());
        var tribe = Found(member);
        Server.Join(tribe, winner.Id, Tribe.TribeRole.MEMBER);
        winner.Data.CoopReward = new(1, 1, 90, (int)tribe.Id, 1);
        Server.World.Race = new()
        {
            Id = 2,
            Ships = [new() { AssignedToTribeId = (int)tribe.Id, GainedScore = 50, Products = [] }],
            Tribes = [new() { Id = (int)tribe.Id, Members = [member.Id, former.Id, winner.Id] }],
        };

        Server.ActionHandlers["rewardRace"](new() { Time = Server.Now, Name = "rewardRace" });

        Assert.Equal([50, null, 90], new[] { member, former, winner }.Select(account => account.Data.CoopReward?.UncollectedScore));
    }

    [Fact]
    public void A_removed_friend_also_loses_the_player_as_a_friend()
    {
        var (player, friend) = (Register(), Register());
        Server.Befriend(player.Id, friend.Id);

        As(player, "relation/removeFriend", $"friendPlayerId={friend.Id}");

        Assert.Empty(Server.TiesFrom(Tie.Kinds.friend, player.Id).Concat(Server.TiesFrom(Tie.Kinds.friend, friend.Id)));
    }

    [Fact]
    public void A_rejected_friend_request_makes_no_friends()
    {
        var (player, stranger) = (Register(), Register());
        As(stranger, "relation/addFriend", $"friendPlayerName={player.Player.Name}");

        Assert.Equal(Ok, As(player, "relation/decideFriendship", $"inboxMessageId={LastMessage(player)}&decision=reject"));

        Assert.Null(Server.FindTie(Tie.Kinds.friend, player.Id, stranger.Id));
    }

    /// <summary>Creates a player without a tribe.</summary>
    Account Register()
    {
        var account = Server.Register();
        As(account, "tribe/kick", $"targetPlayerId={account.Id}");
        return account;
    }

    TribeData Found(Account leader)
    {
        Assert.Equal(Ok, As(leader, "tribe/create", "name=Kites&description=&gems=0"));
        return Server.TribeOf(leader.Id)!;
    }

    static long LastMessage(Account account) => account.Data.Inbox![^1].Id;

    int As(Account who, string path, string form) => As(who, path, Encoding.UTF8.GetBytes(form));

    int As(Account who, string path, byte[] body)
    {
        var status = 0;
        Server.Enter(() => status = Server.Paths[path](new(new("http://server/" + path), body, who)).Status);
        return status;
    }
}
