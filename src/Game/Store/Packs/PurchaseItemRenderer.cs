namespace Pellorin.Store;

/// <summary>A card in the store for a pack, with its items, its price, and its discount or extra items during a sale.</summary>
public class PurchaseItemRenderer : BaseItemRenderer
{
    readonly Picture icon = new() { PreservesAspect = true }, costIcon = new() { PreservesAspect = true };
    readonly TextLocalization title = new(), amountText = new(), costTextLoc = new(), originalCostTextLoc = new();
    readonly TextLocalization bonusPercentageText = new(), bonusSaleText = new("store_bonus_sale_text");
    readonly Label costText = Kit.Caption(25);
    readonly ListUI outcomeList = new(OutcomeItemRenderer.Build);
    SceneObject bonusObject = null!, originalCost = null!, nonPurchasableObject = null!;
    int bindings;

    /// <summary>Called when the player clicks the card. Null if the card is part of a list, which handles the click itself.</summary>
    public Action<StorePack>? onPackClicked { get; set; }

    public StorePack? pack { get; private set; }

    /// <summary>The text that covers the card while the player cannot buy the pack, and says why.</summary>
    protected TextLocalization coverText { get; } = new("caravansary_not_opened_yet");

    protected SceneObject price { get; private set; } = null!;

    public static SceneObject Build() => new PurchaseItemRenderer().Build(cells: new(60, 84), titleHeight: 34, priceWidth: 166,
        oldPriceBox: new(66, 24)
        {
            IgnoresLayout = true, AnchorMin = Vector2.Zero, AnchorMax = Vector2.Zero, AnchoredPosition = new(48, 93),
        });

    /// <summary>Builds the card for a pack in the store.</summary>
    /// <param name="cells">The size of an item, if the pack has several types of items.</param>
    /// <param name="titleHeight">The height of the title, which has one or two lines.</param>
    /// <param name="priceWidth">The space for the price. A longer price has smaller letters.</param>
    /// <param name="oldPriceBox">The position and size of the price without the sale.</param>
    protected SceneObject Build(Vector2 cells, float titleHeight, float priceWidth, Box oldPriceBox)
    {
        var card = Kit.GridCard(this,
            new SceneObject("Title", Box.Top(titleHeight))
            {
                new Label { FontSize = 22, SmallestSize = 13, IsBold = true, Wraps = true, Color = Kit.Ink }, title,
            },
            new SceneObject("Icon", Box.Fill())
            {
                icon,
                new SceneObject("Amount", Box.Bottom(40)) { Kit.Caption(30), amountText },
            },
            new SceneObject("Outcomes", Box.Top())
            {
                // The items must not catch touches, so that a click on an item reaches the card.
                new CanvasGroup { CatchesTouches = false },
                new Grid(cells.X, cells.Y) { Spacing = new(2), Align = Anchor.Center }, outcomeList,
            },
            originalCost = new("OldPrice", oldPriceBox)
            {
                new SceneObject("Line", new Box(72, 3)) { new Picture(Color.Parse("#e0413f")) },
                new SceneObject("Text", Box.Fill())
                {
                    new Label { FontSize = 22, SmallestSize = 12, IsBold = true, Color = Kit.Ink }, originalCostTextLoc,
                },
            },
            price = new("Price", Box.Top(58))
            {
                Kit.Picture("button-green"),
                new Row { Padding = new(12, 2, 12, 10), Spacing = 8, Align = Anchor.Center },
                new SceneObject("Currency", new Box(34, 34)) { costIcon },
                new SceneObject("Cost", new Box(null, 40) { MaxWidth = priceWidth }) { costText, costTextLoc },
            });
        // The line through the old price is behind the digits. In front of them it would hide small ones, such as the Persian zero.
        originalCost.Children[0].Transform.LocalRotation = 9;
        card.Add(bonusObject =
            new("Sale", new Box(78, 78)
            {
                IgnoresLayout = true, AnchorMin = Vector2.One, AnchorMax = Vector2.One, AnchoredPosition = new(-44, -54 - titleHeight),
            })
        {
            Kit.Picture("sale"),
            new SceneObject("Word", Box.Fill(new(8, 16, 8, 40))) { Kit.Caption(16), bonusSaleText },
            new SceneObject("Percentage", Box.Fill(new(8, 34, 8, 18))) { Kit.Caption(21), bonusPercentageText },
        });
        var cover = new Box
        {
            IgnoresLayout = true, AnchorMin = Vector2.Zero, AnchorMax = Vector2.One, Size = new(-14, -20), AnchoredPosition = new(0, 2),
        };
        card.Add(nonPurchasableObject = new("Closed", cover, active: false)
        {
            new Picture(Color.White.WithAlpha(0.7f)) { CatchesTouches = false },
            new SceneObject("Reason", new Box(0, 84) { AnchorMin = new(0, 0.5f), AnchorMax = new(1, 0.5f) })
            {
                Kit.Picture("panel-dark"),
                new SceneObject("Text", Box.Fill(10))
                {
                    new Label { FontSize = 23, SmallestSize = 14, IsBold = true, Wraps = true, Color = Kit.Paper }, coverText,
                },
            },
        });
        return card;
    }

    public override void SetData(object data)
    {
        pack = (StorePack)data;
        title.SetText(true, "shop_" + pack.key);
        icon.Sprite = Kit.Sprite(pack.icon!);
        ShowOutcomes(pack);
        var isExchange = pack.type == StorePack.Type.exchange;
        costIcon.SceneObject.Active = isExchange;
        if (isExchange)
            costIcon.Sprite = Kit.Sprite(pack.cost.name);
        ShowCover(pack.isClosed);
        ShowPrice(pack, isOnSale: false);
        bonusObject.Active = originalCost.Active = false;
        Player_ResourceChangeHandler(null, null);
        ShowSale(pack, ++bindings).LogFailure(this);
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        AnalyticController.Instance.LogUXAction("StoreItemClick", pack!.key);
        if (onPackClicked != null)
            onPackClicked(pack);
        else
            base.OnPointerClick(pointer);
    }

    protected override void OnActivated() => _player.ResourceChange += Player_ResourceChangeHandler;

    protected override void OnDeactivated() => Player.instance?.ResourceChange -= Player_ResourceChangeHandler;

    protected void ShowCover(bool isCovered) => nonPurchasableObject.Active = isCovered;

    /// <summary>Removes the colors from the images of the pack and its items, until the card is updated.</summary>
    protected void TurnGrey()
    {
        foreach (var picture in outcomeList.SceneObject.GetAllInChildren<Picture>().Append(icon))
            picture.Sprite = picture.Sprite?.As(Look.Grey);
    }

    void ShowOutcomes(StorePack pack)
    {
        var outcomes = pack.outcomes;
        var isSingle = outcomes.Count == 1;
        amountText.SceneObject.Active = isSingle;
        outcomeList.SceneObject.Active = !isSingle;
        if (isSingle)
        {
            var added = pack.addedCount;
            var count = Kit.Times(outcomes[0].product.type, outcomes[0].total - added);
            amountText.SetText(false, added > 0 ? $"{count} + {Kit.Number(added)}" : count);
        }
        else
            outcomeList.data = [.. outcomes];
    }

    void ShowPrice(StorePack pack, bool isOnSale)
    {
        if (pack.cost.count < 1 && pack.displayCost == "0")
            costTextLoc.SetText(true, "free");
        else if (pack.type == StorePack.Type.purchase)
            costTextLoc.SetText(false, _purchaseManager.FormatPrice(pack));
        else
            costTextLoc.SetText(false, Kit.Number(pack.cost.count));
        var storePrice = PurchaseManager.GetStorePrice(pack.key);
        var old = storePrice != "" ? PurchaseManager.GetStorePrice(pack.originalCostKey)
            : pack.originalCost is { } before ? Kit.Grouped(before.count) : "";
        // A worldwide app store has its own prices. Only these show whether the player really pays less.
        var isCheaper = storePrice != "" ? old != storePrice : pack.isCheaper;
        originalCost.Active = price.Active && isOnSale && old != "" && isCheaper;
        originalCostTextLoc.SetText(false, old);
        // In the narrow cards of an upright window, the amount in the middle would overlap an old price beside it. So the amount moves
        // aside.
        var (amount, isBeside) = (amountText.SceneObject.Box, originalCost.Active && originalCost.Box.IgnoresLayout);
        amount.AnchorMax = new(isBeside ? 0 : 1, 0);
        amount.AnchoredPosition = new(isBeside ? 124 : 0, 0);
        amount.Size = amount.Size with { X = isBeside ? 180 : 0 };
    }

    protected virtual async Task<bool> HaveSale(StorePack pack) =>
        (pack.haveBonusOnOutcomes || pack.originalCost != null) && await _purchaseManager.InSpecialSelling();

    async Task ShowSale(StorePack pack, int binding)
    {
        if (!await HaveSale(pack) || IsDestroyed || binding != bindings)
            return; // There is no sale for this pack, or the card shows another pack by now.
        var bonus = pack.discount > 0 ? pack.discount : pack.outcomes.FirstOrDefault()?.bonus ?? 0;
        bonusObject.Active = bonus > 0;
        bonusPercentageText.SetText(false, Kit.Percent((int)Math.Round(bonus * 100)));
        ShowPrice(pack, isOnSale: true);
    }

    void Player_ResourceChangeHandler(Player? sender, PlayerEvent.PlayerChangesArgs? args)
    {
        if (pack != null)
            costText.Color = GUIUtils.GetColor(pack.type != StorePack.Type.exchange || pack.cost.enough
                ? GUIUtils.Colors.availabledWhite
                : GUIUtils.Colors.unavailbledOrange);
    }
}
