namespace Pellorin.EndToEnd;

// Random actions of a player who serves customers, loads caravans and buys from the trader.
public sealed partial class NothingIsLostTests
{
    Action[] Trade =>
    [
        () => PressOrderButton("Fill"),
        () => PressOrderButton("Fill"),
        () => PressOrderButton("Delete"),
        () => FetchNext(OrderProvider.Instance!.CurrentOrderCharacters.Select(customer => customer.Order)
            .FirstOrDefault(order => order.orderDeliveryState == Order.OrderDeliveryState.waiting)),
        LoadOrCollect,
        LoadOrCollect,
        LoadOrCollect,
        () => EndJourneyForGems(Caravansary.instance?.lines.Find(line => line is { waiting: true, gemConsumeAllowed: true })),
        BuyFromDealer,
    ];

    void PressOrderButton(string button)
    {
        if (Any<OrderBuilding>(_ => true) is not { } board)
            return;
        var screen = (OrderScreen)Navigator.instance!.Push(Navigator.ScreenType.order, new(board, null))!;
        Pass(1);
        var bubbles = screen.SceneObject.GetAllInChildren<OrderRequestBubble>().ToList();
        bubbles[random.Next(bubbles.Count)].Button.Click();
        // The button does not exist while the selected customer is still on the way.
        screen.SceneObject.GetAllInChildren<MaskableGraphicButton>().SingleOrDefault(one => one.SceneObject.Name == button)?.Click();
        BuyMissing();
        Pass(random.Next(3));
        Navigator.instance.PopAll(quick: true);
    }

    static void BuyMissing()
    {
        PopupManager.instance!.openPopups.OfType<BuyRequirementsPopup>().LastOrDefault()?.acceptButton!.Click();
        PopupManager.instance.RemoveWithAnimation(PopupManager.PopupType.buyRequirements);
    }

    static void FetchNext(Order? order) => order?.SkipGems(1);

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
        else if (Player.storage.sum + wagon.rewards.sum <= Player.storageMaxCapacity)
        {
            wagon.owner.owner.CollectCargoRewards(wagon);
            wagon.RequestChangeState(PortOrder.State.loading, null);
        }
    }

    static void EndJourneyForGems(PortLine? journey)
    {
        if (journey != null && PurchaseManager.instance!.TryToConsumeGem(1, Player.ResourceUpdateEvent.CaravansaryForceArrival, ""))
            journey.ForcedArrival(null, 1);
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
}
