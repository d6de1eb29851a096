namespace Pellorin.Store;

/// <summary>A card in the store for a bundle, which is a pack with several types of items.</summary>
/// <remarks>
/// A bundle that is sold only once is marked after the player has bought it. Packs that the player pays with gems have the same card.
/// </remarks>
public sealed class BundleItemRenderer : PurchaseItemRenderer
{
    public new static SceneObject Build() =>
        new BundleItemRenderer().Build(cells: new(84, 84), titleHeight: 58, priceWidth: 146, oldPriceBox: new(90, 26));

    public override void SetData(object data)
    {
        var isSold = _purchaseManager.IsSold((StorePack)data);
        price.Active = !isSold;
        base.SetData(data);
        coverText.SetText(true, isSold ? "bundle_already_purchased" : "caravansary_not_opened_yet");
        CancelDelay(TurnGrey);
        if (!isSold)
            return;
        ShowCover(true);
        Delay(TurnGrey, 0.01f); // The list has no rows for the items yet.
    }

    /// <summary>Whether the given bundle is currently cheaper than usual.</summary>
    /// <remarks>A single player can get a discount even if there is no sale.</remarks>
    protected override async Task<bool> HaveSale(StorePack pack) => pack.discount > 0 || await base.HaveSale(pack);
}
