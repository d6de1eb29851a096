using Pellorin.Protocol;

namespace Pellorin.LocalServer;

/// <summary>The race of the tribes. There is none yet.</summary>
static class Coop
{
    public static void AddTo(GameServer server)
    {
        server.Paths["coop/current"] = _ => new CoopData();
    }
}
