namespace Pellorin.Trade;

/// <summary>Reports each slot that the player loads into a ship. The goods are taken by whoever calls it.</summary>
public static class ShipLineLoadController
{
    public delegate void ShipLineLoadHandler(ShipOrderLine line);

    static ShipLineLoadHandler? onShipLineLoad;

    /// <summary>It belongs to no session: whoever listens stops when he goes.</summary>
    public static event ShipLineLoadHandler? OnShipLineLoad
    {
        add => Subscribers.AddOnce(ref onShipLineLoad, value);
        remove => Subscribers.Remove(ref onShipLineLoad, value);
    }

    /// <param name="shipLine">What was loaded.</param>
    /// <param name="buildingId">The harbor's.</param>
    /// <param name="gemCount">What the player paid for missing goods.</param>
    /// <param name="videoWatchedGemsGained">What a video paid in his place.</param>
    /// <param name="callBack">Called when the server has it.</param>
    public static void LoadLine(ShipOrderLine shipLine, int buildingId, int gemCount, int videoWatchedGemsGained, Action? callBack)
    {
        NetworkManager.instance!.Tell("OnHarborLoadSlot",
            [
                ("buildingId", buildingId), ("orderLineId", shipLine.Id), ("gems", gemCount), ("cgem", Player.instance!.pearl),
                ("shipType", shipLine.ShipType), ("product", shipLine.ProductType), AdsManager.Paid(videoWatchedGemsGained),
            ], receivedCallback: callBack);
        onShipLineLoad.Raise(handler => handler(shipLine));
    }
}
