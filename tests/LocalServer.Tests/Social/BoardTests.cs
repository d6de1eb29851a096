/*
 * Changes the player's account or the clock on the server and reads the rankings back through the
 * same request that a client sends. ScoreOn picks the player's own entry out of what Read returns,
 * and fails if it is missing or listed twice. The tests sign up one player each, which Me relies
 * on.
 */
namespace Pellorin.LocalServer;

/// <summary>Tests how the player's actions change the rankings.</summary>
public sealed class BoardTests : ServerTest
{
    /// <summary>
    /// Looked up on each use, so that after RestartServer it is the account of the new server.
    /// </summary>
    Account Me => Server.Accounts.Single();

    [Fact]
    public async Task Experience_counts_in_the_league_and_in_the_sky_cup()
    {
        var player = await Post<LoadData>("player/signup");
        Me.Player.CurrentEventName = League.Name;
        await LogIn(player.Salt); // The game logs in again when the player joins the sky cup.
        Assert.Equal(0, await ScoreOn(League.Name));

        Me.Player.Xp = 5200;
        // The signup answer is a decoded copy and keeps the old experience, so the difference is
        // what was gained since. The league already shows 520 points before the next login, which
        // then moves the player to league 3 with the same points.
        Assert.Equal((5200 - player.Xp, 520), (await ScoreOn(League.Name), await ScoreOn("league" + player.CurrentLeague)));
        var later = await LogIn(player.Salt);
        Assert.Equal((520, 3), (later.LeaguePoints, later.CurrentLeague));
        Assert.Equal((5200 - player.Xp, 520), (await ScoreOn(League.Name), await ScoreOn("league3")));
    }

    /// <summary>The cities of simulated players use data of the sample city's owner, but not the owner's league.</summary>
    [Fact]
    public async Task A_visited_player_is_listed_in_the_ranking_of_their_own_league()
    {
        await Post<LoadData>("player/signup");
        var visited = await Post<LoadData>("player/visit", "name=Kasimir&");
        Assert.Contains(await Read("league" + visited.CurrentLeague), entry => entry.Id == visited.Id);
    }

    /// <summary>During a visit, the button with the owner's rank opens this ranking, so the owner must be in it.</summary>
    [Fact]
    public async Task The_ranking_shows_the_visited_player_or_the_players_own_place_at_home()
    {
        var player = await Post<LoadData>("player/signup");
        await Post<LoadData>("player/visit", "name=Pim&");
        Assert.Equal("Pim", await ReadMiddle());
        await LogIn(player.Salt);
        Assert.Equal(Me.Player.Name, await ReadMiddle());

        // With these counts the list near the player has a single entry: the visited player after
        // a visit, the player after a login.
        async Task<string> ReadMiddle() => Assert.Single(
            (await Post<RankingData>("player/leaderboard", "board=xp&recordCount=1&nearCount=0&")).NearPlayers).Name;
    }

    [Fact]
    public async Task The_weekly_likes_of_all_players_are_reset_at_the_same_time()
    {
        await Post<LoadData>("player/signup");
        // Goes to five days after the start of the next week, whatever the time is now. The two
        // days added below then end exactly at a week's turn.
        Clock.Advance(TimeSpan.FromSeconds(GameRules.Week - Server.Now % GameRules.Week + 5 * 86400));
        Server.AddTie(Tie.Kinds.like, Server.FindPlayer("Noor")!.Value, Me.Id, Server.Now);
        Assert.Equal(1, await ScoreOn("weeklyLikes"));
        // Simulated players must have likes as well, or the zeros below would prove nothing about
        // them.
        Assert.True((await Read("weeklyLikes"))[0].Score > 1);

        Clock.Advance(TimeSpan.FromDays(2));
        Assert.All(await Read("weeklyLikes"), entry => Assert.Equal(0, entry.Score));
    }

    [Fact]
    public async Task After_the_update_of_an_old_city_simulated_players_start_to_gain_experience_and_levels()
    {
        await Post<LoadData>("player/signup");
        var first = await Read("xp");
        Server.World.Begin = 0; // As in a city that was saved by an older version.
        RestartServer();
        // The update alone must not change any score; growth begins only with the time that passes
        // afterwards.
        Assert.Equal(first.Select(entry => entry.Score), (await Read("xp")).Select(entry => entry.Score));

        Clock.Advance(TimeSpan.FromDays(30));
        RestartServer();
        // Paired by id, because the order in the ranking may have changed within the 30 days.
        foreach (var (before, now) in first.OrderBy(entry => entry.Id).Zip((await Read("xp")).OrderBy(entry => entry.Id)))
            if (now.Id != Me.Id)
            {
                Assert.InRange(now.Level, before.Level, before.Level + 5);
                // Everyone else must have gained at least 1 and still be below the maximum of the
                // level shown, so level and experience fit together.
                Assert.InRange(now.Xp, before.Xp + 1, Me.Evaluate("get_max_xp_by_level", ("l", now.Level)).AsInt - 1);
            }
    }

    async Task<List<PlayerRecord>> Read(string board) =>
        (await Post<RankingData>("player/leaderboard", $"board={board}&recordCount=99&nearCount=0&")).TopPlayers;

    async Task<int> ScoreOn(string board) => (await Read(board)).Single(entry => entry.Id == Me.Id).Score;
}
