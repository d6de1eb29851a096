namespace Pellorin.Messaging;

/// <summary>Knows which ship of the league is in the harbor, and tells when another one comes or it is gone.</summary>
public sealed class HarborChatConnector
{
    public event ShipEvents.HarborShipDetectorHandler? NewHarborShipDetected;
    public event ShipEvents.HarborShipDetectorHandler? HarborShipNoLongerExisted;

    /// <summary>The ship's; 0: none.</summary>
    public int validChatID { get; private set; }

    /// <summary>To be called whenever the ship's data change.</summary>
    /// <param name="ship">Null when there is none.</param>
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
