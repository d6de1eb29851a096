/*
 * Draws one StorePack as a card with the goods, the stock, the price and a button. Build lays out
 * the parts once, SetData binds a pack to them, and Show switches and fills them according to the
 * pack's type and key. Show runs again when the player's resources change, until OnDestroyed ends
 * the subscription. A click changes nothing here: it goes through the owner's custom event to
 * TradeCenterScreen, which buys the offer or asks about the upgrade.
 */
namespace Pellorin.Trade;

/// <summary>A card on the trade center's screen with one offer of the trader.</summary>
/// <remarks>While the trade center can be upgraded, the last card has no offer, but shows that an upgrade adds one.</remarks>
public sealed class TradeCenterItemRenderer : BaseItemRenderer
{
    /// <summary>The width of an offer's card in the trade center, in design units.</summary>
    public const float Width = 186;

    /// <summary>The height of an offer's card in the trade center, in design units.</summary>
    public const float Height = 232;

    readonly Picture productIcon = new() { PreservesAspect = true }, costIcon = new() { PreservesAspect = true };
    readonly Label count = Kit.Caption(28), costText = Kit.Caption(23);
    readonly TextLocalization inStorageText = new(), buttonText = new();
    readonly Button button = new() { IsCostly = true };
    readonly ItemTooltipTrigger explanation = new();
    readonly SceneObject product, inStorage, buy, doneImage, unavailable;
    /// <summary>
    /// Null before SetData and again after OnDestroyed. Show dereferences it, so it must not run at
    /// those times.
    /// </summary>
    StorePack? pack;

    TradeCenterItemRenderer()
    {
        product = new("Product", Box.At(0, -12, 110, 104, Anchor.Top))
        {
            explanation,
            new SceneObject("Picture", Box.Fill(new(4, 0, 4, 10))) { productIcon },
            new SceneObject("Count", Box.Bottom(40)) { count },
        };
        inStorage = new("InStorage", Box.At(0, -118, 160, 26, Anchor.Top))
        {
            new Label { FontSize = 17, SmallestSize = 11, Color = Kit.Ink.WithAlpha(0.75f) }, inStorageText,
        };
        buy = new("Buy", Box.At(0, 16, 174, 68, Anchor.Bottom))
        {
            Kit.Picture("button-green"), button, new Row { Padding = new(8, 4, 13, 12), Spacing = 3, Align = Anchor.Center },
            new SceneObject("Word", Box.Fill()) { Kit.Caption(21), buttonText },
            new SceneObject("Currency", new Box(26, 26)) { costIcon },
            new SceneObject("Price", new Box(null, 40) { MaxWidth = 56 }) { costText },
        };
        doneImage = new("Done", Box.At(0, 20, 64, 64, Anchor.Bottom)) { Kit.Picture("Button_66") };
        unavailable = new("NextLevel", Box.Fill(new(14, 18, 14, 92)))
        {
            new Column { Spacing = 6, Align = Anchor.Center }, Kit.Icon("upgrade", 64),
            Kit.Line(new("tradeCenter_next_level"), 20, 50, anchor: Anchor.Center),
        };
    }

    public static SceneObject Build()
    {
        var row = new TradeCenterItemRenderer();
        return new("Offer", Box.Fill())
        {
            row, Kit.Picture("card"), row.product, row.inStorage, row.buy, row.doneImage, row.unavailable,
        };
    }

    public override void SetData(object data)
    {
        pack = (StorePack)data;
        // The stock figure and the price's colour depend on what the player owns and would go
        // stale without this subscription.
        _player.ResourceChange += Player_ResourceChangeHandler;
        Show();
    }

    /// <summary>
    /// Index and pack are read at the time of the click, so the event carries the pack that the
    /// card holds then.
    /// </summary>
    protected override void OnStarted() => button.Clicked += () => owner?.DispatchCustomEvent(index, pack, null);

    protected override void OnDestroyed()
    {
        Player.instance?.ResourceChange -= Player_ResourceChangeHandler;
        pack = null;
    }

    void Show()
    {
        var isOffer = pack!.type == StorePack.Type.exchange;
        var isCollected = pack.key == StorePack.Collected;
        (product.Active, unavailable.Active, doneImage.Active) = (isOffer, !isOffer, isCollected);
        inStorage.Active = isOffer && !isCollected;
        buy.Active = !isCollected;
        // The upgrade card uses the same button, but without a price.
        costText.SceneObject.Active = costIcon.SceneObject.Active = isOffer;
        buttonText.SetText(true, isOffer ? "tradeCenter_buy" : "upgrade_button");
        // OfferFactory creates the upgrade pack with no outcomes, so reading outcomes[0] below
        // would throw for it.
        if (!isOffer)
            return;
        // The multiplier scales both the offered count and the stock for display, which keeps them
        // comparable: 3 items with a multiplier of 10 read as 30. The pack itself keeps the
        // unscaled count.
        var (outcome, multiplier) = (pack.outcomes[0], _player.GetResourceMultiplier(pack.outcomes[0]));
        productIcon.Sprite = Kit.Sprite(outcome.name)?.As(isCollected ? Look.Grey : Look.Plain);
        explanation.Item = outcome.product;
        productIcon.Alpha = count.Alpha = isCollected ? 0.4f : 1;
        count.Text = Kit.Times(outcome.count * multiplier);
        inStorageText.SetText(true, "tradeCenter_in_storage", Kit.Number(outcome.product.numAvailables * multiplier));
        costIcon.Sprite = Kit.Sprite(pack.cost.name);
        // Money prices are rounded down to full hundreds, so a computed price of 80 becomes 0 and
        // shows the free text.
        costText.Text = pack.cost.count <= 0
            ? PersianFixer.ForLabel(_localization.GetString("skip_free"))
            : Kit.Number(pack.cost.count);
        // The colour does not block the button. A click still reaches the screen, which checks the
        // purchase and handles what is missing.
        costText.Color = GUIUtils.GetColor(pack.cost.enough ? GUIUtils.Colors.availabledWhite : GUIUtils.Colors.unavailbledOrange);
    }

    void Player_ResourceChangeHandler(Player sender, PlayerEvent.PlayerChangesArgs args)
    {
        if (pack != null)
            Show();
    }
}
