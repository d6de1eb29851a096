namespace Pellorin.Buildings;

/// <summary>The page of the build menu that shows a card for each building type of one category.</summary>
/// <remarks>Large categories are divided into tabs.</remarks>
public sealed class MenuSubView : DravelObject
{
    /// <summary>The number of the build menu's tab with the decorations that cost tokens.</summary>
    public const int TokenTab = 4;

    /// <summary>
    /// The first player level at which the player can place several fields in a row without going back to the build menu.
    /// </summary>
    /// <remarks>For roads and decorations, this is possible at every level.</remarks>
    const int GreenhousesInRowLevel = 4;

    readonly ListUI tabsList = new(SubBuildingScreenTabItemRenderer.Build), buildingsList = new(MenuBuildingItemRenderer.Build);
    SceneObject tabFrame = null!;

    /// <summary>The building types of the displayed category, grouped by tab.</summary>
    List<(SubBuildingMenuTabData Tab, List<object> Buildings)> buildingsDataByTab = [];

    /// <summary>The index of the tab that the player chose last, which is selected again when the build menu opens the next time.</summary>
    int tabIndex = -1;

    /// <summary>
    /// The building type to scroll to when the category opens, or null to scroll to the first type that the player can build.
    /// </summary>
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
        buildingsList.InitializeCompeleted += BuildingsList_InitializeCompeletedHandler;
        var buildings = (MenuData.instance.GetValueOrDefault(category) ?? new(category))
            .OrderBy(item => item.unlockLevel).ThenBy(item => item.rules.sortOrder)
            .ThenBy(item => item.rules.name, StringComparer.Ordinal).ToList();
        tabFrame.Active = buildings.Exists(item => item.rules.subMenuType >= 0);
        if (tabFrame.Active)
        {
            buildingsDataByTab = [.. buildings.Where(item => !IsTokenMissing(item) || item.rules.showInShopListAnyway)
                .GroupBy(item => item.rules.subMenuType).OrderBy(tab => tab.Key)
                .Select(tab => (new SubBuildingMenuTabData(category, tab.Key,
                    category == MenuTabs.Decorations ? 0 : tab.Sum(item => item.numAvailables)), tab.ToList<object>()))];
            tabsList.data = [.. buildingsDataByTab.Select(tab => tab.Tab)];
            var tabOfWanted = buildingsDataByTab.FindIndex(tab => tab.Tab.tabIndex == wanted?.subMenuType);
            SelectTab(Math.Max(0, tabOfWanted >= 0 ? tabOfWanted : tabIndex));
        }
        else
        {
            buildingsDataByTab = [];
            tabsList.data = [];
            buildingsList.data = [.. buildings];
            Delay(() => MenuData.instance.MarkSeen(category), 0.5f);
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

    /// <summary>Updates which cards are visible, because this is only known when the build menu has finished sliding in.</summary>
    public void ScreenPushTransitionCompleted() => buildingsList.SetVisibilityForScrollableItems(0);

    protected override void OnStarted()
    {
        tabsList.Change += (_, args) => SelectTab(args.selectedIndex);
        buildingsList.Change += BuildingsList_ChangeHandler;
    }

    /// <summary>
    /// Scrolls to the building type that the build menu was opened for, or else to the first type that the player can build.
    /// </summary>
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

    static bool IsTokenMissing(MenuBuildingData item) =>
        item.rules.isTokenDecoration && item.constructionRequirements is [{ product.numAvailables: <= 0 }, ..];
}
