namespace Pellorin.LocalServer;

/// <summary>Creates the rankings of players and tribes.</summary>
static class Rankings
{
    /// <summary>
    /// In a new world, the experience of a simulated player is divided by this number to get the player's score in the sky cup, a
    /// competition for experience.
    /// </summary>
    const int FirstScoreDivisor = 9;

    /// <summary>The total likes of a simulated player are divided by this number to get the likes of a single week.</summary>
    /// <remarks>With this number, a player who likes six cities, and gets likes in return, can reach the first rank.</remarks>
    const int WeeksOfLikes = 150;

    public static void AddTo(GameServer server)
    {
        if (server.Content.Rules.Instances.Exists(instance => instance.Name == "league"))
            server.LoggingIn += Rise;
        server.Paths["player/leaderboard"] = request =>
        {
            var account = request.Account;
            List<PlayerRecord> board = [.. Read(server, account, request["board"]).OrderByDescending(entry => entry.Score)];
            foreach (var (index, entry) in board.Index())
                (entry.Rank, entry.League) = (index + 1, LeagueOf(account, entry));
            var shown = request["board"] == "tribe" ? (int)(server.TribeOf(account.Id)?.Id ?? 0) : account.ShownPlayer;
            var (top, near) = (request.Number("recordCount"), request.Number("nearCount"));
            var place = board.FindIndex(entry => entry.Id == shown);
            return new RankingData
            {
                TopPlayers = [.. board.Take(top)],
                NearPlayers = place < top ? [] : [.. board.Skip(Math.Max(top, place - near)).Take(2 * near + 1)],
            };
        };
    }

    /// <summary>Returns the league points that a player gets for the given amount of experience.</summary>
    /// <remarks>Points come from experience because the league has no ships yet that would give any.</remarks>
    public static int LeaguePointsFor(int xp) => xp / 10;

    /// <summary>Returns the number of the league to which a player belongs.</summary>
    /// <remarks>For simulated players, it depends on their league points.</remarks>
    /// <param name="account">The account that is used to read the game rules.</param>
    public static int LeagueOf(Account account, PlayerRecord player) =>
        player.League > 0 ? player.League : LeagueOf(account, player.LeaguePoints);

    /// <summary>Returns all players, each with the number of likes that the player's city received in the week of the given time.</summary>
    public static IEnumerable<PlayerRecord> ReadLikes(GameServer server, int time) =>
        Score(server, entry => server.LikesOfTheWeek(entry.Id, time)
            + Own(server, entry.Id, person => person.Likes / WeeksOfLikes * (time % GameRules.Week) / GameRules.Week))
        // With equal likes, simulated players come first. Otherwise the player would lead the ranking at the start of each week, without
        // any likes.
        .OrderBy(entry => server.IsAccount(entry.Id));

    /// <summary>Raises the player's league at log-in if the player has enough league points.</summary>
    /// <remarks>The game then requests the ranking of this league during the whole session.</remarks>
    static void Rise(Account account)
    {
        var player = account.Player;
        player.LeaguePoints = Math.Max(player.LeaguePoints, LeaguePointsFor(player.Xp));
        player.CurrentLeague = Math.Max(player.CurrentLeague, LeagueOf(account, player.LeaguePoints));
    }

    static IEnumerable<PlayerRecord> Read(GameServer server, Account account, string board) => board switch
    {
        "weeklyLikes" => ReadLikes(server, server.Now),
        // With equal experience, real players come first, because the counter in the city also shows them the better rank.
        "xp" => Score(server, entry => entry.Xp).OrderByDescending(entry => server.IsAccount(entry.Id)),
        League.Name => Score(server,
            entry => Own(server, entry.Id, person => entry.Xp - person.Xp + person.Xp / FirstScoreDivisor) + League.GainedBy(server, entry.Id))
            .Where(entry => entry.Score > 0 || server.AccountOf(entry.Id)?.Player.CurrentEventName == League.Name),
        "tribe" => server.World.Tribes.Select(tribe => new PlayerRecord((int)tribe.Id, tribe.Name)
        {
            Score = (int)tribe.Score, Level = tribe.Level,
        }),
        _ when board.StartsWith("league") => Score(server, entry => entry.LeaguePoints)
            .Where(entry => "league" + LeagueOf(account, entry) == board),
        _ => [],
    };

    /// <summary>Returns all players, each with the score that <paramref name="reckon"/> calculates.</summary>
    public static IEnumerable<PlayerRecord> Score(GameServer server, Func<PlayerRecord, int> reckon) => server.Players.Select(id =>
    {
        var entry = server.Describe(id);
        entry.Score = reckon(entry);
        return entry;
    });

    /// <summary>
    /// Returns the number that <paramref name="reckon"/> calculates for a simulated player, or 0 for a real player with an account.
    /// </summary>
    static int Own(GameServer server, int id, Func<SimulatedPlayer, int> reckon) => server.IsAccount(id) ? 0 : reckon(server.PersonOf(id));

    /// <summary>Returns the number of the league that a player with the given league points reaches.</summary>
    /// <remarks>The first entry in the rules' list is not a league.</remarks>
    static int LeagueOf(Account account, int points) =>
        account.Ask("leagueList", "league").AsMap!.Values.Skip(1).Count(league => league.AsMap!["reachPoint"].AsInt <= points);
}
