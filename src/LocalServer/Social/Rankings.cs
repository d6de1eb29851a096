namespace Pellorin.LocalServer;

/// <summary>The boards.</summary>
static class Rankings
{
    /// <summary>Made-up players have got so much of their experience lately.</summary>
    const int Lately = 9;

    /// <summary>They have got their likes in so many weeks: who likes half a dozen of them, and is liked back, can be first.</summary>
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
            var own = request["board"] == "tribe" ? (int)(server.TribeOf(account.Id)?.Id ?? 0) : account.Id;
            var (top, near) = (request.Number("recordCount"), request.Number("nearCount"));
            var place = board.FindIndex(entry => entry.Id == own);
            return new RankingData
            {
                TopPlayers = [.. board.Take(top)],
                NearPlayers = place < top ? [] : [.. board.Skip(Math.Max(top, place - near)).Take(2 * near + 1)],
            };
        };
    }

    /// <summary>They come with experience, as long as no ship of the league brings them.</summary>
    public static int LeaguePointsFor(int xp) => xp / 10;

    /// <summary>Made-up players are in the one that their points reach.</summary>
    /// <param name="account">Whose rules tell.</param>
    public static int LeagueOf(Account account, PlayerRecord player) =>
        player.League > 0 ? player.League : LeagueOf(account, player.LeaguePoints);

    /// <summary>The board of the week's likes, as it is at some moment.</summary>
    public static IEnumerable<PlayerRecord> ReadLikes(GameServer server, int time) => Score(server, entry => server.LikesOfTheWeek(entry.Id, time)
        + Own(server, entry.Id, person => person.Likes / WeeksOfLikes * (time % GameRules.Week) / GameRules.Week))
        .OrderBy(entry => server.IsAccount(entry.Id)); // with as many likes as they have, he is behind: nobody begins a week as its first

    /// <summary>The game asks for the board of the league that he was in at his log-in.</summary>
    static void Rise(Account account)
    {
        var player = account.Player;
        player.LeaguePoints = Math.Max(player.LeaguePoints, LeaguePointsFor(player.Xp));
        player.CurrentLeague = Math.Max(player.CurrentLeague, LeagueOf(account, player.LeaguePoints));
    }

    static IEnumerable<PlayerRecord> Read(GameServer server, Account account, string board) => board switch
    {
        "weeklyLikes" => ReadLikes(server, server.Now),
        "xp" => Score(server, entry => entry.Xp),
        League.Name => Score(server, entry => Own(server, entry.Id, person => person.Xp / Lately) + League.GainedBy(server, entry.Id))
            .Where(entry => entry.Score > 0 || server.AccountOf(entry.Id)?.Player.CurrentEventName == League.Name),
        "tribe" => server.World.Tribes.Select(tribe => new PlayerRecord((int)tribe.Id, tribe.Name) { Score = (int)tribe.Score, Level = tribe.Level }),
        _ when board.StartsWith("league") => Score(server, entry => entry.LeaguePoints)
            .Where(entry => "league" + LeagueOf(account, entry) == board),
        _ => [],
    };

    static IEnumerable<PlayerRecord> Score(GameServer server, Func<PlayerRecord, int> reckon) => server.Players.Select(id =>
    {
        var entry = server.Describe(id);
        entry.Score = reckon(entry);
        return entry;
    });

    /// <summary>What is known of the made-up players alone.</summary>
    static int Own(GameServer server, int id, Func<Person, int> reckon) => server.IsAccount(id) ? 0 : reckon(server.PersonOf(id));

    /// <summary>The first entry of the rules' list is no league.</summary>
    static int LeagueOf(Account account, int points) =>
        account.Ask("leagueList", "league").AsMap!.Values.Skip(1).Count(league => league.AsMap!["reachPoint"].AsInt <= points);
}
