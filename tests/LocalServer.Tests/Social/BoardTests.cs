namespace Pellorin.LocalServer;

/// <summary>What a player does moves him on the boards.</summary>
public sealed class BoardTests : ServerTest
{
    Account Me => Server.Accounts.Single();

    [Fact]
    public async Task ExperienceCountsInTheLeagueAndInTheSkyCup()
    {
        var player = await Post<LoadData>("player/signup");
        Me.Player.CurrentEventName = League.Name;
        await LogIn(player.Salt); // the game restarts to let him in
        Assert.Equal(0, await ScoreOn(League.Name));

        Me.Player.Xp = 5200;
        Assert.Equal((5200 - player.Xp, 520), (await ScoreOn(League.Name), await ScoreOn("league" + player.CurrentLeague)));
        var later = await LogIn(player.Salt);
        Assert.Equal((520, 3), (later.LeaguePoints, later.CurrentLeague));
        Assert.Equal((5200 - player.Xp, 520), (await ScoreOn(League.Name), await ScoreOn("league3")));
    }

    /// <summary>Not in that of the sample city, which many share.</summary>
    [Fact]
    public async Task WhoeverIsVisitedIsInTheLeagueThatListsHim()
    {
        await Post<LoadData>("player/signup");
        var visited = await Post<LoadData>("player/visit", "name=Kasimir&");
        Assert.Contains(await Read("league" + visited.CurrentLeague), entry => entry.Id == visited.Id);
    }

    [Fact]
    public async Task TheWeeksLikesBeginAnewForAll()
    {
        await Post<LoadData>("player/signup");
        Clock.Advance(TimeSpan.FromSeconds(GameRules.Week - Server.Now % GameRules.Week + 5 * 86400));
        Server.AddTie(Tie.Kinds.like, Server.FindPlayer("Noor")!.Value, Me.Id, Server.Now);
        Assert.Equal(1, await ScoreOn("weeklyLikes"));
        Assert.True((await Read("weeklyLikes"))[0].Score > 1);

        Clock.Advance(TimeSpan.FromDays(2));
        Assert.All(await Read("weeklyLikes"), entry => Assert.Equal(0, entry.Score));
    }

    async Task<List<PlayerRecord>> Read(string board) =>
        (await Post<RankingData>("player/leaderboard", $"board={board}&recordCount=99&nearCount=0&")).TopPlayers;

    async Task<int> ScoreOn(string board) => (await Read(board)).Single(entry => entry.Id == Me.Id).Score;
}
