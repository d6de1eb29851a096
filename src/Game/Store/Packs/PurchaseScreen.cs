namespace Pellorin.Store;

/// <summary>The store, in which the player buys packs for real money or gems.</summary>
/// <remarks>
/// The server's JavaScript program decides which tabs are visible. The store opens with the tab that the player selected last.
/// </remarks>
public sealed partial class PurchaseScreen : BaseScreen
{
    public enum ViewTypes
    {
        /// <summary>The tab in which the player buys gems for real money.</summary>
        Shop = 0,

        Bundles = 1,

        /// <summary>
        /// The tab in which the player buys other items with gems: money, building materials, and boosts that double what caravans bring
        /// back.
        /// </summary>
        /// <remarks>The tab also contains a bundle with such a boost, which costs real money.</remarks>
        exchanges = 2,

        /// <summary>The tab with the packs that the server's JavaScript program defines, for example for a sale.</summary>
        pack2 = 3,
    }

    /// <summary>The height of a card in the store while there is no sale, in design units.</summary>
    /// <remarks>Two rows of cards fit on the page. The cards for bundles and exchanges are as high as both rows together.</remarks>
    const int gridCellNormalHeight = 265;

    /// <summary>The height of a card in the store during a sale, in design units.</summary>
    /// <remarks>Two rows of cards fit on the page below the line of text that announces the sale.</remarks>
    const int gridCellSaleHeight = 241;

    const int Spacing = 12;

    readonly TextLocalization messageText = new();
    readonly ListUI tabsList = new(PurchaseScreenTabItemRenderer.Build);
    readonly Dictionary<ViewTypes, ListUI> panels = new()
    {
        [ViewTypes.Shop] = new(PurchaseItemRenderer.Build),
        [ViewTypes.Bundles] = new(BundleItemRenderer.Build),
        [ViewTypes.exchanges] = new(BundleItemRenderer.Build),
        [ViewTypes.pack2] = new(PurchaseItemRenderer.Build),
    };
    readonly Dictionary<ViewTypes, SceneObject> views = [];

    List<PurchaseScreenTabData> tabs = [];
    int openings;

    /// <summary>The tab with which the store must open, or null for the tab that the player selected last.</summary>
    ViewTypes? wantedTab;

    /// <summary>The tab of the store that the player selected last.</summary>
    public ViewTypes? currentTab { get; set; }

    public static SceneObject Build()
    {
        var screen = new PurchaseScreen();
        screen.tabsList.Change += screen.TabsList_ChangedHandler;
        foreach (var (tab, list) in screen.panels)
        {
            list.Change += (_, args) => OnClickEventCalled((StorePack)args.selectedItem!);
            var cells = new Grid(tab == ViewTypes.exchanges ? 200 : 210, GetCellHeight(tab, isOnSale: false))
            {
                FillsLines = true, Spacing = new(Spacing),
            };
            var view = screen.views[tab] = Kit.List(list, cells, new("store_empty"));
            // Hidden until the server's JavaScript program has returned which tabs are visible.
            view.Active = false;
        }
        var sale = new SceneObject("Sale", Box.Top(30), active: false)
        {
            new Label { FontSize = 22, SmallestSize = 14, IsBold = true, Color = Kit.Ink }, screen.messageText,
        };
        return ScreenFrame.Page(screen, new("purchase_title"), Counters.BuildForPage(),
            ScreenFrame.Tabbed(screen.tabsList, [sale, .. screen.views.Values]));
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        wantedTab = args?.applicant switch
        {
            "SpecialOfferIndicator" => ViewTypes.Bundles,
            nameof(CaravansaryScreen) => ViewTypes.exchanges,
            _ => null,
        };
        _purchaseManager.SpecialTimeChange += PurchaseManager_SpecialTimeChangeHandler;
        _purchaseManager.PacksChanged += PurchaseManager_PacksChangedHandler;
        ListenToStore();
        Fill(++openings).LogFailure(this);
        LogOpening(args?.applicant).LogFailure(this);
    }

    /// <summary>Returns to the tab with gems when the player clicks the plus button of the gem counter while the store is open.</summary>
    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        if (transitionCompleted)
            SelectTab(ViewTypes.pack2);
    }

    public override void Closed()
    {
        _purchaseManager.SpecialTimeChange -= PurchaseManager_SpecialTimeChangeHandler;
        _purchaseManager.PacksChanged -= PurchaseManager_PacksChangedHandler;
        IAB.Instance?.ConsumeFinished -= IAB_ConsumeFinishedHandler;
    }

    /// <summary>Shows the given tab of the store, or the first tab if the given one is not visible.</summary>
    public void SelectTab(ViewTypes tab)
    {
        if (tabs.Count == 0)
            // The server's JavaScript program has not returned yet which tabs are visible.
            return;
        var index = Math.Max(0, tabs.FindIndex(data => data.tab == tab));
        tabsList.selectedIndex = index;
        currentTab = tabs[index].tab;
        foreach (var (type, view) in views)
            view.Active = type == currentTab;
        panels[currentTab.Value].data = [.. PacksOf(currentTab.Value)];
    }

    async Task Fill(int opening)
    {
        await _purchaseManager.UpdatePacksForSale();
        var isOnSale = await _purchaseManager.InSpecialSelling();
        var visible = (await JsScript.Shop.ShopController.getTabsVisibilityStatesAsync()).Items.Select(state => state.AsBoolean()).ToList();
        if (IsDestroyed || opening != openings)
            return;
        ShowSale(isOnSale ? _purchaseManager.countdownRemaining : 0);

        // The tab with the packs on sale comes first.
        tabs = [.. Enum.GetValues<ViewTypes>().Where(tab => visible.ElementAtOrDefault((int)tab))
            .OrderByDescending(tab => tab == ViewTypes.pack2).Select(tab => new PurchaseScreenTabData(tab, isTheOnlyOne: false))];
        if (tabs is [{ tab: ViewTypes.pack2 } only])
            tabs = [only with { isTheOnlyOne = true }];
        tabsList.data = [.. tabs];
        SelectTab(wantedTab ?? currentTab ?? ViewTypes.pack2);
        wantedTab = null;
    }

    static async Task LogOpening(string? applicant)
    {
        var parameters = new Dictionary<string, string> { ["SpecialOffer"] = (await _purchaseManager.InSpecialSelling()).ToString() };
        if (!string.IsNullOrEmpty(applicant))
            parameters["From"] = applicant;
        AnalyticController.Instance.LogEvent("OnShopOpened", parameters);
    }

    static IEnumerable<StorePack> PacksOf(ViewTypes tab) => tab switch
    {
        ViewTypes.Shop => _purchaseManager.packs?.Where(pack => pack.type != StorePack.Type.exchange) ?? [],
        ViewTypes.Bundles => _purchaseManager.bundles.AsEnumerable().Reverse(),
        ViewTypes.exchanges => (_purchaseManager.packs ?? []).Where(pack => pack.type == StorePack.Type.exchange)
            .Concat(_purchaseManager.bundles.Where(pack => pack.isForCaravansary).Take(1)).Reverse().Select(WithLargePicture),
        _ => _purchaseManager.packs2?.Where(pack => pack.visible) ?? [],
    };

    static StorePack WithLargePicture(StorePack pack)
    {
        var copy = pack.Deepclone();
        copy.icon = copy.icon?.Replace("pack-", "pack-new-");
        return copy;
    }

    void TabsList_ChangedHandler(ListUI sender, ListEvent.ListChangeEventArgs args) =>
        SelectTab(((PurchaseScreenTabData)args.selectedItem!).tab);

    void ListenToStore()
    {
        if (IAB.Instance is { } store)
            store.ConsumeFinished += IAB_ConsumeFinishedHandler;
    }

    /// <summary>Updates the tabs and the cards of the store when the packs or their prices have changed.</summary>
    void PurchaseManager_PacksChangedHandler()
    {
        // The payment provider has been prepared again, which has removed the handlers of its events.
        ListenToStore();
        Fill(++openings).LogFailure(this);
    }

    /// <summary>Updates the store after a purchase. The tab "pack2" then also lists packs that are hidden at other times.</summary>
    void IAB_ConsumeFinishedHandler(IABPurchaseResult result)
    {
        if (currentTab is { } tab)
            SelectTab(tab); // Updates the card of a bundle that the player can buy only once.
        panels[ViewTypes.pack2].data = [.. _purchaseManager.packs2 ?? []];
    }

    /// <summary>Updates the displayed time until the sale in the store ends.</summary>
    /// <param name="args">Contains the remaining time in seconds as the offset.</param>
    void PurchaseManager_SpecialTimeChangeHandler(TimeManager sender, Events.TimeChangeEventArgs args) => ShowSale(args.offset);

    void ShowSale(int secondsLeft)
    {
        var isOnSale = secondsLeft > 0;
        messageText.SceneObject.Active = isOnSale;
        foreach (var (tab, list) in panels)
            list.Get<Grid>()!.CellSize = list.Get<Grid>()!.CellSize with { Y = GetCellHeight(tab, isOnSale) };
        if (isOnSale)
            messageText.SetText(true, "store_bonus_message", Toolbox.ConvertToTimeFormat(secondsLeft));
    }

    static int GetCellHeight(ViewTypes tab, bool isOnSale)
    {
        var height = isOnSale ? gridCellSaleHeight : gridCellNormalHeight;
        if (tab == ViewTypes.exchanges && App.Platform.Graphics.ScreenSize is var (width, screenHeight) && screenHeight > width)
            // In an upright window these cards stand in two rows.
            return 455;
        return tab is ViewTypes.Bundles or ViewTypes.exchanges ? 2 * height + Spacing : height;
    }
}
