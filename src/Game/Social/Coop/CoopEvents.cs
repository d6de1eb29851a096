namespace Pellorin.Social;

/// <summary>Handlers of what <see cref="CoopManager"/> tells of the race.</summary>
public static class CoopEvents
{
    public delegate void CoopDataUpdateHandler();

    public delegate void CoopStateChangeHandler(CoopManager.CoopState state);

    public delegate void CoopEventFinishHandler();

    public delegate void CoopScoreChangeHandler();

    public delegate void CoopNewShipChoosedHandler();

    public delegate void CoopShipFullyDelivered();

    public delegate void CoopTribeScoresUpdateHandler();

    public delegate void CoopElementAnimationStateHandler(ShipElement.AnimationState state);
}
