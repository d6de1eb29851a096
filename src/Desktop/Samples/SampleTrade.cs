namespace Pellorin.Desktop;

/// <summary>
/// Shows customers, caravans, the trader and the trade ship in situations for which a player would have to wait for a long time.
/// </summary>
static class SampleTrade
{
    static readonly string[] goods = ["carrot", "turnip", "rabbitDNA", "berry", "chicken", "leaves", "zebraDNA", "grassland"];

    static int Now => TimeManagerCore.UtcNowTimestamp;

    /// <summary>Selects a building of the given type, as if the player had tapped it.</summary>
    public static void Open(MapElement.Type type)
    {
        CloseQuestions();
        SceneManager.instance!.mapElements.GetAll(type)[0].Select(false);
    }

    /// <summary>Opens the order station with many customers.</summary>
    /// <remarks>Some of them can be served, some ask for items that the player lacks, and one is still on the way.</remarks>
    public static void ShowManyCustomers() => ShowCustomers([.. Enumerable.Range(0, 12).Select(index => new OrderData
    {
        Id = 9000 + index,
        Index = index,
        Money = 1240 + index,
        Xp = 135,
        Requirements = Wish(index, 1 + index % 3),
        Reward = index % 2 == 0 ? Wish(Resource.Type.brick, 2) : null,
        FinishTime = index == 7 ? Now + 400 : 0,
    })]).LogFailure(typeof(SampleTrade));

    /// <summary>Opens the order station with a single customer, as for a new player.</summary>
    public static void ShowOneCustomer() =>
        ShowCustomers([new() { Id = 9000, Money = 95, Xp = 8, Requirements = Wish(0, 1) }]).LogFailure(typeof(SampleTrade));

    /// <summary>Opens the caravansary, where the player sends caravans for building materials.</summary>
    /// <remarks>One caravan is traveling, one has returned, and the next one is still locked.</remarks>
    public static void ShowCaravans()
    {
        var caravansary = Caravansary.instance!;
        caravansary.PortsUpdated([new()
        {
            BaseData = caravansary.buildingData!,
            Lines =
            [
                Line(1, wagon => new() { Requirements = Wish(wagon, 1) }, arrivalTime: Now + 1234),
                Line(2, wagon => new()
                {
                    Requirements = Wish(wagon, 1), Reward = wagon == 1 ? Wish(Resource.Type.brick, 4) : null, Accomplished = wagon == 2,
                }),
            ],
        }]);
        Open(MapElement.Type.caravansary);
    }

    /// <summary>
    /// Selects the harbor with the trade ship, which players of the same league load together. The ship arrives in the given number of
    /// seconds; null shows the harbor without a ship.
    /// </summary>
    /// <param name="arrival">Negative if the ship has already arrived.</param>
    public static void ShowLeagueShip(int? arrival)
    {
        var harbor = ShipScreen.harbor!;
        CloseQuestions();
        harbor.DispatchSelectEvent(selected: true, isStationary: false);
        harbor.harborShip.Init(new()
        {
            BaseData = harbor.buildingData!,
            NextHarborEnrollAt = Now + 4000,
            HarborData = arrival is not { } seconds ? null : new()
            {
                Id = 3,
                Members = 7,
                ArrivalTime = Now + seconds,
                Deadline = Now + seconds + 5000,
                LocalRank = 2,
                LeaderBoard = new([new(101, "Sahar") { Score = 48, Rank = 1 },
                    new((int)Player.instance!.id, Player.instance.playerName) { Score = 16, Rank = 2 }], []),
                ShipOrderLines = [new(1, "turnip", 4, 0, 4), new(2, "carrot", 6, 3, 4), new(3, "grassland", 5, 2, 4)],
            },
        });
        harbor.harborShip.RefreshData();
        // After the ship's deadline has passed, the harbor does not open its screen by itself.
        if (harbor.harborShip.state == Ship.State.shipDeadlinePassed)
            Navigator.instance!.Push(Navigator.ScreenType.harbor, new(harbor, null));
    }

    /// <summary>Closes all popups and prevents new ones, because they would cover the sample.</summary>
    /// <remarks>The game opens popups at the start of a session. Only the popup of the harbor may still open.</remarks>
    static void CloseQuestions()
    {
        PopupManager.instance!.RemoveAll();
        PopupManager.instance.Added += (sender, args) =>
        {
            if (args.type != PopupManager.PopupType.harbor)
                sender.Delay(sender.RemoveLast, 0);
        };
    }

    static async Task ShowCustomers(List<OrderData> orders)
    {
        await OrderProvider.Instance!.UpdateOrders([]);
        await OrderProvider.Instance.UpdateOrders(orders);
        Open(MapElement.Type.order);
    }

    static PortLineData Line(int position, Func<int, OrderData> makeWagon, int arrivalTime = 0) => new()
    {
        Id = 9000 + position,
        Position = position,
        ArrivalTime = arrivalTime,
        Multiplier = 2,
        Orders = [.. Enumerable.Range(1, 3).Select(index =>
        {
            var wagon = makeWagon(index);
            (wagon.Index, wagon.Money, wagon.Xp) = (index, 100, 10);
            return wagon;
        })],
    };

    static Dictionary<int, int> Wish(int first, int kinds) => Enumerable.Range(first, kinds)
        .ToDictionary(number => (int)Resource.GetType(goods[number % goods.Length]), number => 2 + number);

    static Dictionary<int, int> Wish(Resource.Type kind, int count) => new() { [(int)kind] = count };
}
