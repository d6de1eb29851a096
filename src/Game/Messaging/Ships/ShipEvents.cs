namespace Pellorin.Messaging;

/// <summary>Arguments and handlers of the harbor's ships.</summary>
public static class ShipEvents
{
    public delegate void UpdateHandler(Ship sender);

    public delegate void StateChangeHandler(Ship sender, ShipStateChangeArgs args);

    public delegate void TimeChangeHandler(Ship sender, ShipTimeChangeArgs args);

    public delegate void ShipElementStateChange(ShipElement sender, ShipElementStateChangeArgs args);

    public delegate void HarborShipDetectorHandler(HarborChatConnector sender, HarborShipDetectorArgs args);

    public sealed record ShipStateChangeArgs(Ship.State newState, Ship.State oldState);

    /// <param name="countdownRemaining">Seconds.</param>
    /// <param name="countdownElapsed">Now, in seconds since 1970.</param>
    /// <param name="totalTime">The moment that is waited for, likewise.</param>
    /// <param name="state">After what the moment brought.</param>
    public sealed record ShipTimeChangeArgs(int countdownRemaining, int countdownElapsed, int totalTime, Ship.State state);

    public sealed record ShipElementStateChangeArgs(ShipElement.AnimationState newState, ShipElement.AnimationState oldState);

    public sealed record HarborShipDetectorArgs(int shipId);
}
