using static Pellorin.Core.ServerMessageManager.MessageType;
using static Pellorin.Social.Tribe;

namespace Pellorin.LocalServer;

/// <summary>How players come into a tribe, rise in it and leave it.</summary>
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

        // a made-up player leads a tribe, wants to be in one, or is asked into one
        server.Acts["admit"] = act =>
        {
            if (server.FindTribe(act.About) is { } tribe)
                Answer(server, act.Who, tribe, server.TryJoin(tribe, act.Who, act.Time), act.Time);
        };
        server.Acts["apply"] = act =>
        {
            if (server.FindTribe(act.About) is { } tribe && server.TribeOf(act.Who) == null)
                Ask(server, act.Who, tribe, act.Time);
        };
        server.Acts["accept"] = act =>
        {
            if (server.FindTribe(act.About) is { } tribe && server.TryJoin(tribe, act.Who, act.Time))
                foreach (var leader in Leaders(tribe))
                    server.Write(leader, MESSAGE_EVENT_INVITE_RESULT, act.Who, tribe.Name, act.Time, icon: "tribe-button-icon");
        };
    }

    extension(GameServer server)
    {
        /// <returns>False if it is full, or he is in it.</returns>
        bool TryJoin(TribeData tribe, int playerId, int time)
        {
            if (server.TribeOf(playerId) == tribe || tribe.Members.Count >= server.RoomIn(tribe))
                return false;
            server.Leave(playerId, "[TRIBE_MEMBER_LEFT]", time);
            server.Join(tribe, playerId, TribeRole.MEMBER);
            server.Say(tribe, playerId, TribeChatController.TribeChanged, time);
            return true;
        }

        /// <summary>When the last one has left, the tribe is no more; when its leader has, another one leads.</summary>
        void Leave(int playerId, string notice, int time)
        {
            if (server.TribeOf(playerId) is not { } tribe)
                return;
            var waiting = server.ApplicantsOf(playerId); // they have asked this tribe, not him
            tribe.Members.RemoveAll(member => member.Id == playerId);
            server.Settle(MESSAGE_EVENT_JOIN_REQUEST, (leader, _) => leader.Id == playerId);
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

        /// <summary>Who waits for a leader's answer; the tribe's other leaders have been asked, too.</summary>
        List<int> ApplicantsOf(int leader) => (server.AccountOf(leader)?.Data.Inbox ?? [])
            .FindAll(message => message.Type == (short)MESSAGE_EVENT_JOIN_REQUEST).ConvertAll(message => (int)message.SenderId);

        int RoomIn(TribeData tribe) =>
            server.Accounts[0].Ask("maxMembersLimitByLevel", "tribe", ("tribeLevel", new(tribe.Level))).AsInt;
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

    /// <summary>Players answer when they like, a made-up leader soon.</summary>
    static void Apply(GameServer server, int id, TribeData tribe, int time)
    {
        if (Leaders(tribe).All(server.IsAccount))
            Ask(server, id, tribe, time);
        else if (!server.World.Acts.Exists(act => (act.Name, act.Who, act.About) == ("admit", id, tribe.Id))) // he asks again
            server.Plan("admit", tribe.Id, time + Neighbours.Thought, id);
    }

    static void Ask(GameServer server, int id, TribeData tribe, int time)
    {
        foreach (var leader in Leaders(tribe))
            server.Write(leader, MESSAGE_EVENT_JOIN_REQUEST, id, "", time);
    }

    /// <summary>Only who leads the tribe can decide, and only as long as there is something to decide.</summary>
    static Reply DecideJoin(GameServer server, GameRequest request)
    {
        var (account, id) = (request.Account, request.Number("inboxMessageId"));
        if (server.TribeOf(account.Id) is not { } tribe || tribe.Id != request.Number("tribeId")
            || Tribes.RoleIn(tribe, account.Id) < TribeRole.ELDER)
            return Reply.NotFound; // no more: his inbox was open
        if (server.Take(account, id, MESSAGE_EVENT_JOIN_REQUEST) is not { } asked || server.TribeOf((int)asked.SenderId) != null)
            return Reply.NotFound; // another leader was faster, or the applicant has found a tribe
        var applicant = (int)asked.SenderId;
        var isAccepted = request["decision"] == "accept";
        if (isAccepted && !server.TryJoin(tribe, applicant, server.Now))
        {
            Ask(server, applicant, tribe, server.Now); // he waits until there is room
            return new(Conflict);
        }
        server.Settle(MESSAGE_EVENT_JOIN_REQUEST, (leader, other) => other.SenderId == applicant && server.TribeOf(leader.Id) == tribe);
        Answer(server, applicant, tribe, isAccepted, server.Now);
        return server.Show(tribe);
    }

    static void Answer(GameServer server, int applicant, TribeData tribe, bool isAccepted, int time) =>
        server.Write(applicant, MESSAGE_EVENT_JOIN_RESULT, 0, tribe.Name, time, "decision=" + (isAccepted ? "accept" : "reject"), "tribe-button-icon");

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
            server.Plan("accept", tribe.Id, server.Now + Neighbours.Thought, target);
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
            account.Data.Inbox!.Add(invitation); // it holds until there is room
            return new(Conflict);
        }
        server.Write((int)invitation.SenderId, MESSAGE_EVENT_INVITE_RESULT, account.Id, tribe.Name, server.Now, icon: "tribe-button-icon");
        return server.Show(tribe);
    }

    /// <summary>Who removes himself leaves.</summary>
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
            server.Settle(MESSAGE_EVENT_JOIN_REQUEST, (leader, _) => leader.Id == target);
        server.Say(tribe, target, notice, server.Now);
        return new(200);
    }

    /// <summary>The leader may do it with all others, an elder with plain members.</summary>
    static bool IsAbove(TribeData tribe, int id, int target) =>
        Tribes.RoleIn(tribe, id) >= TribeRole.ELDER && Tribes.RoleIn(tribe, id) > Tribes.RoleIn(tribe, target);
}
