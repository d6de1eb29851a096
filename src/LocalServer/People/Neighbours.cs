namespace Pellorin.LocalServer;

/// <summary>How the made-up players answer to what the others do.</summary>
static class Neighbours
{
    /// <summary>Seconds until somebody gives something, or asks for it.</summary>
    public const int Pause = 180;

    /// <summary>Seconds until they agree to something.</summary>
    public const int Thought = 20;

    /// <summary>Seconds until they return a kindness.</summary>
    public const int SomeHours = 3 * 3600;

    public static void AddTo(GameServer server)
    {
        server.Messages.Said += (topic, message) => Listen(server, topic, message);
        server.Acts["answer"] = act => Answer(server, act);
        server.Acts["give"] = act => Give(server, act);
        server.Acts["ask"] = act => Ask(server, act);
    }

    extension(GameServer server)
    {
        /// <summary>Not one of them.</summary>
        public bool IsAccount(int playerId) => server.Accounts.Any(account => account.Id == playerId);
    }

    static void Listen(GameServer server, string topic, ChatMessageData message)
    {
        if (message.Message == "" || message.Message.StartsWith('[') || !server.IsAccount(message.Player.Id)
            || server.World.Tribes.Find(tribe => Tribes.TopicOf(tribe) == topic) is not { } tribe)
            return;
        server.World.Acts.RemoveAll(act => act.Name == "answer" && act.About == tribe.Id); // they let people finish
        server.Plan("answer", tribe.Id, message.Timestamp + 4 + message.Message.Length % 5,
            text: IsPersian(message.Message, server.AccountOf(message.Player.Id)?.Data.Language) ? "fa_IR" : "en_US");
    }

    /// <summary>
    /// Persian shares most letters with Arabic. Where a text has none of either's own, it is Persian only if its writer plays in that.
    /// A yeh tells nothing: the game writes each as in Persian.
    /// </summary>
    public static bool IsPersian(string text, string? language) => text.AsSpan().ContainsAny("پچژگک")
        || text.Any(letter => letter is >= '\u0600' and <= '\u06FF') && !text.AsSpan().ContainsAny("ةىإك") && language == "fa_IR";

    static void Answer(GameServer server, Act act)
    {
        if (Find(server, act) is not { } tribe || Next(server, tribe) is not { } member)
            return;
        var lines = server.Content.People.Answers[act.Text!];
        server.Say(tribe, member, lines[act.Number % lines.Count], act.Time);
    }

    static void Give(GameServer server, Act act)
    {
        if (server.FindRequest(act.About) is not { } request || !server.IsOpen(request, act.Time))
            return;
        if (server.TribeOf(request.Owner.Id) is { } tribe && Next(server, tribe) is { } donor) // else somebody may join him
            server.Donate(tribe, donor, request, act.Time);
        server.Plan("give", request.Id, act.Time + Pause);
    }

    /// <summary>One request at a time. When it is over the next one follows, and sooner if it is full.</summary>
    static void Ask(GameServer server, Act act)
    {
        if (Find(server, act) is not { } tribe || Next(server, tribe) is not { } member
            || server.Accounts.FirstOrDefault(account => server.TribeOf(account.Id) == tribe) is not { } player
            || server.World.Requests.Exists(request => !server.IsAccount(request.Owner.Id)
                && server.TribeOf(request.Owner.Id) == tribe && server.IsOpen(request, act.Time)))
            return;
        var known = server.Content.Rules.Instances.Where(instance => instance.Parent == "product" && Resource.GetType(instance.Name).isFood
            && player.Ask("unlockLevel", instance.Name).AsInt <= player.Player.Level).ToList();
        var product = known[act.Number % known.Count].Name;
        var count = DonationRequestManager.CalculateCount(player.Ask("productionLevel", product));
        server.AddRequest(tribe, member, (int)Resource.GetType(product), count, act.Time);
        server.Plan("ask", tribe.Id, act.Time + server.RequestDelayTime);
    }

    static TribeData? Find(GameServer server, Act act) => server.World.Tribes.Find(tribe => tribe.Id == act.About);

    /// <summary>They take turns: the one after the last who said or gave something.</summary>
    static int? Next(GameServer server, TribeData tribe)
    {
        var members = tribe.Members.Select(member => member.Id).Where(id => !server.IsAccount(id)).ToList();
        if (members.Count == 0)
            return null;
        var last = server.Messages.Last(Tribes.TopicOf(tribe)).LastOrDefault(message => members.Contains(message.Player.Id));
        return members[(members.IndexOf(last?.Player.Id ?? 0) + 1) % members.Count];
    }
}
