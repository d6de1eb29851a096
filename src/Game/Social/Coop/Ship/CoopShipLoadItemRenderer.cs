namespace Pellorin.Social;

/// <summary>
/// A row with a product that the tribe ship or the trade ship needs, and with a button that loads one slot of the ship with this product.
/// </summary>
/// <remarks>
/// A player who does not have enough of the product can pay with gems. The first time a popup asks for confirmation, later a second click
/// is enough.
/// </remarks>
public sealed class CoopShipLoadItemRenderer : BaseItemRenderer
{
    public const float Height = 112;

    readonly Button loadButton = new();
    readonly Picture productImage = new() { PreservesAspect = true }, deliverButtonImage = new() { PreservesAspect = true };
    readonly TextLocalization needsText = new(), storageText = new(), gemCountText = new();
    readonly CustomSlider availableSlider = new() { format = CustomSlider.labelFormat.Ratio };
    readonly ButtonTrainingListener trainingListener = new();
    readonly ItemTooltipTrigger explanation = new();
    SceneObject productImageWithGemContainer = null!, gemConsumeConfirmText = null!;
    StateButton gemConsumeConfirm = null!;
    ShipOrderLine shipLine = null!;
    Trade.Ship? ship;
    bool needGemUsePopupConfirmation = true;

    static Harbor? harbor => CoopManager.harbor;

    bool isFull => shipLine.AvailableSlots <= 0;

    Requirement RequiredProduct => new(shipLine.ProductType, shipLine.ProductCount);

    public static SceneObject Build()
    {
        var row = new CoopShipLoadItemRenderer();
        return Kit.RowCard(row,
            new SceneObject("Product", new Box(84, 84))
            {
                row.explanation,
                new SceneObject("Picture", Box.Fill(new(4, 0, 4, 10))) { row.productImage },
                new SceneObject("Count", Box.Bottom(34)) { Kit.Caption(24), row.needsText },
            },
            new SceneObject("Slots", Box.Fill())
            {
                new Column { Spacing = 6, Align = Anchor.Left },
                Kit.Line(row.storageText, 20, 28, 0.8f),
                Kit.Bar(row.availableSlider, 240),
            },
            row.gemConsumeConfirmText = new("Confirm", new Box(120, 60), active: false)
            {
                new Label { FontSize = 18, Wraps = true, Color = Kit.Ink }, new TextLocalization("coop_ship_tap_again"),
            },
            new SceneObject("Load", new Box(160, 78))
            {
                Kit.Picture("button-green"), row.loadButton, row.trainingListener,
                (row.gemConsumeConfirm = new(row.gemConsumeConfirmText, row.loadButton.SceneObject, smallest: 0.93f)),
                new Row { Padding = new(10, 4, 10, 14), Spacing = 6, Align = Anchor.Center },
                new SceneObject("Icon", new Box(56, 60)) { row.deliverButtonImage },
                (row.productImageWithGemContainer = new("Price", new Box(null, 60))
                {
                    new Row { Spacing = 2, Align = Anchor.Center }, Kit.Icon("gem", 30),
                    new SceneObject("Count", new Box(null, 40) { MaxWidth = 46 }) { Kit.Caption(24), row.gemCountText },
                }),
            });
    }

    public override void SetData(object data)
    {
        shipLine = (ShipOrderLine)data;
        (availableSlider.Min, availableSlider.Max) = (0, shipLine.TotalSlots);
        trainingListener.key.Clear();
        SetView();
    }

    /// <summary>Cancels a payment with gems that is waiting for a second click as confirmation.</summary>
    public void StopGemAnimation() => gemConsumeConfirm.buttonActivation = false;

    protected override void OnStarted() => loadButton.Clicked += () => SendLoadEvent(null);

    protected override void OnActivated()
    {
        needGemUsePopupConfirmation = true;
        StopGemAnimation();
        ship = SceneObject.GetInParents<ShipScreen>()?.ship;
        ship?.DataUpdate += CoopItemRenderer_UpdateHandler;
    }

    protected override void OnDeactivated() => ship?.DataUpdate -= CoopItemRenderer_UpdateHandler;

    void SetView()
    {
        var wish = RequiredProduct;
        var times = _player.GetResourceMultiplier(wish);
        loadButton.Interactable = !isFull;
        availableSlider.value = shipLine.TotalSlots - shipLine.AvailableSlots;
        // The row may now display another product with the same number of loaded slots. The bar does not notice that by itself.
        availableSlider.OnValueChanged(availableSlider.value);
        storageText.SetText(true, "coop_ship_in_storage", Kit.Number(wish.product.numAvailables * times));
        needsText.SetText(false, Kit.Number(wish.count * times));
        productImage.Sprite = Kit.Sprite(isFull ? "Button_66" : wish.name);
        explanation.Item = wish.product;
        deliverButtonImage.Sprite = Kit.Sprite(isFull || !wish.enough ? "Icon_Ship_02" : "Icon_Ship_04");
        productImageWithGemContainer.Active = !isFull && !ShipLoadSlotPossible();
        if (productImageWithGemContainer.Active)
            // The popup asks only for the missing products. Without the popup, the player pays for the whole slot.
            gemCountText.SetText(false, Kit.Times(needGemUsePopupConfirmation ? wish.missing.ToGems() : GetGemsCount()));
    }

    /// <summary>
    /// Returns the price in gems for filling a whole slot of the ship, including the products that the player already has.
    /// </summary>
    int GetGemsCount() => RequiredProduct.ToGems();

    Scripting.ExecutionContext CreateLoadEvent() => new("harbor", harbor, "OnCoopShipLoadSlot")
    {
        Arguments = { ["product"] = new(shipLine.ProductType), ["count"] = new(shipLine.ProductCount) },
    };

    bool ShipLoadSlotPossible() => _scriptEngine.FireCheck(CreateLoadEvent());

    /// <summary>
    /// Loads one slot of the ship, or asks the player to pay for missing products with gems. Returns whether the slot was loaded.
    /// </summary>
    /// <param name="accepted">
    /// The result of the popup in which the player has bought the missing products, or null. The server returns the gems if another member
    /// has filled the slot first.
    /// </param>
    bool SendLoadEvent(BaseConfirmPopup.BasePopupArgs? accepted)
    {
        if (isFull && accepted == null || harbor is not { } pier)
            return false;
        var gems = accepted?.Gems ?? 0;
        if (accepted != null)
            needGemUsePopupConfirmation = false;
        if (!ShipLoadSlotPossible())
        {
            if (!gemConsumeConfirm.buttonActivation)
            {
                OpenGemUsePopup();
                return false;
            }
            gems = GetGemsCount();
            if (!_purchaseManager.TryToConsumeGem(gems, Player.ResourceUpdateEvent.CoopShipLoadWithGem, ""))
            {
                _popupManager.RemoveAll();
                return false;
            }
            _player.AddResourceGainedWithGem(RequiredProduct, Player.ResourceUpdateEvent.CoopShipLoadWithGem, "");
            var place = gemCountText.Transform.Position;
            GUIAnimator.ReduceOneByOne([new("gem", gems)], place with { Y = place.Y + 30 }, start: place with { Y = place.Y + 100 });
        }
        _scriptEngine.FireEvent(CreateLoadEvent());
        owner?.DispatchCustomEvent(index, shipLine, true);
        GUIAnimator.ReduceOneByOne([RequiredProduct], availableSlider.Transform.Position, 1.5f, showMines: false, sourceScale: 1.5f,
            start: productImage.Transform.Position);
        _player.UpdateResourceGUI(true);
        _player.UpdateXPGUI(true);
        SetView();
        var (list, place2, line) = (owner, index, shipLine);
        ShipLineLoadController.LoadLine(line, pier.id, gems, videoWatchedGemsGained: 0,
            () => list.Alive()?.DispatchCustomEvent(place2, line, false));
        StopGemAnimation();
        return true;
    }

    void OpenGemUsePopup()
    {
        if (needGemUsePopupConfirmation)
        {
            var popup = _purchaseManager.OfferMissing([RequiredProduct]);
            popup.OnAccept += (_, args) => SendLoadEvent(args);
            return;
        }
        gemConsumeConfirm.buttonActivation = true;
    }

    /// <summary>
    /// Updates the row when the data of the ship has changed, for example because another player has loaded a slot.
    /// </summary>
    void CoopItemRenderer_UpdateHandler(Trade.Ship sender)
    {
        if (placeHolder == null || sender.shipData?.ShipOrderLines.Find(line => line.Id == shipLine.Id) is not { } line)
            return;
        line.ShipType = shipLine.ShipType;
        SetData(line);
    }
}
