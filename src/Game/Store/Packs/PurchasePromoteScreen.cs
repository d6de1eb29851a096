namespace Pellorin.Store;

/// <summary>A page that advertises the first bundle of the store.</summary>
/// <remarks>Opens by itself when the player is not busy, while there is a special offer.</remarks>
public sealed class PurchasePromoteScreen()
    : PromotionScreen(UserPrefs.prefKey.last_bundle_promotion_utc_time, "special_offer_description")
{
    protected override StorePack? Promoted => _purchaseManager.bundles.FirstOrDefault();

    public static SceneObject Build() => new PurchasePromoteScreen().Build(Kit.Icon("pack-start-large", 300, 260));
}
