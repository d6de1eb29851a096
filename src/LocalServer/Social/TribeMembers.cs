using static Pellorin.Core.ServerMessageManager.MessageType;
using static Pellorin.Social.Tribe;

namespace Pellorin.LocalServer;

/// <summary>
/// Lets players join and leave tribes, and lets tribe leaders (the creator and the elders) promote, demote and remove members.
/// </summary>
static class TribeMembers
{
    const int Conflict = 409;

    public static void AddTo(GameServer server)
    {
        server.Paths["tribe/joinrequest"] = request => Apply(server, request);
        server.Once("tribe/decidejoin", request => DecideJoin(server, request));
        server.Paths["tribe/invite"] = request => Invite(server, request);
        server.Once("tribe/decideinvite", request => DecideInvite(server, request));
        server.Paths["tribe/kick"] = request => Kick(server, request);
        server.Paths["tribe/promote"] = request => Change(server, request, TribeRole.MEMBER, TribeRole.ELDER, "[TRIBE_MEMBER_PROMOTE]");
        server.Paths["tribe/demote"] = request => Change(server, request, TribeRole.ELDER, TribeRole.MEMBER, "[TRIBE_MEMBER_DEMOTE]");

        // Actions of simulated players: a tribe leader accepts an applicant, a player applies to a tribe, and a player accepts an
        // invitation.
        server.ActionHandlers["admit"] = act =>
        {
            if (server.FindTribe(act.About) is { } tribe)
                Answer(server, act.Who, tribe, server.TryJoin(tribe, act.Who, act.Time), act.Time);
        };
        server.ActionHandlers["apply"] = act =>
        {
            if (server.FindTribe(act.About) is { } tribe && server.TribeOf(act.Who) == null)
                Ask(server, act.Who, tribe, act.Time);
        };
        server.ActionHandlers["accept"] = act =>
        {
            if (server.FindTribe(act.About) is { } tribe && server.TryJoin(tribe, act.Who, act.Time))
                foreach (var leader in Leaders(tribe))
                    server.Write(leader, MESSAGE_EVENT_INVITE_RESULT, act.Who, tribe.Name, act.Time, icon: "tribe-button-icon");
        };
    }

    extension(GameServer server)
    {
        /// <summary>Moves a player to a tribe if the tribe has space.</summary>
        /// <returns>False if the tribe is full or the player is already a member.</returns>
        bool TryJoin(TribeData tribe, int playerId, int time)
        {
            if (server.TribeOf(playerId) == tribe || tribe.Members.Count >= server.RoomIn(tribe))
                return false;
            server.Leave(playerId, "[TRIBE_MEMBER_LEFT]", time);
            server.Join(tribe, playerId, TribeRole.MEMBER);
            server.Say(tribe, playerId, TribeChatController.TribeChanged, time);
            if (server.AccountOf(playerId) is { } account)
                server.Plan("welcome", tribe.Id, time + SimulatedReactions.WelcomeDelay, text: account.Data.Language);
            return true;
        }

        /// <summary>Removes a player from the player's tribe, and writes a notice about it into the tribe's chat.</summary>
        /// <remarks>Deletes the tribe if it has no members left. If its leader has left, another member becomes the leader.</remarks>
        void Leave(int playerId, string notice, int time)
        {
            if (server.TribeOf(playerId) is not { } tribe)
                return;
            // These players have applied to the tribe and not to this leader, so their applications must not get lost.
            var waiting = server.ApplicantsOf(playerId);
            tribe.Members.RemoveAll(member => member.Id == playerId);
            // Otherwise, the player would have to wait before asking the next tribe. A request with donated items stays, so that the player
            // can still collect them.
            server.World.Requests.RemoveAll(request => request.Owner.Id == playerId && (request.IsCollected || request.CurrentValue == 0));
            server.RemoveAnswered(MESSAGE_EVENT_JOIN_REQUEST, (leader, _) => leader.Id == playerId);
            server.Say(tribe, playerId, notice, time);
            if (tribe.Members.Count == 0)
            {
                server.World.Tribes.Remove(tribe);
                waiting.ForEach(applicant => Answer(server, applicant, tribe, isAccepted: false, time));
                return;
            }
            if (!tribe.Members.Exists(member => member.TribeRole == (int)TribeRole.CREATOR))
                tribe.Members.MaxBy(member => member.TribeRole)!.TribeRole = (int)TribeRole.CREATOR;
            waiting.ForEach(applicant => Apply(server, applicant, tribe, time));
        }

        /// <summary>Returns the ids of the players whose applications to the tribe wait in a leader's inbox.</summary>
        /// <remarks>The tribe's other leaders have received the same applications.</remarks>
        List<int> ApplicantsOf(int leader) => (server.AccountOf(leader)?.Data.Inbox ?? [])
            .FindAll(message => message.Type == (short)MESSAGE_EVENT_JOIN_REQUEST).ConvertAll(message => (int)message.SenderId);

        int RoomIn(TribeData tribe) =>
            server.Accounts[0].Ask("maxMembersLimitByLevel", "tribe", ("tribeLevel", tribe.Level)).AsInt;
    }

    static IEnumerable<int> Leaders(TribeData tribe) =>
        tribe.Members.Where(member => member.TribeRole >= (int)TribeRole.ELDER).Select(member => member.Id);

    static Reply Apply(GameServer server, GameRequest request)
    {
        var id = request.Account.Id;
        if (server.FindTribe(request.Number("tribeId")) is not { } tribe)
            return Reply.NotFound;
        if (server.TribeOf(id) != null)
            return Reply.Forbidden;
        Apply(server, id, tribe, server.Now);
        return new(200);
    }

    /// <summary>Sends a player's application to the leaders of a tribe.</summary>
    /// <remarks>If one of them is a simulated player, the application is accepted after a few seconds, unless the tribe is full.</remarks>
    static void Apply(GameServer server, int id, TribeData tribe, int time)
    {
        if (Leaders(tribe).All(server.IsAccount))
            Ask(server, id, tribe, time);
        // The player may have applied twice, but must be accepted only once.
        else if (!server.World.Acts.Exists(act => (act.Name, act.Who, act.About) == ("admit", id, tribe.Id)))
            server.Plan("admit", tribe.Id, time + SimulatedReactions.AgreementDelay, id);
    }

    static void Ask(GameServer server, int id, TribeData tribe, int time)
    {
        foreach (var leader in Leaders(tribe))
            server.Write(leader, MESSAGE_EVENT_JOIN_REQUEST, id, "", time);
    }

    /// <summary>Accepts or rejects a player's application to a tribe, as a leader of the tribe has decided.</summary>
    /// <remarks>Only a leader of the tribe can decide, and only while the application waits for an answer.</remarks>
    static Reply DecideJoin(GameServer server, GameRequest request)
    {
        var (account, id) = (request.Account, request.Number("inboxMessageId"));
        if (server.TribeOf(account.Id) is not { } tribe || tribe.Id != request.Number("tribeId")
            || Tribes.RoleIn(tribe, account.Id) < TribeRole.ELDER)
            return Reply.NotFound; // The player may have lost the leading role while the inbox was open.
        if (server.Take(account, id, MESSAGE_EVENT_JOIN_REQUEST) is not { } asked || server.TribeOf((int)asked.SenderId) != null)
            return Reply.NotFound; // Another leader was faster, or the applicant has joined another tribe.
        var applicant = (int)asked.SenderId;
        var isAccepted = request["decision"] == "accept";
        if (isAccepted && !server.TryJoin(tribe, applicant, server.Now))
        {
            Ask(server, applicant, tribe, server.Now); // The application waits in the inboxes until the tribe has a free place.
            return new(Conflict);
        }
        server.RemoveAnswered(MESSAGE_EVENT_JOIN_REQUEST,
            (leader, other) => other.SenderId == applicant && server.TribeOf(leader.Id) == tribe);
        Answer(server, applicant, tribe, isAccepted, server.Now);
        return server.Show(tribe);
    }

    static void Answer(GameServer server, int applicant, TribeData tribe, bool isAccepted, int time) =>
        server.Write(applicant, MESSAGE_EVENT_JOIN_RESULT, 0, tribe.Name, time, "decision=" + (isAccepted ? "accept" : "reject"),
            "tribe-button-icon");

    static Reply Invite(GameServer server, GameRequest request)
    {
        var (id, target) = (request.Account.Id, request.Number("targetPlayerId"));
        if (server.TribeOf(id) is not { } tribe || Tribes.RoleIn(tribe, id) < TribeRole.ELDER)
            return Reply.Forbidden;
        if (!server.Players.Contains(target))
            return Reply.NotFound;
        if (server.IsAccount(target))
            server.Write(target, MESSAGE_EVENT_INVITE_TO_TRIBE, id, tribe.Name, server.Now, "tribeId=" + tribe.Id, "tribe-button-icon");
        else
            server.Plan("accept", tribe.Id, server.Now + SimulatedReactions.AgreementDelay, target);
        return new(200);
    }

    static Reply DecideInvite(GameServer server, GameRequest request)
    {
        var (account, id) = (request.Account, request.Number("inboxMessageId"));
        var isAccepted = request["decision"] == "accept";
        if (isAccepted && server.TribeOf(account.Id) != null)
            return Reply.Forbidden;
        if (server.Take(account, id, MESSAGE_EVENT_INVITE_TO_TRIBE) is not { } invitation)
            return Reply.NotFound;
        if (!isAccepted)
            return new(200);
        if (server.FindTribe(request.Number("tribeId")) is not { } tribe || invitation.Url != "tribeId=" + tribe.Id)
            return Reply.NotFound;
        if (!server.TryJoin(tribe, account.Id, server.Now))
        {
            account.Data.Inbox!.Add(invitation); // The invitation stays valid until the tribe has a free place.
            return new(Conflict);
        }
        server.Write((int)invitation.SenderId, MESSAGE_EVENT_INVITE_RESULT, account.Id, tribe.Name, server.Now, icon: "tribe-button-icon");
        return server.Show(tribe);
    }

    /// <summary>Removes a member from the tribe, as requested by a leader of the tribe or by the member.</summary>
    static Reply Kick(GameServer server, GameRequest request)
    {
        var (id, target) = (request.Account.Id, request.Number("targetPlayerId"));
        if (server.TribeOf(id) is not { } tribe || server.TribeOf(target) != tribe
            || id != target && !IsAbove(tribe, id, target))
            return Reply.Forbidden;
        server.Leave(target, id == target ? "[TRIBE_MEMBER_LEFT]" : TribeChatController.TribeChanged, server.Now);
        return new(200);
    }

    static Reply Change(GameServer server, GameRequest request, TribeRole from, TribeRole to, string notice)
    {
        var (id, target) = (request.Account.Id, request.Number("targetPlayerId"));
        if (server.TribeOf(id) is not { } tribe || Tribes.RoleIn(tribe, target) != from || !IsAbove(tribe, id, target))
            return Reply.Forbidden;
        tribe.Members.Find(member => member.Id == target)!.TribeRole = (int)to;
        if (to == TribeRole.ELDER)
            server.ApplicantsOf(id).ForEach(applicant => Ask(server, applicant, tribe, server.Now));
        else
            server.RemoveAnswered(MESSAGE_EVENT_JOIN_REQUEST, (leader, _) => leader.Id == target);
        server.Say(tribe, target, notice, server.Now);
        return new(200);
    }

    /// <summary>
    /// Whether the tribe member <paramref name="id"/> has a higher role than the member <paramref name="target"/>, and may therefore
    /// remove, promote or demote that member.
    /// </summary>
    /// <remarks>The leader may do this with all others, an elder only with ordinary members.</remarks>
    static bool IsAbove(TribeData tribe, int id, int target) =>
        Tribes.RoleIn(tribe, id) >= TribeRole.ELDER && Tribes.RoleIn(tribe, id) > Tribes.RoleIn(tribe, target);
}
