namespace Pellorin.Map;

/// <summary>Water that leaves the city's land, and falls into space.</summary>
public sealed class WaterfallDecorator : Component
{
    public required FixedSkeletonAnimation skeletonAnimation { get; init; }

    protected override void OnStarted() => skeletonAnimation.SetAnimation("animation", true);
}
