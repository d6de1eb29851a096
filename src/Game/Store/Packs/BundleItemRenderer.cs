namespace Pellorin.Store;

/// <summary>A bundle: taller, with a picture and all that is in it. One that can be bought once says so when it was.</summary>
public sealed class BundleItemRenderer : PurchaseItemRenderer
{
    public new static SceneObject Build() => new BundleItemRenderer().Build(cells: new(84, 84), titleHeight: 58, priceWidth: 146, oldPriceBox: new(90, 26));

    public override void SetData(object data)
    {
        var isSold = IsSold((StorePack)data);
        price.Active = !isSold;
        base.SetData(data);
        coverText.SetText(true, isSold ? "bundle_already_purchased" : "caravansary_not_opened_yet");
        if (isSold)
            ShowCover(true);
    }

    /// <summary>A bundle can be cheaper for one player alone, without a sale.</summary>
    protected override async Task<bool> HaveSale(StorePack pack) => pack.discount > 0 || await base.HaveSale(pack);

    public static bool IsSold(StorePack pack) => _player.loadedData.PurchasedSingleUseBundles?.Contains(pack.key) == true;
}
