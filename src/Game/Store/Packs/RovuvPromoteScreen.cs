namespace Pellorin.Store;

/// <summary>A page that advertises the last bundle of the store, which doubles what the player's caravans bring back.</summary>
/// <remarks>The merchant of the caravansary presents it.</remarks>
public sealed class RovuvPromoteScreen()
    : PromotionScreen(UserPrefs.prefKey.last_rovuv_promotion_utc_time, "rovuv_offer_description")
{
    readonly SkeletonGraphic bubbySkeleton = new() { CatchesTouches = false };

    protected override StorePack? Promoted => _purchaseManager.bundles.LastOrDefault();

    public static SceneObject Build()
    {
        var screen = new RovuvPromoteScreen();
        return screen.Build(new SceneObject("Merchant", new Box(340, 340)) { screen.bubbySkeleton });
    }

    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        bubbySkeleton.Data ??= ResourceManager.GetSkeleton("merchant", ResourceManager.SkeletonType.overlay);
        bubbySkeleton.State?.Set(0, "opening", loop: false);
        bubbySkeleton.State?.Queue(0, "idle", loop: true);
    }
}
