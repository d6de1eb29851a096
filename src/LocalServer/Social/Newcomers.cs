using System.Text.Json;

namespace Pellorin.LocalServer;

/// <summary>Makes the world look lived-in to a new player: letters wait, and people like his city.</summary>
static class Newcomers
{
    const int BetweenLikes = 9 * 3600;

    public static void AddTo(GameServer server) => server.LoggingIn += account =>
    {
        if (account.Player.InvitationCode != "")
            return;
        // letters alone: digits look different in Persian
        account.Player.InvitationCode = string.Concat(GameServer.MakeSecret().Take(6).Select(digit => (char)('A' + Convert.ToInt32($"{digit}", 16))));
        foreach (var letter in server.Content.People.Greetings)
            server.Write(account.Id, letter.Type, server.FindPlayer(letter.Sender) ?? 0, letter.Key, server.Now, letter.Link, letter.Icon,
                letter.Goods.Count == 0 ? null : JsonSerializer.Serialize(new { reason = letter.Key, resources = letter.Goods }));
        foreach (var (number, person) in server.Content.People.All.Take(account.Player.LikesReceivedTotal).Index())
            server.AddTie(Tie.Kinds.like, person.Id, account.Id, server.Now - (number + 1) * BetweenLikes);
    };
}
