/*
 * Builds and animates a promotion page with two figures that share the "merchant" skeleton. Build
 * places both graphics in the scene, and Set loads their data and starts their animations.
 */
namespace Pellorin.Store;

/// <summary>A page that advertises the last bundle of the store, which doubles what the player's caravans bring back.</summary>
/// <remarks>The merchant of the caravansary presents it.</remarks>
public sealed class RovuvPromoteScreen()
    : PromotionScreen(UserPrefs.prefKey.last_rovuv_promotion_utc_time, "rovuv_offer_description")
{
    readonly SkeletonGraphic bubbySkeleton = new() { CatchesTouches = false }, bubbySkeletonPromoted = new() { CatchesTouches = false };

    /// <summary>
    /// Only the position in the list decides, so appending another bundle changes what is promoted.
    /// An empty list gives null.
    /// </summary>
    protected override StorePack? Promoted => _purchaseManager.bundles.LastOrDefault();

    public static SceneObject Build()
    {
        var screen = new RovuvPromoteScreen();
        // The figures' areas overlap from 26 % to 44 % of the width, in the lower 56 % of the
        // height.
        return screen.Build(new SceneObject("Merchants", new Box(460, 340))
        {
            new SceneObject("Promoted", new Box { AnchorMin = new(0.26f, 0), AnchorMax = Vector2.One }) { screen.bubbySkeletonPromoted },
            new SceneObject("Merchant", new Box { AnchorMin = Vector2.Zero, AnchorMax = new(0.44f, 0.56f) }) { screen.bubbySkeleton },
        });
    }

    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        foreach (var figure in (SkeletonGraphic[])[bubbySkeleton, bubbySkeletonPromoted])
        {
            // Loaded only while Data is null, so later calls just restart the animations.
            figure.Data ??= ResourceManager.GetSkeleton("merchant", ResourceManager.SkeletonType.overlay);
            figure.State?.Set(0, "opening", loop: false);
            figure.State?.Queue(0, "idle", loop: true);
        }
    }
}
