namespace Pellorin.LocalServer;

/// <summary>Runs the ship races between tribes, and lets the simulated tribes take part.</summary>
/// <remarks>Everything is a scheduled action, so the races continue while no player is online.</remarks>
static class Races
{
    const int MostTribes = 5;

    /// <summary>The number of seconds between two notices about a ship race in a tribe's chat.</summary>
    /// <remarks>The game only reacts to the newest notice.</remarks>
    const int NoticeTime = 2;

    public static void AddTo(GameServer server)
    {
        if (server.Content.People.Race is not { } plan)
            return;
        server.ActionHandlers["enroll"] = act => EnrollAll(server, act.Time);
        server.ActionHandlers["openRace"] = act => Open(server, act.Time + RacePlan.Lead);
        server.ActionHandlers["startRace"] = act => NotifyAll(server, "[COOP_EVENT_STARTED]", act.Time);
        server.ActionHandlers["closeRace"] = act => NotifyAll(server, "[COOP_EVENT_IS_CLOSING]", act.Time);
        server.ActionHandlers["endRace"] = act =>
        {
            foreach (var racing in server.World.Race!.Tribes)
                server.World.Tribes.Find(tribe => tribe.Id == racing.Id)?.HasEnrolledForCoop = 0;
            NotifyAll(server, "[COOP_EVENT_ENDED]", act.Time);
        };
        server.ActionHandlers["rewardRace"] = act => Reward(server, act.Time);
        server.ActionHandlers["chooseShip"] = act => Choose(server, act);
        server.ActionHandlers["fillSlot"] = act => FillSlot(server, act);
        server.ActionHandlers["fillShip"] = act =>
        {
            if (FindByShip(server, act.About) is { Ship: { } ship } tribe)
                server.FinishShip(tribe, ship, act.Time);
        };
        if (server.World.Race == null && !server.World.Acts.Exists(act => act.Name == "openRace"))
            PlanNext(server, server.Now);

        void PlanNext(GameServer server, int now)
        {
            // Plan cannot be used here. It would start the timer before the server is complete, and change the last number, which must stay
            // 0 in a new world.
            server.World.Acts.Add(new(now + plan.LeaderDelay, "enroll", 0, 0, 0));
            server.World.Acts.Add(new(plan.GetNextStart(now) - RacePlan.Lead, "openRace", 0, 0, 0));
        }
    }

    extension(GameServer server)
    {
        public void Enroll(TribeData tribe, int who, int time)
        {
            tribe.HasEnrolledForCoop = 1;
            server.Notify(tribe, "[ADMIN_ENROLLED_IN_COOP]", time, who);
        }
    }

    /// <summary>Returns the id of a simulated player who leads the tribe, or null if there is none.</summary>
    /// <remarks>A tribe that a player has founded may have none.</remarks>
    static int? FindLeader(GameServer server, long tribeId) => server.World.Tribes.Find(tribe => tribe.Id == tribeId)?.Members
        .Find(member => member.TribeRole >= (int)Tribe.TribeRole.ELDER && !server.IsAccount(member.Id))?.Id;

    static RaceTribe? FindByShip(GameServer server, long shipId) => server.World.Race?.Tribes.Find(tribe => tribe.Ship?.Id == shipId);

    static void EnrollAll(GameServer server, int time)
    {
        foreach (var tribe in server.World.Tribes.Where(tribe => tribe.HasEnrolledForCoop == 0))
            if (FindLeader(server, tribe.Id) is { } leader)
                server.Enroll(tribe, leader, time);
    }

    /// <summary>Creates the next ship race with the tribes that have signed up.</summary>
    /// <remarks>If there are too many, tribes with real players come first.</remarks>
    /// <param name="start">The time when the race starts, in seconds since 1970.</param>
    static void Open(GameServer server, int start)
    {
        var plan = server.Content.People.Race!;
        var id = plan.GetId(start);
        var tribes = server.World.Tribes.Where(tribe => tribe.HasEnrolledForCoop == 1)
            .OrderByDescending(tribe => tribe.Members.Exists(member => server.IsAccount(member.Id))).Take(MostTribes).ToList();
        // The levels of simulated players differ from those of real players, so they must not decide which ships are suitable.
        var players = tribes.SelectMany(tribe => tribe.Members).Where(member => server.IsAccount(member.Id));
        server.World.Race = new()
        {
            Id = id,
            StartTime = start,
            EndTime = plan.GetEnd(start),
            Ships = server.ProposeShips(id, players.Select(member => server.Describe(member.Id).Level).DefaultIfEmpty().Average()),
            Tribes = tribes.ConvertAll(tribe => new RaceTribe
            {
                Id = (int)tribe.Id, Members = tribe.Members.ConvertAll(member => member.Id),
            }),
        };
        var end = server.World.Race.EndTime;
        server.Plan("startRace", id, start);
        server.Plan("closeRace", id, end);
        server.Plan("endRace", id, end + NoticeTime);
        server.Plan("rewardRace", id, end + 2 * NoticeTime);
        foreach (var tribe in server.World.Race.Tribes)
            server.Plan("chooseShip", tribe.Id, start + plan.LeaderDelay);
    }

    static void NotifyAll(GameServer server, string notice, int time)
    {
        foreach (var tribe in server.World.Race!.Tribes)
            server.Notify(tribe, notice, time);
    }

    /// <summary>Ends a ship race and gives the rewards to the players.</summary>
    /// <remarks>Tribes without points get a reward message, too, because the game ends the race when this message arrives.</remarks>
    static void Reward(GameServer server, int time)
    {
        var race = server.World.Race!;
        foreach (var racing in race.Tribes)
        {
            var levels = racing.Members.ConvertAll(member => server.Describe(member).Level);
            var reward = new CoopRewardData(levels.Sum(), levels.Sum() / Math.Max(1, levels.Count), (int)race.GetScore(racing),
                racing.Id, race.Id);
            foreach (var account in server.Accounts.Where(account => racing.Members.Contains(account.Id)
                && server.TribeOf(account.Id)?.Id == racing.Id))
                if (!(account.Data.CoopReward?.UncollectedScore >= reward.UncollectedScore))
                    account.Data.CoopReward = reward;
            server.FindTribe(racing.Id)?.Score += reward.UncollectedScore;
            server.Post(new() { CoopReward = reward }, time);
        }
        server.World.Race = null;
        var plan = server.Content.People.Race!;
        server.Plan("enroll", 0, time + plan.LeaderDelay);
        server.Plan("openRace", 0, plan.GetNextStart(time) - RacePlan.Lead);
    }

    static void Choose(GameServer server, ScheduledAction act)
    {
        if (server.World.Race is not { } race || race.Tribes.Find(tribe => tribe.Id == act.About) is not { Ship: null } tribe
            || act.Time >= race.EndTime || FindLeader(server, tribe.Id) is not { } leader)
            return;
        var free = race.Ships.FindAll(ship => ship.AssignedToTribeId == 0);
        if (free.Count > 0)
            server.ChooseShip(tribe, free[act.Number % free.Count], leader, act.Time);
    }

    /// <summary>Lets a simulated tribe member load a slot of the tribe ship, and schedules the next load.</summary>
    /// <remarks>Chooses the order line with the most free slots.</remarks>
    static void FillSlot(GameServer server, ScheduledAction act)
    {
        if (FindByShip(server, act.About) is not { Ship: { } ship } tribe || act.Time >= ship.Deadline)
            return;
        var helpers = tribe.Members.FindAll(member => !server.IsAccount(member));
        var open = ship.ShipOrderLines.MaxBy(line => line.AvailableSlots)!;
        server.Plan("fillSlot", ship.Id, act.Time + server.Content.People.Race!.SlotTime);
        if (helpers.Count > 0)
            server.FillSlot(tribe, ship, open, helpers[act.Number % helpers.Count], act.Time);
    }
}
