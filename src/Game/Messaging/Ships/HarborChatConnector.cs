namespace Pellorin.Messaging;

/// <summary>
/// Detects when there is a new trade ship, or none any more, so that the chat of the players who load the ship can open or close.
/// </summary>
public sealed class HarborChatConnector
{
    public event ShipEvents.HarborShipDetectorHandler? NewHarborShipDetected;
    public event ShipEvents.HarborShipDetectorHandler? HarborShipNoLongerExisted;

    /// <summary>The id of the current trade ship, which may still be on its way to the harbor, or 0 if there is none.</summary>
    public int validChatID { get; private set; }

    public void HarborShip_UpdateHandler(Ship sender) => UpdateChatState(sender.shipData);

    /// <summary>Raises an event if the trade ship has changed. Null means that there is no trade ship any more.</summary>
    /// <remarks>Must be called whenever the data of the trade ship changes.</remarks>
    public void UpdateChatState(HarborShipData? ship)
    {
        var old = validChatID;
        validChatID = (int)(ship?.Id ?? 0);
        if (validChatID == old)
            return;
        if (ship != null)
            NewHarborShipDetected.Raise(handler => handler(this, new(validChatID)));
        else
            HarborShipNoLongerExisted.Raise(handler => handler(this, new(old)));
    }
}
