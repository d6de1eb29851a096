using Pellorin.Protocol;

namespace Pellorin.LocalServer;

/// <summary>What others want of the player: nothing yet.</summary>
static class Inbox
{
    public static void AddTo(GameServer server)
    {
        server.Paths["inbox/list"] = _ => new InboxData { MessageList = [] };
    }
}
