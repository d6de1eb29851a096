namespace Pellorin.Trade;

/// <summary>
/// The harbor's port data for one ship. Slots that the player has loaded count at once: newer data of the same ship that does
/// not know of them yet gives none back.
/// </summary>
/// <param name="data">The port data to begin with.</param>
/// <param name="shipOf">Finds the ship's record in it.</param>
/// <param name="accepts">What is not for this harbor is passed over.</param>
public sealed class PortDataReader(PortData? data, Func<PortData, HarborShipData?> shipOf, Func<PortData, bool> accepts)
{
    public delegate void UpdateHandler(PortDataReader sender);

    public event UpdateHandler? DataUpdate;

    public PortData? data { get; private set; } = data;

    public void PortsUpdate(PortData? port)
    {
        if (port == null || !accepts(port))
            return;
        var old = data;
        data = port;
        if (old != null && shipOf(old) is { } oldShip && shipOf(port) is { } ship && oldShip.Id == ship.Id)
            foreach (var line in ship.ShipOrderLines)
                if (oldShip.ShipOrderLines.Find(known => known.Id == line.Id) is { } known && known.AvailableSlots < line.AvailableSlots)
                    line.AvailableSlots = known.AvailableSlots;
        DispatchUpdateEvent();
    }

    /// <summary>The player has filled a slot.</summary>
    public void ShipLineLoad(ShipOrderLine? sender)
    {
        if (sender == null)
            return;
        sender.AvailableSlots--;
        DispatchUpdateEvent();
    }

    public void DispatchUpdateEvent() => DataUpdate.Raise(handler => handler(this));
}
