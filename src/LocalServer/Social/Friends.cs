using Pellorin.Protocol;

namespace Pellorin.LocalServer;

/// <summary>Whom the player knows: nobody yet.</summary>
static class Friends
{
    public static void AddTo(GameServer server)
    {
        server.Paths["relation/getAllFriends"] = _ => new FriendListData { InvitedPlayers = [], FriendPlayers = [] };
        server.Paths["relation/search"] = _ => new PlayerRecordList { Players = [] };
        server.Paths["player/mylikes"] = _ => new PlayerRecordList { Players = [] };
    }
}
