namespace Pellorin.Buildings;

/// <summary>
/// The buttons that are shown while the player rearranges the city. The player can mirror or sell the selected building, and take a picture
/// of the city.
/// </summary>
public sealed class EditModeScreen : MapElementScreen
{
    public enum SellStatus { none = 0, sellWithoutConfirmation = 1, sellWithConfirmation = 2 }

    /// <summary>
    /// The maximum distance between a sold decoration and the next one that is selected automatically, in tiles along both axes together.
    /// </summary>
    const int FarthestNext = 9;

    /// <summary>
    /// How long the "Sell" button ignores presses after the next decoration was selected automatically, in seconds, so that the player can
    /// see the selection.
    /// </summary>
    const float SecondsToSeeNext = 0.45f;

    readonly Button acceptButton = new(), rotationButton = new() { AllowsQuickClicks = true }, floorButton = new(), deleteButton = new(),
        screenshotButton = new();
    readonly Picture floorButtonImage = new();
    readonly TextLocalization sellButtonText = new();
    SceneObject tools = null!;

    /// <summary>
    /// Whether the sale of a decoration that costs gems must be confirmed. After one confirmation, the player can sell more of them without
    /// being asked.
    /// </summary>
    SellStatus sellState = SellStatus.sellWithConfirmation;

    /// <summary>
    /// The time from which the "Sell" button works again, so that the player cannot sell a decoration without having seen the selection.
    /// </summary>
    double sellEnabledTime;

    EditModeScreen() => (hideOnMove, overlayMode) = (false, OverlayMode.none);

    /// <summary>The game's counters and buttons, which are hidden while a picture of the city is taken.</summary>
    static SceneObject? _frontUI => App.Scenes.FindByTag(Counters.Tag).FirstOrDefault();

    public static SceneObject Build()
    {
        var screen = new EditModeScreen();
        screen.acceptButton.Clicked += screen.Accept;
        screen.rotationButton.Clicked += () => screen.building.Alive()?.DispatchRotateEvent();
        screen.floorButton.Clicked += () =>
        {
            Building.EDIT_MODE_FLOOR = !Building.EDIT_MODE_FLOOR;
            screen.ShowFloorMode();
        };
        screen.deleteButton.Clicked += screen.Sell;
        screen.screenshotButton.Clicked += () => screen.TakePicture().LogFailure(screen);
        return new(nameof(EditModeScreen), Box.Fill())
        {
            screen,
            (screen.tools = new("Sheet", Box.At(0, 8, null, 94, Anchor.Bottom))
            {
                Kit.Picture("panel-dark"),
                new Row { Padding = new(20, 7, 20, 7), Spacing = 8, Align = Anchor.Center },
                // As far as possible from "Done", because this button usually sells without asking.
                Kit.Tool("sell", screen.deleteButton, screen.sellButtonText),
                Kit.Tool("mirror", screen.rotationButton, new("mirror_button")),
                Kit.Tool("camera", screen.screenshotButton, new("screenshot_button")),
                Kit.Tool(screen.floorButtonImage, screen.floorButton, new("floors_button")),
                Kit.Tool("accept", screen.acceptButton, new("done_button")),
            }),
        };
    }

    /// <summary>
    /// Shows the buttons for the building in the arguments. Without a building, hides the buttons that need a selected one.
    /// </summary>
    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        if (args?.owner is Building selected)
        {
            rotationButton.SceneObject.Active = selected.assetRules is { rotatable: true };
            deleteButton.SceneObject.Active = selected is Decorative { state: Building.State.normal };
            sellButtonText.SetText(true, selected.assetRules is { isTokenDecoration: true } ? "send_to_inbox" : "sell", []);
        }
        else
            Decative();
        Building.EDIT_MODE = true;
        ShowFloorMode();
    }

    /// <summary>Starts to close the screen and deselects the building, however the player leaves.</summary>
    public override void StartClosing()
    {
        base.StartClosing();
        building.Alive()?.DeSelect();
    }

    public override void Closed()
    {
        base.Closed();
        sellState = SellStatus.sellWithConfirmation;
        Building.EDIT_MODE = false;
    }

    /// <summary>Hides the buttons that need a selected building.</summary>
    public void Decative() => rotationButton.SceneObject.Active = deleteButton.SceneObject.Active = false;

    public void SetMainButtonsActive(bool active) => tools.Active = active;

    public void SetSellConfirmationStatus(SellStatus status) => sellState = status;

    void Accept()
    {
        if (!opened)
            return;
        TileTouchHandler.WarnIfBlocked();
        _navigator.Pop(quick: false);
    }

    void ShowFloorMode() => floorButtonImage.Sprite = Kit.Sprite(Building.EDIT_MODE_FLOOR ? "Button_06" : "Button_05");

    void Sell()
    {
        if (!opened || App.Time < sellEnabledTime || building.Alive() is not Decorative { selected: true } sold || Reveal(sold))
            return;
        if (sellState == SellStatus.sellWithConfirmation
            && sold.constructionRequirements is [{ product.type: Resource.Type.gem } price, ..])
            CreateConfirmPopUp(sold, price);
        else
            RemoveAndSelectNext(sold);
    }

    void CreateConfirmPopUp(Building sold, Requirement price)
    {
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.simpleConfirm, new Dictionary<string, object>
        {
            ["overlayEnabled"] = true,
            ["title"] = "",
            ["message"] = "confirmButton_removeLockedGemDecoration",
            ["message_args"] = new[] { Kit.Number(Refund(sold, price)) },
        });
        popup.OnAccept += (_, _) =>
        {
            sellState = SellStatus.sellWithoutConfirmation;
            RemoveAndSelectNext(sold);
        };
    }

    /// <summary>
    /// Sells a decoration and selects the nearest one of the same type, so that the player can sell several of them in a row.
    /// </summary>
    void RemoveAndSelectNext(Building sold)
    {
        var place = sold.Transform.Position;
        var (price, next) = (sold.constructionRequirements.FirstOrDefault(), FindNext(sold));
        var refund = price == null ? 0 : Refund(sold, price);
        if (!sold.DestroyBuilding())
            return;
        if (price is { product.type: Resource.Type.money or Resource.Type.gem })
            GUIAnimator.AchieveOneByOne(price.product.type, refund, place, 1.5f, 0, is3D: true, hasDestination: true);
        if (price is { product.type: not Resource.Type.gem })
            sellState = SellStatus.sellWithConfirmation;
        Decative();
        Delay(() =>
        {
            if (!opened || TileTouchHandler.DISPLACED_ELEMENT != null || next.Alive() is not { } other)
                return;
            other.Select(true);
            Reveal(other);
        }, 0.1f);
    }

    /// <summary>Moves the camera to a map element that is not visible, and disables the "Sell" button for a moment.</summary>
    /// <returns>Whether the map element was out of view. If so, it must not be sold before the player has seen it.</returns>
    bool Reveal(MapElement thing)
    {
        sellEnabledTime = App.Time + SecondsToSeeNext;
        var (view, place) = (_mainCamera.View, thing.Transform.Position);
        var at = view.ToScreen(place);
        if (at.X >= 0 && at.Y >= 0 && at.X <= view.Width && at.Y <= view.Height && !App.Ui.IsOver(at))
            return false;
        _cameraPan.Moveto(place, Vector2.Zero);
        return true;
    }

    static MapElement? FindNext(Building sold)
    {
        return _sceneManager.mapElements.Where(element => element.type == sold.type && Distance(element) is >= 1 and <= FarthestNext)
            .MinBy(Distance);

        int Distance(MapElement element) =>
            Math.Abs(element.buildingData!.X - sold.buildingData!.X) + Math.Abs(element.buildingData.Y - sold.buildingData.Y);
    }

    static int Refund(Building sold, Requirement price) => (int)MathF.Round(sold.refundRate * price.count);

    /// <summary>Saves a picture of the city. The game's buttons and counters are hidden for a moment.</summary>
    async Task TakePicture()
    {
        var frontUI = _frontUI;
        frontUI?.Active = false;
        SetMainButtonsActive(false);
        try
        {
            _sceneManager.DispatchEarthTouch(passTrainingLock: false);
            TakeScreenshot();
            await Wait(0.5f);
            _soundManager?.Play("screenshot", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: true, normalize: true);
            await Wait(0.5f);
        }
        finally
        {
            if (!IsDestroyed)
            {
                frontUI.Alive()?.Active = true;
                SetMainButtonsActive(true);
            }
        }
    }

    static Task Wait(float seconds) => Task.Delay(TimeSpan.FromSeconds(seconds), App.Clock);

    static void TakeScreenshot()
    {
        var name = string.Concat(_player.playerName.Select(letter => char.IsLetterOrDigit(letter) ? letter : '_'));
        App.Platform.Device.SaveScreenshot($"Pellorin_{name}_{TimeManagerCore.UtcNow:ddMMyyyy_HHmmss}.png");
    }
}
