namespace Pellorin.Map;

/// <summary>The harbor is busy while the tribe loads its ship.</summary>
public sealed class HarborDecorator : BodyDecorator
{
    protected override void OnStarted()
    {
        if (!HasBody)
            return;
        base.OnStarted();
        CoopManager.instance?.OnCoopStateChange += _coopManager_OnCoopStateChange;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CoopManager.instance?.OnCoopStateChange -= _coopManager_OnCoopStateChange;
    }

    protected override void ResetAnimation() => skeletonAnimation?.SetAnimation(
        building!.level == 0 ? "unconstructed" : CoopManager.instance is { coopState: CoopManager.CoopState.DuringTheEvent } ? "active" : "inactive", true);

    protected override void Flip() => skeletonAnimation?.Skeleton?.ScaleX = flipped ? -1 : 1;

    void _coopManager_OnCoopStateChange(CoopManager.CoopState state) => ResetAnimation();
}
