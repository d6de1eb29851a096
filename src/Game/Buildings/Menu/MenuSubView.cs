namespace Pellorin.Buildings;

/// <summary>A category of the build menu, with a card for each building type. Large categories are divided into tabs.</summary>
public sealed class MenuSubView : DravelObject
{
    /// <summary>The number of the tab with the decorations that cost tokens.</summary>
    public const int TokenTab = 4;

    /// <summary>
    /// The first player level at which greenhouses can be placed one after the other without going back to the menu. Roads and decorations
    /// always can.
    /// </summary>
    const int GreenhousesInRowLevel = 4;

    readonly ListUI tabsList = new(SubBuildingScreenTabItemRenderer.Build), buildingsList = new(MenuBuildingItemRenderer.Build);
    SceneObject tabFrame = null!;

    /// <summary>The building types on each tab of the category.</summary>
    List<(SubBuildingMenuTabData Tab, List<object> Buildings)> buildingsDataByTab = [];

    int category;

    /// <summary>The index of the tab that the player chose last. The tab is selected again the next time the menu opens.</summary>
    int tabIndex = -1;

    /// <summary>The building type to scroll to when the category opens. Null if the player is not looking for a certain type.</summary>
    public BuildingsRules? wanted { get; set; }

    public SceneObject Build()
    {
        var cards = Kit.List(buildingsList, new(MenuBuildingItemRenderer.Width, MenuBuildingItemRenderer.Height)
        {
            Spacing = new(14), Padding = new(0, 10, 0, 10),
        });
        var view = ScreenFrame.Tabbed(tabsList, cards);
        tabFrame = view.Find("Tabs")!;
        view.Add(this);
        return view;
    }

    public void Open(int category)
    {
        this.category = category;
        buildingsList.InitializeCompeleted += BuildingsList_InitializeCompeletedHandler;
        var buildings = (MenuData.instance.GetValueOrDefault(category) ?? new(category))
            .OrderBy(item => item.unlockLevel).ThenBy(item => item.rules.sortOrder)
            .ThenBy(item => item.rules.name, StringComparer.Ordinal).ToList();
        tabFrame.Active = buildings.Exists(item => item.rules.subMenuType >= 0);
        if (tabFrame.Active)
        {
            buildingsDataByTab = [.. buildings.Where(item => !IsTokenMissing(item) || item.rules.showInShopListAnyway)
                .GroupBy(item => item.rules.subMenuType).OrderBy(tab => tab.Key)
                .Select(tab => (new SubBuildingMenuTabData(category, tab.Key, category == MenuTabs.Decorations
                    ? 0 : tab.Sum(item => item.numAvailables)), tab.ToList<object>()))];
            tabsList.data = [.. buildingsDataByTab.Select(tab => tab.Tab)];
            var tabOfWanted = buildingsDataByTab.FindIndex(tab => tab.Tab.tabIndex == wanted?.subMenuType);
            SelectTab(Math.Max(0, tabOfWanted >= 0 ? tabOfWanted : tabIndex));
        }
        else
        {
            buildingsDataByTab = [];
            tabsList.data = [];
            buildingsList.data = [.. buildings];
            CancelDelay(MarkSeen);
            Delay(MarkSeen, 0.5f);
        }
    }

    public void SelectTab(int tabIndex)
    {
        if (tabIndex >= buildingsDataByTab.Count)
            tabIndex = 0;
        if (buildingsDataByTab.Count == 0)
            return;
        var (tab, buildings) = buildingsDataByTab[tabIndex];
        if (tab.tabIndex == TokenTab)
            MenuData.instance.SwitchTokenBuildingsBadgeState(false);
        tabsList.selectedIndex = tabIndex;
        buildingsList.InitializeCompeleted += BuildingsList_InitializeCompeletedHandler;
        buildingsList.data = buildings;
        this.tabIndex = tabIndex;
    }

    /// <summary>Finds out which cards are visible. This is only possible when the screen has finished sliding in.</summary>
    public void ScreenPushTransitionCompleted() => buildingsList.SetVisibilityForScrollableItems(0);

    protected override void OnStarted()
    {
        tabsList.Change += (_, args) => SelectTab(args.selectedIndex);
        buildingsList.Change += BuildingsList_ChangeHandler;
    }

    /// <summary>Scrolls to the building type that the player is looking for, or else to the first type that can be built.</summary>
    void BuildingsList_InitializeCompeletedHandler(ListUI sender)
    {
        buildingsList.InitializeCompeleted -= BuildingsList_InitializeCompeletedHandler;
        var kinds = buildingsList.data!.Cast<MenuBuildingData>().ToList();
        var shown = kinds.FindIndex(kind => kind.rules == wanted);
        if (shown < 0)
            shown = kinds.FindIndex(kind => kind.available);
        if (shown > 0)
            buildingsList.scrollTo(shown, 0.5f, 0);
    }

    void BuildingsList_ChangeHandler(ListUI sender, ListEvent.ListChangeEventArgs args)
    {
        if (args.selectedItem is not MenuBuildingData { available: true } item || IsTokenMissing(item))
            return;
        var inLoop = SceneManager.GetBuildingFamily((int)item.rules.type) is SceneManager.BuildingFamily.decorative
            or SceneManager.BuildingFamily.block
            || item.rules.type == MapElement.Type.plantProducer && _player.level >= GreenhousesInRowLevel;
        _sceneManager.CreateBuilding(item, inLoop);
    }

    void MarkSeen() => MenuData.instance.MarkSeen(category);

    static bool IsTokenMissing(MenuBuildingData item) =>
        item.rules.isTokenDecoration && item.constructionRequirements is [{ product.numAvailables: <= 0 }, ..];
}
