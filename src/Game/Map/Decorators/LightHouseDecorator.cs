using static Pellorin.Social.CoopManager;

namespace Pellorin.Map;

/// <summary>The lighthouse has a fire while the tribes race.</summary>
public sealed class LightHouseDecorator : MapElementDecorator
{
    protected override void AddOwnerListeners()
    {
        base.AddOwnerListeners();
        _coopManager.OnCoopStateChange += CoopManager_OnCoopStateChange;
    }

    protected override void RemoveOwnerListeners()
    {
        base.RemoveOwnerListeners();
        CoopManager.instance?.OnCoopStateChange -= CoopManager_OnCoopStateChange;
    }

    protected override void Select(bool isSelected, bool isLong)
    {
        base.Select(isSelected, isLong);
        if (isSelected)
            Punch();
    }

    /// <summary>While the reward is on its way, or without the player, the light stays as it is.</summary>
    void CoopManager_OnCoopStateChange(CoopState state)
    {
        if (state is CoopState.DuringTheEvent or CoopState.CollectReward)
            skeletonAnimation?.SetAnimation("fire-effect", true);
        else if (state is not (CoopState.WaitingForCollectReward or CoopState.WaitingForNextCoopEvent))
            skeletonAnimation?.SetAnimation("idle", true);
    }
}
