namespace Pellorin.Map;

/// <summary>Animates the waterfall that falls from the edge of the city's land into space.</summary>
public sealed class WaterfallDecorator : Component
{
    public required FixedSkeletonAnimation skeletonAnimation { get; init; }

    protected override void OnStarted() => skeletonAnimation.SetAnimation("animation", true);
}
