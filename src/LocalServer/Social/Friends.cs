using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.LocalServer;

/// <summary>Lets players find each other and become friends.</summary>
static class Friends
{
    const int FoundAtOnce = 10;

    public static void AddTo(GameServer server)
    {
        server.Paths["relation/getAllFriends"] = request => List(server, request.Account);
        server.Paths["relation/search"] = request => Search(server, request);
        server.Paths["relation/addFriend"] = request => Ask(server, request);
        server.Once("relation/decideFriendship", request => Decide(server, request));
        server.Paths["relation/removeFriend"] = request =>
        {
            server.RemoveTie(Tie.Kinds.friend, request.Account.Id, request.Number("friendPlayerId"));
            server.RemoveTie(Tie.Kinds.friend, request.Number("friendPlayerId"), request.Account.Id);
            return new(200);
        };
        server.ActionHandlers["befriend"] = act =>
        {
            // The player may have sent the friend request twice, but must be accepted only once.
            if (server.FindTie(Tie.Kinds.friend, act.Who, (int)act.About) == null)
                Agree(server, act.Who, (int)act.About, act.Time);
        };
    }

    /// <summary>Returns the player's friends.</summary>
    /// <remarks>The list includes the player, because the game shows the player's rank among the friends.</remarks>
    static FriendListData List(GameServer server, Account account) => new()
    {
        InvitedPlayers = server.InviteesOf(account),
        FriendPlayers = [.. server.TiesFrom(Tie.Kinds.friend, account.Id).Select(tie => tie.To).Prepend(account.Id).Select(id =>
        {
            var friend = server.Describe(id);
            friend.Score = friend.Xp;
            friend.LastGiftSentAt = server.FindTie(Tie.Kinds.friend, account.Id, id)?.Time ?? 0;
            friend.LastGiftReceivedAt = server.FindTie(Tie.Kinds.friend, id, account.Id)?.Time ?? 0;
            return friend;
        })],
    };

    /// <summary>Returns the players whose names contain the search text, up to a maximum number.</summary>
    /// <remarks>The text "recentplayers" finds players who are not friends of the player yet.</remarks>
    static PlayerRecordList Search(GameServer server, GameRequest request)
    {
        var (id, query) = (request.Account.Id, request["query"]);
        return new()
        {
            Players = [.. server.Players.Where(other => query == "recentplayers"
                ? other != id && server.FindTie(Tie.Kinds.friend, id, other) == null
                    : Profiles.IsFound(server.NameOf(other), query))
                .Take(FoundAtOnce).Select(server.Describe)],
        };
    }

    static Reply Ask(GameServer server, GameRequest request)
    {
        var id = request.Account.Id;
        if (server.FindPlayer(request["friendPlayerName"]) is not { } friend || friend == id)
            return Reply.NotFound;
        if (server.FindTie(Tie.Kinds.friend, id, friend) != null)
            return new(409);
        if (server.IsAccount(friend))
            server.Write(friend, MESSAGE_EVENT_FRIEND_REQUEST, id, "", server.Now);
        else
            server.Plan("befriend", id, server.Now + SimulatedReactions.AgreementDelay, friend);
        return new(200);
    }

    /// <summary>Accepts or rejects a friend request in the player's inbox.</summary>
    /// <remarks>Refuses the decision if the player's inbox contains no such request.</remarks>
    static Reply Decide(GameServer server, GameRequest request)
    {
        if (server.Take(request.Account, request.Number("inboxMessageId"), MESSAGE_EVENT_FRIEND_REQUEST) is not { } asked)
            return Reply.NotFound;
        if (request["decision"] == "accept")
            Agree(server, request.Account.Id, (int)asked.SenderId, server.Now);
        return new(200);
    }

    static void Agree(GameServer server, int id, int friend, int time)
    {
        server.Befriend(id, friend);
        server.Write(friend, MESSAGE_EVENT_FRIEND_ACCEPTED, id, "", time);
    }
}
