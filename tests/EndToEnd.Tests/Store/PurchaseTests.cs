using Pellorin.Desktop;
using static Pellorin.Core.AppConfig;

namespace Pellorin.EndToEnd;

/// <summary>Tests purchases for real money, from choosing a pack until its contents are in the game and in the server's account.</summary>
public sealed class PurchaseTests : GameplayTest
{
    const int Pay = 0, Fail = 1;

    static PurchaseManager Catalogue => PurchaseManager.instance!;

    [Theory]
    [InlineData("gems_2", "gem 80")]
    [InlineData("bundle_start", "gem 120, money 2000, brick 5, pin 5")]
    public void The_contents_of_a_paid_pack_arrive_in_the_game_and_on_the_server(string name, string goods)
    {
        var expected = goods.Split(", ").Select(item => item.Split(' '))
            .Select(item => (Type: Enum.Parse<Resource.Type>(item[0]), Count: int.Parse(item[1]))).ToList();
        var after = expected.ConvertAll(item => Player.GetResourceCount(item.Type) + item.Count);
        Buy(name, Pay);
        Assert.False(StoreManager.IsWaiting);
        var income = ProfileKeyValueManager.instance.totalGoldIncome;
        Assert.Equal(after, expected.Select(item => Player.GetResourceCount(item.Type)));
        StartGame(); // The new session starts with the data that the server has.
        Assert.Equal(after, expected.Select(item => Player.GetResourceCount(item.Type)));
        Assert.Equal(income, ProfileKeyValueManager.instance.totalGoldIncome);
    }

    /// <summary>The server receives the payment first, and only then the earlier purchase for which the player spent money.</summary>
    [Fact]
    public void Coins_from_a_paid_pack_are_not_spent_on_an_earlier_purchase()
    {
        (Account.Money, Account.Pearl) = (0, 1000);
        StartGame();
        var dealer = SceneManager.instance!.mapElements.Get<TradeCenter>(MapElement.Type.tradeCenter)!;
        Tap(dealer);
        Pass(1);
        Screen<TradeCenterScreen>().BuyOffer(dealer.packs.First(pack => pack.cost.name == "money"), 0, 0);
        Pass(0.5);
        Click("consume_gem_button");
        Assert.Contains(SentEvents, told => told.StartsWith("OnSystemBuy"));
        Server.AddEvent(Server.Accounts.Single(), "OnTribeFounded", ("gems", "0"));
        Buy("bundle_start", Pay);
        Assert.Equal(2000, Player.money);
        StartGame();
        Assert.Equal(2000, Player.money);
    }

    /// <summary>In the versions for the App Store, the store stays open during a purchase.</summary>
    [Fact]
    public void A_bundle_that_is_sold_once_is_marked_as_soon_as_it_is_paid()
    {
        Navigator.instance!.Push(Navigator.ScreenType.purchase, new("SpecialOfferIndicator"));
        Buy("bundle_start", Pay);
        Assert.Contains(App.Scenes.FindAll<TextLocalization>(), text => text.localizationKey == "bundle_already_purchased");
        var card = App.Scenes.FindAll<BundleItemRenderer>().Single(card => Catalogue.IsSold(card.pack!));
        var items = card.SceneObject.GetAllInChildren<OutcomeItemRenderer>().Select(item => item.SceneObject.GetInChildren<Picture>()!);
        Assert.Equal(Enumerable.Repeat(Look.Grey, card.pack!.outcomes.Count), items.Select(picture => picture.Sprite!.Look));
        PurchaseScreen.OnClickEventCalled(Catalogue.Find("com.orvik.pellorin.bundle_start")!);
        Assert.False(StoreManager.IsWaiting);
    }

    [Theory, InlineData(Market.Cafebazaar), InlineData(Market.GooglePlay)]
    public void After_one_purchase_the_player_can_buy_another_pack(Market market)
    {
        Configure = config => config.market = market;
        StartGame();
        var (gems, session) = (Player.pearl, AppController.instance);
        Player.pearl -= 20; // The server does not know about the spent gems yet, but the game must not reload.
        Buy("gems_2", Pay);
        Buy("gems_2", Pay);
        Assert.Equal((gems - 20 + 2 * 80, session), (Player.pearl, AppController.instance));
    }

    [Fact]
    public void A_failed_or_cancelled_payment_adds_nothing()
    {
        var gems = Player.pearl;
        Buy("gems_1", Fail);
        AssertNotice("purchase_error", "billing_failed");
        PopupManager.instance!.RemoveAll();
        Buy("gems_1", null);
        AssertNotice("purchase_canceled", "unity_IAP_purchase_error_UserCancelled");
        Assert.Equal((gems, gems, false), (Player.pearl, Account.Pearl, StoreManager.IsWaiting));

        static void AssertNotice(string title, string message)
        {
            var notice = Assert.Single(PopupManager.instance!.openPopups).bundle!;
            Assert.Equal((title, message, 1), (notice["title"], notice["message"], ((List<string>)notice["buttons"]).Count));
        }
    }

    /// <summary>
    /// The server checks the receipt. If the player has paid in the browser, the game also compares its number of gems with the server's
    /// number.
    /// </summary>
    /// <param name="market">The market that takes the money.</param>
    /// <param name="status">The HTTP status of the server's response.</param>
    /// <param name="more">How many gems the server has more than the game.</param>
    /// <param name="granted">How many gems the game must add.</param>
    /// <param name="isToldToFail">Whether the game must report a failed payment to the player.</param>
    [Theory]
    [InlineData(Market.Cafebazaar, 200, 80, 80, false)]
    // The purchase was not started in this session, so the log-in has already added its gems.
    [InlineData(Market.Cafebazaar, 409, 80, 0, false)]
    [InlineData(Market.Cafebazaar, 404, 0, 0, true)]
    [InlineData(Market.Cafebazaar, 406, 0, 0, true)]
    [InlineData(Market.WebView, 200, 80, 80, false)]
    [InlineData(Market.SibcheZarinPal, 200, 80, 80, false)]
    [InlineData(Market.SibcheZarinPal, 200, 0, 0, false)] // The game already has the gems.
    [InlineData(Market.SibcheZarinPal, 404, 0, 0, true)]
    public void Only_payments_that_the_server_accepts_add_gems(Market market, int status, int more, int granted, bool isToldToFail)
    {
        Pass(0.05);
        var gems = Player.pearl;
        AppController.instance!.market = market;
        Server.Paths["shop/payment"] = _ => new Reply(new NetworkResultData { CurrentGemCount = gems + more }) { Status = status };
        Server.Paths["billing/consume"] = _ => Reply.NotFound; // The result must not depend on the store's response to this later request.
        IAB.Instance!.OnIABPurchaseFinished(new() { data = new() { purchaseToken = "receipt", productId = "com.orvik.pellorin.gems_2" } });
        Pass(5);
        Assert.Equal((gems + granted, false), (Player.pearl, StoreManager.IsWaiting));
        Assert.Equal(isToldToFail, PopupManager.instance!.openPopups.Exists(popup => popup is ConfirmListPopup));
    }

    /// <summary>The player has also chosen the same pack, but has not paid for it.</summary>
    [Theory]
    [InlineData(Market.GooglePlay)]
    [InlineData(Market.Parsian)]
    [InlineData(Market.SibcheZarinPal)]
    public void Another_players_receipt_adds_nothing(Market market)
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

    /// <summary>The first response only says that the server does not know the session. It says nothing about the receipt.</summary>
    [Fact]
    public void A_payment_is_kept_until_the_server_has_checked_its_receipt()
    {
        Configure = config => config.market = Market.SibcheZarinPal;
        StartGame();
        var (asked, popups) = (0, PopupManager.instance!.openPopups);
        Server.Paths["shop/payment"] = _ => ++asked == 1 ? new(403) : Reply.NotFound;
        IAB.Instance!.OnIABPurchaseFinished(new() { data = new() { purchaseToken = "receipt", productId = "com.orvik.pellorin.gems_2" } });
        Pass(5);
        Assert.Equal((1, 1, false), (asked, popups.Count, StoreManager.IsWaiting));
        for (var i = 0; i < 2; i++)
        {
            StartGame();
            Assert.Equal(2, asked); // The second response is final, so the third session does not ask again.
        }
    }

    /// <summary>The app store reports the purchase again in the next session, whether the server has received its receipt or not.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_pack_that_is_paid_just_before_the_game_ends_arrives_once(bool isReceived)
    {
        var (gems, verify) = (Player.pearl, Server.Paths["shop/payment"]);
        Server.Paths["shop/payment"] = request =>
        {
            if (isReceived)
                verify(request);
            return Reply.Never;
        };
        Buy("gems_2", Pay);
        StartServer();
        StartGame();
        Assert.Equal(gems + 80, Player.pearl);
    }

    /// <summary>The server can check the receipt only in the next session. Until then, both payments are saved on this device.</summary>
    [Fact]
    public void A_forged_link_does_not_replace_a_payment_with_the_same_receipt()
    {
        Configure = config => config.market = Market.SibcheZarinPal;
        StartGame();
        var (gems, verify) = (Player.pearl, Server.Paths["shop/payment"]);
        var paid = Payments.Order(Server, Server.Accounts[0], "com.orvik.pellorin.gems_1")!;
        paid.State = (int)PaidPack.Stage.paid;
        Server.Paths["shop/payment"] = _ => Reply.Forbidden;
        foreach (var sku in (string[])[paid.Sku, "com.orvik.pellorin.gems_6"])
            DeepLinkManager.Application_deepLinkActivated(
                $"{StoreManager.purchaseDeepLinkUrlPrefix}message=&response=0&productId={sku}&token={paid.Receipt}");
        Pass(5);
        Server.Paths["shop/payment"] = verify;
        StartGame();
        Pass(5);
        Assert.Equal(gems + 30, Player.pearl);
    }

    /// <summary>The browser can open the link of a payment again.</summary>
    [Fact]
    public void The_revenue_of_a_payment_is_reported_once()
    {
        Configure = config => config.market = Market.SibcheZarinPal;
        StartGame();
        var reports = new Reports();
        AnalyticController.Services = new Dictionary<AnalyticsService, IAnalyticsService> { [AnalyticsService.Adjust] = reports };
        var link = PayInBrowser("com.orvik.pellorin.gems_1");
        for (var i = 0; i < 2; i++)
        {
            DeepLinkManager.Application_deepLinkActivated(link);
            Pass(5);
        }
        Assert.Equal(["revenue"], reports.Kinds);
    }

    /// <summary>The player continues to play while the payment page is open in the browser.</summary>
    [Fact]
    public void A_payment_in_the_browser_does_not_interrupt_a_player_who_continues_to_play()
    {
        Configure = config => config.market = Market.SibcheZarinPal;
        StartGame();
        var (gems, session) = (Player.pearl, AppController.instance);
        Catalogue.Purchase(Catalogue.Find("com.orvik.pellorin.gems_2")!);
        Pass(1);
        EnterNumber("09123456789");
        var page = Assert.Single(Device.OpenedLinks);
        // The pack costs 5000. The bank uses a smaller currency unit, so its page expects ten times this number.
        Assert.Contains("&amount=50000&", page);
        Visit(page);
        Exchange("exchange_money");
        Visit($"http://server/shop/endwebpayment?order={Assert.Single(Server.Accounts[0].Data.PaidPacks!).Receipt}&end=pay");
        Pass(10);
        Assert.Equal((gems + 60, gems + 60, session), (Player.pearl, Account.Pearl, AppController.instance));
    }

    [Theory]
    [InlineData("cancel", "purchase_canceled")]
    [InlineData("fail", "purchase_error")]
    public void The_game_says_whether_a_payment_in_the_browser_was_canceled_or_has_failed(string end, string title)
    {
        Configure = config => config.market = Market.WebView;
        StartGame();
        Catalogue.Purchase(Catalogue.Find("com.orvik.pellorin.gems_2")!);
        Pass(1);
        EnterNumber("09123456789");
        Visit(Assert.Single(Device.OpenedLinks));
        var order = Assert.Single(Server.Accounts[0].Data.PaidPacks!).Receipt;
        Visit($"http://server/shop/endwebpayment?order={order}&end={end}&market=WebView");
        Pass(1);
        Assert.Contains(App.Scenes.FindAll<TextLocalization>(), text => text.localizationKey == title);
    }

    [Theory]
    [InlineData(Market.Cafebazaar, "shop/payment", "Cafebazaar")]
    [InlineData(Market.IA, "shop/payment", "IranApps")]
    [InlineData(Market.SibcheZarinPal, "shop/payment", "SibcheZarinPal")]
    [InlineData(Market.GooglePlay, "shop/globalPayment", "GooglePlay")]
    public void The_receipt_is_sent_with_the_path_and_store_name_of_the_market(Market market, string path, string store)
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

    /// <summary>The game itself shows the payment page and waits for its last address. An error page may load this address again.</summary>
    [Theory]
    [InlineData("receipt=a%2Bb", false, "a+b", false)]
    [InlineData("receipt=a%2Bb", true, "a+b", true)] // The player has paid before closing the page.
    [InlineData("error=billing_failed", false, "", true)]
    [InlineData("", false, "", false)]
    public void The_last_address_of_the_payment_page_ends_the_payment(string end, bool isClosedBefore, string receipts, bool isToldToFail)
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

    /// <summary>Such a purchase stays open in the app store, which reports it again later.</summary>
    [Theory]
    [InlineData("""{"Store":"local","Payload":"receipt"}""", true)]
    [InlineData("""{"Store":"local"}""", false)]
    [InlineData("no receipt", false)]
    [InlineData(null, false)]
    public void A_purchase_without_a_readable_receipt_is_not_closed_in_the_app_store(string? receipt, bool isAsked)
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

    [Fact]
    public void A_player_who_does_not_enter_a_mobile_number_leaves_the_store()
    {
        Configure = config => config.market = Market.SibcheZarinPal;
        StartGame();
        Navigator.instance!.Push(Navigator.ScreenType.purchase);
        Pass(1);
        Catalogue.Purchase(Catalogue.Find("com.orvik.pellorin.gems_2")!);
        Pass(1);
        Assert.IsType<MobileNumberRequestPopup>(Assert.Single(PopupManager.instance!.openPopups)).cancelButton!.Click();
        Pass(1);
        Assert.Equal((0, 0, false), (PopupManager.instance.openPopups.Count, Navigator.instance.OpenScreensCount, StoreManager.IsWaiting));
    }

    [Theory]
    [InlineData("9123456789", "09123456789")]
    [InlineData("۰۹۱۲۳۴۵۶۷۸۹", "09123456789")]
    [InlineData("00989123456789", "")]
    [InlineData("91234567890", "")]
    [InlineData("0912345678", "")]
    [InlineData("", "")]
    public void A_mobile_number_is_stored_in_the_format_that_the_bank_requires(string typed, string kept)
    {
        PopupManager.instance!.Add(PopupManager.PopupType.mobileNumberRequest);
        Pass(0.5);
        EnterNumber(typed);
        Assert.Equal((kept, kept == "" ? 1 : 0), (MobileNumberRequestPopup.Number, PopupManager.instance.openPopups.Count));
    }

    /// <summary>The game sends its number of gems with the event. This number does not include the purchase yet.</summary>
    [Fact]
    public void An_event_unknown_to_the_server_does_not_undo_a_purchase()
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
    public void Only_a_complete_purchase_link_sends_its_receipt_to_the_server(string pairs, string? receipt)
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

    /// <summary>A valid receipt in a forged link must not buy another pack, and must stay valid for its own pack.</summary>
    [Fact]
    public void A_receipt_is_valid_only_for_its_own_pack()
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
    public void The_plus_button_beside_the_gems_opens_the_tab_that_sells_gems()
    {
        Showcase.Open("exchanges");
        Pass(1);
        Click(App.Scenes.Find<ScreenGemIndicator>()!.SceneObject);
        Assert.Equal(PurchaseScreen.ViewTypes.Shop, Screen<PurchaseScreen>().currentTab);
    }

    [Fact]
    public void A_click_on_a_tab_of_the_store_shows_other_packs()
    {
        Navigator.instance!.Push(Navigator.ScreenType.purchase);
        Pass(1);
        Click("purchase_tab_title1");
        Assert.Equal("com.orvik.pellorin.bundle_start", App.Scenes.FindAll<BundleItemRenderer>().Last().pack!.key);
    }

    [Fact]
    public void An_exchange_takes_gems_and_adds_coins_only_once()
    {
        Pass(0.05);
        var (gems, money) = (Player.pearl, Player.money);
        var popup = Exchange("exchange_money");
        popup.acceptButton!.Click(); // The player clicks again while the popup is closing.
        Pass(1);
        StartGame();
        Assert.Equal((gems - 20, money + 1500), (Player.pearl, Player.money));
        Assert.Equal((gems - 20, money + 1500), (Account.Pearl, Account.Money));
    }

    /// <summary>The bought items fly to the counters of the city.</summary>
    [Fact]
    public void An_exchange_closes_the_store()
    {
        Showcase.Open("exchanges");
        Pass(1);
        Exchange("exchange_money");
        Pass(1);
        Assert.False(Navigator.instance!.IsAnyScreenOpen());
    }

    /// <summary>The caravansary is not open yet, and the warehouse is full.</summary>
    [Theory]
    [InlineData("exchange_money", 0, "not_enough_resource")]
    [InlineData("exchange_material", 100, "warehouse_full")]
    [InlineData("exchange_boost", 100, "caravansary_not_opened_yet")]
    [InlineData("bundle_i6", 100, "caravansary_not_opened_yet")]
    public void The_store_explains_why_a_pack_cannot_be_bought(string name, int gems, string reason)
    {
        Account.Pearl = gems;
        Account.Ports.Find(port => port.BaseData.Type == (int)MapElement.Type.caravansary)!.BaseData.Level = 0;
        StartGame();
        Player.storageMaxCapacity = Player.storage.sum;
        PurchaseScreen.OnClickEventCalled(Catalogue.Find("com.orvik.pellorin." + name)!);
        Assert.Equal((reason, false), (Alert, StoreManager.IsWaiting));
        Assert.DoesNotContain(PopupManager.instance!.openPopups, popup => popup is ExchangePopup);
    }

    [Theory]
    [InlineData("exchange_boost")]
    [InlineData("bundle_i6")]
    public void Double_loads_for_caravans_start_as_soon_as_they_are_bought(string name)
    {
        Pass(0.05);
        var (caravansary, isTold) = (Caravansary.instance!, false);
        caravansary.BoostUpdated += (_, _) => isTold = caravansary.boostEnabled;
        if (name == "bundle_i6")
            Buy(name, Pay);
        else
            Exchange(name);
        Assert.True(isTold);
        // The server may have sent some responses before it received the purchase. They must not turn off the double loads.
        for (var i = 0; i < 20; i++, Pass(1))
            Assert.True(caravansary.boostEnabled);
        StartGame();
        Assert.True(Caravansary.instance!.boostEnabled);
    }

    /// <summary>Time that the player has paid for must not get lost.</summary>
    [Theory]
    [InlineData("exchange_boost")]
    [InlineData("bundle_i6")]
    public void Double_loads_last_longer_if_they_are_bought_again_before_they_end(string name)
    {
        const int Hour = 3600;
        var profile = ProfileKeyValueManager.instance;
        Pass(0.05);
        Exchange("exchange_boost");
        Pass(1);
        var end = profile.rovuvBoostExpireDate;
        if (name == "bundle_i6")
            Buy(name, Pay);
        else
            Exchange(name);
        var added = Catalogue.Find("com.orvik.pellorin." + name)!.outcomes[0].count * Hour;
        Assert.Equal(end + added, profile.rovuvBoostExpireDate);
        Pass(1);
        StartGame();
        Assert.Equal(end + added, profile.rovuvBoostExpireDate, tolerance: 60);
    }

    /// <summary>Pays for a pack in the browser, and returns the link that leads back to the game.</summary>
    string PayInBrowser(string sku)
    {
        var order = Payments.Order(Server, Server.Accounts[0], sku)!;
        (order.State, order.IsConsumed) = ((int)PaidPack.Stage.paid, true);
        return $"{StoreManager.purchaseDeepLinkUrlPrefix}message=&response=0&productId={sku}&token={order.Receipt}";
    }

    /// <summary>Opens a page of the server in the player's browser.</summary>
    void Visit(string address) => Server.Handle(new(HttpMethod.Get, address)).GetAwaiter().GetResult();

    void EnterNumber(string number)
    {
        var popup = Assert.IsType<MobileNumberRequestPopup>(Assert.Single(PopupManager.instance!.openPopups));
        popup.SceneObject.GetInChildren<TextInput>()!.Text = number;
        popup.acceptButton!.Click();
        Pass(1);
    }

    ExchangePopup Exchange(string name)
    {
        PurchaseScreen.OnClickEventCalled(Catalogue.Find("com.orvik.pellorin." + name)!);
        var popup = Assert.IsType<ExchangePopup>(Assert.Single(PopupManager.instance!.openPopups));
        Pass(0.5);
        Assert.Single(popup.SceneObject.GetAllInChildren<OutcomeItemRenderer>()); // The player sees what the price buys.
        popup.acceptButton!.Click();
        return popup;
    }

    void Buy(string name, int? answer)
    {
        // The first frame installs the game's synchronization context. Without it, the test runner would wait for the game's async calls.
        Pass(0.05);
        Assert.True(Catalogue.Purchase(Catalogue.Find("com.orvik.pellorin." + name)!));
        Assert.False(Catalogue.Purchase(Catalogue.packs![0])); // Only one purchase can be in progress at a time.
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        var dialog = (ConfirmListPopup)PopupManager.instance!.openPopups[^1];
        Pass(0.5);
        if (answer is { } chosen)
            dialog.SceneObject.GetInChildren<ListUI>()!.ItemClicked(chosen, dispatchChangeEvent: true);
        else
            dialog.Close();
        Pass(5);
    }

    sealed class Reports : IAnalyticsService
    {
        public List<string> Kinds { get; } = [];

        public void Send(string kind, string name, IReadOnlyDictionary<string, string> values) => Kinds.Add(kind);
    }
}
