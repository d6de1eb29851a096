using System.Text.Json;
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.LocalServer;

/// <summary>Gives new players messages in the inbox and likes for their city, so that the game looks lively to them.</summary>
/// <remarks>The description of the city defines the number of likes. The usual first city has none.</remarks>
static class Newcomers
{
    const int BetweenLikes = 9 * 3600;

    public static void AddTo(GameServer server)
    {
        server.ActionHandlers["greet"] = act => Greet(server, act.Who, server.Content.People.Greetings[(int)act.About], act.Time);
        server.LoggingIn += account => Welcome(server, account);
    }

    static void Welcome(GameServer server, Account account)
    {
        if (account.Player.InvitationCode != "")
            return;
        // The code contains only letters, because digits look different in Persian.
        account.Player.InvitationCode =
            string.Concat(GameServer.MakeSecret().Take(6).Select(digit => (char)('A' + Convert.ToInt32($"{digit}", 16))));
        foreach (var (number, letter) in server.Content.People.Greetings.Index())
            if (letter.After == 0)
                Greet(server, account.Id, letter, server.Now);
            else
                server.Plan("greet", number, server.Now + letter.After, account.Id);
        foreach (var (number, person) in server.Content.People.All.Take(account.Player.LikesReceivedTotal).Index())
            server.AddTie(Tie.Kinds.like, person.Id, account.Id, server.Now - (number + 1) * BetweenLikes);
    }

    /// <summary>Sends a prepared message to the inbox of a new player.</summary>
    /// <remarks>Skips friend requests and tribe invitations that are no longer needed.</remarks>
    static void Greet(GameServer server, int playerId, WelcomeMessage letter, int time)
    {
        var sender = server.FindPlayer(letter.Sender) ?? 0;
        if (letter.Type == MESSAGE_EVENT_FRIEND_REQUEST && server.FindTie(Tie.Kinds.friend, playerId, sender) != null
            || letter.Type == MESSAGE_EVENT_INVITE_TO_TRIBE && server.TribeOf(playerId) != null)
            return;
        server.Write(playerId, letter.Type, sender, letter.Key, time, letter.Link, letter.Icon,
            letter.Goods.Count == 0 ? null : JsonSerializer.Serialize(new { reason = letter.Key, resources = letter.Goods }));
    }
}
