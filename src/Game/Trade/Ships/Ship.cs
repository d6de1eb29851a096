namespace Pellorin.Trade;

/// <summary>A ship that arrives at the harbor, is loaded by several players and leaves.</summary>
/// <remarks>Its state is calculated from the server's data and the current time.</remarks>
public abstract class Ship : DravelObject
{
    public enum State
    {
        none,
        noShipCanEnroll,
        enrolledShipComing,
        shipIsCanceled,
        haveShipLoading,

        /// <summary>The ship can no longer be loaded, because its deadline has passed or all its slots are full.</summary>
        shipDeadlinePassed,

        noShipWaiting,
    }

    /// <summary>How long the ship stays in the harbor after its deadline, in seconds.</summary>
    const int extraDeadlineSafeTime = 5;

    public event ShipEvents.UpdateHandler? DataUpdate;
    public event ShipEvents.TimeChangeHandler? TimeChange;
    public event ShipEvents.StateChangeHandler? ShipStateChange;

    public State state { get; protected set; }

    /// <summary>The state of the ship before the last state change that was reported.</summary>
    public State oldState { get; private set; }

    public PortDataReader? dataReader { get; protected set; }

    /// <summary>The server's data about the ship, or null while there is no ship.</summary>
    public abstract HarborShipData? shipData { get; set; }

    public bool hasData => data != null;

    public PortData? data => dataReader?.data;

    public Harbor? harbor => Get<Harbor>();

    /// <summary>Whether all slots of the ship are loaded.</summary>
    public bool isFullyDelivered => shipData is { } ship && !ship.ShipOrderLines.Exists(line => line.AvailableSlots > 0);

    public int remainingTimeToArrival => (shipData?.ArrivalTime ?? 0) - Now;

    public int remainingTimeToDeadLine => (shipData?.Deadline ?? 0) - Now;

    public int countdown_remaining => countdownRemaining;

    static int Now => TimeManagerCore.UtcNowTimestamp;

    public virtual void Init(PortData portData)
    {
        DispatchShipUpdateEvent();
        dataReader!.DataUpdate += DataReader_UpdateHandler;
        ShipLineLoadController.OnShipLineLoad += ShipLineLoadController_OnShipLineLoadHandler;
        Harbor.CargoUpdated += Harbor_CargoUpdatedHandler;
    }

    public bool IsShipComming() => shipData is { } ship && Now < ship.ArrivalTime;

    public bool InShipTime() => shipData is { } ship && Now >= ship.ArrivalTime && !DidShipDeadLinePass();

    public bool DidShipDeadLinePass() => shipData is not { } ship || Now >= ship.Deadline + extraDeadlineSafeTime;

    public State GetCurrentState()
    {
        UpdateState();
        return state;
    }

    /// <summary>Recalculates the ship's state from the current time, and raises ShipStateChange if the state has changed.</summary>
    /// <remarks>
    /// Also schedules the next change. When the ship is gone, the tribe ship keeps its last state until <see cref="GetCurrentState"/> is
    /// called.
    /// </remarks>
    public virtual void RefreshData()
    {
        var before = state;
        StopCountdown();
        if (shipData is not { } ship)
            return;
        if (IsShipComming())
            StartCountdownUntil(ship.ArrivalTime);
        else if (InShipTime() && !isFullyDelivered)
            StartCountdownUntil(ship.Deadline + extraDeadlineSafeTime);
        UpdateState();
        if (state == before)
            return;
        oldState = before;
        ShipStateChange.Raise(handler => handler(this, new(state, oldState)));
    }

    /// <summary>Replaces the server's data about the ship and calls <see cref="RefreshData"/>.</summary>
    /// <param name="newShipData">Null when the ship is gone.</param>
    public virtual void UpdateShipData(HarborShipData? newShipData)
    {
        shipData = newShipData;
        RefreshData();
        DispatchShipUpdateEvent();
    }

    public virtual void DispatchShipUpdateEvent() => DataUpdate.Raise(handler => handler(this));

    /// <summary>Whether the ship has arrived but cannot be loaded, because no other player takes part.</summary>
    /// <remarks>If so, also requests the ship's data from the server, which decides what happens to the ship.</remarks>
    public bool CheckForCancelation()
    {
        if (shipData is not { Members: <= 1 } || IsShipComming())
            return false;
        SendRefereshRequestEvent(null);
        return true;
    }

    /// <summary>
    /// Requests the current data of the ship from the server, and calls the given function when the server has responded.
    /// </summary>
    public void SendRefereshRequestEvent(Action? receiveCallback) =>
        _networkManager.Tell("OnHarborPullData", [("buildingId", harbor?.id ?? 0)], instant: true, receiveCallback);

    protected override void OnDestroyed()
    {
        StopCountdown();
        dataReader?.DataUpdate -= DataReader_UpdateHandler;
        ShipLineLoadController.OnShipLineLoad -= ShipLineLoadController_OnShipLineLoadHandler;
        Harbor.CargoUpdated -= Harbor_CargoUpdatedHandler;
    }

    /// <summary>Updates the ship from the server's data about the harbor and the caravansary.</summary>
    /// <remarks>Data that is not about this ship is ignored.</remarks>
    protected abstract void PortsUpdated(List<PortData> ports);

    protected virtual void DataReader_UpdateHandler(PortDataReader sender)
    {
        RefreshData();
        DispatchShipUpdateEvent();
    }

    /// <summary>Starts a countdown that ends at the given time, in seconds since 1970.</summary>
    /// <remarks>The countdown uses absolute times, so its elapsed time is the current time.</remarks>
    protected void StartCountdownUntil(int moment) => StartCountdown(moment, HarborShip_CountdownCallback, autoStop: true, offset: Now);

    void UpdateState()
    {
        if (shipData is not { } ship)
            state = State.none;
        else if (IsShipComming())
            state = State.enrolledShipComing;
        else if (ship.IsCancelled)
            state = State.shipIsCanceled;
        else if (DidShipDeadLinePass())
            state = State.shipDeadlinePassed;
        else if (!CheckForCancelation())
            state = isFullyDelivered ? State.shipDeadlinePassed : State.haveShipLoading;
    }

    void HarborShip_CountdownCallback(int countdownRemaining, int countdownElapsed, int totalTime)
    {
        if (countdownRemaining <= 0)
        {
            RefreshData();
            DispatchShipUpdateEvent();
        }
        TimeChange.Raise(handler => handler(this, new(countdownRemaining, countdownElapsed, totalTime, state)));
    }

    void Harbor_CargoUpdatedHandler(object? sender, CargoData cargo)
    {
        if (cargo.Success)
            PortsUpdated(cargo.Ports);
    }

    void ShipLineLoadController_OnShipLineLoadHandler(ShipOrderLine line)
    {
        if (shipData?.ShipOrderLines.Exists(known => known.Id == line.Id) == true)
            dataReader!.ShipLineLoad(line);
    }
}
