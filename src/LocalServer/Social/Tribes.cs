using Pellorin.Protocol;

namespace Pellorin.LocalServer;

/// <summary>The tribes: there are none yet.</summary>
static class Tribes
{
    public static void AddTo(GameServer server)
    {
        server.Paths["tribe/getmytribe"] = _ => Reply.NotFound; // the player is in none
        server.Paths["tribe/search"] = _ => new TribeList { Tribes = [] };
    }
}
