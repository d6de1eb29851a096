using Pellorin.Protocol;

namespace Pellorin.Trade;

/// <summary>The league's ship. No server enrols anybody for it now, so nothing calls its <see cref="Init"/>.</summary>
public sealed class HarborShip : Ship
{
    public override HarborShipData? shipData
    {
        get => data?.HarborData;
        set => data?.HarborData = value;
    }

    public override void Init(PortData portData)
    {
        dataReader = new(portData, port => port.HarborData, port => port.BaseData.Id == portData.BaseData.Id);
        base.Init(portData);
        _networkManager.EventsReceived += NetworkManager_EventsReceivedHandler;
    }

    public override void RefreshData()
    {
        base.RefreshData();
        if (data is not { HarborData: null } port)
            return;
        var isWaiting = TimeManagerCore.UtcNowTimestamp < port.NextHarborEnrollAt;
        state = isWaiting ? State.noShipWaiting : State.noShipCanEnroll;
        if (isWaiting)
            WaitFor(port.NextHarborEnrollAt);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        NetworkManager.instance?.EventsReceived -= NetworkManager_EventsReceivedHandler;
    }

    protected override void PortsUpdated(List<PortData> ports)
    {
        foreach (var port in ports.Where(port => port.CoopShipData == null))
            dataReader!.PortsUpdate(port);
    }

    void NetworkManager_EventsReceivedHandler(NetworkManager sender, NetEvent.NetworkReceivedEventArgs args) =>
        PortsUpdated(args.data?.Ports ?? []);
}
