namespace Pellorin.Store;

/// <summary>The store. The script program says which of its tabs there are; it opens on the one that was chosen last.</summary>
public sealed partial class PurchaseScreen : BaseScreen
{
    public enum ViewTypes
    {
        /// <summary>Gems for money.</summary>
        Shop = 0,

        Bundles = 1,

        /// <summary>Coins, material and more, for gems.</summary>
        exchanges = 2,

        /// <summary>What the script program offers.</summary>
        pack2 = 3,
    }

    /// <summary>Of two lines of packs, or one of tall ones. The line that tells of a sale needs its room.</summary>
    const int gridCellNormalHeight = 265, gridCellSaleHeight = 241;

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

    /// <summary>What the player was at, and perhaps lacked gems for. He gets back there when he closes the store.</summary>
    Building? interrupted;

    /// <summary>What the player came for.</summary>
    ViewTypes? wantedTab;

    /// <summary>The one that was chosen last.</summary>
    public ViewTypes? currentTab { get; set; }

    public static SceneObject Build()
    {
        var screen = new PurchaseScreen();
        screen.tabsList.Change += screen.TabsList_ChangedHandler;
        foreach (var (tab, list) in screen.panels)
        {
            list.Change += (_, args) => OnClickEventCalled((StorePack)args.selectedItem!);
            var cells = new Grid(tab == ViewTypes.exchanges ? 200 : 210, GetCellHeight(tab, isOnSale: false)) { FillsLines = true, Spacing = new(Spacing) };
            var view = screen.views[tab] = Kit.List(list, cells, new("store_empty"));
            view.Active = false; // until the script program has told the tabs
        }
        return ScreenFrame.Page(screen, new("purchase_title"), Counters.InPage(), ScreenFrame.Tabbed(screen.tabsList,
            [new("Sale", Box.Top(30), active: false) { new Label { FontSize = 22, SmallestSize = 14, IsBold = true, Color = Kit.Ink }, screen.messageText },
                .. screen.views.Values]));
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        interrupted = _sceneManager.mapElements.OfType<Building>().FirstOrDefault(building => building is { selected: true } and not Shop);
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

    /// <summary>From another tab, too, the plus beside the gems leads to them.</summary>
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
        if (interrupted != null)
            _navigator.Delay(GoBack, 0); // another screen may have taken this one's place
    }

    /// <summary>Shows a tab, or the first one if there is no such now.</summary>
    public void SelectTab(ViewTypes tab)
    {
        if (tabs.Count == 0)
            return; // the script program has not answered yet
        var index = Math.Max(0, tabs.FindIndex(data => data.tab == tab));
        tabsList.selectedIndex = index;
        currentTab = tabs[index].tab;
        foreach (var (type, view) in views)
            view.Active = type == currentTab;
        panels[currentTab.Value].data = [.. PacksOf(currentTab.Value)];
    }

    async Task Fill(int opening)
    {
        await _purchaseManager.FollowSale();
        var isOnSale = await _purchaseManager.InSpecialSelling();
        var visible = (await JsScript.Shop.ShopController.getTabsVisibilityStatesAsync()).Items.Select(state => state.AsBoolean()).ToList();
        if (IsDestroyed || opening != openings)
            return;
        ShowSale(isOnSale ? _purchaseManager.countdownRemaining : 0);

        // what is on sale comes first
        tabs = [.. Enum.GetValues<ViewTypes>().Where(tab => visible.ElementAtOrDefault((int)tab))
            .OrderByDescending(tab => tab == ViewTypes.pack2).Select(tab => new PurchaseScreenTabData(tab, isTheOnlyOne: false))];
        if (tabs is [{ tab: ViewTypes.pack2 } only])
            tabs = [only with { isTheOnlyOne = true }];
        tabsList.data = [.. tabs];
        SelectTab(wantedTab ?? currentTab ?? ViewTypes.pack2);
        wantedTab = null;
    }

    void GoBack()
    {
        if (_navigator.IsAnyScreenOpen() || interrupted.Alive() is not { } building)
            return;
        building.DeSelect();
        building.Select(holdSelect: false);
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

    void TabsList_ChangedHandler(ListUI sender, ListEvent.ListChangeEventArgs args) => SelectTab(((PurchaseScreenTabData)args.selectedItem!).tab);

    void ListenToStore()
    {
        if (IAB.Instance is { } store)
            store.ConsumeFinished += IAB_ConsumeFinishedHandler;
    }

    /// <summary>There may be a tab more or less, too.</summary>
    void PurchaseManager_PacksChangedHandler()
    {
        ListenToStore(); // it has begun anew, and forgotten its listeners
        Fill(++openings).LogFailure(this);
    }

    /// <summary>What was hidden may be sold from now on.</summary>
    void IAB_ConsumeFinishedHandler(IABPurchaseResult result) => panels[ViewTypes.pack2].data = [.. _purchaseManager.packs2 ?? []];

    /// <param name="sender">The clock.</param>
    /// <param name="args">Its offset is what is left of the sale, in seconds.</param>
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
            return 455; // there they stand in two lines
        return tab is ViewTypes.Bundles or ViewTypes.exchanges ? 2 * height + Spacing : height;
    }
}
