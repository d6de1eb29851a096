namespace Pellorin.Buildings;

/// <summary>The tooltip of an item, which shows the building that produces the item and the production time.</summary>
/// <remarks>
/// Buttons lead to the building's description and to its position in the city. If the item does not come from a building, the tooltip shows
/// only its name.
/// </remarks>
public sealed class ResourceTooltip : BaseTooltip
{
    readonly TextLocalization centerNameTextLocalization = new(), nameTextLocalization = new();
    readonly TextLocalization bodyTextLocalization = new(), timeTextLocalization = new();
    readonly LevelupBuildingItemRenderer buildingItemRenderer = new();
    SceneObject centerName = null!, facts = null!, buildingView = null!, mapPin = null!;
    BuildingsRules? currentBuilding;
    MapElement.Type buildingType = (MapElement.Type)(-1);

    /// <summary>Whether the buttons of the tooltip can lead to the building that produces the item.</summary>
    /// <remarks>
    /// The buttons close the current screens. They are disabled for items that do not come from a building, and in the level-up popup.
    /// </remarks>
    bool allowHelpScreen;

    public static SceneObject Build()
    {
        var card = new ResourceTooltip();
        return TooltipFrame.Build(card,
            card.centerName = Kit.Line(card.centerNameTextLocalization, 27, 40, anchor: Anchor.Center),
            card.facts = new("Facts", new Box(364, 132))
            {
                new Row { Spacing = 16, Align = Anchor.Center },
                (card.buildingView = new("Building", new Box(120, 120))
                {
                    Kit.Picture("cell"),
                    new Button(card.OnBuildingClicked),
                    LevelupBuildingItemRenderer.Build(card.buildingItemRenderer),
                    (card.mapPin = new("Map", Box.At(-12, -12, 50, 50, Anchor.BottomRight))
                    {
                        Kit.Picture("pin-map"), new Button(card.ViewBuildingInMap),
                    }),
                }),
                new SceneObject("Texts", Box.Fill())
                {
                    new Column { Spacing = 2, Align = Anchor.Left },
                    Kit.Line(card.nameTextLocalization, 26, 34),
                    Kit.Line(card.bodyTextLocalization, 19, 50, 0.8f),
                    Kit.Duration(card.timeTextLocalization, Anchor.Left),
                },
            });
    }

    public override void SetData(object data)
    {
        var resource = (Resource)data;
        var isTool = resource.type.isRandomItem;
        buildingType = isTool ? MapElement.Type.caravansary : resource.factory;
        currentBuilding = AppController.instance!.assetsData.GetBuilding(buildingType);
        var hasSource = buildingType != MapElement.Type.none; // Money, gems and tokens do not come from a building.
        allowHelpScreen = hasSource && _tooltipManager.trigger is not LevelupProductItemTooltipTrigger;

        (centerName.Active, facts.Active) = (!hasSource, hasSource);
        (hasSource ? nameTextLocalization : centerNameTextLocalization).SetText(true, resource.name);
        if (!hasSource)
            return;
        Kit.ShowDuration(timeTextLocalization, isTool ? 0 : resource.productionTime);
        bodyTextLocalization.SetText(true, "resource_tooltip_body_text", _localization.GetString(buildingType.ToString()));
        (buildingView.Active, mapPin.Active) = (currentBuilding != null, allowHelpScreen);
        buildingItemRenderer.SetData(currentBuilding!);
    }

    /// <summary>Opens the catalog at the building that produces this item.</summary>
    /// <remarks>Some buildings are not in the catalog, such as the caravansary. They are shown in the city instead.</remarks>
    public void OnBuildingClicked()
    {
        if (!allowHelpScreen || TrainingManager.IsLocked)
            return;
        if (currentBuilding is not { hasInfo: true })
        {
            ViewBuildingInMap();
            return;
        }
        _popupManager.RemoveAll();
        _navigator.Push(Navigator.ScreenType.buildinginfo, new(null, new() { ["buildingType"] = buildingType }));
    }

    /// <summary>Closes all screens and moves the camera to the player's first building that produces this item.</summary>
    public void ViewBuildingInMap()
    {
        if (currentBuilding == null || !allowHelpScreen || TrainingManager.IsLocked)
            return;
        if (_player.buildings.Values.FirstOrDefault(building => building.type == buildingType) is not { } found)
        {
            LogManager.Alert("view_building_not_built_yet");
            return;
        }
        found.ShowInCity();
    }
}
