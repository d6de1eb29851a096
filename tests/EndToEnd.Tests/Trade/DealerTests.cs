/*
 * Plays the trade center through its page and through hours of game time, and compares what the
 * game shows with the account that the test server keeps. Center is looked up at every use, so a
 * test can go on using it after StartGame. Typically, a test taps the building, lets a second pass
 * until the page is open, and then buys or presses buttons. Sold offers stay in Center.packs with
 * the key StorePack.Collected, which the tests count to see what was bought.
 */
namespace Pellorin.EndToEnd;

/// <summary>Tests the trader, who visits the trade center for a while and sells goods there.</summary>
public sealed class DealerTests : GameplayTest
{
    static TradeCenter Center => SceneManager.instance!.mapElements.Get<TradeCenter>(MapElement.Type.tradeCenter)!;

    [Fact]
    public void A_trader_sells_each_offer_once_and_is_later_replaced_by_another()
    {
        Assert.Equal(TradeCenter.SellingState.selling, Center.sellingState);
        Tap(Center);
        Pass(1);
        var screen = Assert.IsType<TradeCenterScreen>(Navigator.instance!.Peek());
        var offer = Center.packs.First(pack => pack.cost.name == "money");
        var (money, bought) = (Player.money, offer.outcomes[0]);
        // Both values are read before the purchase, because numAvailables changes at once while
        // the counter on the screen follows later.
        var (before, stored) = (bought.product.numAvailables, Shown<CaravansaryStorageIndicator>());

        // The second call repeats the same offer. If it were carried out, twice the price would be
        // missing and twice the goods would be there.
        screen.BuyOffer(offer, 0, 0);
        screen.BuyOffer(offer, 0, 0);
        Assert.Equal((money - offer.cost.count, before + bought.count), (Player.money, bought.product.numAvailables));
        Assert.Equal(stored, Shown<CaravansaryStorageIndicator>()); // The goods are still flying to this counter.

        var material = Center.packs.First(pack => pack.cost.name == "gem");
        screen.BuyOffer(material, 0, 0);
        Pass(35);
        Assert.Equal((Account.Money, Account.Pearl), (Player.money, Player.pearl));
        Assert.Equal(Account.Storage[(int)bought.product.type], bought.product.numAvailables);
        Assert.Equal(Kit.Ratio(Player.storage.sum, Player.storageMaxCapacity), Shown<CaravansaryStorageIndicator>());

        // The offers are copied as text together with their keys, so the comparison after the
        // restart also covers which of them are sold.
        var offers = Offers();
        StartGame(); // The same trader is still there with the same offers, and remembers which of them are sold.
        Assert.Equal(offers, Offers());
        Assert.Equal(2, Center.packs.Count(pack => pack.key == StorePack.Collected));

        Pass(3600, frame: 1);
        Assert.Equal(TradeCenter.SellingState.waiting, Center.sellingState);
        Assert.DoesNotContain(Center.packs, pack => pack.key == StorePack.Collected);
        Pass(7200, frame: 1);
        Assert.Equal(TradeCenter.SellingState.selling, Center.sellingState);
        Pass(3600, frame: 1);
        Assert.Equal(TradeCenter.SellingState.waiting, Center.sellingState);

        static string[] Offers() => [.. Center.packs.SelectMany(pack => pack.outcomes, (pack, item) =>
            $"{pack.key}: {item.count} {item.product.name} for {pack.cost.count} {pack.cost.name}")];
    }

    [Fact]
    public void The_offers_stay_in_place_when_the_player_buys_one()
    {
        Account.Supports.Find(thing => thing.Type == (int)MapElement.Type.tradeCenter)!.Level = 5;
        StartGame();
        Center.RequestNewOffers(fastForward: true); // The offers of level 5 do not fit on the page, so the list can scroll.
        Tap(Center);
        Pass(1);
        var list = App.Scenes.Find<TradeCenterItemRenderer>()!.SceneObject.GetInParents<ScrollView>()!;
        list.VerticalPosition = 0;
        Pass(0.1);
        Screen<TradeCenterScreen>().BuyOffer(Center.packs.First(pack => pack.cost.name == "money"), 0, 0);
        Pass(0.5);
        Assert.Equal(0, list.VerticalPosition, tolerance: 0.01);
        // A failed purchase would also leave the list in place, so this proves that the offer was
        // really bought.
        Assert.Single(Center.packs, pack => pack.key == StorePack.Collected);
    }

    /// <summary>The game has created a separate page for each window size. Only one of them may announce the trader.</summary>
    [Fact]
    public void A_trader_is_announced_only_once_after_several_window_resizes()
    {
        // Opening the page at three widths creates the pages that could announce the trader.
        // PopAll closes the page again, so that the next tap reaches the building.
        foreach (var width in new[] { 1280, 1300, 1400 })
        {
            WindowSize = (width, 720);
            Tap(Center);
            Navigator.instance!.PopAll(quick: true);
        }
        // An hour of selling and two hours of waiting make 3600 + 7200 = 10,800 seconds. This
        // stops 20 seconds earlier, so that the arrival falls into PassUntil.
        Pass(10_780, frame: 1);
        PassUntil(() => Shown() != null);
        Pass(7);
        Assert.Null(Shown());

        static TextLocalization? Shown() => ToastManager.instance!.liveToast?.SceneObject.GetAllInChildren<TextLocalization>()
            .FirstOrDefault(text => text.localizationKey == "tradeCenter_dealer_arrived_message");
    }

    [Fact]
    public void No_trader_sells_while_the_trade_center_is_being_upgraded()
    {
        Tap(Center);
        Pass(1);
        Screen<TradeCenterScreen>().SceneObject.GetAllInChildren<TradeCenterItemRenderer>().Last().SceneObject.GetAllInChildren<Button>()
            .Single().Click();
        Pass(1);
        PopupManager.instance!.openPopups.OfType<ConfirmGemPopup>().Single().acceptButton!.Click();
        Pass(1);
        Assert.Equal((Building.State.underConstruction, null), (Center.state, Navigator.instance!.Peek()));
        Assert.True(Center.selected); // So its bar shows the remaining time.

        Pass(3601, frame: 1);
        Assert.Equal(Building.State.opening, Center.state);
        Tap(Center);
        Assert.Equal((2, TradeCenter.SellingState.selling), (Center.level, Center.sellingState));
    }

    [Fact]
    public void A_player_with_a_full_warehouse_cannot_buy_from_the_trader()
    {
        Tap(Center);
        Pass(1);
        var screen = Assert.IsType<TradeCenterScreen>(Navigator.instance!.Peek());
        // Fills exactly the free space: with a capacity of 50 and 20 goods stored, 30 carrots are
        // added and no room is left.
        Player.storage.Increase(Resource.Type.carrot, Player.storageMaxCapacity - Player.storage.sum);
        var money = Player.money;

        screen.BuyOffer(Center.packs[0], 0, 0);

        Assert.Equal(money, Player.money);
        Assert.NotEqual(StorePack.Collected, Center.packs[0].key);
        Assert.Empty(PopupManager.instance!.openPopups); // More money would not help.
    }
}
