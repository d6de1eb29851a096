namespace Pellorin.Messaging;

/// <summary>Arguments and handlers of the harbor's ships.</summary>
public static class ShipEvents
{
    public delegate void HarborShipDetectorHandler(HarborChatConnector sender, HarborShipDetectorArgs args);

    public sealed record HarborShipDetectorArgs(int shipId);
}
