namespace Pellorin.Buildings;

/// <summary>Shows while the player rearranges the city: what is selected can be mirrored or sold, and a picture be taken.</summary>
public sealed class EditModeScreen : MapElementScreen
{
    public enum SellStatus { none = 0, sellWithoutConfirmation = 1, sellWithConfirmation = 2 }

    /// <summary>In tiles, along both ways: from what is sold to the next of its kind.</summary>
    const int FarthestNext = 9;

    /// <summary>Until the next of its kind, which is chosen by itself, has been seen.</summary>
    const float SecondsToSeeNext = 0.45f;

    readonly Button acceptButton = new(), rotationButton = new() { IsForQuickSteps = true }, floorButton = new(), deleteButton = new(),
        screenshotButton = new();
    readonly Picture floorButtonImage = new();
    readonly TextLocalization sellButtonText = new();
    SceneObject tools = null!;

    /// <summary>What costs gems is sold only after a question, which comes once.</summary>
    SellStatus sellState = SellStatus.sellWithConfirmation;

    /// <summary>Nobody sells what he has not seen chosen.</summary>
    double sellsFrom;

    EditModeScreen() => (hideOnMove, overlayMode) = (false, OverlayMode.none);

    /// <summary>What stands around the city.</summary>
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
                // as far as can be from "Done": it sells without a question
                Kit.Tool("sell", screen.deleteButton, screen.sellButtonText),
                Kit.Tool("mirror", screen.rotationButton, new("mirror_button")),
                Kit.Tool("camera", screen.screenshotButton, new("screenshot_button")),
                Kit.Tool(screen.floorButtonImage, screen.floorButton, new("floors_button")),
                Kit.Tool("accept", screen.acceptButton, new("done_button")),
            }),
        };
    }

    /// <summary>Without arguments nothing is selected any more.</summary>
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

    /// <summary>Whichever way the player leaves, nothing stays selected.</summary>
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

    /// <summary>Nothing is selected.</summary>
    public void Decative() => rotationButton.SceneObject.Active = deleteButton.SceneObject.Active = false;

    public void SetMainButtonsActive(bool active) => tools.Active = active;

    public void SetSellConfirmationStatus(SellStatus status) => sellState = status;

    void Accept()
    {
        if (!opened)
            return;
        TileTouchHandler.TellIfInTheWay();
        _navigator.Pop(quick: false);
    }

    void ShowFloorMode() => floorButtonImage.Sprite = Kit.Sprite(Building.EDIT_MODE_FLOOR ? "Button_06" : "Button_05");

    void Sell()
    {
        if (!opened || App.Time < sellsFrom || building.Alive() is not Decorative { selected: true } sold || Reveal(sold))
            return;
        if (sellState == SellStatus.sellWithConfirmation && sold.constructionRequirements is [{ product.type: Resource.Type.gem } price, ..])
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

    /// <summary>Goes on to the nearest one of the same kind, so that a row of them is sold tap by tap.</summary>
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

    /// <summary>Brings it into view, unless it is there.</summary>
    /// <returns>Whether it was out of sight: then it is not sold before it has been seen.</returns>
    bool Reveal(MapElement thing)
    {
        sellsFrom = App.Time + SecondsToSeeNext;
        var (view, place) = (_mainCamera.View, thing.Transform.Position);
        var at = view.ToScreen(place);
        if (at.X >= 0 && at.Y >= 0 && at.X <= view.Width && at.Y <= view.Height && !App.Ui.IsOver(at))
            return false;
        _cameraPan.Moveto(place, Vector2.Zero);
        return true;
    }

    static MapElement? FindNext(Building sold)
    {
        return _sceneManager.mapElements.Where(element => element.type == sold.type && Distance(element) is >= 1 and <= FarthestNext).MinBy(Distance);

        int Distance(MapElement element) =>
            Math.Abs(element.buildingData!.X - sold.buildingData!.X) + Math.Abs(element.buildingData.Y - sold.buildingData.Y);
    }

    static int Refund(Building sold, Requirement price) => (int)MathF.Round(sold.refundRate * price.count);

    /// <summary>Everything but the city hides until the picture is taken.</summary>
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
        App.Platform.Device.KeepPicture($"Pellorin_{name}_{TimeManagerCore.UtcNow:ddMMyyyy_HHmmss}.png");
    }
}
