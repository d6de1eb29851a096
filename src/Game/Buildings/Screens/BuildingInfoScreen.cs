namespace Pellorin.Buildings;

/// <summary>The catalog of building types, which describes the building type that the player selects.</summary>
/// <remarks>It can also show the player's building of that type in the city.</remarks>
public sealed class BuildingInfoScreen : MapElementScreen
{
    readonly TextLocalization nameTextLocalization = new(), buildingTypeTextLocalization = new(), numLevelsTextLocalization = new(),
        unlockLevelTextLocalization = new(), infoTextLocalization = new();
    readonly SkeletonGraphic icon = new();
    readonly ListUI listUI = new(BuildingInfoItemRenderer.Build);

    MapElement.Type initialBuildingType = MapElement.Type.none;
    BuildingsRules? currentBuilding;

    BuildingInfoScreen() => hideOnMove = false;

    public static SceneObject Build()
    {
        var screen = new BuildingInfoScreen();
        screen.listUI.Change += (_, args) => screen.DisplayBuildingInfoData((BuildingsRules)args.selectedItem!);
        var kinds = new SceneObject("Kinds", Box.Left(424))
        {
            Kit.Picture("rail"),
            new Column { Padding = new(12, 12, 17, 12) }, // The scrollbar needs some space on the right.
            Kit.List(screen.listUI, new(BuildingInfoItemRenderer.Size, BuildingInfoItemRenderer.Size) { Spacing = new(10) }),
        };
        return ScreenFrame.Page(screen, screen.nameTextLocalization, new SceneObject("Catalogue", Box.Fill())
        {
            new Row { Spacing = 28, StacksBelowWidth = 1000 },
            kinds,
            new SceneObject("About", Box.Fill())
            {
                new Column { Spacing = 8, Align = Anchor.Top },
                // The image keeps this height. In an upright window, the list shrinks instead.
                new SceneObject("Picture", Box.Fill()) { screen.icon, new MinimumHeight(220) },
                Kit.Line(screen.buildingTypeTextLocalization, 22, 30, 0.8f, Anchor.Center),
                Kit.Line(screen.unlockLevelTextLocalization, 22, 30, 0.8f, Anchor.Center),
                Kit.Line(screen.numLevelsTextLocalization, 22, 30, 0.8f, Anchor.Center),
                Kit.Paragraph(screen.infoTextLocalization, 25),
                new SceneObject("Buttons", Box.Top(84))
                {
                    new Row { Align = Anchor.Center }, Kit.Button("blue", new("view_building_button"), new(screen.ViewBuildingInMap), 300),
                },
            },
        });
    }

    /// <summary>
    /// Opens the catalog at the building type that the arguments name, or else at the building from whose screen the catalog was opened.
    /// </summary>
    /// <remarks>The payload names the type in "buildingType".</remarks>
    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        initialBuildingType = Enum.TryParse<MapElement.Type>(payload?.GetValueOrDefault("buildingType")?.ToString(), out var type)
            ? type : mapElement?.type ?? MapElement.Type.none;
        listUI.data ??= [.. _appController.assetsData.buildings.Where(rules => rules.hasInfo)];
        if (transitionCompleted)
            SelectTheItemInList(initialBuildingType);
        else if (Find(initialBuildingType) is { } rules)
            // The description is shown at once. The type is selected in the list later, because the list cannot scroll before the screen
            // has finished sliding in.
            DisplayBuildingInfoData(rules);
    }

    /// <summary>Closes the catalog, and selects the building from whose screen the player has opened the catalog.</summary>
    internal override void Leave()
    {
        base.Leave();
        building.Alive()?.Select(holdSelect: false);
    }

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        listUI.SetVisibilityForScrollableItems(0);
        SelectTheItemInList(initialBuildingType);
    }

    public void SelectTheItemInList(MapElement.Type type)
    {
        if (Find(type) is not { } rules)
            return;
        var index = listUI.data!.IndexOf(rules);
        listUI.scrollTo(index, 0.5f, 0);
        listUI.ItemClicked(index, dispatchChangeEvent: true);
    }

    public void DisplayBuildingInfoData(BuildingsRules rules)
    {
        if (rules != currentBuilding)
        {
            icon.ShowMapElement(rules.name);
            icon.Transform.LocalScale = new(0.6f, 0.6f, 1);
            App.Tweens.Scale(icon.SceneObject, Vector3.One, 0.5f, Ease.OutSine);
        }
        currentBuilding = rules;
        nameTextLocalization.SetText(true, rules.name, []);
        unlockLevelTextLocalization.SetText(true, "unlock_level", Kit.Number(_scriptEngine.GetBuildingUnlockLevel(rules.name)));
        buildingTypeTextLocalization.SetText(false,
            _localization.GetString("category") + " : " + _localization.GetString("cate_" + rules.menuType));
        numLevelsTextLocalization.SetText(true, "number_of_levels", Kit.Number(rules.numLevels));
        infoTextLocalization.SetText(true, rules.name + "_info", []);
    }

    /// <summary>Closes all screens and moves the camera to the player's first building of the type that the catalog describes.</summary>
    public void ViewBuildingInMap()
    {
        if (currentBuilding == null)
            return;
        if (_player.buildings.Values.FirstOrDefault(building => building.type == currentBuilding.type) is not { } building)
        {
            LogManager.Alert("view_building_not_built_yet");
            return;
        }
        building.ShowInCity();
    }

    BuildingsRules? Find(MapElement.Type type) => listUI.data!.Cast<BuildingsRules>().FirstOrDefault(rules => rules.type == type);
}
