namespace Pellorin.LocalServer;

/// <summary>Rewards players for inviting others to the game.</summary>
static class Invitations
{
    const int Phases = 3;

    static readonly Dictionary<string, int> thanks = new() { ["gem"] = 10 };

    public static void AddTo(GameServer server)
    {
        server.Once("relation/invitedByFriend", request => Enter(server, request));
        server.On("OnInviteRewardCollect", action =>
        {
            if (action.Account.Data.Invitees?.Find(invitee => invitee.Id == action.Number("relationId")) is not { } invitee
                || invitee.InvitationRewardCollectPhase >= invitee.InvitedPlayerPhase)
                return;
            var phase = ++invitee.InvitationRewardCollectPhase;
            action.Player.Pearl += action.Account.Ask("invitationGemsForInviter", "player", ("phase", phase)).AsInt;
        });
    }

    extension(GameServer server)
    {
        /// <summary>
        /// Returns the players whom the owner of the account has invited to the game, with their current names and levels.
        /// </summary>
        public List<InvitedPlayerRecord> InviteesOf(Account account)
        {
            var invitees = account.Data.Invitees ?? [];
            // Older versions added simulated players whom nobody had invited.
            invitees.RemoveAll(invitee => invitee.InvitationRewardCollectPhase == 0 && !server.IsAccount(invitee.PlayerId));
            foreach (var invitee in invitees)
            {
                var friend = server.Describe(invitee.PlayerId);
                (invitee.Name, invitee.Level) = (friend.Name, friend.Level);
                // The player gets a reward each time the friend reaches certain levels. Simulated players rise too slowly for that, so all
                // rewards for them are available at once.
                invitee.InvitedPlayerPhase = server.IsAccount(friend.Id) ? Math.Max(1, PhaseOf(account, friend.Level)) : Phases;
            }
            return invitees;
        }

        /// <summary>Returns the id of the player with the given invitation code, or null if the code is unknown.</summary>
        /// <remarks>The code of a simulated player is the player's name.</remarks>
        public int? FindByCode(string code) =>
            server.Accounts.FirstOrDefault(account => Profiles.IsSameName(account.Player.InvitationCode, code) && code != "")?.Id
            ?? server.Content.People.All.FirstOrDefault(person => Profiles.IsSameName(person.Name, code))?.Id;
    }

    static int PhaseOf(Account account, int level) => Enumerable.Range(1, Phases)
        .Count(phase => account.Ask("invitationRedeemLevel", "player", ("phase", phase)).AsInt <= level);

    static Reply Enter(GameServer server, GameRequest request)
    {
        var account = request.Account;
        if (server.FindByCode(request["invitationCode"].Trim()) is not { } inviter || inviter == account.Id
            || account.Data.Invitees?.Exists(invitee => invitee.PlayerId == inviter) == true)
            // Players cannot use their own invitation code, or the code of a player whom they have invited themselves.
            return Reply.NotFound;
        if (account.Player.UsedInvitationCode)
            return new(409);
        account.Player.UsedInvitationCode = true;
        server.Befriend(account.Id, inviter);
        server.Give(account, thanks);
        if (server.AccountOf(inviter) is { } other)
            (other.Data.Invitees ??= []).Add(new() { Id = ++server.World.LastNumber, PlayerId = account.Id, Name = account.Player.Name });
        return new NetworkResultData { Reward = Gifts.ByNumber(thanks) };
    }
}
