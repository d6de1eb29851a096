namespace Pellorin.Trade;

/// <summary>Reports to the server each slot that the player loads into a ship.</summary>
/// <remarks>The caller has to take the goods from the player.</remarks>
public static class ShipLineLoadController
{
    public delegate void ShipLineLoadHandler(ShipOrderLine line);

    static ShipLineLoadHandler? onShipLineLoad;

    /// <summary>Raised when the player has loaded goods into a slot of a ship.</summary>
    /// <remarks>The event is static, so subscribers have to unsubscribe when they are destroyed.</remarks>
    public static event ShipLineLoadHandler? OnShipLineLoad
    {
        add => Subscribers.AddOnce(ref onShipLineLoad, value);
        remove => Subscribers.Remove(ref onShipLineLoad, value);
    }

    /// <summary>
    /// Reports to the server that the player has loaded goods into a slot of a ship, with the gems that the player has paid, or earned by
    /// watching a video, for missing goods.
    /// </summary>
    /// <param name="shipLine">The ship's line of slots for the loaded product.</param>
    /// <param name="buildingId">The id of the harbor.</param>
    /// <param name="callBack">Called when the server has received the report.</param>
    public static void LoadLine(ShipOrderLine shipLine, int buildingId, int gemCount, int videoWatchedGemsGained, Action? callBack)
    {
        NetworkManager.instance!.Tell("OnHarborLoadSlot",
            [
                ("buildingId", buildingId), ("orderLineId", shipLine.Id), ("gems", gemCount), ("cgem", Player.instance!.pearl),
                ("shipType", shipLine.ShipType), ("product", shipLine.ProductType), AdsManager.VideoGemsParameter(videoWatchedGemsGained),
            ], receivedCallback: callBack);
        onShipLineLoad.Raise(handler => handler(shipLine));
    }
}
