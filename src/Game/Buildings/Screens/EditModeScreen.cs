namespace Pellorin.Buildings;

/// <summary>The buttons that are shown while the player rearranges the city, for example to mirror or sell the selected building.</summary>
/// <remarks>The player can also take a picture of the city.</remarks>
public sealed class EditModeScreen : MapElementScreen
{
    public enum SellStatus { none = 0, sellWithoutConfirmation = 1, sellWithConfirmation = 2 }

    /// <summary>How far away, in tiles, the next decoration may be that is selected automatically after the player has sold one.</summary>
    /// <remarks>The distances along both axes are added.</remarks>
    const int FarthestNext = 9;

    /// <summary>How long the "Sell" button ignores presses after the game has selected the next decoration, in seconds.</summary>
    /// <remarks>The player needs this time to see the selection.</remarks>
    const float SecondsToSeeNext = 0.45f;

    readonly Button acceptButton = new(), rotationButton = new() { AllowsQuickClicks = true }, floorButton = new(), deleteButton = new(),
        screenshotButton = new();
    readonly Picture floorButtonImage = new();
    readonly TextLocalization sellButtonText = new();
    SceneObject tools = null!;

    /// <summary>Whether the player must confirm the sale of a decoration that costs gems.</summary>
    /// <remarks>After one confirmation, the player can sell more of them without being asked.</remarks>
    SellStatus sellState = SellStatus.sellWithConfirmation;

    /// <summary>The value of App.Time from which the "Sell" button works again after the game has selected another decoration.</summary>
    /// <remarks>The player must not sell a decoration without having seen the selection.</remarks>
    double sellEnabledTime;

    EditModeScreen() => (hideOnMove, overlayMode) = (false, OverlayMode.none);

    /// <summary>
    /// The buttons and displays at the edges of the window, such as the player's money, which are hidden while the player takes a
    /// screenshot of the city.
    /// </summary>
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
                // The "Sell" button is as far as possible from "Done", because it usually sells without asking.
                Kit.Tool("sell", screen.deleteButton, screen.sellButtonText),
                Kit.Tool("mirror", screen.rotationButton, new("mirror_button")),
                Kit.Tool("camera", screen.screenshotButton, new("screenshot_button")),
                Kit.Tool(screen.floorButtonImage, screen.floorButton, new("floors_button")),
                Kit.Tool("accept", screen.acceptButton, new("done_button")),
            }),
        };
    }

    /// <summary>Shows the buttons for the building in the given arguments, or only the general buttons if there is no building.</summary>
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

    /// <summary>Deselects the building when the screen starts to close.</summary>
    /// <remarks>This happens however the player leaves the screen.</remarks>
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

    /// <summary>Sells the given decoration and selects the nearest one of the same type.</summary>
    /// <remarks>The player can thus sell several decorations in a row.</remarks>
    void RemoveAndSelectNext(Building sold)
    {
        var place = sold.Transform.Position;
        var (price, next) = (sold.constructionRequirements.FirstOrDefault(), FindNext(sold));
        var refund = price == null ? 0 : Refund(sold, price);
        if (!sold.DestroyBuilding())
            return;
        if (price is { product.isToken: true })
            _networkManager.StartFlushingBatchList(); // The player may look for the token in the inbox at once.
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

    /// <summary>Moves the camera to the given map element if it is not visible.</summary>
    /// <remarks>Also disables the "Sell" button for a moment.</remarks>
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

    /// <summary>
    /// Saves a screenshot of the city. The buttons and displays at the edges of the window are hidden for a moment, so that the screenshot
    /// shows only the city.
    /// </summary>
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
