using System.Text;

namespace Pellorin.LocalServer;

/// <summary>The ranking of players by the number of tournaments that they have won.</summary>
static class TournamentBoard
{
    const string Board = "lumbrin", Won = "tournamentsWon", Path = "player/leaderboard";

    /// <summary>
    /// The level of a simulated player is divided by this number to get the number of tournaments that the player has won.
    /// </summary>
    const int LevelsForOne = 5;

    public static void AddTo(GameServer server)
    {
        server.On("OnQuestRewardCollected", action =>
        {
            if (!action["questId"].StartsWith("cafebazaar_"))
                return;
            action.Player.Raise(Won, 1);
            // The game requests the player's rank in this ranking only when the overall rank changes. So this response reports a better
            // overall rank, or rank 2 if the player is first. The next response corrects it.
            var rank = server.RankOf(action.Player.Xp, server.Now);
            action.Answer.Rank = rank > 1 ? rank - 1 : 2;
        });
        server.Paths["player/leaderboardRank"] = request =>
            new Reply(200, Encoding.UTF8.GetBytes(Rank(server).First(entry => entry.Id == request.Account.Id).Rank.ToString()));
        var otherBoards = server.Paths[Path];
        server.Paths[Path] = request => request["board"] == Board ? new RankingData
        {
            TopPlayers = Rank(server), NearPlayers = [],
        } : otherBoards(request);
    }

    static List<PlayerRecord> Rank(GameServer server)
    {
        List<PlayerRecord> all =
        [
            .. Rankings.Score(server, entry => server.AccountOf(entry.Id)?.Player.Setting(Won) ?? entry.Level / LevelsForOne)
                .OrderByDescending(entry => entry.Score),
        ];
        foreach (var (index, entry) in all.Index())
            entry.Rank = index + 1;
        return all;
    }
}
