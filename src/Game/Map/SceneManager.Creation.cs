namespace Pellorin.Map;

// What is built while the game runs.
public partial class SceneManager
{
    /// <summary>From the next level on, homes that stand can be made larger instead.</summary>
    const int LastLevelOfNewHomes = 7;

    /// <summary>A home with more people is as large as it gets.</summary>
    const int LargestHome = 1000;

    /// <summary>What the player puts up one after another, until he has had enough.</summary>
    MenuBuildingData? lastBuildingCreated;

    /// <summary>Lets the player place a new building from the menu. Without the people for it he is asked to build homes.</summary>
    /// <param name="inLoop">Another one of the same follows, as with roads.</param>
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

    /// <summary>Puts up a building at once, where there is room.</summary>
    /// <returns>Null when it could not be.</returns>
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

    /// <summary>Makes a building of the template that a load would take.</summary>
    public Building ConstructNewBuilding(MapElement.Type type)
    {
        var template = BuildingTemplates.For(type);
        var made = ResourceManager.InstantiatePrefab(template, ResourceManager.PrefabType.buildings)!;
        supportsLayer.Add(made);
        return made.Get<Building>()!;
    }

    public bool PlayerHasEnoughPopulationForBuildingConstruction(MenuBuildingData data) =>
        data.numExists == 0 && _player.population >= AskPeople(data, "@firstRequiredPopulation")
        || _player.population >= AskPeople(data, "@requiredPopulation");

    public void GoToBuyHouse() =>
        _navigator.Push(Navigator.ScreenType.menu, new(null, new() { ["selectedTab"] = MenuTabs.Homes }));

    /// <summary>Selects the smallest home, if possible one that can grow now.</summary>
    public void GoToUpgradeHouse() => mapElements.OfType<Residency>().Where(home => home.population < LargestHome)
        .MinBy(home => (home is not { state: Building.State.normal, isMaxedLevel: false }, home.population))?.Select(false);

    static int AskPeople(MenuBuildingData data, string attribute) => _scriptEngine.GetVariable(attribute, new(data.rules.name)).AsInt;

    static bool IsLimitReached(MenuBuildingData data) =>
        data.constructionLimit is var limit and not -1 && _player.buildingCount.Count(data.rules.type) >= limit;

    /// <summary>It is paid with tokens, and the player has only this one.</summary>
    static bool IsLastToken(MenuBuildingData data) =>
        data.rules.isTokenDecoration && data.constructionRequirements is [{ product.numAvailables: < 2 }, ..];

    void SceneManager_BuildingConstructionStartHandler(MapElement sender)
    {
        OnBuildingConstructionStart -= SceneManager_BuildingConstructionStartHandler;
        CreateBuilding(lastBuildingCreated!, inLoop: true);
        if (TileTouchHandler.PREVIEWED_ELEMENT is { } next)
            TileTouchHandler.Bring(next, _tileManager2.GetTilePosition(sender.Transform.Position)); // a road goes on where it ended
    }

    void SceneManager_BuildingConstructionCancelHandler(MapElement sender) =>
        OnBuildingConstructionStart -= SceneManager_BuildingConstructionStartHandler;

    void AskForPopulation()
    {
        var message = "ask_population_panel_info";
        var buttons = new List<string>();
        if (MenuData.instance.GetValueOrDefault(MenuTabs.Homes)?.Exists(home => home.available) == true)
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
