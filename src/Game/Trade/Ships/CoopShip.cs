namespace Pellorin.Trade;

/// <summary>The tribe ship, which the members of a tribe load together.</summary>
/// <remarks>The server sends the ship's data in separate messages, not with the responses to the player's events.</remarks>
public sealed class CoopShip : Ship
{
    public override HarborShipData? shipData
    {
        get => data?.CoopShipData;
        set => data?.CoopShipData = value;
    }

    public override void Init(PortData portData)
    {
        dataReader = new(portData, port => port.CoopShipData, accepts: _ => true);
        base.Init(portData);
        CoopShipDataChatController.OnShipPortDataReceived += CoopShipDataChatController_OnShipPortDataReceivedHandler;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CoopShipDataChatController.OnShipPortDataReceived -= CoopShipDataChatController_OnShipPortDataReceivedHandler;
    }

    protected override void PortsUpdated(List<PortData> ports)
    {
        var withShip = ports.FindAll(port => port.CoopShipData != null);
        if (withShip.Count > 1)
            Qeltlogger.LogError("More than one coop ship received on HarborPullData. Will ignore.");
        else if (withShip.Count == 1)
            dataReader!.PortsUpdate(withShip[0]);
    }

    void CoopShipDataChatController_OnShipPortDataReceivedHandler(object? sender, ChatEvent.ShipDataArgs args) =>
        dataReader!.PortsUpdate(args.portdata);
}
