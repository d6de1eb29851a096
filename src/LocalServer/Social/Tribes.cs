using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.LocalServer;

/// <summary>Lets players found, find, describe and upgrade tribes.</summary>
static class Tribes
{
    const int Conflict = 409, NotAcceptable = 406;

    public static void AddTo(GameServer server)
    {
        server.Paths["tribe/getmytribe"] = request => Send(server, server.TribeOf(request.Account.Id));
        server.Paths["tribe/profile"] = request => Send(server, server.World.Tribes.Find(tribe => tribe.Name == request["name"]));
        server.Paths["tribe/profileById"] = request => Send(server, server.FindTribe(request.Number("tribeId")));
        server.Paths["tribe/search"] = request => new TribeList
        {
            Tribes = [.. server.World.Tribes
                .Where(tribe => request["query"] == "recenttribes"
                    // The game would include the player's own tribe in the number of results, but not in the list.
                    ? tribe != server.TribeOf(request.Account.Id)
                    : Profiles.IsFound(tribe.Name, request["query"]))
                .OrderByDescending(tribe => IsInviting(tribe, request.Account))
                .Select(server.Show)],
        };
        server.Paths["tribe/create"] = request => Found(server, request);
        server.Paths["tribe/upgrade"] = request => Enlarge(server, request);
        server.Paths["tribe/editdescription"] = request =>
        {
            if (server.TribeOf(request.Account.Id) is not { } tribe || RoleIn(tribe, request.Account.Id) != Tribe.TribeRole.CREATOR)
                return Reply.Forbidden;
            tribe.Description = request["description"];
            return new(200);
        };
        server.On("OnTribeFounded", action => action.Account.Fire("OnCreate", "tribe"));
        server.On("OnTribeEnlarged", action =>
            action.Player.Pearl -= Math.Min(action.Player.Pearl, GameRules.PriceOfTribeLevel * action.Number("level")));
    }

    /// <summary>
    /// Whether a tribe is a good suggestion for the player, because it is open to everybody and uses the player's language.
    /// </summary>
    static bool IsInviting(TribeData tribe, Account account) => tribe.Status == (int)Tribe.TribeStatus.OPEN
        && SimulatedReactions.IsPersian(tribe.Description, "fa_IR") == (account.Data.Language == "fa_IR");

    extension(GameServer server)
    {
        public TribeData? TribeOf(int playerId) =>
            server.World.Tribes.Find(tribe => tribe.Members.Exists(member => member.Id == playerId));

        public TribeData? FindTribe(long id) => server.World.Tribes.Find(tribe => tribe.Id == id);

        /// <summary>Adds a player to a tribe, with the given role.</summary>
        /// <remarks>Removes the player's other applications, and invitations to this tribe.</remarks>
        public void Join(TribeData tribe, int playerId, Tribe.TribeRole role)
        {
            server.World.Acts.RemoveAll(act => act.Name == "admit" && act.Who == playerId);
            server.RemoveAnswered(MESSAGE_EVENT_JOIN_REQUEST, (_, asked) => asked.SenderId == playerId);
            server.RemoveAnswered(MESSAGE_EVENT_INVITE_TO_TRIBE,
                (invited, asked) => invited.Id == playerId && asked.Url == "tribeId=" + tribe.Id);
            tribe.Members.Add(new() { Id = playerId, Name = server.NameOf(playerId), TribeRole = (int)role });
            server.Plan("ask", tribe.Id, server.Now);
        }

        /// <summary>Returns the complete, current data of a tribe for a response to the game.</summary>
        /// <remarks>All fields are filled, because the game overwrites its own data about the tribe with some of these responses.</remarks>
        public TribeData Show(TribeData tribe)
        {
            var members = tribe.Members.ConvertAll(member => server.Describe(member.Id));
            return new()
            {
                Id = tribe.Id,
                CreatedAt = tribe.CreatedAt,
                LastChangedAt = tribe.LastChangedAt,
                Name = tribe.Name,
                Description = tribe.Description,
                Level = tribe.Level,
                Score = tribe.Score,
                Rank = 1 + server.World.Tribes.Count(other => other.Score > tribe.Score),
                Gold = tribe.Gold,
                MemberCount = members.Count,
                Status = tribe.Status,
                DonatesNumber = tribe.DonatesNumber,
                CreatorPlayerId = members.Find(member => member.TribeRole == (int)Tribe.TribeRole.CREATOR)?.Id ?? 0,
                SumMembersLevel = members.Sum(member => member.Level),
                CurrentCoopEventScore = tribe.CurrentCoopEventScore,
                Members = members,
                NextCoopEnrollAt = server.Content.People.Race?.GetNextStart(server.Now) ?? 0,
                HasEnrolledForCoop = tribe.HasEnrolledForCoop,
            };
        }

        /// <summary>Adds a message from a member to a tribe's chat.</summary>
        /// <param name="text">The message, or a notice about a member, such as "[TRIBE_MEMBER_LEFT]".</param>
        /// <param name="time">The time of the message, in seconds since 1970.</param>
        public void Say(TribeData tribe, int playerId, string text, int time, DonationRequest? request = null, string? id = null) =>
            server.Messages.Post(TopicOf(tribe), new ChatMessageData(server.Describe(playerId), text, time)
            {
                DonationRequest = request, Id = id ?? Guid.NewGuid().ToString(),
            }, time);
    }

    public static string TopicOf(TribeData tribe) =>
        ChatWatchdogHandler.GetChannelTopic(ChatWatchdogHandler.SubChannelType.TribeChat, tribe.Id.ToString());

    public static Tribe.TribeRole RoleIn(TribeData tribe, int playerId) =>
        (Tribe.TribeRole)(tribe.Members.Find(member => member.Id == playerId)?.TribeRole ?? 0);

    static Reply Send(GameServer server, TribeData? tribe) => tribe == null ? Reply.NotFound : server.Show(tribe);

    static Reply Found(GameServer server, GameRequest request)
    {
        var (account, name) = (request.Account, request["name"].Trim());
        if (server.TribeOf(account.Id) is { } mine && mine.Name == name && RoleIn(mine, account.Id) == Tribe.TribeRole.CREATOR)
            // The tribe already exists if the first response was lost and the client repeats the request.
            return server.Show(mine);
        if (server.TribeOf(account.Id) != null || string.IsNullOrWhiteSpace(name)
            || account.Player.Level < account.Ask("unlockLevel", "tribe").AsInt)
            return Reply.Forbidden;
        if (name.EnumerateRunes().Count() > Registration.MaxNameLength)
            return new(NotAcceptable);
        if (server.World.Tribes.Exists(other => other.Name == name))
            return new(Conflict);
        var tribe = new TribeData
        {
            // The id of a deleted tribe must not be used again, because its chat and invitations still exist.
            Id = ++server.World.LastNumber,
            CreatedAt = server.Now, LastChangedAt = server.Now, Name = name,
            Description = request["description"], Level = 1, Status = request.Number("status"), Members = [],
        };
        server.World.Tribes.Add(tribe);
        server.Join(tribe, account.Id, Tribe.TribeRole.CREATOR);
        server.AddEvent(account, "OnTribeFounded", ("gems", request["gems"]));
        foreach (var (number, person) in server.Content.People.All.Where(person => server.TribeOf(person.Id) == null).Take(2).Index())
            server.Plan("apply", tribe.Id, server.Now + (number + 1) * SimulatedReactions.AgreementDelay, person.Id);
        return server.Show(tribe);
    }

    /// <summary>Upgrades the player's tribe to the next level.</summary>
    /// <remarks>The request contains the tribe's level that the player saw, because another member may have upgraded it before.</remarks>
    static Reply Enlarge(GameServer server, GameRequest request)
    {
        var account = request.Account;
        if (server.TribeOf(account.Id) is not { } tribe || RoleIn(tribe, account.Id) < Tribe.TribeRole.ELDER
            || tribe.Level >= account.Ask("maxLevel", "tribe").AsInt)
            return Reply.Forbidden;
        if (request.Number("level") != tribe.Level)
            return account.Data.Waiting.Exists(paid => paid.Type == "OnTribeEnlarged" && paid.Parameters["level"] == request["level"])
                // If the player has already paid for this upgrade, the client repeats a request whose response was lost. Otherwise, another
                // member was faster.
                ? server.Show(tribe) : new Reply(Conflict);
        server.AddEvent(account, "OnTribeEnlarged", ("level", tribe.Level.ToString()));
        tribe.Level++;
        server.Say(tribe, account.Id, TribeChatController.TribeChanged, server.Now);
        return server.Show(tribe);
    }
}
