using System.Runtime.CompilerServices;
using Pellorin.LocalServer;

namespace Pellorin;

/// <summary>Records the events that a server receives from players, because the server itself does not keep them.</summary>
static class ReceivedEvents
{
    static readonly ConditionalWeakTable<Account, List<NetworkEvent>> events = [];

    /// <summary>Starts to record the events of all players of this server.</summary>
    public static void RecordEvents(this GameServer server) => server.EventApplied += action =>
    {
        if (action.Event.SequenceNumber > 0) // Only events from the game are numbered.
            action.Account.Events.Add(action.Event);
    };

    extension(Account account)
    {
        /// <summary>The events that the player's game has sent since the server was started. Repeated events are left out.</summary>
        public List<NetworkEvent> Events => events.GetOrCreateValue(account);
    }
}
