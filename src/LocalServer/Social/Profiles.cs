namespace Pellorin.LocalServer;

/// <summary>Provides the profiles of all players, as other players see them.</summary>
/// <remarks>Simulated players have profiles, too, so the rest of the server can treat them like all others.</remarks>
static class Profiles
{
    public static void AddTo(GameServer server)
    {
        server.Paths["player/playerExtendedRecordByName"] = request =>
            server.FindPlayer(request["playername"]) is { } id ? Extend(server, server.Describe(id)) : Reply.NotFound;
        server.Paths["report/userReport"] = request =>
        {
            Log.Info($"The player {request.Account.Id} reports a {request["userReportType"]}: {request["name"]}");
            return new(200);
        };
    }

    extension(GameServer server)
    {
        /// <summary>The ids of all players, including the simulated ones.</summary>
        public IEnumerable<int> Players =>
            server.Accounts.Select(account => account.Id).Concat(server.Content.People.All.Select(person => person.Id));

        public int? FindPlayer(string name) => server.Players.Where(id => server.NameOf(id) == name).Cast<int?>().FirstOrDefault();

        public string NameOf(int id) => server.AccountOf(id)?.Player.Name ?? server.PersonOf(id).Name;

        /// <summary>Returns the account of the player with the given id, or null for a simulated player.</summary>
        public Account? AccountOf(int id) => server.Accounts.FirstOrDefault(account => account.Id == id);

        public SimulatedPlayer PersonOf(int id) =>
            server.Content.People.All.FirstOrDefault(person => person.Id == id)
                ?? throw new KeyNotFoundException($"there is no player {id}");

        public PlayerRecord Describe(int id)
        {
            var now = server.Now;
            var record = server.AccountOf(id) is { Player: var player } ? Describe(player) : Describe(server, server.PersonOf(id), now);
            record.Id = id;
            record.Rank = server.RankOf(record.Xp, now);
            record.LikesReceivedCount += server.TiesTo(Tie.Kinds.like, id).Count();
            if (server.TribeOf(id) is { } tribe)
            {
                var member = tribe.Members.Find(member => member.Id == id)!;
                (record.TribeName, record.TribeRole, record.DonationCount) = (tribe.Name, member.TribeRole, member.DonationCount);
            }
            return record;
        }

        /// <summary>Returns the rank among all players for the given amount of experience.</summary>
        /// <param name="time">The time for which the experience of simulated players is calculated, in seconds since 1970.</param>
        public int RankOf(int xp, int time) =>
            1 + server.Content.People.All.Count(other => server.XpOf(other, time) > xp)
            + server.Accounts.Count(other => other.Player.Xp > xp);

        /// <summary>Returns the experience of a simulated player at the given time, in seconds since 1970.</summary>
        /// <remarks>In a world from an older version, overdue actions can ask for a time before <see cref="WorldData.Begin"/>.</remarks>
        int XpOf(SimulatedPlayer person, int time) => person.GetXp(TimeSpan.FromSeconds(Math.Max(0, time - server.World.Begin)));

        /// <summary>Whether a player already has the given name.</summary>
        /// <remarks>Names must be unique, because the game identifies its player by name in a tribe.</remarks>
        public bool IsTaken(string name) =>
            server.Players.Any(id => IsSameName(server.NameOf(id), name));
    }

    /// <summary>Whether two names count as the same, so that only one player can have them.</summary>
    /// <remarks>Ignores case, and treats the digits of all scripts as equal.</remarks>
    public static bool IsSameName(string name, string other) =>
        Toolbox.ToLatinDigits(name).Equals(Toolbox.ToLatinDigits(other), StringComparison.OrdinalIgnoreCase);

    /// <summary>Whether the name of a player or tribe contains the search text.</summary>
    /// <remarks>
    /// Ignores case, spaces and half-spaces, and treats the digits of all scripts as equal. Letters that differ between Persian and Arabic
    /// keyboards also count as equal, as does an alef with or without the sign above it.
    /// </remarks>
    public static bool IsFound(string name, string query) =>
        ToSearched(name).Contains(ToSearched(query), StringComparison.OrdinalIgnoreCase);

    static string ToSearched(string text) =>
        Toolbox.ToLatinDigits(text).Replace('ي', 'ی').Replace('ى', 'ی').Replace('ك', 'ک').Replace('آ', 'ا')
            .Replace('أ', 'ا').Replace(" ", "").Replace("\u200C", "");

    static PlayerRecord Describe(LoadData player) => new()
    {
        Name = player.Name, Level = player.Level, Xp = player.Xp, League = player.CurrentLeague,
        LeaguePoints = Math.Max(player.LeaguePoints, Rankings.LeaguePointsFor(player.Xp)),
        OrderCount = player.Setting(ProfileKeyValueManager.METRIC_DELIVERED_ORDERS),
    };

    static PlayerRecord Describe(GameServer server, SimulatedPlayer person, int time)
    {
        var xp = server.XpOf(person, time);
        return new()
        {
            Name = person.Name, Level = server.Content.People.LevelOf(xp), Xp = xp, LikesReceivedCount = person.Likes, OrderCount = xp / 40,
            LeaguePoints = Rankings.LeaguePointsFor(xp),
        };
    }

    /// <summary>Adds the totals of a player's whole time in the game to a profile, such as the number of fulfilled orders.</summary>
    static PlayerRecord Extend(GameServer server, PlayerRecord record)
    {
        record.TribeName ??= "0";
        record.TotalTribeDonation = record.DonationCount;
        record.GiftsSent = server.TiesFrom(Tie.Kinds.friend, record.Id).Count(tie => tie.Time > 0);
        record.TotalOrdersCompleted = record.OrderCount;
        if (server.AccountOf(record.Id) is { Player: var player } account)
        {
            record.CityPopulation = player.Residents.Sum(house => account.Ask("population", house).AsInt);
            record.StorageCapacity = player.Supports.Where(thing => thing.Type == (int)MapElement.Type.storage)
                .Sum(storage => account.Ask("capacity", storage).AsInt);
            record.TotalCaravansariesCompleted = player.Setting(ProfileKeyValueManager.METRIC_DELIVERED_CARAVANS);
            record.TotalIncome = player.Setting(ProfileKeyValueManager.METRIC_TOTAL_GOLD);
            record.TotalCoopContribution = account.Data.TribeLoads;
            record.TotalTribeDonation = Math.Max(record.DonationCount, account.Data.TribeGifts);
            record.GiftsSent = Math.Max(record.GiftsSent, account.Data.GiftsSent);
        }
        else
        {
            (record.CityPopulation, record.StorageCapacity) = (record.Level * 12, record.Level * 25);
            record.TotalCaravansariesCompleted = record.OrderCount / 9;
            (record.TotalIncome, record.TotalCoopContribution) = (record.Xp * 7, record.Xp / 11);
            record.GiftsSent += record.Xp / 90;
        }
        return record;
    }
}
