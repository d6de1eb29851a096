namespace Pellorin.LocalServer;

/// <summary>Lets the simulated players react to what real players do, for example with answers in the tribe's chat.</summary>
static class SimulatedReactions
{
    /// <summary>The number of seconds after which a simulated player donates items to tribe members, or requests items from them.</summary>
    public const int Pause = 180;

    /// <summary>The number of seconds after which a simulated player welcomes a new member of the tribe.</summary>
    public const int WelcomeDelay = 5;

    /// <summary>The number of seconds after which a simulated player agrees to a request, such as a friend request.</summary>
    public const int AgreementDelay = 20;

    /// <summary>The number of seconds after which a simulated player returns a gift or a like.</summary>
    public const int ReturnDelay = 3 * 3600;

    public static void AddTo(GameServer server)
    {
        server.Messages.Said += (topic, message) => Listen(server, topic, message);
        server.ActionHandlers["welcome"] = act => Write(server, act, server.Content.People.Welcomes);
        server.ActionHandlers["answer"] = act => Write(server, act, server.Content.People.Answers);
        server.ActionHandlers["give"] = act => Give(server, act);
        server.ActionHandlers["ask"] = act => Ask(server, act);
    }

    extension(GameServer server)
    {
        /// <summary>Whether the player with the given id is a real player with an account, and not a simulated one.</summary>
        public bool IsAccount(int playerId) => server.Accounts.Any(account => account.Id == playerId);
    }

    static void Listen(GameServer server, string topic, ChatMessageData message)
    {
        if (!IsText(message) || !server.IsAccount(message.Player.Id)
            || server.World.Tribes.Find(tribe => Tribes.TopicOf(tribe) == topic) is not { } tribe)
            return;
        // Postpones an answer that is already planned, so that simulated players do not interrupt a player who writes several messages.
        server.World.Acts.RemoveAll(act => act.Name == "answer" && act.About == tribe.Id);
        var language = server.AccountOf(message.Player.Id)?.Data.Language;
        server.Plan("answer", tribe.Id, message.Timestamp + 4 + message.Message.Length % 5,
            text: IsPersian(message.Message, language) ? "fa_IR" : language);
    }

    /// <summary>Whether a text, such as a chat message, is written in Persian.</summary>
    /// <remarks>
    /// If its letters are used in both Persian and Arabic, the language of the writer's game decides. The letter yeh shows no difference,
    /// because the game writes it as in Persian in all languages except Arabic.
    /// </remarks>
    /// <param name="language">The language of the writer's game, such as "fa_IR".</param>
    public static bool IsPersian(string text, string? language) => text.AsSpan().ContainsAny("پچژگک")
        || text.Any(letter => letter is >= '\u0600' and <= '\u06FF') && !text.AsSpan().ContainsAny("ةىإك") && language == "fa_IR";

    /// <summary>Lets a simulated tribe member write one of the given texts into the tribe's chat.</summary>
    /// <param name="act">
    /// The scheduled action. Its text is the language in which the member writes, such as "fa_IR". If it is null or has no texts, the
    /// member writes in English.
    /// </param>
    /// <param name="texts">The possible texts by language.</param>
    static void Write(GameServer server, ScheduledAction act, IReadOnlyDictionary<string, List<string>> texts)
    {
        if (Find(server, act) is not { } tribe || Next(server, tribe, IsText) is not { } member)
            return;
        // Choose from the half of the texts that was used longest ago in any tribe, so that nobody repeats what the player has just read.
        var said = server.World.Topics.SelectMany(topic => topic.Messages).OrderBy(message => message.Timestamp)
            .Select(message => message.Message).ToList();
        var lines = (texts.GetValueOrDefault(act.Text ?? "") ?? texts["en_US"]).OrderBy(said.LastIndexOf).ToList();
        server.Say(tribe, member, lines[act.Number % ((lines.Count + 1) / 2)], act.Time);
    }

    static void Give(GameServer server, ScheduledAction act)
    {
        if (server.FindRequest(act.About) is not { } request || !server.IsOpen(request, act.Time))
            return;
        // If the tribe has no simulated member now, one may have joined by the next attempt.
        if (server.TribeOf(request.Owner.Id) is { } tribe && Next(server, tribe, IsDonation) is { } donor)
            server.Donate(tribe, donor, request, act.Time);
        server.Plan("give", request.Id, act.Time + Pause);
    }

    /// <summary>Lets a simulated tribe member request items from the tribe.</summary>
    /// <remarks>Only one such request is open at a time. The next one follows when it expires, or earlier if it is fulfilled.</remarks>
    static void Ask(GameServer server, ScheduledAction act)
    {
        if (Find(server, act) is not { } tribe || Next(server, tribe, IsDonation) is not { } member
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

    /// <summary>Whether the chat message is a text that a player has written, and not a notice or part of a donation.</summary>
    static bool IsText(ChatMessageData message) => message.Message != "" && !message.Message.StartsWith('[');

    /// <summary>Whether the chat message shows a request for items, or a donation.</summary>
    static bool IsDonation(ChatMessageData message) => message.DonationRequest != null;

    static TribeData? Find(GameServer server, ScheduledAction act) => server.World.Tribes.Find(tribe => tribe.Id == act.About);

    /// <summary>Returns the id of the simulated tribe member who acts next, or null if the tribe has none.</summary>
    /// <remarks>
    /// The members take turns after the sender of the latest chat message of the given type. If all messages counted, the same member would
    /// always answer the first message of the day, because the leader's notices about the race come before it.
    /// </remarks>
    static int? Next(GameServer server, TribeData tribe, Func<ChatMessageData, bool> type)
    {
        var members = tribe.Members.Select(member => member.Id).Where(id => !server.IsAccount(id)).ToList();
        if (members.Count == 0)
            return null;
        var last = server.Messages.Last(Tribes.TopicOf(tribe)).LastOrDefault(
            message => members.Contains(message.Player.Id) && type(message));
        return members[(members.IndexOf(last?.Player.Id ?? 0) + 1) % members.Count];
    }
}
