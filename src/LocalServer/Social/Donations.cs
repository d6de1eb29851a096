namespace Pellorin.LocalServer;

/// <summary>Handles the requests of tribe members for items, and the donations that other members make.</summary>
static class Donations
{
    const int Conflict = 409;

    public static void AddTo(GameServer server)
    {
        server.Paths["donation/getMyTribeActiveDonationRequests"] = request => List(server, request.Account.Id);
        server.Once("donation/requestForDonation", request => Ask(server, request));
        server.Once("donation/donateOneItem", request => Give(server, request));
        server.Once("donation/collectById", request => Collect(server, request));
        server.On("OnDonate", action =>
        {
            Add(action, -1);
            action.Account.Fire("OnDonate", "tribe", ("product", action["product"]), ("count", 1));
        });
        server.On("OnDonationCollect", action => Add(action, action.Number("count")));
    }

    extension(GameServer server)
    {
        /// <summary>
        /// Adds a tribe member's request for a product, and shows the request in the tribe's chat, in a message with the given id, or with
        /// a new id if it is null.
        /// </summary>
        public DonationRequest AddRequest(TribeData tribe, int owner, int product, int count, int time, string? messageId = null)
        {
            server.World.Requests.RemoveAll(old => !server.IsRunning(old, time)
                && (old.IsCollected || old.CurrentValue == 0 || !server.IsAccount(old.Owner.Id)));
            var request = new DonationRequest(product, 0, count, time, server.Describe(owner)) { Id = ++server.World.LastNumber };
            server.World.Requests.Add(request);
            server.Say(tribe, owner, "", time, request, messageId);
            return request;
        }

        /// <summary>
        /// Adds one donated item to a tribe member's request for a product, and shows the donation in the tribe's chat, in a message with
        /// the given id, or with a new id if it is null.
        /// </summary>
        /// <remarks>The request must still be open.</remarks>
        public void Donate(TribeData tribe, int donor, DonationRequest request, int time, string? messageId = null)
        {
            request.CurrentValue++;
            tribe.DonatesNumber++;
            tribe.Members.Find(member => member.Id == donor)!.DonationCount++;
            server.AccountOf(donor)?.Data.TribeGifts += 1;
            server.Say(tribe, donor, "", time, request, messageId);
        }

        public DonationRequest? FindRequest(long id) => server.World.Requests.Find(request => request.Id == id);

        /// <summary>Whether tribe members can still donate to a request for items at the given time.</summary>
        public bool IsOpen(DonationRequest request, int time) =>
            !request.IsCollected && request.CurrentValue < request.MaxValue && server.IsRunning(request, time);

        public bool IsRunning(DonationRequest request, int time) => time < request.CreatedAt + server.RequestDelayTime;

        public int RequestDelayTime => server.Accounts[0].Ask("requestDelayTime", "tribe").AsInt;
    }

    /// <summary>Returns the open requests for items in the player's tribe, including the player's own request.</summary>
    /// <remarks>
    /// The player's own request stays in the list until its goods are collected and a new request is possible. If the player has changed
    /// the tribe, only a request with donated goods is still in the list.
    /// </remarks>
    static DonationRequestList List(GameServer server, int playerId)
    {
        var members = server.TribeOf(playerId)?.Members ?? [];
        return new()
        {
            DonationRequests = server.World.Requests.FindAll(request => request.Owner.Id == playerId
                ? server.IsRunning(request, server.Now) || !request.IsCollected && request.CurrentValue > 0
                : members.Exists(member => member.Id == request.Owner.Id) && server.IsOpen(request, server.Now)),
        };
    }

    static Reply Ask(GameServer server, GameRequest asked)
    {
        var (id, message) = (asked.Account.Id, asked.Read<ChatMessageData>());
        if (server.TribeOf(id) is not { } tribe || message.DonationRequest is not { MaxValue: > 0 } wish)
            return Reply.NotFound;
        if (server.World.Requests.Exists(last => last.Owner.Id == id && server.IsRunning(last, server.Now)))
            return new(Conflict);
        message.DonationRequest = server.AddRequest(tribe, id, wish.Product, wish.MaxValue, server.Now, message.Id);
        server.Plan("give", message.DonationRequest.Id, server.Now + SimulatedReactions.Pause);
        return message;
    }

    static Reply Give(GameServer server, GameRequest given)
    {
        var (id, message) = (given.Account.Id, given.Read<ChatMessageData>());
        if (server.TribeOf(id) is not { } tribe || message.DonationRequest is not { } wish || server.FindRequest(wish.Id) is not { } request
            || !tribe.Members.Exists(member => member.Id == request.Owner.Id))
            return Reply.NotFound;
        if (!server.IsOpen(request, server.Now) || request.Owner.Id == id)
            return new(Conflict);
        server.Donate(tribe, id, request, server.Now, message.Id);
        server.AddEvent(given.Account, "OnDonate", ("product", Resource.GetType(request.Product)));
        if (request.CurrentValue == request.MaxValue && !server.IsAccount(request.Owner.Id))
            server.Plan("ask", tribe.Id, server.Now + SimulatedReactions.Pause);
        return new(200);
    }

    static Reply Collect(GameServer server, GameRequest collected)
    {
        var id = collected.Account.Id;
        if (!long.TryParse(collected["donationRequestId"], out var requestId) || server.FindRequest(requestId) is not { } request
            || request.Owner.Id != id)
            return Reply.NotFound;
        if (request.IsCollected)
            return new(Conflict);
        (request.IsCollected, request.CollectedAt) = (true, server.Now);
        if (server.TribeOf(id) is { } tribe)
            server.Say(tribe, id, "", server.Now, request);
        server.AddEvent(collected.Account, "OnDonationCollect",
            ("product", Resource.GetType(request.Product)), ("count", request.CurrentValue.ToString()));
        return request;
    }

    static void Add(PlayerAction action, int count)
    {
        var product = (int)Resource.GetType(action["product"]);
        action.Player.Storage[product] = Math.Max(0, action.Player.Storage.GetValueOrDefault(product) + count);
    }
}
