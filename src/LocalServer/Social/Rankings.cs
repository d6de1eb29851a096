using Pellorin.Protocol;

namespace Pellorin.LocalServer;

/// <summary>The boards, on which nobody stands yet.</summary>
static class Rankings
{
    public static void AddTo(GameServer server)
    {
        server.Paths["player/leaderboard"] = _ => new RankingData { TopPlayers = [], NearPlayers = [] };
    }
}
