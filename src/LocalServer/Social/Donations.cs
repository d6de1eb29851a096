using Pellorin.Protocol;

namespace Pellorin.LocalServer;

/// <summary>What the members of a tribe give each other. Nobody has asked for anything yet.</summary>
static class Donations
{
    public static void AddTo(GameServer server)
    {
        server.Paths["donation/getMyTribeActiveDonationRequests"] = _ => new DonationRequestList { DonationRequests = [] };
    }
}
