/*
 * Keeps the trade ship's state in step with harbor data from network events and cargo updates.
 * Both routes go through PortsUpdated to the data reader, whose update event makes the base class
 * call RefreshData. That method adds the states for a harbor without a ship and, if the harbor is
 * selected, switches the screen.
 */
namespace Pellorin.Trade;

/// <summary>The trade ship, which players of the same league load together.</summary>
/// <remarks>No server currently offers the trade ship, so nothing calls <see cref="Init"/>.</remarks>
public sealed class HarborShip : Ship
{
    public override HarborShipData? shipData
    {
        get => data?.HarborData;
        set => data?.HarborData = value;
    }

    public override void Init(PortData portData)
    {
        // Has to be set before base.Init, which subscribes to the reader's update event.
        dataReader = new(portData, port => port.HarborData, port => port.BaseData.Id == portData.BaseData.Id);
        base.Init(portData);
        _networkManager.EventsReceived += NetworkManager_EventsReceivedHandler;
    }

    public override void RefreshData()
    {
        var before = state;
        base.RefreshData();
        // Without a ship, the base method returns before it updates the state, so the state is set
        // here and ShipStateChange is not raised. With NextHarborEnrollAt at 1000, time 999 gives
        // noShipWaiting; the countdown's end then calls RefreshData again, which gives
        // noShipCanEnroll.
        if (data is { HarborData: null } port)
        {
            var isWaiting = TimeManagerCore.UtcNowTimestamp < port.NextHarborEnrollAt;
            state = isWaiting ? State.noShipWaiting : State.noShipCanEnroll;
            if (isWaiting)
                StartCountdownUntil(port.NextHarborEnrollAt);
        }
        if (state != before && _sceneManager.mapElements.selectedMapElement is Harbor { state: Building.State.normal } pier)
            ShowState(pier, before);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        NetworkManager.instance?.EventsReceived -= NetworkManager_EventsReceivedHandler;
    }

    protected override void PortsUpdated(List<PortData> ports)
    {
        // The reader further drops ports whose id differs from the one given to Init.
        foreach (var port in ports.Where(port => port.CoopShipData == null))
            dataReader!.PortsUpdate(port);
    }

    /// <summary>Opens the screen or popup that fits the new state of the trade ship.</summary>
    /// <remarks>Called while the harbor is selected.</remarks>
    void ShowState(Harbor pier, State before)
    {
        if (state is State.enrolledShipComing or State.haveShipLoading)
        {
            _popupManager.RemoveAll();
            _navigator.Push(Navigator.ScreenType.harbor, new(pier, null));
            return;
        }
        // A change from shipDeadlinePassed to shipIsCanceled opens the popup, but one from
        // haveShipLoading to shipIsCanceled leaves the screen alone.
        if (state is State.noShipCanEnroll or State.noShipWaiting)
            _navigator.PopAll(quick: false);
        else if (before != State.shipDeadlinePassed)
            return;
        _popupManager.Add(PopupManager.PopupType.harbor, new Dictionary<string, object>
        {
            ["overlayEnabled"] = true, ["payload"] = new Dictionary<string, object> { ["harbor"] = pier },
        });
    }

    void NetworkManager_EventsReceivedHandler(NetworkManager sender, NetEvent.NetworkReceivedEventArgs args) =>
        PortsUpdated(args.data?.Ports ?? []);
}
