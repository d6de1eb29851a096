namespace Pellorin.Map;

/// <summary>The tribe ship on the map, which the members of a tribe load together during a ship race.</summary>
/// <remarks>Selecting the ship opens its screen.</remarks>
public sealed class CoopShipElement : ShipElement
{
    public override void RefreshData() => harbor?.coopShip.RefreshData();

    public override bool Select(bool holdSelect)
    {
        if (!base.Select(holdSelect) || _player.level < Coop.GetUnlockLevel() || harbor is not { } pier)
            return false;
        RefreshData();
        if (state != AnimationState.open || pier.coopShip.isFullyDelivered || !_coopManager.AllowedToCooperate())
            return false;
        if (HasCoopReward())
        {
            LogManager.Alert("dont_collect_your_coop_reward", alertPosiotion: LogManager.AlertPosition.middle);
            _cameraPan.Moveto(pier.Transform.Position, Vector2.Zero);
            return false;
        }
        _navigator.Push(Navigator.ScreenType.coopship, new(pier, null));
        App.Tweens.PunchScale(SceneObject, new Vector3(0.2f, 0.2f, 0), 0.5f);
        return true;
    }

    /// <summary>Changes the state of the tribe ship, for example when it arrives or leaves.</summary>
    /// <remarks>
    /// Once the ship starts to leave, it ignores further state changes from the race, because they are meant for the next ship.
    /// </remarks>
    public override void ChangeState(AnimationState newState)
    {
        if (newState == AnimationState.closing)
            _coopManager.OnCoopElementAnimationState -= ChangeState;
        base.ChangeState(newState);
    }

    public static bool HasCoopReward() => _coopManager.InRewardStates();

    protected override void OnStarted()
    {
        base.OnStarted();
        _coopManager.OnCoopElementAnimationState += ChangeState;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CoopManager.instance?.OnCoopElementAnimationState -= ChangeState;
    }
}
