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

    public static bool IsSold(StorePack pack) => _player.loadedData.PurchasedSingleUseBundles?.Contains(pack.key) == true;
}
