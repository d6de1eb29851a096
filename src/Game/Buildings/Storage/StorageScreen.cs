namespace Pellorin.Buildings;

/// <summary>The screen of the warehouse, which lists the stored items and lets the player sell them to a trader.</summary>
/// <remarks>The largest amounts come first. A tap on an item opens the trader's offer.</remarks>
public sealed class StorageScreen : MapElementScreen, IRecyclerAware<ListEvent.ListCustomEventArgs>
{
    /// <summary>
    /// How long the screen stays open after an upgrade of the warehouse, in seconds, so that the player sees what the upgrade has cost.
    /// </summary>
    const float SecondsAfterUpgrade = 3;

    /// <summary>The player level that a message names if the player tries to upgrade the warehouse too early.</summary>
    /// <remarks>The game rules decide when an upgrade is possible.</remarks>
    const int UpgradeLevel = 5;

    readonly Button upgradeButton = new();
    readonly SceneObject upgradeView, upgradeLock;
    readonly RecyclerVerticalScroll recyclerViewVertical = new(StorageItemRenderer.Build)
    {
        listType = ListCustomFeatures.ListKinds.ClickEvent,
    };
    readonly SceneObject storageEmptyText = new("Empty", Box.Fill()) { Kit.Nothing(new("storage_empty")) };
    readonly TextLocalization capacityText = new();
    readonly CustomSlider capacityBar = new();
    List<Requirement> products = [];

    StorageScreen()
    {
        upgradeView = ScreenFrame.UpgradeButton(upgradeButton);
        upgradeLock = new("Lock", Box.At(8, 2, 44, 44, Anchor.TopRight)) { Kit.Picture("lock") };
        upgradeView.Add(upgradeLock);
    }

    Storage? _storage => field.Alive() ?? (field = _sceneManager.mapElements.Get<Storage>(MapElement.Type.storage));

    public static SceneObject Build()
    {
        var screen = new StorageScreen();
        var bar = Kit.Bar(screen.capacityBar, 310);
        // The bar's own label would show the stored counts, but players see all counts multiplied by a factor.
        screen.capacityBar.label = null;
        bar.Add(new SceneObject("Capacity", Box.Fill(new(14, 2, 14, 4))) { Kit.Caption(21), screen.capacityText });
        return ScreenFrame.Page(screen, new("storage"),
            new SceneObject("Stock", Box.Fill())
            {
                screen.recyclerViewVertical,
                new SceneObject("Rows", Box.Top())
                {
                    new Grid(StorageItemRenderer.Size, StorageItemRenderer.Size) { Spacing = new(14), Align = Anchor.Top },
                },
                Kit.Scrollbar(),
                screen.storageEmptyText,
            },
            new SceneObject("Footer", Box.Bottom(78))
            {
                new Row { Spacing = 30, Align = Anchor.Center },
                Kit.Icon("storage", 70),
                bar,
                screen.upgradeView,
            });
    }

    public override void Open(ScreenArgs? args)
    {
        recyclerViewVertical.owner = this;
        base.Open(args?.owner == null ? new(_storage, args?.payload) : args);
        _player.ResourceGUIUpdate += Player_ResourceGUIUpdateHandler;
    }

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        recyclerViewVertical.RefreshCells();
    }

    public override void StartClosing()
    {
        base.StartClosing();
        CancelDelay(ShowConstruction);
        _player.ResourceGUIUpdate -= Player_ResourceGUIUpdateHandler;
    }

    public override void RefershElements()
    {
        var (stock, multiplier) = (_player.storage, _player.GetResourceMultiplier(Resource.Type.carrot));
        upgradeView.Active = _storage is { isMaxedLevel: false };
        upgradeLock.Active = !CanUpgradeLevel();
        storageEmptyText.Active = stock.sum < 1;
        products = [.. stock.allKeis.Where(kind => stock.Count(kind) >= 1 && !kind.isToken)
            .Select(kind => new Requirement(kind.ToString(), stock.Count(kind))).Order(ProductSorter.Instance)];
        recyclerViewVertical.AddDataToSource(products);
        recyclerViewVertical.RefillCells();
        (capacityBar.Max, capacityBar.value) = (Math.Max(1, _player.storageMaxCapacity), stock.sum);
        capacityText.SetText(false, Kit.Ratio(stock.sum * multiplier, _player.storageMaxCapacity * multiplier));
    }

    /// <summary>Opens a trader's offer to buy the item that the player has clicked in the list.</summary>
    public void OnClickEventCalled(ListEvent.ListCustomEventArgs args)
    {
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.systemSell, new Dictionary<string, object>
        {
            ["storage"] = _storage!,
            ["requirment"] = products[args.selectedIndex],
            ["overlayEnabled"] = true,
        });
        popup.OnAccept += (_, _) => RefershElements();
        _soundManager.Play("beepboop", ResourceManager.AudioType.mapElements, 0.8f, stopOtherSounds: false, normalize: true);
    }

    public override void ShowUpgradeAppearance()
    {
        base.ShowUpgradeAppearance();
        RefershElements();
        CancelDelay(ShowConstruction);
        // If the player opened the screen by tapping the warehouse, the upgrade has already closed it, and the construction is visible.
        if (opened)
            Delay(ShowConstruction, SecondsAfterUpgrade);
    }

    /// <summary>Closes the screen so that the player sees the construction of the upgraded warehouse.</summary>
    /// <remarks>Does nothing if another screen has been opened since.</remarks>
    void ShowConstruction()
    {
        if (_navigator.Peek() == this)
            Close();
    }

    protected override Task OnCreated()
    {
        upgradeButton.Clicked += UpgradeButton_ClickedHandler;
        return base.OnCreated();
    }

    bool CanUpgradeLevel() => _storage?.GetVariable("canUpgradeLevel").AsBool == true;

    void UpgradeButton_ClickedHandler()
    {
        if (CanUpgradeLevel())
        {
            var multiplier = _player.GetResourceMultiplier(Resource.Type.carrot);
            Upgrade("storage_upgrade_requirements_header",
                multiplier == 1 ? "storage_upgrade_requirements_info" : "storage_upgrade_requirements_doubleResources_info",
                "storage_upgrade_confirm_button", Kit.Number(_storage!.nextLevelAddedCapacity * multiplier));
        }
        else
            LogManager.Alert("locked_building_with_name", alertPosiotion: LogManager.AlertPosition.middle,
                param: [_localization.GetString("upgrade_button"), Kit.Number(UpgradeLevel)]);
    }

    void Player_ResourceGUIUpdateHandler(Player sender, PlayerEvent.PlayerGUIUpdateArgs args) => RefershElements();

    sealed class ProductSorter : IComparer<Requirement>
    {
        public static readonly ProductSorter Instance = new();

        public int Compare(Requirement? one, Requirement? other) => other!.count.CompareTo(one!.count);
    }
}
