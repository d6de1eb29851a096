namespace Pellorin.Trade;

/// <summary>
/// Holds the server's data about one ship in the harbor. The given functions find the ship in the harbor's data, and reject data that is
/// meant for another harbor.
/// </summary>
/// <remarks>Slots that the player has loaded stay loaded, even if newer data from the server does not include them yet.</remarks>
/// <param name="data">The initial data of the harbor.</param>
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

    /// <summary>Marks one more slot of the ship as loaded, because the player has just loaded it.</summary>
    public void ShipLineLoad(ShipOrderLine? sender)
    {
        if (sender == null)
            return;
        sender.AvailableSlots--;
        DispatchUpdateEvent();
    }

    public void DispatchUpdateEvent() => DataUpdate.Raise(handler => handler(this));
}
