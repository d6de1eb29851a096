/*
 * Runs the real game client against a test server and checks the store's sales and its unasked
 * special offers. Sale tests first move the clock to just before or inside a sale and only then
 * call StartGame, so the client starts at that time. After that they let game time pass and
 * compare what the pages show with the price, the contents and both balances. Offer tests instead
 * reset the stored time of the last offer and raise the player's experience, then watch which page
 * the navigator has on top. Purchases need Pay to finish them.
 */
namespace Pellorin.EndToEnd;

/// <summary>Tests that the store shows each sale in time, and that the player receives what the sale promises.</summary>
public sealed class SaleTests : GameplayTest
{
    /// <summary>
    /// This pack must be in both lists of the store, since the price test looks it up in each.
    /// </summary>
    const string Key = "com.orvik.pellorin.gems_2";

    /// <summary>The level from which the game advertises a bundle.</summary>
    const int BundleLevel = 13;

    /// <summary>The store has the same pack in two lists, which the game creates in different ways.</summary>
    [Theory]
    [InlineData(true, "3,500", 80, "×80")]
    [InlineData(false, "5,000", 96, "×80 + 16")]
    public void A_pack_has_the_price_and_contents_that_the_sale_promises(bool isCheaper, string price, int gems, string amount)
    {
        // The expected texts group their digits with a comma, so the language must be one that
        // does the same.
        Localization.instance!.locale = Localization.Locales.en_US;
        // Sales start at multiples of the interval: even ones are cheaper, odd ones contain more.
        // With an interval of 100 and a time of 250, the next cheaper sale starts at (250 / 100 /
        // 2 + 1) * 2 * 100 = 400, so the clock moves by 400 - 250 - 15 = 135.
        Clock.MoveToBeginOfSale(Server, isCheaper, secondsLeft: 15);
        StartGame();
        Pass(25); // The sale starts during this time.
        // The expected balance carries over from one pack to the next: after two purchases of 80
        // gems it is 160 higher than here.
        var (store, before) = (PurchaseManager.instance!, Player.pearl);
        foreach (var pack in (StorePack[])[store.packs!.Find(pack => pack.key == Key)!, store.packs2!.Find(pack => pack.key == Key)!])
        {
            Assert.Equal((price, gems), (pack.displayCost, pack.outcomes[0].total));
            var card = PurchaseItemRenderer.Build();
            card.Get<PurchaseItemRenderer>()!.SetData(pack);
            Assert.Equal(amount, card.Find("Icon/Amount")!.Get<TextLocalization>()!.localizationKey);
            // Purchase only starts the transaction. The gems arrive once Pay has confirmed it, so
            // the balance is compared after that.
            Assert.True(store.Purchase(pack));
            Pay();
            before += gems;
            // The client and the server's account must agree, so gems that only one of them has
            // added also fail the test.
            Assert.Equal((before, before), (Player.pearl, Account.Pearl));
        }
    }

    /// <summary>The note hangs below the gem counter, which is in the upper left corner in Persian.</summary>
    [Fact]
    public void The_note_of_a_sale_is_not_covered_by_the_bar_of_a_building()
    {
        Clock.MoveToEndOfSale(Server, isCheaper: true, secondsLeft: 3600);
        StartGame();
        var home = SceneManager.instance!.mapElements.OfType<Residency>()
            .First(home => home is { state: Building.State.normal, upgradable: true });
        // Money and goods are raised first so that a lack of them cannot make Upgrade return
        // false.
        Player.money = 1_000_000;
        foreach (var item in Player.storage.allKeis)
            Player.storage.Increase(item, 50);
        Assert.True(home.Upgrade(0));
        CameraPan.instance!.MovetoImmediate(home.Transform.Position, new(-500, 160));
        Pass(1.1);
        var bar = App.Scenes.Find<UnderConstructionProgressBar>()!.SceneObject.Box.WorldRectangle;
        var note = App.Scenes.Find<GemIndicator>()!.SceneObject.Find("Sale")!.Box.WorldRectangle;
        // The bar must lie entirely below the note or entirely to its right. Either one is enough,
        // because the rectangles then cannot overlap.
        Assert.True(bar.Top <= note.Bottom || bar.Left >= note.Right, $"The bar {bar} covers the note {note}.");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_open_store_updates_its_prices_when_a_sale_starts_or_ends(bool begins)
    {
        if (begins)
            Clock.MoveToBeginOfSale(Server, isCheaper: true, secondsLeft: 15);
        else
            Clock.MoveToEndOfSale(Server, isCheaper: true, secondsLeft: 15);
        StartGame();
        Navigator.instance!.Push(Navigator.ScreenType.purchase);
        Pass(1);
        // The text 5,000 is expected before and after the change, so only 3,500 tells whether the
        // sale is on.
        Assert.Equal((!begins, true), (Shows(3500), Shows(5000)));
        // Together with the second above, this passes the change 15 seconds after the start, while
        // the page stays open.
        Pass(25);
        Assert.Equal((begins, true), (Shows(3500), Shows(5000)));
    }

    /// <summary>During a sale the store opens with the special packs, even if the sale does not lower the price but adds gems.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Each_pack_in_a_sale_has_a_badge(bool isCheaper)
    {
        Clock.MoveToEndOfSale(Server, isCheaper, secondsLeft: 3600);
        StartGame();
        Navigator.instance!.Push(Navigator.ScreenType.purchase);
        Pass(1);
        var rows = Screen<PurchaseScreen>().SceneObject.GetAllInChildren<PurchaseItemRenderer>(includeInactive: false)
            .Select(row => row.SceneObject).ToList();
        Assert.Equal(PurchaseScreen.ViewTypes.pack2, Screen<PurchaseScreen>().currentTab);
        // Assert.All accepts an empty list, so without this line a store without rows would pass.
        Assert.NotEmpty(rows);
        Assert.All(rows, row => Assert.Equal((true, isCheaper), (row.Find("Sale")!.Active, row.Find("OldPrice")!.Active)));
        var counter = Screen<PurchaseScreen>().SceneObject.GetInChildren<ScreenGemIndicator>()!.SceneObject;
        // The percentages follow from the pack above: 5,000 to 3,500 is 30 % less, and 80 to 96
        // gems is 20 % more.
        Assert.All([counter, .. rows], badge => Assert.Equal(
            Kit.Percent(isCheaper ? 30 : 20), badge.Find("Sale/Percentage")!.Get<TextLocalization>()!.localizationKey));
    }

    [Fact]
    public void The_amount_does_not_overlap_the_old_price_in_an_upright_window()
    {
        Localization.instance!.locale = Localization.Locales.en_US;
        Clock.MoveToEndOfSale(Server, isCheaper: true, secondsLeft: 3600);
        StartGame();
        WindowSize = (720, 1280);
        Navigator.instance!.Push(Navigator.ScreenType.purchase);
        Pass(1);
        var rows = Screen<PurchaseScreen>().SceneObject.GetAllInChildren<PurchaseItemRenderer>(includeInactive: false)
            .Select(row => row.SceneObject).ToList();
        Assert.NotEmpty(rows);
        Assert.All(rows, row =>
        {
            var amount = row.Find("Icon/Amount")!;
            // The label's box can be wider than its text, so the text's left edge is calculated
            // from its first letter. With a box at 100, a letter at 20 and a scale of 0.5, it is
            // 110.
            var begin = amount.Box.WorldRectangle.Left + amount.Get<Label>()!.Letters[0].Position.X * amount.Box.Scale.X;
            Assert.True(row.Find("OldPrice")!.Box.WorldRectangle.Right <= begin, amount.Get<Label>()!.Text);
        });
    }

    [Fact]
    public void A_bundle_can_have_a_discount_for_one_player_without_a_sale()
    {
        Assert.False(Ask(PurchaseManager.instance!.InSpecialSelling()));
        // The discount is passed to the script as an argument, so the bundle gets it although no
        // sale is on.
        var question = new Scripting.ExecutionContext("store");
        (question.Arguments["discountAmount"], question.Arguments["specialDiscountAmount"]) = (new(30), new(0));
        var row = BundleItemRenderer.Build();
        Navigator.instance!.Push(Navigator.ScreenType.purchase);
        Screen<PurchaseScreen>().SceneObject.Add(row);
        row.Get<BundleItemRenderer>()!.SetData(
            new StorePacks(Scripting.ScriptEngine.instance!.GetVariable("@bundlePacks", question).AsMap!)[0]);
        Pass(1);
        Assert.Equal((true, true), (row.Find("Sale")!.Active, row.Find("OldPrice")!.Active));
    }

    /// <summary>Each gain of experience requests the offer.</summary>
    [Fact]
    public void A_special_offer_opens_once_when_the_player_has_closed_the_open_page()
    {
        SetTimeOfLastOffers(0);
        var hasNextBegun = false;
        Navigator.instance!.Push(Navigator.ScreenType.settings);
        for (var i = 0; i < 3; i++)
            Player.xp++;
        Pass(5);
        // This callback waits for a free screen behind the offer, so it shows later whether the
        // offer has let the queue go on.
        ScreenController.instance!.CallWhenScreenIsFree(() => hasNextBegun = true);
        Assert.IsType<SettingsScreen>(Navigator.instance.Peek());
        Navigator.instance.Pop(quick: false);
        Pass(2);
        Assert.IsType<RovuvPromoteScreen>(Navigator.instance.Peek());
        Navigator.instance.Pop(quick: false);
        Pass(2);
        // No page may be left, which proves that three requests led to a single offer.
        Assert.Equal((0, true), (Navigator.instance.OpenScreensCount, hasNextBegun));
    }

    /// <summary>The celebration closes all pages, so it would also close the offer.</summary>
    [Fact]
    public void A_special_offer_opens_after_the_celebration_of_a_new_level()
    {
        UserPrefs.SetInt(UserPrefs.prefKey.last_rovuv_promotion_utc_time, 0);
        Player.xp = Player.maxXp;
        PassUntil(() => PopupManager.instance!.openPopups is [LevelupPopup]);
        Pass(1);
        Click("ok_button");
        PassUntil(() => Navigator.instance!.Peek() is RovuvPromoteScreen);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_offer_does_not_open_if_the_player_has_bought_its_contents_meanwhile(bool isBoost)
    {
        Player.level = BundleLevel;
        UserPrefs.SetInt(isBoost ? UserPrefs.prefKey.last_rovuv_promotion_utc_time : UserPrefs.prefKey.last_bundle_promotion_utc_time, 0);
        var hasNextBegun = false;
        Navigator.instance!.Push(Navigator.ScreenType.settings);
        Player.xp++;
        Pass(5);
        ScreenController.instance!.CallWhenScreenIsFree(() => hasNextBegun = true);
        // The offer has been requested but still waits behind the settings page. Buying its
        // contents now means that the request alone must not decide whether it opens.
        if (isBoost)
            ProfileKeyValueManager.instance.setVariable("rovuv.boost_expire_date", new(TimeManagerCore.UtcNowTimestamp + 86400));
        else
            (Player.loadedData.PurchasedSingleUseBundles ??= []).Add(PurchaseManager.instance!.bundles[0].key);
        Navigator.instance.Pop(quick: false);
        Pass(2);
        // An offer that is dropped must still let the next waiting action run.
        Assert.Equal((0, true), (Navigator.instance.OpenScreensCount, hasNextBegun));
    }

    /// <summary>The store has two special offers.</summary>
    [Fact]
    public void Each_special_offer_opens_only_once_within_two_hours()
    {
        SetTimeOfLastOffers(0);
        Player.level = BundleLevel;
        var shown = new List<Type>();
        // Four rounds of 40 seconds stay far below two hours, so the last two must show nothing.
        for (var i = 0; i < 4; i++)
        {
            Player.xp++;
            Pass(40);
            if (Navigator.instance!.Peek() is { } offer)
                shown.Add(offer.GetType());
            Navigator.instance.PopAll(quick: true);
        }
        Assert.Equal([typeof(RovuvPromoteScreen), typeof(PurchasePromoteScreen)], shown);
    }

    [Fact]
    public void A_click_on_a_special_offer_buys_its_bundle()
    {
        Navigator.instance!.Push(Navigator.ScreenType.purchasepromote);
        Pass(1);
        var (gems, card) = (Player.pearl, App.Scenes.Find<BundleItemRenderer>()!);
        Click(card.SceneObject);
        Pay();
        // Single also requires that the bundle has exactly one outcome in gems.
        Assert.Equal(gems + card.pack!.outcomes.Single(outcome => outcome.product.type == Resource.Type.gem).total, Player.pearl);
    }

    /// <summary>Pays in the dialog of the app store, which opens when a purchase has started.</summary>
    void Pay()
    {
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Pass(0.5);
        // The last popup is the topmost one, and choosing the first entry of its list confirms the
        // payment.
        PopupManager.instance!.openPopups[^1].SceneObject.GetInChildren<ListUI>()!.ItemClicked(0, dispatchChangeEvent: true);
        Pass(5);
    }

    /// <summary>
    /// Comparing only the beginning allows text after the number, while 13,500 does not count as
    /// 3,500.
    /// </summary>
    static bool Shows(int price) =>
        Navigator.instance!.GetScreen(Navigator.ScreenType.purchase)!.SceneObject.GetAllInChildren<TextLocalization>()
        .Any(text => text.localizationKey.StartsWith(Kit.Grouped(price), StringComparison.Ordinal));
}
