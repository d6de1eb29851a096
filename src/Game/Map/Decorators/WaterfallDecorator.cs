namespace Pellorin.Map;

/// <summary>Animates a waterfall at the edge of the city's land, which floats in space.</summary>
public sealed class WaterfallDecorator : Component
{
    public required FixedSkeletonAnimation skeletonAnimation { get; init; }

    protected override void OnStarted() => skeletonAnimation.SetAnimation("animation", true);
}
