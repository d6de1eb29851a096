using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.LocalServer;

/// <summary>Extension methods for the friendships between players, and their likes for each other's cities.</summary>
static class Ties
{
    extension(GameServer server)
    {
        public Tie? FindTie(Tie.Kinds kind, int from, int to) =>
            server.TiesTo(kind, to).FirstOrDefault(tie => tie.From == from);

        public IEnumerable<Tie> TiesTo(Tie.Kinds kind, int to) => server.All.Where(tie => tie.Kind == (int)kind && tie.To == to);

        public IEnumerable<Tie> TiesFrom(Tie.Kinds kind, int from) => server.All.Where(tie => tie.Kind == (int)kind && tie.From == from);

        public void AddTie(Tie.Kinds kind, int from, int to, int time)
        {
            if (server.FindTie(kind, from, to) == null)
                server.All.Add(new((int)kind, from, to, time));
        }

        public void RemoveTie(Tie.Kinds kind, int from, int to) =>
            server.All.RemoveAll(tie => tie.Kind == (int)kind && tie.From == from && tie.To == to);

        /// <summary>Makes the two players with the given ids friends.</summary>
        /// <remarks>Removes their friend requests to each other, because these need no answer any more.</remarks>
        public void Befriend(int one, int other)
        {
            server.RemoveAnswered(MESSAGE_EVENT_FRIEND_REQUEST, (account, asked) =>
                account.Id == one && asked.SenderId == other || account.Id == other && asked.SenderId == one);
            server.AddTie(Tie.Kinds.friend, one, other, 0);
            server.AddTie(Tie.Kinds.friend, other, one, 0);
        }

        List<Tie> All => server.World.Ties ??= [];
    }
}
