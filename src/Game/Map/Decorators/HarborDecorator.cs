namespace Pellorin.Map;

/// <summary>Displays the harbor, which looks busy while the player's tribe takes part in a ship race.</summary>
/// <remarks>In a ship race, tribes compete at loading ships.</remarks>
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
        building!.level == 0 ? "unconstructed"
            : CoopManager.instance is { coopState: CoopManager.CoopState.DuringTheEvent } ? "active" : "inactive", true);

    protected override void Flip() => skeletonAnimation?.Skeleton?.ScaleX = flipped ? -1 : 1;

    void _coopManager_OnCoopStateChange(CoopManager.CoopState state) => ResetAnimation();
}
