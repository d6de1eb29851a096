using Microsoft.Extensions.Time.Testing;

namespace Pellorin.LocalServer;

/// <summary>
/// A simulated player who looks after the city once a minute and knows only the rules and the account. The player makes what is ordered,
/// serves customers, loads caravans, and builds what the level has unlocked, but never spends gems.
/// </summary>
sealed class SimplePlayer
{
    /// <summary>Buildings that are locked in a new city, and useful once they are unlocked.</summary>
    static readonly MapElement.Type[] lockedBuildings =
        [MapElement.Type.bridge, MapElement.Type.caravansary, MapElement.Type.tradeCenter, MapElement.Type.harbor];

    readonly FakeTimeProvider clock = new(DateTimeOffset.FromUnixTimeSeconds(1_800_000_000));
    readonly GameServer server;
    readonly Account account;
    readonly int begin, landAtFirst;
    readonly Dictionary<(string Attribute, int Product), int> facts = [];
    readonly Dictionary<int, Dictionary<int, int>> parts = [];
    readonly Dictionary<long, int> seen = [];
    int number;

    public SimplePlayer(GameContent content)
    {
        server = new(content, clock, folder: null);
        account = server.Register();
        (begin, landAtFirst) = (server.Now, City.Obstacles.Count);
        UpdateCity();
    }

    public int Level => City.Level;

    /// <summary>The player's rank by experience among all players.</summary>
    public int Rank => City.Rank;

    /// <summary>The time since the start of the game, in minutes.</summary>
    public int Minutes => (server.Now - begin) / 60;

    public int Served { get; private set; }

    public int Loaded { get; private set; }

    /// <summary>The most important building for which the player has enough money but not enough material. Null if there is none.</summary>
    public string? LacksMaterialFor { get; private set; }

    LoadData City => account.Player;

    /// <summary>
    /// The orders of all customers at the order station and of all wagons that have arrived. Orders that take the least work come first.
    /// </summary>
    IEnumerable<OrderData> OpenOrders => City.Orders.Where(order => order.Index >= 0 && order.FinishTime <= server.Now)
        .Concat(Wagons.Select(wagon => wagon.Wagon)).OrderBy(order => order.Requirements.Sum(wish => Work(wish.Key) * wish.Value));

    IEnumerable<(PortData Port, PortLineData Line, OrderData Wagon)> Wagons =>
        from port in City.Ports
        where port.BaseData is { Level: > 0, Status: (int)Building.State.normal }
        from line in port.Lines ?? []
        where line.ArrivalTime <= server.Now
        from wagon in line.Orders
        where !wagon.Accomplished
        select (port, line, wagon);

    public void PlayMinute()
    {
        Harvest();
        while (City.Orders.Find(order => order.Index >= 0 && order.FinishTime <= server.Now && Has(order.Requirements)) is { } order)
        {
            Do("OnCompleteOrder", ("orderIndex", order.Index), ("orderId", order.Id));
            Served++;
        }
        LoadWagons();
        Sell();
        Build();
        Produce();
        clock.Advance(TimeSpan.FromMinutes(1));
        UpdateCity();
    }

    /// <summary>Lets time pass while the player is away. The factories continue to work.</summary>
    public void Leave(int minutes)
    {
        clock.Advance(TimeSpan.FromMinutes(minutes));
        UpdateCity();
    }

    void UpdateCity() => server.LogIn(account, null);

    void Do(string name, params (string Name, object Value)[] parameters) => server.ApplyEvents(account, new()
    {
        Events = [new()
        {
            Type = name, Timestamp = server.Now, SequenceNumber = ++number,
            Parameters = parameters.ToDictionary(parameter => parameter.Name, parameter => parameter.Value.ToString()!),
        }],
    });

    // Goods and production.

    int Stock(int item) => City.Storage.GetValueOrDefault(item);

    bool Has(Dictionary<int, int> items) => items.All(item => Stock(item.Key) >= item.Value);

    int Room => City.Supports.Where(thing => thing.Type == (int)MapElement.Type.storage)
        .Sum(storage => account.Ask("capacity", storage).AsInt)
        - City.Storage.Values.Sum();

    /// <summary>Returns an attribute of a product. The rules never change it, so each value is read only once.</summary>
    int Ask(string attribute, int product) => facts.TryGetValue((attribute, product), out var known) ? known
        : facts[(attribute, product)] = account.Ask(attribute, NameOf(product)).AsInt;

    int Work(int product) => Ask("productionTime", product) + PartsOf(product).Sum(part => Work(part.Key) * part.Value);

    Dictionary<int, int> PartsOf(int product) => parts.TryGetValue(product, out var known) ? known
        : parts[product] = Items(account.Ask("requirements", NameOf(product)));

    static string NameOf(int item) => ((Resource.Type)item).ToString();

    static Dictionary<int, int> Items(Scripting.Variant list) => list.AsMap!.Values
        .ToDictionary(item => (int)Resource.GetType(item.AsMap!["name"].AsString), item => item.AsMap!["value"].AsInt);

    void Harvest()
    {
        foreach (var factory in City.Factories)
            foreach (var done in factory.StorageLine.Where(place => place.Status == (int)FactoryProduct.State.storageReady).ToList())
                if (Room >= account.Ask("collectItemCount", factory.BaseData).AsInt)
                    Do("OnCollect", ("buildingId", factory.BaseData.Id), ("queueId", done.Id), ("product", NameOf(done.Product)));
    }

    /// <summary>Sells goods until the warehouse has space again, starting with the item that there is most of.</summary>
    void Sell()
    {
        while (Room < 10 && City.Storage.Where(item => Ask("isAvailableForFactories", item.Key) == 1)
            .MaxBy(item => item.Value) is { Value: > 5 } most)
            Do("OnSystemSell", ("product", NameOf(most.Key)), ("amount", 5));
    }

    void LoadWagons()
    {
        foreach (var (port, line, wagon) in Wagons.ToList())
        {
            (string, object)[] where = [("buildingId", port.BaseData.Id), ("lineIndex", line.Position), ("wagonIndex", wagon.Index)];
            if (wagon.Reward is { Count: > 0 } && Room >= wagon.Reward.Values.Sum())
                Do("OnCargoRewardCollect", where);
            if (wagon.Reward is not { Count: > 0 } && Has(wagon.Requirements))
            {
                Do("OnLoadCargo", where);
                Loaded++;
            }
        }
    }

    /// <summary>Sends away the customers whom the player could not serve for a day.</summary>
    public void DismissOldCustomers()
    {
        foreach (var order in City.Orders.Where(order => order.Index >= 0))
            seen.TryAdd(order.Id, server.Now);
        foreach (var old in City.Orders.Where(order => order.Index >= 0 && order.FinishTime <= server.Now
            && server.Now - seen[order.Id] > 86400).ToList())
            Do("OnDeleteOrder", ("orderIndex", old.Index), ("orderId", old.Id));
    }

    /// <summary>
    /// Starts the production in all free slots. Missing items of the easiest order come first, but must not use up what an easier order
    /// needs. Other slots make the items that are lowest in stock.
    /// </summary>
    void Produce()
    {
        Dictionary<int, int> left = new(City.Storage);
        foreach (var factory in City.Factories)
            foreach (var place in factory.ProductLine.Concat(factory.StorageLine).Where(place => place.Product > 0))
                left[place.Product] = left.GetValueOrDefault(place.Product) + account.Ask("collectItemCount", factory.BaseData).AsInt;
        List<(int Product, int Wish)> missing = [];
        List<Dictionary<int, int>> reserved = [[]];
        var index = 0;
        foreach (var wish in OpenOrders)
        {
            Need(wish.Requirements, 1);
            Dictionary<int, int> next = new(reserved[index]);
            foreach (var (item, count) in wish.Requirements)
                next[item] = next.GetValueOrDefault(item) + count;
            reserved.Add(next);
            index++;
        }
        bool Free(int product, int wish) =>
            PartsOf(product).All(part => Stock(part.Key) - reserved[wish].GetValueOrDefault(part.Key) >= part.Value);

        foreach (var factory in City.Factories.Where(factory => factory.BaseData is { Level: > 0, Status: (int)Building.State.normal }))
        {
            var offered = account.Ask("availableProducts",
                factory.BaseData).AsMap!.Values.Select(product => (int)Resource.GetType(product.AsString))
                .Where(product => Ask("unlockLevel", product) <= Level).ToList();
            while (factory.FreeQueueSlot is { } place)
            {
                var possible = offered.Where(product => City.Money >= Ask("cost", product) && Has(PartsOf(product))).ToList();
                var at = missing.FindIndex(item => possible.Contains(item.Product) && Free(item.Product, item.Wish));
                var chosen = at < 0 ? 0 : missing[at].Product;
                if (chosen == 0 && Room > 20)
                    chosen = possible.Where(product => Free(product, index)).Where(product => Stock(product) < 5 + Level / 2).OrderBy(Stock)
                        .FirstOrDefault();
                if (chosen == 0)
                    break;
                for (var i = account.Ask("collectItemCount", factory.BaseData).AsInt; i > 0; i--)
                    if (missing.FindIndex(item => item.Product == chosen) is >= 0 and var found)
                        missing.RemoveAt(found);
                Do("OnCreateProductStarted", ("buildingId", factory.BaseData.Id), ("queueId", place.Id), ("product", NameOf(chosen)));
            }
        }

        void Need(Dictionary<int, int> items, int times)
        {
            foreach (var (item, count) in items)
            {
                var lacking = Math.Max(0, count * times - left.GetValueOrDefault(item));
                left[item] = left.GetValueOrDefault(item) - count * times + lacking;
                missing.AddRange(Enumerable.Repeat((item, index), lacking));
                if (lacking > 0)
                    Need(PartsOf(item), lacking);
            }
        }
    }

    // Buildings and upgrades.

    int People => City.Residents.Where(home => home.Status == (int)Building.State.normal)
        .Sum(home => account.Ask("population", home).AsInt);

    /// <summary>
    /// Builds and upgrades everything that the player can pay for. Less important buildings must not use the money and material for more
    /// important ones.
    /// </summary>
    void Build()
    {
        foreach (var thing in City.AllElements.Where(thing => thing.Status == (int)Building.State.opening).ToList())
            Do("OnOpen", ("buildingId", thing.Id));
        Dictionary<int, int> kept = [];
        LacksMaterialFor = null;
        foreach (var (name, costs, begin) in GetWantedBuildings().ToList())
        {
            bool Lacks(int item, int count) => Amount(item) - kept.GetValueOrDefault(item) < count;

            if (!costs.Any(cost => Lacks(cost.Key, cost.Value)))
                begin();
            else
            {
                if (!Lacks((int)Resource.Type.money, costs.GetValueOrDefault((int)Resource.Type.money)))
                    LacksMaterialFor ??= name;
                foreach (var (item, count) in costs)
                    kept[item] = kept.GetValueOrDefault(item) + count;
            }
        }
    }

    int Amount(int item) => item == (int)Resource.Type.money ? City.Money : Stock(item);

    /// <summary>Returns the buildings and upgrades that the player wants, in order of importance.</summary>
    IEnumerable<(string Name, Dictionary<int, int> Costs, Action Begin)> GetWantedBuildings()
    {
        foreach (var thing in City.AllElements.Where(thing => thing.Level == 0 && lockedBuildings.Contains((MapElement.Type)thing.Type)))
            if (account.Ask("unlockLevel", thing).AsInt <= Level && account.Ask("requiredPopulation", thing).AsInt <= People)
                yield return Upgrade(thing);
        if (Room < 15)
            yield return Upgrade(City.Supports.Find(thing => thing.Type == (int)MapElement.Type.storage)!);
        if (landAtFirst - City.Obstacles.Count < Level / 2) // The city would become too crowded otherwise.
            yield return Upgrade(City.Obstacles.Where(land => land.Level == 0).MinBy(land => account.Ask("unlockLevel", land).AsInt)!);
        var needsPeople = false;
        foreach (var kind in account.GetNamesInTable("factory").Where(IsOffered))
            if (Count(kind) > 0 && kind != "plantProducer" && Count(kind) > City.Factories.Count / 4)
                continue; // Other types of factories come first.
            else if (account.Ask(Count(kind) == 0 ? "firstRequiredPopulation" : "requiredPopulation", kind).AsInt <= People)
                yield return New(kind);
            else
                needsPeople = true;
        if (!needsPeople)
            yield break;
        foreach (var kind in account.GetNamesInTable("residency").Where(IsOffered))
            yield return New(kind);
        foreach (var home in City.Residents.Where(home => home.Status == (int)Building.State.normal
            && home.Level < account.Ask("maxLevel", home).AsInt)
            .OrderBy(home => home.Level))
            yield return Upgrade(home);
    }

    int Count(string kind) => City.AllElements.Count(thing => (MapElement.Type)thing.Type == Enum.Parse<MapElement.Type>(kind));

    bool IsOffered(string kind) => account.Ask("unlockLevel", kind).AsInt <= Level
        && account.Ask("constructionLimit", kind).AsInt is var limit && (limit < 0 || Count(kind) < limit);

    (string, Dictionary<int, int>, Action) New(string kind) => (kind, Items(account.Ask("constructionRequirements", kind)), () =>
        Do("OnCreateStarted", ("buildingId", -++number), ("building", kind), ("x", 0), ("y", 0), ("variation", 30)));

    (string, Dictionary<int, int>, Action) Upgrade(BuildingData thing) => ($"{(MapElement.Type)thing.Type} {thing.Level + 1}",
        thing.Status == (int)Building.State.normal ? Items(account.Ask("upgradeRequirements", thing)) : new()
        {
            [(int)Resource.Type.money] = int.MaxValue,
        },
        () => Do("OnUpgrade", ("buildingId", thing.Id)));
}
