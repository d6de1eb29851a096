using System.Text.Json;
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.LocalServer;

/// <summary>
/// Sends tokens to players with a good rank at the end of each week. The player exchanges a token for a trophy in the city.
/// </summary>
static class Trophies
{
    /// <summary>The number of players who win a token each week because their cities have received the most likes.</summary>
    /// <remarks>The game shows a gift beside these ranks (constant REWARD_RANK in the rules).</remarks>
    const int MostLiked = 3;

    /// <summary>The ranks by experience for which a player wins a trophy, from the worst rank to the best.</summary>
    /// <remarks>At the end of each week, a player who has reached the next rank wins its trophy. Each trophy is won only once.</remarks>
    static readonly int[] places = [500, 100, 50, 10, 3, 2, 1];

    public static void AddTo(GameServer server)
    {
        server.ActionHandlers["endWeek"] = act =>
        {
            server.Plan("endWeek", 0, act.Time + GameRules.Week);
            EndWeek(server, act.Time);
        };
        // Plan cannot be used here, because it would start the timer before the server is complete.
        if (!server.World.Acts.Exists(act => act.Name == "endWeek"))
            server.World.Acts.Add(new((server.Now / GameRules.Week + 1) * GameRules.Week, "endWeek", 0, 0, 0));
    }

    extension(GameServer server)
    {
        /// <summary>
        /// Sends a player an inbox message with one token for each of the given trophies. The player exchanges a token for the trophy in
        /// the city.
        /// </summary>
        /// <param name="text">The key of the message's text.</param>
        public void Award(Account account, string text, int time, params string[] trophies) =>
            server.Write(account.Id, MESSAGE_EVENT_RESOURCE_PACKAGE, 0, text, time, icon: trophies[0] + "Token",
                data: JsonSerializer.Serialize(
                    new { reason = "trophy", resources = trophies.ToDictionary(trophy => trophy + "Token", _ => 1) }));
    }

    static void EndWeek(GameServer server, int time)
    {
        foreach (var (index, city) in Rankings.ReadLikes(server, time - 1).OrderByDescending(city => city.Score).Take(MostLiked).Index())
            if (city.Score > 0 && server.AccountOf(city.Id) is { } account)
                server.Award(account, "inbox_most_liked", time, index == 0 ? ["likeReward", "rank1Reward"] : [$"rank{index + 1}Reward"]);
        foreach (var account in server.Accounts)
            // Below this level, the game does not show the player's rank.
            if (account.Player.Level >= account.Ask("showLevel", "RankIndicator").AsInt
                && account.Data.PlacesRewarded < places.Length
                && server.RankOf(account.Player.Xp, time) <= places[account.Data.PlacesRewarded])
            {
                var trophy = $"rank{places[account.Data.PlacesRewarded++]}Reward";
                server.Award(account, trophy + "_info", time, trophy);
            }
    }
}
