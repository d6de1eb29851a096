namespace Pellorin.LocalServer;

/// <summary>Lets players visit and like each other's cities.</summary>
static class Visits
{
    /// <summary>The achievement counters of a simulated player, and the number by which each of them increases with every level.</summary>
    /// <remarks>They are needed because visitors of the simulated player's city see the achievements.</remarks>
    static readonly (string Counter, int Count)[] doneInALevel =
    [
        (ProfileKeyValueManager.METRIC_PLANT_PRODUCTS, 60), (ProfileKeyValueManager.METRIC_FRUIT_PRODUCTS, 25),
        (ProfileKeyValueManager.METRIC_MEAT_PRODUCTS, 10), (ProfileKeyValueManager.METRIC_DNA_PRODUCTS, 30),
        (ProfileKeyValueManager.METRIC_DELIVERED_ORDERS, 20), (ProfileKeyValueManager.METRIC_DELIVERED_CARAVANS, 2),
        (ProfileKeyValueManager.METRIC_TOTAL_GOLD, 5000),
    ];

    public static void AddTo(GameServer server)
    {
        server.Paths["player/visit"] = request => Visit(server, request);
        server.Paths["player/like"] = request => Like(server, request);
        server.Paths["player/mylikes"] = request => new PlayerRecordList
        {
            Players = [.. server.TiesTo(Tie.Kinds.like, request.Account.Id).OrderByDescending(like => like.Time).Select(like =>
            {
                var liker = server.Describe(like.From);
                liker.LastGiftReceivedAt = like.Time; // The game expects the time of the like in this field.
                return liker;
            })],
        };
        server.ActionHandlers["like"] = act => server.Like(act.Who, (int)act.About, act.Time);
        server.LoggingIn += account =>
        {
            var likes = server.TiesTo(Tie.Kinds.like, account.Id).Count();
            account.Player.LikesReceivedSinceLastLoad = Math.Max(0, likes - account.Player.LikesReceivedTotal);
            account.Player.LikesReceivedTotal = likes;
        };
    }

    extension(GameServer server)
    {
        /// <summary>Returns the number of likes that a player's city received in the week of the given time.</summary>
        /// <param name="time">Any time in that week, in seconds since 1970.</param>
        public int LikesOfTheWeek(int id, int time) =>
            server.TiesTo(Tie.Kinds.like, id).Count(like => like.Time / GameRules.Week == time / GameRules.Week);

        void Like(int from, int to, int time)
        {
            server.AddTie(Tie.Kinds.like, from, to, time);
            server.Notify(to, new() { Type = (int)UserMQTTNotificationManager.UserMQTTNotifType.mapLike }, time);
        }
    }

    static Reply Visit(GameServer server, GameRequest request)
    {
        // A player who visits another city can choose their own city in the rankings. After this reply, the game offers to return there.
        if (server.FindPlayer(request["name"]) is not { } id || id == request.Sender?.Id)
            return Reply.NotFound;
        var about = server.Describe(id);
        var host = server.AccountOf(id) is { } account
            ? Copy(account.Player) : CreateSimulatedCity(server, server.PersonOf(id).City, about.Level);
        (host.Id, host.Name, host.Level, host.Xp, host.Rank, host.LikesReceivedTotal, host.LeaguePoints) =
            (id, about.Name, about.Level, about.Xp, about.Rank, about.LikesReceivedCount, about.LeaguePoints);
        if (request.Sender != null)
            host.CurrentLeague = Rankings.LeagueOf(request.Sender, about);
        host.DidILikeThisCity = request.Sender != null && server.FindTie(Tie.Kinds.like, request.Sender.Id, id) != null;
        return Sessions.Send(server, host, request.Sender);
    }

    /// <summary>Returns a copy of a player's data for visitors of the city, without private data such as the e-mail address.</summary>
    /// <remarks>It keeps most settings, because the game calculates the owner's achievements from them.</remarks>
    static LoadData Copy(LoadData player)
    {
        var copy = ThriftCodec.FromBytes<LoadData>(ThriftCodec.ToBytes(player));
        (copy.Salt, copy.InvitationCode, copy.EmailAddress, copy.PhoneNumber) = ("", "", null, null);
        var settings = copy.SettingsData.SettingsData;
        foreach (var key in settings.Keys.Where(key => key.StartsWith("quests") || key.StartsWith("push.")).ToList())
            settings.Remove(key);
        return copy;
    }

    static LoadData CreateSimulatedCity(GameServer server, string name, int level)
    {
        var city = server.Content.CreateOtherCity(name);
        foreach (var (counter, count) in doneInALevel)
            city.SettingsData.SettingsData[counter] = (count * level).ToString();
        return city;
    }

    static Reply Like(GameServer server, GameRequest request)
    {
        var (id, target) = (request.Account.Id, request.Number("targetPlayerId"));
        if (target == id || !server.Players.Contains(target))
            return Reply.NotFound;
        if (request["toggle"] != "1")
            server.RemoveTie(Tie.Kinds.like, id, target);
        else if (server.FindTie(Tie.Kinds.like, id, target) == null)
        {
            server.Like(id, target, server.Now);
            if (!server.IsAccount(target) && server.FindTie(Tie.Kinds.like, target, id) == null)
                server.Plan("like", id, server.Now + SimulatedReactions.ReturnDelay, target);
        }
        return new(200);
    }
}
