namespace Pellorin.EndToEnd;

// Random actions of a player who serves customers, loads caravans and buys from the trader.
public sealed partial class NothingIsLostTests
{
    Action[] Trade =>
    [
        () => PressOrderButton("Fill"),
        () => PressOrderButton("Fill"),
        () => PressOrderButton("Delete"),
        FetchNextCustomer,
        LoadOrCollect,
        LoadOrCollect,
        LoadOrCollect,
        SendCaravan,
        FetchCaravan,
        BuyFromDealer,
        Exchange,
    ];

    void PressOrderButton(string button)
    {
        if (Any<OrderBuilding>(_ => true) is not { } board)
            return;
        var screen = (OrderScreen)Navigator.instance!.Push(Navigator.ScreenType.order, new(board, null))!;
        Pass(2); // The buttons do not react until the player has had time to see the selected customer.
        var bubbles = screen.SceneObject.GetAllInChildren<OrderRequestBubble>().ToList();
        bubbles[random.Next(bubbles.Count)].Button.Click();
        // The button does not exist while the selected customer is still on the way.
        screen.SceneObject.GetAllInChildren<MaskableGraphicButton>().SingleOrDefault(one => one.SceneObject.Name == button)?.Click();
        BuyMissing();
        Pass(random.Next(3));
        Navigator.instance.PopAll(quick: true);
    }

    void BuyMissing()
    {
        AcceptIfOpen<BuyRequirementsPopup>();
        PopupManager.instance!.RemoveWithAnimation(PopupManager.PopupType.buyRequirements);
    }

    /// <summary>Sends a customer away, and pays for the next one to come at once.</summary>
    void FetchNextCustomer()
    {
        IsOnline = true;
        PressOrderButton("Delete");
        Pass(1);
        OrderProvider.Instance!.CurrentOrderCharacters.Select(customer => customer.Order)
            .FirstOrDefault(order => order.orderDeliveryState == Order.OrderDeliveryState.waiting)?.SkipGems(1);
    }

    void LoadOrCollect()
    {
        var wagons = (Caravansary.instance?.lines ?? []).Where(line => line is { locked: false, waiting: false })
            .SelectMany(line => line.orders ?? [])
            .Where(wagon => wagon.feasible || wagon.state == PortOrder.State.hasReward).ToList();
        if (wagons.Count == 0)
            return;
        var wagon = wagons[random.Next(wagons.Count)];
        if (wagon.state == PortOrder.State.loading)
            wagon.RequestChangeState(PortOrder.State.loaded, null);
        else
            Collect(wagon);
    }

    static void Collect(PortOrder wagon)
    {
        if (wagon.state != PortOrder.State.hasReward || Player.storage.sum + wagon.rewards.sum > Player.storageMaxCapacity)
            return;
        wagon.owner.owner.CollectCargoRewards(wagon);
        wagon.RequestChangeState(PortOrder.State.loading, null);
    }

    /// <summary>Loads all wagons of a caravan, and buys the missing goods for gems.</summary>
    void SendCaravan()
    {
        var line = Caravansary.instance?.lines.Find(line => line is { locked: false, waiting: false });
        foreach (var wagon in line?.orders?.Where(wagon => !wagon.accomplished).ToList() ?? [])
        {
            Collect(wagon);
            var popup = (BaseConfirmPopup)PopupManager.instance!.Add(PopupManager.PopupType.portConfirm,
                new Dictionary<string, object> { ["order"] = wagon });
            popup.OnAccept += (_, args) => wagon.RequestChangeState(PortOrder.State.loaded, args);
            AcceptIfOpen<PortConfirmPopup>();
            BuyMissing();
        }
    }

    /// <summary>Pays for the early return of a caravan. If none is traveling, first sends one away.</summary>
    void FetchCaravan()
    {
        IsOnline = true;
        if (FindTraveling() == null)
            SendCaravan();
        Pass(1);
        if (FindTraveling() is { } journey
            && PurchaseManager.instance!.TryToConsumeGem(1, Player.ResourceUpdateEvent.CaravansaryForceArrival, ""))
            journey.ForcedArrival(null, 1);

        static PortLine? FindTraveling() => Caravansary.instance?.lines.Find(line => line is { waiting: true, gemConsumeAllowed: true });
    }

    void BuyFromDealer()
    {
        if (Any<TradeCenter>(center => center.sellingState == TradeCenter.SellingState.selling) is not { } dealer)
            return;
        var screen = (TradeCenterScreen)Navigator.instance!.Push(Navigator.ScreenType.tradecenter, new(dealer, null))!;
        Pass(1);
        screen.BuyOffer(dealer.packs[random.Next(dealer.packs.Count)], 0, 0);
        BuyMissing();
        Navigator.instance.PopAll(quick: true);
    }

    /// <summary>Buys coins, building materials or a boost for the caravans, for gems.</summary>
    void Exchange()
    {
        var packs = PurchaseManager.instance!.packs!.Where(pack => pack.type == StorePack.Type.exchange).ToList();
        PurchaseScreen.OnClickEventCalled(packs[random.Next(packs.Count)]);
        AcceptIfOpen<ExchangePopup>();
    }
}
