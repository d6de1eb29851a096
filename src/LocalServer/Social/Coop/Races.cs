namespace Pellorin.LocalServer;

/// <summary>One race after the other, and what the made-up tribes do in it. All of it are acts: it goes on while nobody plays.</summary>
static class Races
{
    const int MostTribes = 5;

    /// <summary>Seconds from one notice to the next: the game only acts on the newest.</summary>
    const int NoticeTime = 2;

    public static void AddTo(GameServer server)
    {
        if (server.Content.People.Race is not { } plan)
            return;
        server.Acts["enroll"] = act => EnrollAll(server, act.Time);
        server.Acts["openRace"] = act => Open(server, act.Time + RacePlan.Lead);
        server.Acts["startRace"] = act => NotifyAll(server, "[COOP_EVENT_STARTED]", act.Time);
        server.Acts["closeRace"] = act => NotifyAll(server, "[COOP_EVENT_IS_CLOSING]", act.Time);
        server.Acts["endRace"] = act =>
        {
            foreach (var racing in server.World.Race!.Tribes)
                server.World.Tribes.Find(tribe => tribe.Id == racing.Id)?.HasEnrolledForCoop = 0;
            NotifyAll(server, "[COOP_EVENT_ENDED]", act.Time);
        };
        server.Acts["rewardRace"] = act => Reward(server, act.Time);
        server.Acts["chooseShip"] = act => Choose(server, act);
        server.Acts["fillSlot"] = act => FillSlot(server, act);
        server.Acts["fillShip"] = act =>
        {
            if (FindByShip(server, act.About) is { Ship: { } ship } tribe)
                server.FinishShip(tribe, ship, act.Time);
        };
        if (server.World.Race == null && !server.World.Acts.Exists(act => act.Name == "openRace"))
            PlanNext(server, server.Now);

        void PlanNext(GameServer server, int now)
        {
            // not as others plan: the server is still being made, and the first number tells that the world is new
            server.World.Acts.Add(new(now + plan.Thought, "enroll", 0, 0, 0));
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

    /// <summary>A made-up one. A tribe that the player has founded has no leader but him.</summary>
    static int? FindLeader(GameServer server, long tribeId) => server.World.Tribes.Find(tribe => tribe.Id == tribeId)?.Members
        .Find(member => member.TribeRole >= (int)Tribe.TribeRole.ELDER && !server.IsAccount(member.Id))?.Id;

    static RaceTribe? FindByShip(GameServer server, long shipId) => server.World.Race?.Tribes.Find(tribe => tribe.Ship?.Id == shipId);

    static void EnrollAll(GameServer server, int time)
    {
        foreach (var tribe in server.World.Tribes.Where(tribe => tribe.HasEnrolledForCoop == 0))
            if (FindLeader(server, tribe.Id) is { } leader)
                server.Enroll(tribe, leader, time);
    }

    /// <summary>Players' tribes come first, if there are too many.</summary>
    static void Open(GameServer server, int start)
    {
        var plan = server.Content.People.Race!;
        var id = plan.GetId(start);
        var tribes = server.World.Tribes.Where(tribe => tribe.HasEnrolledForCoop == 1)
            .OrderByDescending(tribe => tribe.Members.Exists(member => server.IsAccount(member.Id))).Take(MostTribes).ToList();
        var players = tribes.SelectMany(tribe => tribe.Members).Where(member => server.IsAccount(member.Id)); // the made-up ones never grow
        server.World.Race = new()
        {
            Id = id,
            StartTime = start,
            EndTime = plan.GetEnd(start),
            Ships = server.ProposeShips(id, players.Select(member => server.Describe(member.Id).Level).DefaultIfEmpty().Average()),
            Tribes = tribes.ConvertAll(tribe => new RaceTribe { Id = (int)tribe.Id, Members = tribe.Members.ConvertAll(member => member.Id) }),
        };
        var end = server.World.Race.EndTime;
        server.Plan("startRace", id, start);
        server.Plan("closeRace", id, end);
        server.Plan("endRace", id, end + NoticeTime);
        server.Plan("rewardRace", id, end + 2 * NoticeTime);
        foreach (var tribe in server.World.Race.Tribes)
            server.Plan("chooseShip", tribe.Id, start + plan.Thought);
    }

    static void NotifyAll(GameServer server, string notice, int time)
    {
        foreach (var tribe in server.World.Race!.Tribes)
            server.Notify(tribe, notice, time);
    }

    /// <summary>Also for a score of 0, which ends the race for those who listen.</summary>
    static void Reward(GameServer server, int time)
    {
        var race = server.World.Race!;
        foreach (var racing in race.Tribes)
        {
            var levels = racing.Members.ConvertAll(member => server.Describe(member).Level);
            var reward = new CoopRewardData(levels.Sum(), levels.Sum() / Math.Max(1, levels.Count), (int)race.GetScore(racing), racing.Id, race.Id);
            foreach (var account in server.Accounts.Where(account => racing.Members.Contains(account.Id) && server.TribeOf(account.Id)?.Id == racing.Id))
                if (!(account.Data.CoopReward?.UncollectedScore >= reward.UncollectedScore))
                    account.Data.CoopReward = reward;
            server.FindTribe(racing.Id)?.Score += reward.UncollectedScore;
            server.Post(new() { CoopReward = reward }, time);
        }
        server.World.Race = null;
        var plan = server.Content.People.Race!;
        server.Plan("enroll", 0, time + plan.Thought);
        server.Plan("openRace", 0, plan.GetNextStart(time) - RacePlan.Lead);
    }

    static void Choose(GameServer server, Act act)
    {
        if (server.World.Race is not { } race || race.Tribes.Find(tribe => tribe.Id == act.About) is not { Ship: null } tribe
            || act.Time >= race.EndTime || FindLeader(server, tribe.Id) is not { } leader)
            return;
        var free = race.Ships.FindAll(ship => ship.AssignedToTribeId == 0);
        if (free.Count > 0)
            server.ChooseShip(tribe, free[act.Number % free.Count], leader, act.Time);
    }

    /// <summary>The members take turns, and so do the lines.</summary>
    static void FillSlot(GameServer server, Act act)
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
