/*
 * Shows a two-part cover over a building while its state is underConstruction or opening, and
 * hides it in other states. ChangeState drives this: it compares the new state with the stored
 * one, creates the two halves when first needed, then sets their visibility, animation and drawing
 * order. The halves are kept and reused for later constructions. Moving the building and the floor
 * edit mode only adjust halves that already exist.
 */
using static Pellorin.Buildings.Building;

namespace Pellorin.Map;

/// <summary>
/// Covers a building with a construction site during its construction or upgrade, and then with a gift box until the player opens the box.
/// </summary>
/// <remarks>Plays a celebration when the player opens the box.</remarks>
public sealed class CoverDecorator : BuildingDecorator
{
    const int LargestCover = 13;

    FixedSkeletonAnimation? backSkeletonAnimation;
    /// <summary>
    /// The state last applied here. ChangeState relies on it rather than on its oldState argument,
    /// so a repeated state does not restart the animation.
    /// </summary>
    State reservedState = State.none;
    bool isActive;

    /// <summary>
    /// The inherited start-up is not run, so the listeners are added here. The inherited
    /// OnDestroyed removes the floor edit mode handler.
    /// </summary>
    protected override void OnStarted()
    {
        AddOwnerListeners();
        ChangeState(building!.state, State.none);
        OnEditModeFloorChange += Building_OnEditModeFloorChange;
    }

    public override void Refresh()
    {
    }

    protected override void ChangeState(State newState, State oldState)
    {
        if (newState == reservedState)
            return;
        // This must run before reservedState is overwritten, because leaving the opening state is
        // what triggers the celebration.
        if (reservedState == State.opening
            && building is not ({ assetRules.isAnimal: true, level: > 1 } or { assetRules.menuType: MenuTabs.Decorations }))
            FireCelebrationParticle();
        reservedState = newState;
        isActive = newState is State.underConstruction or State.opening;
        if (isActive)
            InstantiatePrefab();
        if (newState == State.underConstruction)
        {
            // Otherwise the gift box of the previous construction would fade out over the new construction site.
            skeletonAnimation?.Initialize();
            backSkeletonAnimation?.Initialize();
        }
        // This comes before the early return so that leaving an active state hides the halves.
        ShowCovers();
        if (!isActive)
            return;
        // The size selects the animation: a 2 x 3 building under construction plays
        // "underConstruction-2x3" in front and "underConstruction-back-2x3" behind.
        var (width, depth) = (Math.Clamp(owner.size.x, 1, LargestCover), Math.Clamp(owner.size.z, 1, LargestCover));
        skeletonAnimation?.SetAnimation($"{newState}-{width}x{depth}", true);
        backSkeletonAnimation?.SetAnimation($"{newState}-back-{width}x{depth}", true);
        SetSortOrder(displaced: false);
    }

    /// <summary>
    /// While no cover is active this returns false, so the skin update inherited through Flip
    /// changes nothing.
    /// </summary>
    public override bool ChangeSkin(string skinName) => isActive && base.ChangeSkin(skinName);

    protected override void Move(Vector3 position, bool isBegin, bool isEnd, List<bool> grids)
    {
        if (skeletonAnimation == null)
            return;
        if (isEnd)
            ShowCovers();
        SetSortOrder(displaced: !isEnd);
    }

    /// <summary>Draws one half of the cover behind the building and the other half in front of it.</summary>
    protected override void SetSortOrder(bool displaced)
    {
        if (!isActive || skeletonAnimation == null || backSkeletonAnimation == null)
            return;
        // With Diagonal 20, the front half gets 22 and the back half 19.
        var layer = displaced ? SortingLayer.Displaced : SortingLayer.Map;
        (skeletonAnimation.Layer, skeletonAnimation.Order) = (layer, Diagonal + 2);
        (backSkeletonAnimation.Layer, backSkeletonAnimation.Order) = (layer, Diagonal - 1);
    }

    protected override void Building_OnEditModeFloorChange(BuildingEvent.EditModeFloorEventArgs args)
    {
        if (skeletonAnimation == null || backSkeletonAnimation == null || owner.assetRules is { isFloor: true })
            return;
        skeletonAnimation.Alpha = backSkeletonAnimation.Alpha = args.editModeFloor ? 0.1f : 1;
    }

    void FireCelebrationParticle() => FireParticle("BuildingOpeningParticle");

    void InstantiatePrefab()
    {
        // A half that could not be created stays null and is tried again at the next active state.
        skeletonAnimation ??= MakeCover();
        backSkeletonAnimation ??= MakeCover();
    }

    FixedSkeletonAnimation? MakeCover()
    {
        if (ResourceManager.InstantiatePrefab("_CoversPrefab", ResourceManager.PrefabType.buildings) is not { } made)
            return null;
        SceneObject.Add(made);
        var cover = made.Get<FixedSkeletonAnimation>()!;
        cover.Data = ResourceManager.GetSkeleton($"covers{owner.size.x}x{owner.size.z}", ResourceManager.SkeletonType.map);
        cover.SetVisibled(true);
        return cover;
    }

    void ShowCovers()
    {
        foreach (var cover in (FixedSkeletonAnimation?[])[skeletonAnimation, backSkeletonAnimation])
            if (cover != null)
                cover.SceneObject.Active = isActive;
    }
}
