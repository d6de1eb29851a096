namespace Pellorin.Social;

/// <summary>Declares the delegates for the events with which <see cref="CoopManager"/> reports news of the ship race.</summary>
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
