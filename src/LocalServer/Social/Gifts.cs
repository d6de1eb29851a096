using System.Text.Json;
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.LocalServer;

/// <summary>Handles the gifts between friends, and the gifts from the game to all players.</summary>
static class Gifts
{
    public const string BroadcastPath = "gift/broadcast";
    const string GiftsSent = ProfileKeyValueManager.SETTINGS_SOCIAL_TOTAL_GIFTS_SENT;

    public static void AddTo(GameServer server)
    {
        server.On("OnGiftSend", action => Send(server, action));
        server.On("OnGiftCollect", action =>
        {
            if (server.Take(action.Account, action.Number("inboxMessageId"), MESSAGE_EVENT_GIFT) != null)
                action.Account.Fire("OnGiftCollect", "gift");
        });
        server.On("OnMessageResourcePackageCollect", action =>
        {
            if (server.Take(action.Account, action.Number("inboxMessageId"), MESSAGE_EVENT_RESOURCE_PACKAGE) is { Data: { } data })
                Give(action.Account, JsonDocument.Parse(data).RootElement.GetProperty("resources").Deserialize<Dictionary<string, int>>()!);
        });
        server.On("OnGiven", action => Give(action.Account, JsonSerializer.Deserialize<Dictionary<string, int>>(action["goods"])!));
        server.Once(BroadcastPath, request => Collect(server, request));
        server.ActionHandlers["gift"] = act => Send(server, act.Who, (int)act.About, act.Time);
        server.LoggingIn += account => StartDay(server, account, server.Now);
    }

    extension(GameServer server)
    {
        /// <summary>Gives a player the goods that a request brings, such as the reward for an invitation code.</summary>
        /// <param name="goods">The number of each item, by the item's name.</param>
        public void Give(Account account, IReadOnlyDictionary<string, int> goods) =>
            server.AddEvent(account, "OnGiven", ("goods", JsonSerializer.Serialize(goods)));
    }

    public static Dictionary<int, int> ByNumber(IReadOnlyDictionary<string, int> goods) =>
        goods.ToDictionary(item => (int)Resource.GetType(item.Key), item => item.Value);

    static void Send(GameServer server, PlayerAction action)
    {
        var friend = action.Number("toPlayerId");
        StartDay(server, action.Account, action.Time);
        if (!Send(server, action.Account.Id, friend, action.Time))
            return;
        action.Account.Data.GiftsSent++;
        action.Player.Raise(GiftsSent, 1);
        if (!server.IsAccount(friend))
            server.Plan("gift", action.Account.Id, action.Time + SimulatedReactions.ReturnDelay, friend);
    }

    /// <summary>Sends a gift from one player to another if they are friends. Returns whether the gift was sent.</summary>
    static bool Send(GameServer server, int from, int to, int time)
    {
        if (server.FindTie(Tie.Kinds.friend, from, to) is not { } tie)
            return false;
        tie.Time = time;
        server.Write(to, MESSAGE_EVENT_GIFT, from, "", time, icon: "gift");
        return true;
    }

    /// <summary>Resets the number of gifts that the player has sent today, if the last gift was sent on another day.</summary>
    /// <remarks>The game uses this setting to limit the gifts per day.</remarks>
    static void StartDay(GameServer server, Account account, int time)
    {
        if (server.GetEndOfDay(server.TiesFrom(Tie.Kinds.friend, account.Id).Select(tie => tie.Time).DefaultIfEmpty().Max()) <= time)
            account.Player.SettingsData.SettingsData.Remove(GiftsSent);
    }

    static Reply Collect(GameServer server, GameRequest request)
    {
        var id = request.Number("inboxMessageId");
        if (server.Take(request.Account, id, MESSAGE_EVENT_BROADCAST_GIFT) is not { } message)
            return new(409);
        var letter = server.Content.People.Greetings.Find(letter => letter.Key == message.Body)!;
        server.Give(request.Account, letter.Goods);
        return new NetworkResultData
        {
            Reward = ByNumber(letter.Goods),
            Rank = id,
            GiftDialogMessage = new(id, 1, "mentor", message.Type, "celebration", message.Icon, message.Body + "_thanks",
                message.CreatedAt, 0),
        };
    }

    static void Give(Account account, Dictionary<string, int> goods)
    {
        foreach (var (name, count) in goods)
            account.Fire("OnPaid", "store", ("name", name), ("count", count));
    }
}
