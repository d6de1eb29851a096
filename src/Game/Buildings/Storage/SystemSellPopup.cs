namespace Pellorin.Buildings;

/// <summary>A popup in which a trader offers to buy an item from the player's warehouse. The player chooses the amount.</summary>
public sealed class SystemSellPopup : BaseConfirmPopup
{
    readonly Picture productImage = new() { PreservesAspect = true };
    readonly ItemTooltipTrigger productTooltipTrigger = new();
    readonly TextLocalization messageText = new(), priceText = new(), countText = new();
    readonly SkeletonGraphic tradecenterSkeleton = new() { CatchesTouches = false };

    Storage storage = null!;
    Requirement requirement = null!;
    SceneObject materialHint = null!;
    int count, idleAnimationCounter;

    /// <summary>The amount of the offered item that the player has, but at least 1.</summary>
    int Stock => Math.Max(1, requirement.product.numAvailables);

    public static SceneObject Build()
    {
        var popup = new SystemSellPopup();
        return PopupFrame.Build(popup, new("system_sell_header"),
            // If the popup is too high for the window, the image of the trader shrinks. Otherwise the hint below would be hidden.
            new SceneObject("Dealer", new Box { AnchorMin = new(0, 1), AnchorMax = Vector2.One, Size = new(0, 250), MinLength = 200 })
            {
                new Row { Spacing = 24, Align = Anchor.Center },
                new SceneObject("Skeleton", Box.Left(210)) { popup.tradecenterSkeleton },
                new SceneObject("Offer", Box.Fill())
                {
                    new Column { Spacing = 16, Align = Anchor.Center },
                    Kit.Paragraph(popup.messageText, 25),
                    new SceneObject("Product", new Box(116, 116))
                    {
                        Kit.Picture("cell"),
                        popup.productTooltipTrigger,
                        new SceneObject("Picture", Box.Fill(12)) { popup.productImage },
                    },
                },
            },
            popup.materialHint = Kit.Paragraph(new("system_sell_material_desc"), 22),
            PopupFrame.Buttons(
                Step("minus", popup.Decrease),
                new SceneObject("Count", new Box(114, 60))
                {
                    new Label { FontSize = 36, SmallestSize = 18, IsBold = true, Color = Kit.Ink }, popup.countText,
                },
                Step("plus", popup.Increase),
                Kit.Button("blue", new("system_sell_all"), new(popup.IncreaseToMax), 130)),
            PopupFrame.Buttons(
                Kit.PriceButton("green", new("system_sell_button"), popup.priceText, popup.acceptButton = new(), currency: "coin")),
            PopupFrame.CloseButton(popup.cancelButton = new()));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        tradecenterSkeleton.Data = ResourceManager.GetSkeleton("dealer", ResourceManager.SkeletonType.overlay);
        tradecenterSkeleton.State?.Completed += _ => PlayIdle();
        PlayIdle();
    }

    public override void Open(object? data)
    {
        base.Open(data);
        (storage, requirement) = ((Storage)bundle!["storage"], (Requirement)bundle["requirment"]);
        productImage.Sprite = Kit.Sprite(requirement.name);
        productTooltipTrigger.Item = requirement.product;
        messageText.SetText(true, "system_sell_body_dealer", _localization.GetString(requirement.name));
        // Players who have never needed a box do not know that it is a building material.
        materialHint.Active = requirement.product.isRandomItem;
        Offer((requirement.product.numAvailables + 1) / 2);
    }

    public void Increase() => Offer(count + 1);

    public void Decrease() => Offer(count - 1);

    public void IncreaseToMax() => Offer(Stock);

    /// <summary>Returns the money that the player gets for the chosen amount of the item.</summary>
    public int GetSellPrice() =>
        (int)MathF.Ceiling(requirement.product.price * count * _scriptEngine.GetVariable("@systemSellRatio",
            new("storage", storage)).AsFloat);

    protected override void AcceptButton_clicked()
    {
        var sale = new ExecutionContext("storage", storage, "OnSystemSell", ("product", requirement.name), ("amount", count));
        var price = GetSellPrice();
        if (!_scriptEngine.FireCheck(sale) || !_scriptEngine.FireEvent(sale))
        {
            Qeltlogger.LogInfo("Sell Error");
            return;
        }
        _networkManager.Tell("OnSystemSell",
            ("product", requirement.name), (_scriptEngine.GetConstant("BUILDING_ID"), storage.id), ("amount", count));
        GUIAnimator.AchieveOneByOne(new Requirement("money", price), priceText.Transform.Position, 1.5f);
        _player.UpdateResourceGUI(true);
        AcceptAndClose(null);
    }

    void Offer(int amount)
    {
        count = Math.Clamp(amount, 1, Stock);
        countText.SetText(false, Kit.Number(count * _player.GetResourceMultiplier(requirement)));
        priceText.SetText(false, Kit.Number(GetSellPrice()));
    }

    /// <summary>Plays the next of the trader's two idle animations, which alternate.</summary>
    void PlayIdle() => tradecenterSkeleton.State?.Set(0, "idle" + idleAnimationCounter++ % 2, loop: false);

    /// <summary>Creates a button with the given image, which calls the given function repeatedly while the player holds it down.</summary>
    static SceneObject Step(string picture, Action step)
    {
        var button = new RepeatButton();
        button.OnClick += _ => step();
        return new("Step", new Box(72, 72)) { Kit.Picture(picture), button };
    }
}
