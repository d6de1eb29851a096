using static Pellorin.Social.CoopManager;

namespace Pellorin.Map;

/// <summary>Displays the lighthouse, on which a fire burns during a ship race.</summary>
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

    /// <summary>Lights the fire on the lighthouse when a ship race starts, and puts it out when its reward has been collected.</summary>
    /// <remarks>The fire stays as it is while the player cannot take part in the current race.</remarks>
    void CoopManager_OnCoopStateChange(CoopState state)
    {
        if (state is CoopState.DuringTheEvent or CoopState.CollectReward)
            skeletonAnimation?.SetAnimation("fire-effect", true);
        else if (state is not (CoopState.WaitingForCollectReward or CoopState.WaitingForNextCoopEvent))
            skeletonAnimation?.SetAnimation("idle", true);
    }
}
