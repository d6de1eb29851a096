using System.Text.Json;
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.LocalServer;

/// <summary>Handles the player's actions in the ship race between tribes, and the rewards for it.</summary>
static class Coop
{
    const int TribesShip = 3, BadRequest = 400, NotAcceptable = 406, Conflict = 409;

    public static void AddTo(GameServer server)
    {
        Races.AddTo(server);
        server.Paths["coop/current"] = request => Show(server, request.Account);
        server.Paths["coop/enroll"] = request => Enroll(server, request.Account.Id);
        server.Paths["coop/choose"] = request => Choose(server, request);
        server.Paths["coop/shout"] = request => Shout(server, request.Account);
        server.Paths["coop/collectreward"] = request => Collect(server, request);
        server.On("OnCoopReward", action => action.Account.Evaluate("give",
            ("list", GetOptions(action.Account, action.Number("score"), action.Number("race"))[action.Number("option")]),
            ("reason", "RewardCollect"), ("times", 1)));
        server.On("OnHarborLoadSlot", action => Load(server, action));
        server.On("OnHarborPullData", action =>
        {
            if (FindTribe(server, action.Account.Id) is { Ship: { } ship })
                server.ShowShip(ship, isNew: true);
        });
        server.LoggingIn += account =>
        {
            if (!account.HasPort)
                // Without a harbor, the player did not take part in the tribe's race, so there is no reward.
                account.Data.CoopReward = null;
            foreach (var port in account.Player.Ports.Where(port => port.BaseData.Type == (int)MapElement.Type.harbor))
                port.CoopShipData = FindTribe(server, account.Id)?.Ship;
        };
    }

    /// <summary>Returns the player's tribe in the current ship race, or null if the tribe or the player does not take part.</summary>
    static RaceTribe? FindTribe(GameServer server, int playerId) => server.TribeOf(playerId) is { } tribe
        ? server.World.Race?.Tribes.Find(racing => racing.Id == tribe.Id && racing.Members.Contains(playerId)) : null;

    static bool IsAuthority(GameServer server, int playerId) => server.TribeOf(playerId)?.Members
        .Exists(member => member.Id == playerId && member.TribeRole >= (int)Tribe.TribeRole.ELDER) == true;

    static CoopData Show(GameServer server, Account account)
    {
        if (server.World.Race is not { } race || server.TribeOf(account.Id) is not { } tribe
            || !race.Tribes.Exists(racing => racing.Id == tribe.Id))
            return new() { CoopReward = account.Data.CoopReward };
        var mine = FindTribe(server, account.Id);
        var levels = tribe.Members.ConvertAll(member => server.Describe(member.Id).Level);
        return new()
        {
            Id = race.Id,
            StartTime = race.StartTime,
            EndTime = race.EndTime,
            ShipProposals = race.Ships,
            TribesInvolved = race.Tribes.ConvertAll(racing => new LightTribeRecord
            {
                Id = racing.Id, Name = server.World.Tribes.Find(known => known.Id == racing.Id)?.Name ?? "", Score = race.GetScore(racing),
            }),
            PlayerSwitched = mine == null ? 1 : 0,
            LastShoutTime = mine?.LastShoutTime ?? 0,
            TribesMembersLevelsSumOnCoopStart = levels.Sum(),
            TribesMembersLevelsAvgOnCoopStart = levels.Sum() / levels.Count,
            CoopReward = account.Data.CoopReward,
        };
    }

    static Reply Enroll(GameServer server, int playerId)
    {
        if (server.TribeOf(playerId) is not { } tribe || !IsAuthority(server, playerId))
            return new(BadRequest);
        if (tribe.HasEnrolledForCoop == 0)
            server.Enroll(tribe, playerId, server.Now);
        return server.Show(tribe);
    }

    static Reply Choose(GameServer server, GameRequest request)
    {
        var id = request.Account.Id;
        if (FindTribe(server, id) is not { } tribe || !IsAuthority(server, id) || !int.TryParse(request["proposalId"], out var number)
            || server.World.Race!.Ships.Find(ship => ship.Id == number) is not { } chosen)
            return new(BadRequest);
        if (tribe.Ship != null)
            // If the response was lost, the client repeats the request. It must succeed again for the same ship.
            return new(tribe.Ship.Id == chosen.Id ? 200 : NotAcceptable);
        if (chosen.AssignedToTribeId != 0)
            return new(Conflict);
        server.ChooseShip(tribe, chosen, id, server.Now);
        return new(200);
    }

    static Reply Shout(GameServer server, Account account)
    {
        if (FindTribe(server, account.Id) is not { } tribe || !IsAuthority(server, account.Id))
            return new(BadRequest);
        if (server.Now < tribe.LastShoutTime + account.Ask("timelimitBetweenShouts", "coop").AsInt)
            return new(Conflict);
        tribe.LastShoutTime = server.Now;
        server.Say(server.TribeOf(account.Id)!, account.Id, "[COOP_SHOUTED]", server.Now);
        return new(200);
    }

    /// <summary>Gives the player the chosen reward of a ship race.</summary>
    /// <remarks>If the response was lost and the client repeats the request, it succeeds without another reward.</remarks>
    static Reply Collect(GameServer server, GameRequest request)
    {
        var account = request.Account;
        if (account.Data.CoopReward is not { } reward)
            return new(200);
        var options = GetOptions(account, reward.UncollectedScore, reward.AssignedToCoopId);
        if (!int.TryParse(request["chosenRewardType"], out var chosen) || chosen < 0 || chosen >= Math.Max(1, options.Count))
            return new(BadRequest);
        account.Data.CoopReward = null;
        if (options.Count > 0)
            server.AddEvent(account, "OnCoopReward", ("score", reward.UncollectedScore.ToString()),
                ("race", reward.AssignedToCoopId.ToString()),
                ("option", chosen.ToString()));
        return new(200);
    }

    static List<Variant> GetOptions(Account account, int score, int race) =>
        [.. account.Ask("finalCoopReward2", "coop", ("coopPoint", score), ("assignedToCoopId", race)).AsMap!.Values];

    /// <summary>Loads goods from the player's warehouse onto the ship of the player's tribe.</summary>
    /// <remarks>
    /// The game has already removed the goods from the stock. If the slot on the ship is no longer free, an inbox message returns the goods
    /// and gems to the player.
    /// </remarks>
    static void Load(GameServer server, PlayerAction action)
    {
        if (action.Number("shipType") != TribesShip)
            return;
        var (account, line) = (action.Account, action.Number<long>("orderLineId"));
        var wish = server.Content.People.Race!.Ships[RaceShips.GetIndex(
            line / RaceShips.MostLines)].Wishes[(int)(line % RaceShips.MostLines)];
        var product = Resource.GetType((int)wish.Product);
        var (stock, gems) = (account.Player.Storage.GetValueOrDefault((int)wish.Product), action.Number("gems"));
        var missing = wish.Count - stock;
        if (missing > 0 && gems > account.Evaluate("pearl_missing_resource", ("n", product), ("c", missing)).AsInt)
            // The player has paid gems for the whole load, so the goods in the warehouse must not be used up.
            account.Give(wish.Product, wish.Count);
        account.Fire("OnCoopShipLoadSlot", "harbor", ("product", product), ("count", wish.Count));
        if (FindTribe(server, account.Id) is { Ship: { } ship } tribe
            && ship.ShipOrderLines.Find(open => open.Id == line && open.AvailableSlots > 0) is { } open)
            server.FillSlot(tribe, ship, open, account.Id, server.Now);
        else
        {
            // If the player paid no gems, the player had all of the goods, or watched a video instead of paying for the missing goods.
            var goods = gems == 0 ? wish.Count : stock - account.Player.Storage[(int)wish.Product];
            var cost = new Dictionary<string, int>
            {
                [wish.Product.ToString()] = goods, ["gem"] = gems,
            }.Where(item => item.Value > 0).ToDictionary();
            server.Write(account.Id, MESSAGE_EVENT_RESOURCE_PACKAGE, 0, "coop_ship_load_too_late", server.Now, icon: "ship-icon",
                data: JsonSerializer.Serialize(new { reason = "coop", resources = cost }));
        }
    }
}
