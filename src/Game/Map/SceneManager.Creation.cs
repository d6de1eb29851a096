namespace Pellorin.Map;

// Creates new buildings while the player is in the city.
public partial class SceneManager
{
    /// <summary>The highest player level at which the popup about missing people does not offer to upgrade a home.</summary>
    /// <remarks>The player can already upgrade homes at lower levels.</remarks>
    const int LastLevelOfNewHomes = 7;

    /// <summary>Homes with at least this number of people are never suggested for an upgrade.</summary>
    /// <remarks>The homes in the current game rules are all smaller.</remarks>
    const int LargestHome = 1000;

    /// <summary>The homes that need the least space for their people.</summary>
    /// <remarks>The popup about missing people offers to build a home only while the city can have another one of these.</remarks>
    static readonly MapElement.Type[] generators =
        [MapElement.Type.smallGenerator, MapElement.Type.mediumGenerator, MapElement.Type.bigGenerator];

    /// <summary>The menu entry of a building that the player is placing several times in a row, such as a road.</summary>
    MenuBuildingData? lastBuildingCreated;

    /// <summary>
    /// Lets the player place a new building that was chosen in the build menu. If inLoop is true, the player can then place the next
    /// building of the same type, as with roads.
    /// </summary>
    /// <remarks>If the city has too few people for the building, offers to build or upgrade homes instead.</remarks>
    public void CreateBuilding(MenuBuildingData data, bool inLoop)
    {
        if (TileTouchHandler.PREVIEWED_ELEMENT != null || IsLimitReached(data))
            return;
        if (!PlayerHasEnoughPopulationForBuildingConstruction(data))
        {
            AskForPopulation();
            return;
        }
        var building = ConstructNewBuilding(data.rules.type);
        if (!building.CreateFromMenu(data.rules.name))
        {
            building.CancelCreate();
            _navigator.Pop(quick: false);
            _popupManager.AddNotice("remove_extension_popup_title", "remove_extension_popup_message", "ok_button");
            return;
        }
        if (inLoop && !IsLastToken(data))
        {
            lastBuildingCreated = data;
            OnBuildingConstructionStart += SceneManager_BuildingConstructionStartHandler;
        }
        AddTrainingListener(building);
        mapElements.Add(building);
        SetRelativeParent(building);
    }

    /// <summary>
    /// Adds a building that an older city lacks, without asking the player. The building gets a free position and is finished at once.
    /// </summary>
    /// <returns>
    /// The building. Null if the city already has enough of them or has no free space, or if the rules do not allow the building.
    /// </returns>
    public Building? CreateBuildingForMigrate(MenuBuildingData data, bool openAutomatically, bool moveCameraToBuilding, bool zoomCamera)
    {
        if (IsLimitReached(data))
            return null;
        var building = ConstructNewBuilding(data.rules.type);
        if (!building.CreateQuickly(data.rules.name, openAutomatically, moveCameraToBuilding, zoomCamera))
        {
            Qeltlogger.LogWarning($"Failed to create building {data.rules.name} for migrate.");
            building.CancelCreate();
            return null;
        }
        mapElements.Add(building);
        SetRelativeParent(building);
        return building;
    }

    /// <summary>Creates the scene object of a new building of the given type.</summary>
    /// <remarks>It uses the same template as a building that is loaded from the player's data.</remarks>
    public Building ConstructNewBuilding(MapElement.Type type)
    {
        var template = BuildingTemplates.For(type);
        var made = ResourceManager.InstantiatePrefab(template, ResourceManager.PrefabType.buildings)!;
        supportsLayer.Add(made);
        return made.Get<Building>()!;
    }

    public bool PlayerHasEnoughPopulationForBuildingConstruction(MenuBuildingData data) =>
        data.numExists == 0 && _player.population >= GetRequiredPopulation(data, "@firstRequiredPopulation")
        || _player.population >= GetRequiredPopulation(data, "@requiredPopulation");

    public void GoToBuyHouse() =>
        _navigator.Push(Navigator.ScreenType.menu, new(null, new() { ["selectedTab"] = MenuTabs.Homes }));

    /// <summary>Selects the home with the fewest people, so that the player can upgrade it.</summary>
    /// <remarks>Prefers homes that can be upgraded immediately.</remarks>
    public void GoToUpgradeHouse() => mapElements.OfType<Residency>().Where(home => home.population < LargestHome)
        .MinBy(home => (home is not { state: Building.State.normal, isMaxedLevel: false }, home.population))?.Select(false);

    static int GetRequiredPopulation(MenuBuildingData data, string attribute) =>
        _scriptEngine.GetVariable(attribute, new(data.rules.name)).AsInt;

    static bool IsLimitReached(MenuBuildingData data) =>
        data.constructionLimit is var limit and not -1 && _player.buildingCount.Count(data.rules.type) >= limit;

    /// <summary>Whether the player pays for the building with tokens and has only one token left.</summary>
    static bool IsLastToken(MenuBuildingData data) =>
        data.rules.isTokenDecoration && data.constructionRequirements is [{ product.numAvailables: < 2 }, ..];

    void SceneManager_BuildingConstructionStartHandler(MapElement sender)
    {
        OnBuildingConstructionStart -= SceneManager_BuildingConstructionStartHandler;
        CreateBuilding(lastBuildingCreated!, inLoop: true);
        if (TileTouchHandler.PREVIEWED_ELEMENT is not { assetRules.menuType: MenuTabs.Decorations } next)
            return;
        // Place the next decoration beside the last one, so that the player can continue a road. Other buildings, such as fields, keep the
        // proposed position, which avoids roads.
        TileTouchHandler.MoveToFreeSpaceNear(next, _tileManager2.GetTilePosition(sender.Transform.Position));
        // A long row would leave the view. But if the player can see the next piece, the city stays where it is.
        var view = _mainCamera.View;
        var at = view.ToScreen(next.Transform.Position);
        _cameraPan.Moveto(TileTouchHandler.IsInView(at) && !App.Ui.IsOver(at) ? view.Center : next.Transform.Position, Vector2.Zero);
    }

    void SceneManager_BuildingConstructionCancelHandler(MapElement sender) =>
        OnBuildingConstructionStart -= SceneManager_BuildingConstructionStartHandler;

    void AskForPopulation()
    {
        var message = "ask_population_panel_info";
        var buttons = new List<string>();
        if (generators.Any(home => _scriptEngine.GetNumberOfAvailables(home.ToString()) > _player.buildingCount.Count(home)))
            buttons.Add("ask_buy_house");
        if (_player.level > LastLevelOfNewHomes)
            buttons.Add("ask_upgrade_house");
        else if (buttons.Count == 0 && mapElements.OfType<Residency>().Any(home => home.state != Building.State.normal))
            message = "ask_population_panel_info_under_construction";
        if (buttons.Count == 0)
            buttons.Add("ok_button");
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.confirmList, new Dictionary<string, object>
        {
            ["title"] = "ask_population_panel_title",
            ["message"] = message,
            ["overlayEnabled"] = true,
            ["buttons"] = buttons,
        });
        popup.OnAccept += (_, args) =>
        {
            switch (args.payload?.GetValueOrDefault("selectedItem"))
            {
                case "ask_buy_house": GoToBuyHouse(); break;
                case "ask_upgrade_house": GoToUpgradeHouse(); break;
            }
        };
    }
}
