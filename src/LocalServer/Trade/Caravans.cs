namespace Pellorin.LocalServer;

/// <summary>Handles the caravans of the caravansary, which the player loads with goods and which return with building materials.</summary>
/// <remarks>When all wagons of a caravan are loaded, it leaves, and the next caravan arrives in its place after the journey.</remarks>
static class Caravans
{
    public static void AddTo(GameServer server)
    {
        server.On("OnLoadCargo", Load);
        server.On("OnCargoRewardCollect", action =>
        {
            var wagon = FindWagon(action);
            action.Account.Give(wagon.Reward);
            wagon.Reward = [];
        });
        server.On("OnCargoForcedArrival", action => FindLine(action).ArrivalTime = 0);
        server.On("OnLevelUp", TellLines);
        server.On("OnOpen", action =>
        {
            if (action.Building.Type == (int)MapElement.Type.caravansary)
                TellLines(action);
        });
        server.LoggingIn += OpenLines;
    }

    static void TellLines(PlayerAction action)
    {
        OpenLines(action.Account);
        action.Answer.Ports = action.Player.Ports;
    }

    static void Load(PlayerAction action)
    {
        var (line, wagon) = (FindLine(action), FindWagon(action));
        action.Account.Deliver(wagon);
        wagon.Accomplished = true;
        if (!line.Orders.TrueForAll(other => other.Accomplished))
            return;
        var lines = FindPort(action).Lines!;
        var travel = Lines(action.Account)[line.Position - 1].Travel;
        lines[lines.IndexOf(line)] = Send(action.Account, lines, line.Position, action.Time + travel);
        action.Answer.Ports = action.Player.Ports;
    }

    static PortData FindPort(PlayerAction action) => action.Player.Ports.Find(port => port.BaseData == action.Building)
        ?? throw new KeyNotFoundException("it is no port");

    static PortLineData FindLine(PlayerAction action) =>
        FindPort(action).Lines?.Find(line => line.Position == action.Number("lineIndex"))
        ?? throw new KeyNotFoundException($"there is no line {action["lineIndex"]}");

    static OrderData FindWagon(PlayerAction action) => FindLine(action).Orders.Find(wagon => wagon.Index == action.Number("wagonIndex"))
        ?? throw new KeyNotFoundException($"there is no wagon {action["wagonIndex"]}");

    static List<(int UnlockLevel, int Travel, int Wagons)> Lines(Account account) =>
        [.. account.Ask("lineParams", "caravansary").AsMap!.Values.Select(line => line.AsMap!)
            .Select(line => (line["unlockLevel"].AsInt, line["arrivalTime"].AsInt, line["wagons"].AsInt))];

    /// <summary>Adds the caravans that the player's level has unlocked.</summary>
    /// <remarks>The game expects them even before the caravansary is open.</remarks>
    static void OpenLines(Account account)
    {
        foreach (var port in account.Player.Ports.Where(port => port.BaseData.Type == (int)MapElement.Type.caravansary))
        {
            var lines = port.Lines ??= [];
            for (var position = lines.Count + 1;
                position <= Lines(account).Count(line => line.UnlockLevel <= account.Player.Level); position++)
                lines.Add(position == 1 ? MakeFirst(account) : Send(account, lines, position, arrivalTime: 0));
        }
    }

    /// <summary>Creates the player's first caravan, which requests goods that are already in the warehouse, if possible.</summary>
    /// <remarks>It brings no materials, because it has not made a journey yet.</remarks>
    static PortLineData MakeFirst(Account account)
    {
        var wishes = new OrderGenerator(account);
        var stored = wishes.Goods.Select(good => (Good: good, Count: account.Player.Storage.GetValueOrDefault(good.Type)))
            .Where(item => item.Count > 0).OrderByDescending(item => item.Count).ToList();
        var (_, travel, wagons) = Lines(account)[0];
        return Make(id: 1, position: 1, arrivalTime: 0, wagons, index =>
            index <= stored.Count
                ? wishes.For(stored[index - 1].Good, Math.Min(stored[index - 1].Count, 3))
                : wishes.ForWagon(index, travel));
    }

    /// <summary>
    /// Creates the caravan with the given position in the caravansary's list. It arrives at the given time and brings building materials in
    /// each wagon.
    /// </summary>
    static PortLineData Send(Account account, List<PortLineData> lines, int position, int arrivalTime)
    {
        var (wishes, id) = (new OrderGenerator(account), lines.Max(line => line.Id) + 1);
        var boost = account.Ask("boostEnabled", "caravansary").AsInt == 1 ? account.Ask("boostMultiplier", "caravansary").AsInt : 1;
        var (_, travel, wagons) = Lines(account)[position - 1];
        var line = Make(id, position, arrivalTime, wagons, index => wishes.ForWagon(id * 10 + index, travel));
        line.Multiplier = boost;
        foreach (var wagon in line.Orders)
            wagon.Reward = account.PromiseMaterial(boost, line.Orders);
        return line;
    }

    static PortLineData Make(long id, int position, int arrivalTime, int wagons, Func<int, OrderData> makeWagon)
    {
        var line = new PortLineData { Id = id, Position = position, ArrivalTime = arrivalTime, Orders = [] };
        for (var index = 1; index <= wagons; index++)
        {
            var wagon = makeWagon(index);
            wagon.Index = index;
            line.Orders.Add(wagon);
        }
        return line;
    }
}
