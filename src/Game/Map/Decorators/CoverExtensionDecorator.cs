using static Pellorin.Buildings.Building;

namespace Pellorin.Map;

/// <summary>Shows a gift box on newly bought land until the player opens it, which plays a celebration.</summary>
public sealed class CoverExtensionDecorator : BuildingDecorator
{
    protected override void OnStarted()
    {
        AddOwnerListeners();
        ChangeState(building!.state, State.none);
    }

    protected override void ChangeState(State newState, State oldState)
    {
        if (newState == State.opening && skeletonAnimation == null)
            InstantiatePrefab();
        skeletonAnimation?.SceneObject.Active = newState == State.opening;
        if (oldState == State.opening)
            FireParticle("BuildingOpeningParticle");
    }

    // Land cannot be moved and has no glow, so a selection changes nothing here.

    protected override void Select(bool isSelected, bool isLong)
    {
    }

    void InstantiatePrefab()
    {
        if (ResourceManager.InstantiatePrefab("_CoversPrefab", ResourceManager.PrefabType.buildings) is not { } made)
            return;
        SceneObject.Add(made);
        skeletonAnimation = made.Get<FixedSkeletonAnimation>()!;
        skeletonAnimation.Data = ResourceManager.GetSkeleton("covers4x4", ResourceManager.SkeletonType.map);
        skeletonAnimation.SetVisibled(true);
        skeletonAnimation.SetAnimation("opening-4x4", true);
        SetSortOrder(SortingLayer.Map, Diagonal);
    }
}
