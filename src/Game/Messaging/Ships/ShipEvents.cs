namespace Pellorin.Messaging;

/// <summary>Declares the delegates and arguments of the events for ships at the harbor.</summary>
public static class ShipEvents
{
    public delegate void UpdateHandler(Ship sender);

    public delegate void StateChangeHandler(Ship sender, ShipStateChangeArgs args);

    public delegate void TimeChangeHandler(Ship sender, ShipTimeChangeArgs args);

    public delegate void ShipElementStateChange(ShipElement sender, ShipElementStateChangeArgs args);

    public delegate void HarborShipDetectorHandler(HarborChatConnector sender, HarborShipDetectorArgs args);

    public sealed record ShipStateChangeArgs(Ship.State newState, Ship.State oldState);

    /// <summary>The arguments of the event that a ship raises during its countdown.</summary>
    /// <param name="countdownRemaining">The number of seconds until the countdown ends.</param>
    /// <param name="countdownElapsed">The current time, in seconds since 1970.</param>
    /// <param name="totalTime">The end of the countdown, in seconds since 1970.</param>
    /// <param name="state">The state of the ship. If the countdown has ended, this is already the new state.</param>
    public sealed record ShipTimeChangeArgs(int countdownRemaining, int countdownElapsed, int totalTime, Ship.State state);

    public sealed record ShipElementStateChangeArgs(ShipElement.AnimationState newState, ShipElement.AnimationState oldState);

    public sealed record HarborShipDetectorArgs(int shipId);
}
