using System.Text.Json;
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.LocalServer;

/// <summary>Who has a good place in the rankings when the week ends gets a letter with a token: it pays for a trophy.</summary>
static class Trophies
{
    /// <summary>On the board of the week's likes; the game shows a present beside them (REWARD_RANK).</summary>
    const int MostLiked = 3;

    /// <summary>Each week whoever is among so many most experienced wins the next of these trophies, each of them once.</summary>
    static readonly int[] places = [500, 100, 50, 10, 3, 2, 1];

    public static void AddTo(GameServer server)
    {
        server.Acts["endWeek"] = act =>
        {
            server.Plan("endWeek", 0, act.Time + GameRules.Week);
            EndWeek(server, act.Time);
        };
        if (!server.World.Acts.Exists(act => act.Name == "endWeek")) // planned as the races are
            server.World.Acts.Add(new((server.Now / GameRules.Week + 1) * GameRules.Week, "endWeek", 0, 0, 0));
    }

    extension(GameServer server)
    {
        /// <summary>Sends the tokens for trophies.</summary>
        /// <param name="text">The key of what the letter says.</param>
        public void Award(Account account, string text, int time, params string[] trophies) =>
            server.Write(account.Id, MESSAGE_EVENT_RESOURCE_PACKAGE, 0, text, time, icon: trophies[0] + "Token",
                data: JsonSerializer.Serialize(new { reason = "trophy", resources = trophies.ToDictionary(trophy => trophy + "Token", _ => 1) }));
    }

    static void EndWeek(GameServer server, int time)
    {
        foreach (var (index, city) in Rankings.ReadLikes(server, time - 1).OrderByDescending(city => city.Score).Take(MostLiked).Index())
            if (city.Score > 0 && server.AccountOf(city.Id) is { } account)
                server.Award(account, "inbox_most_liked", time, index == 0 ? ["likeReward", "rank1Reward"] : [$"rank{index + 1}Reward"]);
        foreach (var account in server.Accounts)
            if (account.Player.Level >= account.Ask("showLevel", "RankIndicator").AsInt // before that the game shows him no place
                && account.Data.PlacesRewarded < places.Length && server.RankOf(account.Player.Xp) <= places[account.Data.PlacesRewarded])
            {
                var trophy = $"rank{places[account.Data.PlacesRewarded++]}Reward";
                server.Award(account, trophy + "_info", time, trophy);
            }
    }
}
