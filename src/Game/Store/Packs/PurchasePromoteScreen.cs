namespace Pellorin.Store;

/// <summary>Shows the first bundle; the button for special offers opens it.</summary>
public sealed class PurchasePromoteScreen()
    : PromotionScreen(UserPrefs.prefKey.last_bundle_promotion_utc_time, "special_offer_description")
{
    protected override StorePack? Promoted => _purchaseManager.bundles.FirstOrDefault();

    public static SceneObject Build() => new PurchasePromoteScreen().Build(Kit.Icon("pack-gems-6", 300, 260));
}
