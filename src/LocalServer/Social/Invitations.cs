namespace Pellorin.LocalServer;

/// <summary>What players get for bringing others into the game.</summary>
static class Invitations
{
    const int Phases = 3;

    /// <summary>Before it nobody is asked to invite, nor has anybody invited.</summary>
    const int FirstLevel = 8;

    static readonly Dictionary<string, int> _thanks = new() { ["gem"] = 10 };

    public static void AddTo(GameServer server)
    {
        server.Paths["relation/invitedByFriend"] = request => Enter(server, request);
        server.On("OnInviteRewardCollect", action =>
        {
            if (action.Account.Data.Invitees?.Find(invitee => invitee.Id == action.Number("relationId")) is not { } invitee
                || invitee.InvitationRewardCollectPhase >= invitee.InvitedPlayerPhase)
                return;
            var phase = ++invitee.InvitationRewardCollectPhase;
            action.Player.Pearl += action.Account.Ask("invitationGemsForInviter", "player", ("phase", new(phase))).AsInt;
        });
    }

    extension(GameServer server)
    {
        /// <summary>Two of the made-up players, one at the beginning of his way and one at its end.</summary>
        public List<InvitedPlayerRecord> InviteesOf(Account account)
        {
            if (account.Player.Level < FirstLevel)
                return account.Data.Invitees ?? [];
            return account.Data.Invitees ??= [.. ((int[])[1, Phases])
                .SelectMany(phase => server.Content.People.All.Where(person => PhaseOf(account, person) == phase).Take(1))
                .Select((person, index) => new InvitedPlayerRecord
                {
                    Id = 1 + index, PlayerId = person.Id, Name = person.Name, Level = person.Level, InvitedPlayerPhase = PhaseOf(account, person),
                })];
        }

        /// <summary>What one tells whom one invites. The made-up players' is their name.</summary>
        public int? FindByCode(string code) =>
            server.Accounts.FirstOrDefault(account => IsSame(account.Player.InvitationCode, code) && code != "")?.Id
            ?? server.Content.People.All.FirstOrDefault(person => IsSame(person.Name, code))?.Id;
    }

    static bool IsSame(string code, string typed) => code.Equals(typed, StringComparison.OrdinalIgnoreCase);

    static int PhaseOf(Account account, Person person) => Enumerable.Range(1, Phases)
        .Count(phase => account.Ask("invitationRedeemLevel", "player", ("phase", new(phase))).AsInt <= person.Level);

    static Reply Enter(GameServer server, GameRequest request)
    {
        var account = request.Account;
        if (server.FindByCode(request["invitationCode"].Trim()) is not { } inviter || inviter == account.Id)
            return Reply.NotFound;
        if (account.Player.UsedInvitationCode)
            return new(409);
        account.Player.UsedInvitationCode = true;
        server.Befriend(account.Id, inviter);
        server.Give(account, _thanks);
        if (server.AccountOf(inviter) is { } other)
            (other.Data.Invitees ??= []).Add(new()
            {
                Id = ++server.World.LastNumber, PlayerId = account.Id, Name = account.Player.Name, Level = account.Player.Level,
                InvitedPlayerPhase = 1,
            });
        return new NetworkResultData { Reward = Gifts.ByNumber(_thanks) };
    }
}
