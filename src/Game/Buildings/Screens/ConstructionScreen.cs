namespace Pellorin.Buildings;

/// <summary>The buttons with which the player mirrors, confirms or cancels a new building while placing it on the map.</summary>
/// <remarks>Closing the screen in any other way also cancels.</remarks>
public sealed class ConstructionScreen : MapElementScreen
{
    /// <summary>The delay in seconds before the construction starts if the tutorial has moved the building to a free position.</summary>
    /// <remarks>The delay lets the player see the movement.</remarks>
    const float ForcedMoveTime = 0.3f;

    const float WideFrame = 723, NarrowFrame = 510;

    /// <summary>How far the "Cancel" and "Build" buttons move when the mirror button is hidden, in design units.</summary>
    const float WithoutRotation = -110;

    readonly Button acceptButton = new(), cancelButton = new(), rotationButton = new() { AllowsQuickClicks = true }, floorButton = new();
    readonly Picture floorPicture = new();
    readonly ListUI costs = new(RequirementItemRenderer.BuildLow);
    readonly TextLocalization time = new();
    Box frame = null!, buttonsContainer = null!;
    SceneObject price = null!;

    /// <summary>Whether the player can still confirm or cancel the new building.</summary>
    bool isPlacing;

    /// <summary>Whether the mode for laying floors was on when the player placed the last floor tile.</summary>
    /// <remarks>The next floor tile starts in the same mode.</remarks>
    bool latestFloorEditState;

    ConstructionScreen() => (hideOnMove, overlayMode) = (false, OverlayMode.none);

    public static SceneObject Build()
    {
        var screen = new ConstructionScreen();
        screen.acceptButton.Clicked += screen.Accept;
        screen.cancelButton.Clicked += screen.Cancel;
        screen.rotationButton.Clicked += () => screen.building?.DispatchRotateEvent();
        screen.floorButton.Clicked += () => screen.PaintFloors(!Building.EDIT_MODE_FLOOR);
        var frame = new SceneObject("Sheet", screen.frame = Box.At(0, 8, WideFrame, 94, Anchor.Bottom))
        {
            Kit.Picture("panel-dark"),
            new SceneObject("Buttons", screen.buttonsContainer = new(660, 80))
            {
                At(-220, Kit.Tool("mirror", screen.rotationButton, new("mirror_button"))),
                At(0, Kit.Tool("close", screen.cancelButton, new("cancel_button"))),
                At(220, Kit.Tool("accept", screen.acceptButton, new("build_button"))),
            },
            new SceneObject("Floor", Box.At(-24, 52, 72, 72, Anchor.TopRight)) { screen.floorPicture, screen.floorButton },
        };
        screen.price = new("Price", Box.At(0, 106, null, 48, Anchor.Bottom))
        {
            Kit.Picture("panel-dark"),
            new Row { Padding = new(16, 0, 16, 0), Spacing = 12, Align = Anchor.Center },
            new SceneObject("Costs", new Box(null, 36)) { new Grid(112, 36) { Rows = 1 }, screen.costs },
            new SceneObject("Time", new Box(null, 36))
            {
                new Row { Spacing = 6, Align = Anchor.Center },
                Kit.Icon("clock", 30),
                new SceneObject("Text", new Box(null, 34)) { Kit.Caption(22), screen.time },
            },
        };
        return new(nameof(ConstructionScreen), Box.Fill()) { screen, frame, screen.price };
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        isPlacing = true;
        Building.EDIT_MODE = true;
        var rules = building?.assetRules;
        floorButton.SceneObject.Active = acceptButton.AllowsQuickClicks = rules is { isFloor: true };
        if (rules is { isFloor: true })
            PaintFloors(latestFloorEditState);
        var isRotatable = rules is { rotatable: true };
        rotationButton.SceneObject.Active = isRotatable;
        frame.Size = new(isRotatable ? WideFrame : NarrowFrame, frame.Size.Y);
        buttonsContainer.AnchoredPosition = new(isRotatable ? 0 : WithoutRotation, 0);
        ShowPrice();
    }

    public override void StartClosing()
    {
        base.StartClosing();
        if (isPlacing)
            CancelPlacement();
        else if (Building.EDIT_MODE && building is { state: not Building.State.preview } built)
            built.DispatchVariantChange();
    }

    public override void Closed()
    {
        base.Closed();
        Building.EDIT_MODE = false;
    }

    /// <summary>Confirms the position of the new building, closes this screen and starts the construction.</summary>
    /// <remarks>If resources are missing, they are offered for gems.</remarks>
    public void CloseAndConstruct()
    {
        CancelDelay(CloseAndConstruct);
        if (!isPlacing || building is not { } placed)
            return;
        isPlacing = false;
        _navigator.Pop(quick: false);
        Building.EDIT_MODE = false;
        placed.Construct();
        TellHowToMove(placed);
    }

    /// <summary>Tells the player once that a long press lifts a building, because players do not discover this by themselves.</summary>
    static void TellHowToMove(Building placed)
    {
        const string Told = "building_move_told";
        if (placed.state == Building.State.preview || _trainingManager.locked || App.Preferences.GetNumber(Told) > 0)
            return;
        App.Preferences.SetNumber(Told, 1);
        LogManager.Alert("tip__11");
    }

    /// <summary>Shows all costs and the construction time, because the card in the build menu has no room for them.</summary>
    /// <remarks>
    /// Even a single cost is shown, because after a decoration, the player can place the next one without seeing the menu again. Floor tiles
    /// show none, so that nothing covers the map while the player lays many of them.
    /// </remarks>
    void ShowPrice()
    {
        var (requirements, seconds) = (building?.constructionRequirements ?? [], building?.constructionTime ?? 0);
        price.Active = (requirements.Count > 0 || seconds > 0) && building is not { assetRules.isFloor: true };
        costs.data = [.. requirements];
        Kit.ShowDuration(time, seconds);
    }

    void Accept()
    {
        if (!isPlacing || building is not { assetRules: { } rules } placed)
            return;
        if (_tileManager2.AreTilesAvailable(_tileManager2.GetTiles(placed), rules.floatable, rules.isFloor))
            CloseAndConstruct();
        else if (_trainingManager.locked)
        {
            placed.MoveBackToEmptySpace();
            Delay(CloseAndConstruct, ForcedMoveTime);
        }
        else
            LogManager.Alert("cant_build_on_this", alertPosiotion: LogManager.AlertPosition.middle);
    }

    void Cancel()
    {
        if (isPlacing)
            _navigator.Pop(quick: false);
    }

    void CancelPlacement()
    {
        isPlacing = false;
        CancelDelay(CloseAndConstruct);
        building.Alive()?.CancelCreate();
    }

    void PaintFloors(bool paints)
    {
        Building.EDIT_MODE_FLOOR = latestFloorEditState = paints;
        floorPicture.Sprite = Kit.Sprite(paints ? "Button_06" : "Button_05");
    }

    static SceneObject At(float x, SceneObject tool)
    {
        tool.Box.AnchoredPosition = new(x, 0);
        return tool;
    }
}
