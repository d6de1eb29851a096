namespace Pellorin.Desktop;

/// <summary>Customers, caravans, the dealer and the league's ship, at moments that one would wait for long.</summary>
static class SampleTrade
{
    static readonly string[] goods = ["carrot", "turnip", "rabbitDNA", "berry", "chicken", "leaves", "zebraDNA", "grassland"];

    static int Now => TimeManagerCore.UtcNowTimestamp;

    /// <summary>As a tap on the building does it.</summary>
    public static void Open(MapElement.Type type)
    {
        CloseQuestions();
        SceneManager.instance!.mapElements.GetAll(type)[0].Select(false);
    }

    /// <summary>A full board: some can be served, some lack something, one is still on his way.</summary>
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

    /// <summary>A new player's only one.</summary>
    public static void ShowOneCustomer() =>
        ShowCustomers([new() { Id = 9000, Money = 95, Xp = 8, Requirements = Wish(0, 1) }]).LogFailure(typeof(SampleTrade));

    /// <summary>One caravan is on its way, one brought something, and the next line is locked.</summary>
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

    /// <summary>The league's ship, so many seconds before it comes or after it has come; null: there is none.</summary>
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
                LeaderBoard = new([new(101, "Sahar") { Score = 48 }, new((int)Player.instance!.id, Player.instance.playerName) { Score = 16 }], []),
                ShipOrderLines = [new(1, "turnip", 4, 0, 4), new(2, "carrot", 6, 3, 4), new(3, "grassland", 5, 2, 4)],
            },
        });
        harbor.harborShip.RefreshData();
        if (harbor.harborShip.state == Ship.State.shipDeadlinePassed) // tells nobody but those who look at it
            Navigator.instance!.Push(Navigator.ScreenType.harbor, new(harbor, null));
    }

    /// <summary>What a session begins with would cover all else.</summary>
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
