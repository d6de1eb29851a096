using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.LocalServer;

/// <summary>Lets the tribes in a ship race choose and load their ships, and notifies the players.</summary>
static class RaceShips
{
    /// <summary>The maximum number of ships in a race.</summary>
    /// <remarks>A ship's id is the race's id, multiplied by this number, plus the ship's index.</remarks>
    public const int MostShips = 100;

    /// <summary>The maximum number of order lines on a ship. Each order line requests one product.</summary>
    /// <remarks>A line's id is the ship's id, multiplied by this number, plus the line's index.</remarks>
    public const int MostLines = 10;

    public static int GetIndex(long shipId) => (int)(shipId % MostShips);

    extension(Race race)
    {
        public long GetScore(RaceTribe tribe) => race.Ships.Where(ship => ship.AssignedToTribeId == tribe.Id).Sum(ship => ship.GainedScore);
    }

    extension(Account account)
    {
        public bool HasPort => account.Player.Ports.Exists(port => port.BaseData is { Type: (int)MapElement.Type.harbor, Level: > 0 });
    }

    extension(GameServer server)
    {
        /// <summary>Returns the ships from which the tribes in a ship race can choose.</summary>
        /// <param name="level">The average level of the players. The ships request goods that players of this level can make.</param>
        public List<CoopShipProposal> ProposeShips(int raceId, double level)
        {
            var ships = server.Content.People.Race!.Ships.Index().ToList();
            var (lowest, suitable) =
                (ships.Min(ship => ship.Item.Level), ships.Where(ship => ship.Item.Level <= level).Select(ship => ship.Item.Level));
            return [.. ships.Where(ship => ship.Item.Level == suitable.Append(lowest).Max()).Select(ship => new CoopShipProposal
            {
                Id = (long)raceId * MostShips + ship.Index,
                Products = ship.Item.Wishes.ToDictionary(wish => (int)wish.Product, wish => wish.Count * ship.Item.Slots),
                FinishScore = ship.Item.Score,
            })];
        }

        public void ChooseShip(RaceTribe tribe, CoopShipProposal chosen, int who, int time)
        {
            var plan = server.Content.People.Race!;
            var ship = plan.Ships[GetIndex(chosen.Id)];
            chosen.AssignedToTribeId = tribe.Id;
            tribe.Ship = new()
            {
                Id = chosen.Id,
                Members = Math.Max(2, tribe.Members.Count), // If the ship had only one member, the game would wait for others.
                LeaderBoard = new() { TopPlayers = [], NearPlayers = [] },
                ArrivalTime = time + Journey,
                Deadline = server.World.Race!.EndTime,
                ShipOrderLines = [.. ship.Wishes.Select((wish, index) => new ShipOrderLine
                {
                    Id = chosen.Id * MostLines + index, ProductType = wish.Product.ToString(), ProductCount = wish.Count,
                    AvailableSlots = ship.Slots, TotalSlots = ship.Slots,
                })],
            };
            server.ShowShip(tribe.Ship, isNew: true);
            server.Notify(tribe, "[ADMIN_CHOSE_NEW_COOP_SHIP]", time, who);
            if (tribe.Members.Exists(server.IsAccount))
                server.Plan("fillSlot", chosen.Id, time + plan.SlotTime);
            else
                server.Plan("fillShip", chosen.Id, time + plan.ShipTime);
        }

        /// <summary>Loads a slot of the tribe ship, and gives the points for it to the tribe member who has loaded it.</summary>
        /// <remarks>Completes the ship if this was the last free slot.</remarks>
        public void FillSlot(RaceTribe tribe, HarborShipData ship, ShipOrderLine line, int who, int time)
        {
            line.AvailableSlots--;
            var best = ship.LeaderBoard.TopPlayers;
            if (best.Find(member => member.Id == who) is not { } member)
                best.Add(member = new(who, server.Describe(who).Name));
            member.Score += server.Content.People.Race!.Ships[GetIndex(ship.Id)].Score / ship.ShipOrderLines.Sum(all => all.TotalSlots);
            server.AccountOf(who)?.Data.TribeLoads += 1;
            best.Sort((one, other) => other.Score.CompareTo(one.Score));
            server.ShowShip(ship, isNew: false);
            if (!ship.ShipOrderLines.Exists(open => open.AvailableSlots > 0))
                server.FinishShip(tribe, ship, time);
        }

        public void FinishShip(RaceTribe tribe, HarborShipData ship, int time)
        {
            var proposal = server.World.Race!.Ships.Find(proposal => proposal.Id == ship.Id)!;
            proposal.GainedScore = proposal.FinishScore;
            tribe.Ship = null;
            server.Post(new() { AccomplishedShipProposal = proposal }, time);
            server.Notify(tribe, "[COOP_CHOSEN_SHIP_ENDED]", time);
            server.Plan("chooseShip", tribe.Id, time + server.Content.People.Race!.LeaderDelay);
        }

        /// <summary>Sends the state of a tribe ship to the games of its members.</summary>
        /// <param name="isNew">Whether some members do not know the ship yet, so that its description must be sent, too.</param>
        public void ShowShip(HarborShipData ship, bool isNew)
        {
            if (isNew)
                server.Post(new()
                {
                    NewChosenShipProposal = server.World.Race!.Ships.Find(proposal => proposal.Id == ship.Id), NewChosenShipData = ship,
                }, server.Now);
            server.Messages.Post(GetChannelTopic(SubChannelType.ShipData, ship.Id.ToString()),
                new PortData { BaseData = new(), CoopShipData = ship }, server.Now);
        }

        /// <summary>Sends a notification to all players who take part in the ship race.</summary>
        public void Post(CoopMQTTNotification news, int time) =>
            server.Messages.Post(GetChannelTopic(SubChannelType.CoopData, server.World.Race!.Id.ToString()), news, time);

        /// <summary>
        /// Writes a notice about the ship race into a tribe's chat, in the name of the member with the id <paramref name="who"/>.
        /// </summary>
        /// <param name="who">0 if no member caused the notice.</param>
        public void Notify(RaceTribe racing, string notice, int time, int who = 0)
        {
            if (server.FindTribe(racing.Id) is { Members: [var any, ..] } tribe)
                server.Notify(tribe, notice, time, who == 0 ? any.Id : who);
        }

        /// <summary>
        /// Writes a notice about the ship race into a tribe's chat, in the name of the member with the id <paramref name="who"/>. Does
        /// nothing if no player in the tribe has a harbor.
        /// </summary>
        /// <remarks>Without a harbor, the race does not concern the players.</remarks>
        public void Notify(TribeData tribe, string notice, int time, int who)
        {
            if (tribe.Members.Exists(member => server.AccountOf(member.Id)?.HasPort == true))
                server.Say(tribe, who, notice, time);
        }
    }

    /// <summary>The number of seconds after which a ship that a tribe has chosen arrives at the pier.</summary>
    const int Journey = 8;
}
