using Pellorin.Protocol;

namespace Pellorin.LocalServer;

/// <summary>The players as others see them: for the rest of the server the made-up ones are like all others.</summary>
static class Profiles
{
    extension(GameServer server)
    {
        public PlayerRecord Describe(int id)
        {
            var record = server.Accounts.FirstOrDefault(account => account.Id == id) is { Player: var player }
                ? new PlayerRecord
                {
                    Name = player.Name, Level = player.Level, Xp = player.Xp, Rank = player.Rank, LikesReceivedCount = player.LikesReceivedTotal,
                }
                : server.Content.People.All.FirstOrDefault(person => person.Id == id) is { } person
                    ? new() { Name = person.Name, Level = person.Level, Xp = person.Xp, LikesReceivedCount = person.Likes }
                    : throw new KeyNotFoundException($"there is no player {id}");
            record.Id = id;
            if (server.TribeOf(id) is { } tribe)
            {
                var member = tribe.Members.Find(member => member.Id == id)!;
                (record.TribeName, record.TribeRole, record.DonationCount) = (tribe.Name, member.TribeRole, member.DonationCount);
            }
            return record;
        }

        /// <summary>In a tribe the game knows its player by the name, so nobody else may have it.</summary>
        public bool IsTaken(string name) => server.Accounts.Select(account => account.Player.Name)
            .Concat(server.Content.People.All.Select(person => person.Name)).Contains(name, StringComparer.OrdinalIgnoreCase);
    }
}
