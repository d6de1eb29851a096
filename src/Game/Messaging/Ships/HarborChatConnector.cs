namespace Pellorin.Messaging;

/// <summary>
/// Detects when a trade ship arrives at the harbor or leaves it, so that the chat of the players who load the ship can open or close.
/// </summary>
public sealed class HarborChatConnector
{
    public event ShipEvents.HarborShipDetectorHandler? NewHarborShipDetected;
    public event ShipEvents.HarborShipDetectorHandler? HarborShipNoLongerExisted;

    /// <summary>The id of the trade ship at the harbor, or 0 if there is none.</summary>
    public int validChatID { get; private set; }

    /// <summary>Raises an event if the given trade ship has just arrived at the harbor, or if the last trade ship has left.</summary>
    /// <remarks>Must be called whenever the data of the trade ship changes.</remarks>
    /// <param name="ship">The data of the trade ship, or null if there is none.</param>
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
