using Pellorin.Desktop;
using static Pellorin.Core.AppConfig;

namespace Pellorin.EndToEnd;

/// <summary>From a tap on a pack to its goods, in the game and at the server.</summary>
public sealed class PurchaseTests : LifeTest
{
    const int Pay = 0, Fail = 1;

    static PurchaseManager Catalogue => PurchaseManager.instance!;

    [Theory]
    [InlineData("gems_2", "gem 80")]
    [InlineData("bundle_start", "gem 120, money 2000, brick 5, pin 5")]
    public void APaidPackArrivesOnBothSides(string name, string goods)
    {
        var expected = goods.Split(", ").Select(item => item.Split(' '))
            .Select(item => (Type: Enum.Parse<Resource.Type>(item[0]), Count: int.Parse(item[1]))).ToList();
        var after = expected.ConvertAll(item => Player.GetResourceCount(item.Type) + item.Count);
        Buy(name, Pay);
        Assert.False(StoreManager.IsWaiting);
        var income = ProfileKeyValueManager.instance.totalGoldIncome;
        Assert.Equal(after, expected.Select(item => Player.GetResourceCount(item.Type)));
        StartGame(); // with what the server has
        Assert.Equal(after, expected.Select(item => Player.GetResourceCount(item.Type)));
        Assert.Equal(income, ProfileKeyValueManager.instance.totalGoldIncome);
    }

    /// <summary>The server hears of the pack first, and then of what he has done before.</summary>
    [Fact]
    public void CoinsThatAreBoughtAfterPricesInGemsStay()
    {
        (Account.Money, Account.Pearl) = (0, 1000);
        StartGame();
        var dealer = SceneManager.instance!.mapElements.Get<TradeCenter>(MapElement.Type.tradeCenter)!;
        Tap(dealer);
        Pass(1);
        Screen<TradeCenterScreen>().BuyOffer(dealer.packs.First(pack => pack.cost.name == "money"), 0, 0);
        Pass(0.5);
        Click("consume_gem_button");
        Assert.Contains(Told, told => told.StartsWith("OnSystemBuy"));
        Server.AddEvent(Server.Accounts.Single(), "OnTribeFounded", ("gems", "0"));
        Buy("bundle_start", Pay);
        Assert.Equal(2000, Player.money);
        StartGame();
        Assert.Equal(2000, Player.money);
    }

    [Fact]
    public void AFailedOrCancelledPaymentGivesNothing()
    {
        var gems = Player.pearl;
        Buy("gems_1", Fail);
        Assert.IsType<ConfirmListPopup>(Assert.Single(PopupManager.instance!.openPopups));
        PopupManager.instance.RemoveAll();
        Buy("gems_1", null);
        Assert.Equal((gems, gems, false), (Player.pearl, Account.Pearl, StoreManager.IsWaiting));
    }

    /// <summary>What the server says of the receipt, and what the gems on both sides tell where a page took the money.</summary>
    [Theory]
    [InlineData(Market.Cafebazaar, 200, 80, 80, false)]
    [InlineData(Market.Cafebazaar, 409, 80, 0, false)] // not bought in this session: the log-in has brought it
    [InlineData(Market.Cafebazaar, 404, 0, 0, true)]
    [InlineData(Market.Cafebazaar, 406, 0, 0, true)]
    [InlineData(Market.WebView, 200, 80, 80, false)]
    [InlineData(Market.SibcheZarinPal, 200, 80, 80, false)]
    [InlineData(Market.SibcheZarinPal, 200, 0, 0, false)] // the gems are here already
    [InlineData(Market.SibcheZarinPal, 404, 0, 0, true)]
    public void OnlyWhatTheServerAcceptsIsGranted(Market market, int status, int more, int granted, bool isToldToFail)
    {
        Pass(0.05);
        var gems = Player.pearl;
        AppController.instance!.market = market;
        Server.Paths["shop/payment"] = _ => new Reply(new NetworkResultData { CurrentGemCount = gems + more }) { Status = status };
        Server.Paths["billing/consume"] = _ => Reply.NotFound; // whatever the store says afterwards
        IAB.Instance!.OnIABPurchaseFinished(new() { data = new() { purchaseToken = "receipt", productId = "com.orvik.pellorin.gems_2" } });
        Pass(5);
        Assert.Equal((gems + granted, false), (Player.pearl, StoreManager.IsWaiting));
        Assert.Equal(isToldToFail, PopupManager.instance!.openPopups.Exists(popup => popup is ConfirmListPopup));
    }

    /// <summary>He has chosen the same pack before, and not paid.</summary>
    [Theory]
    [InlineData(Market.GooglePlay)]
    [InlineData(Market.Parsian)]
    [InlineData(Market.SibcheZarinPal)]
    public void AFriendsReceiptGivesNothing(Market market)
    {
        Configure = config => config.market = market;
        StartGame();
        var (gems, used) = (Player.pearl, Payments.Order(Server, Server.Register(), "com.orvik.pellorin.gems_6")!);
        (used.State, used.IsConsumed) = ((int)PaidPack.Stage.loaded, true);
        Assert.True(Catalogue.Purchase(Catalogue.Find(used.Sku)!));
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Pass(0.5);
        PopupManager.instance!.RemoveLast();
        Pass(3);
        DeepLinkManager.Application_deepLinkActivated(
            $"{StoreManager.purchaseDeepLinkUrlPrefix}message=&response=0&productId={used.Sku}&token={used.Receipt}");
        Pass(20);
        Assert.Equal(gems, Player.pearl);
    }

    /// <summary>What the server says of the session tells nothing of the receipt.</summary>
    [Fact]
    public void APaymentIsKeptUntilTheServerHasLookedAtIt()
    {
        Configure = config => config.market = Market.SibcheZarinPal;
        StartGame();
        var (asked, popups) = (0, PopupManager.instance!.openPopups);
        Server.Paths["shop/payment"] = _ => ++asked == 1 ? new(403) : Reply.NotFound;
        IAB.Instance!.OnIABPurchaseFinished(new() { data = new() { purchaseToken = "receipt", productId = "com.orvik.pellorin.gems_2" } });
        Pass(5);
        Assert.Equal((1, 0, false), (asked, popups.Count, StoreManager.IsWaiting));
        StartGame();
        Assert.Equal(2, asked);
    }

    /// <summary>The game goes on while the payment page is open in his browser.</summary>
    [Fact]
    public void WhoPlaysOnWhileHePaysIsNotInterrupted()
    {
        Configure = config => config.market = Market.SibcheZarinPal;
        StartGame();
        var (gems, session) = (Player.pearl, AppController.instance);
        var paid = Payments.Order(Server, Server.Accounts[0], "com.orvik.pellorin.gems_2")!;
        (paid.State, paid.IsConsumed) = ((int)PaidPack.Stage.paid, true);
        Exchange("exchange_money");
        DeepLinkManager.Application_deepLinkActivated(
            $"{StoreManager.purchaseDeepLinkUrlPrefix}message=&response=0&productId={paid.Sku}&token={paid.Receipt}");
        Pass(10);
        Assert.Equal((gems + 60, gems + 60, session), (Player.pearl, Account.Pearl, AppController.instance));
    }

    [Theory]
    [InlineData(Market.Cafebazaar, "shop/payment", "Cafebazaar")]
    [InlineData(Market.IA, "shop/payment", "IranApps")]
    [InlineData(Market.SibcheZarinPal, "shop/payment", "SibcheZarinPal")]
    [InlineData(Market.GooglePlay, "shop/globalPayment", "GooglePlay")]
    public void TheServerIsAskedInTheWordsOfTheMarket(Market market, string path, string store)
    {
        Pass(0.05);
        AppController.instance!.market = market;
        string? asked = null;
        Server.Paths[path] = request =>
        {
            asked = $"{request["receipt"]} {request["sku"]} {request["store"]} {request["consume"]}";
            return Reply.NotFound;
        };
        IAB.Instance!.OnIABPurchaseFinished(new() { data = new() { purchaseToken = "a&b+c", productId = "gems" } });
        Pass(2);
        Assert.Equal($"a&b+c gems {store} 1", asked);
    }

    /// <summary>Where the game shows the payment page itself. An error page may repeat the address.</summary>
    [Theory]
    [InlineData("receipt=a%2Bb", false, "a+b", false)]
    [InlineData("receipt=a%2Bb", true, "a+b", true)] // paid after all
    [InlineData("error=billing_failed", false, "", true)]
    [InlineData("", false, "", false)]
    public void TheLastAddressOfThePageEndsThePayment(string end, bool isClosedBefore, string receipts, bool isToldToFail)
    {
        Pass(0.05);
        AppController.instance!.market = Market.WebView;
        List<string> asked = [];
        Server.Paths["shop/payment"] = request =>
        {
            asked.Add(request["receipt"]);
            return Reply.Never;
        };
        StoreManager.IsWaiting = true;
        Navigator.instance!.Push(Navigator.ScreenType.webview, new(null, new() { ["storePack"] = Catalogue.packs![0] }));
        Pass(1);
        if (isClosedBefore)
            Navigator.instance.Pop(quick: false);
        Pass(1);
        for (var i = 0; i < 2; i++)
            DeepLinkManager.Application_deepLinkActivated("http://localhost/paymentsettled?" + end);
        Pass(1);
        Assert.Equal((receipts, isToldToFail, 0), (string.Join(" ", asked),
            PopupManager.instance!.openPopups.Exists(popup => popup is ConfirmListPopup), Navigator.instance.OpenScreensCount));
        Assert.Equal(receipts != "", StoreManager.IsWaiting);
    }

    /// <summary>It stays open at the store, which reports it again.</summary>
    [Theory]
    [InlineData("""{"Store":"local","Payload":"receipt"}""", true)]
    [InlineData("""{"Store":"local"}""", false)]
    [InlineData("no receipt", false)]
    [InlineData(null, false)]
    public void APurchaseWithoutAReadableReceiptIsNotClosed(string? receipt, bool isAsked)
    {
        Pass(0.05);
        AppController.instance!.market = Market.GooglePlay;
        var (asked, consumed) = (false, false);
        Server.Paths["shop/globalPayment"] = _ =>
        {
            asked = true;
            return Reply.NotFound;
        };
        Server.Paths["billing/consume"] = _ =>
        {
            consumed = true;
            return new(200);
        };
        GlobalStoreIAPManager.Instance!.ProcessPurchase(new("gp.gems", "$1", 1, "USD", receipt));
        Pass(2);
        Assert.Equal((isAsked, isAsked, false), (asked, consumed, StoreManager.IsWaiting));
    }

    [Theory]
    [InlineData("9123456789", "09123456789")]
    [InlineData("۰۹۱۲۳۴۵۶۷۸۹", "09123456789")]
    [InlineData("00989123456789", "")]
    [InlineData("91234567890", "")]
    [InlineData("", "")]
    public void AMobileNumberIsKeptAsTheBankWantsIt(string typed, string kept)
    {
        var popup = (MobileNumberRequestPopup)PopupManager.instance!.Add(PopupManager.PopupType.mobileNumberRequest);
        Pass(0.5);
        popup.SceneObject.GetInChildren<TextInput>()!.Text = typed;
        popup.acceptButton!.Click();
        Pass(1);
        Assert.Equal((kept, kept == ""), (MobileNumberRequestPopup.Number, PopupManager.instance.openPopups.Contains(popup)));
    }

    /// <summary>The game sends its own gem count along, which does not hold the purchase yet.</summary>
    [Fact]
    public void AnUnknownEventTakesNoPurchaseBack()
    {
        var (gems, verify) = (Player.pearl, Server.Paths["shop/payment"]);
        Server.Paths["shop/payment"] = request =>
        {
            verify(request);
            return Reply.Never;
        };
        Buy("gems_2", Pay);
        Assert.Equal((gems, gems + 80), (Player.pearl, Account.Pearl));
        NetworkManager.instance!.AddEvent("OnNobodyKnowsWhat", [], instant: true);
        Pass(2);
        Assert.Equal("OnNobodyKnowsWhat", Assert.Single(Server.Accounts).Events[^1].Type);
        StartGame();
        Assert.Equal(gems + 80, Player.pearl);
    }

    [Theory]
    [InlineData("message=&response=0&token=a%2Bb+c&productId=gems", "a+b c")]
    [InlineData("message=&response=0&token=a", null)]
    [InlineData("message=&response=paid&token=a&productId=gems", null)]
    [InlineData("message=&response=0&token&productId=gems", null)]
    [InlineData("message=&response=0&token=a&token=b&productId=gems", null)]
    [InlineData("", null)]
    public void ALinkThatIsNotWholeAsksNobody(string pairs, string? receipt)
    {
        Pass(0.05);
        string? asked = null;
        Server.Paths["shop/payment"] = request =>
        {
            asked = request["receipt"];
            return Reply.NotFound;
        };
        DeepLinkManager.Application_deepLinkActivated(StoreManager.purchaseDeepLinkUrlPrefix + pairs);
        Pass(2);
        Assert.Equal(receipt, asked);
    }

    /// <summary>A true receipt in a forged link buys no other pack, and stays good for its own.</summary>
    [Fact]
    public void AReceiptIsGoodForItsOwnPackOnly()
    {
        Pass(0.05);
        var gems = Player.pearl;
        var paid = Payments.Order(Server, Server.Accounts[0], "com.orvik.pellorin.gems_1")!;
        paid.State = (int)PaidPack.Stage.paid;
        foreach (var (name, expected) in (ReadOnlySpan<(string, int)>)[("gems_6", 0), ("gems_1", 30), ("gems_6", 30)])
        {
            DeepLinkManager.Application_deepLinkActivated(
                $"{StoreManager.purchaseDeepLinkUrlPrefix}message=&response=0&token={paid.Receipt}&productId=com.orvik.pellorin.{name}");
            Pass(5);
            PopupManager.instance!.RemoveAll();
            Assert.Equal((gems + expected, gems + expected), (Player.pearl, Account.Pearl));
        }
    }

    [Fact]
    public void ThePlusBesideTheGemsLeadsToThemFromAnotherTab()
    {
        Showcase.Open("exchanges");
        Pass(1);
        Click(App.Scenes.Find<ScreenGemIndicator>()!.SceneObject);
        Assert.Equal(PurchaseScreen.ViewTypes.Shop, Screen<PurchaseScreen>().currentTab);
    }

    [Fact]
    public void AnExchangeTakesGemsAndGivesCoins()
    {
        Pass(0.05);
        var (gems, money) = (Player.pearl, Player.money);
        var popup = Exchange("exchange_money");
        popup.acceptButton!.Click(); // once more, while it closes
        Pass(1);
        StartGame();
        Assert.Equal((gems - 20, money + 1500), (Player.pearl, Player.money));
        Assert.Equal((gems - 20, money + 1500), (Account.Pearl, Account.Money));
    }

    [Theory]
    [InlineData("exchange_boost")]
    [InlineData("bundle_i6")]
    public void TheCaravansaryHearsOfItsBoost(string name)
    {
        Pass(0.05);
        var (caravansary, isTold) = (Caravansary.instance!, false);
        caravansary.BoostUpdated += (_, _) => isTold = caravansary.boostEnabled;
        if (name == "bundle_i6")
            Buy(name, Pay);
        else
            Exchange(name);
        Assert.True(isTold);
        for (var i = 0; i < 20; i++, Pass(1)) // the server's answers meanwhile may not know of it yet
            Assert.True(caravansary.boostEnabled);
        StartGame();
        Assert.True(Caravansary.instance!.boostEnabled);
    }

    ExchangePopup Exchange(string name)
    {
        PurchaseScreen.OnClickEventCalled(Catalogue.Find("com.orvik.pellorin." + name)!);
        var popup = Assert.IsType<ExchangePopup>(Assert.Single(PopupManager.instance!.openPopups));
        Pass(0.5);
        popup.acceptButton!.Click();
        return popup;
    }

    void Buy(string name, int? answer)
    {
        Pass(0.05); // until a frame has run, what the game awaits belongs to the test runner, which then waits for it
        Assert.True(Catalogue.Purchase(Catalogue.Find("com.orvik.pellorin." + name)!));
        Assert.False(Catalogue.Purchase(Catalogue.packs![0])); // one after the other
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        var dialog = (ConfirmListPopup)PopupManager.instance!.openPopups[^1];
        Pass(0.5);
        if (answer is { } chosen)
            dialog.SceneObject.GetInChildren<ListUI>()!.ItemClicked(chosen, dispatchChangeEvent: true);
        else
            dialog.Close();
        Pass(5);
    }
}
