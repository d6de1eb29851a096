namespace Pellorin.Trade;

/// <summary>A ship that comes to the harbor, is loaded by several players, and leaves. Its state follows from its record and the time.</summary>
public abstract class Ship : DravelObject
{
    public enum State
    {
        none,
        noShipCanEnroll,
        enrolledShipComing,
        shipIsCanceled,
        haveShipLoading,

        /// <summary>Or every line is full.</summary>
        shipDeadlinePassed,

        noShipWaiting,
    }

    /// <summary>The ship counts as there for so many seconds after its deadline.</summary>
    const int extraDeadlineSafeTime = 5;

    public event ShipEvents.UpdateHandler? DataUpdate;
    public event ShipEvents.TimeChangeHandler? TimeChange;
    public event ShipEvents.StateChangeHandler? ShipStateChange;

    public State state { get; protected set; }

    /// <summary>Before the last change that was told.</summary>
    public State oldState { get; private set; }

    public PortDataReader? dataReader { get; protected set; }

    /// <summary>Null while there is no ship.</summary>
    public abstract HarborShipData? shipData { get; set; }

    public bool hasData => data != null;

    public PortData? data => dataReader?.data;

    public Harbor? harbor => Get<Harbor>();

    /// <summary>No line has an open slot.</summary>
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

    /// <summary>Looks anew how things stand, and waits for the moment that changes them.</summary>
    public virtual void RefreshData()
    {
        var before = state;
        StopCountdown();
        if (shipData is not { } ship)
            return;
        if (IsShipComming())
            WaitFor(ship.ArrivalTime);
        else if (InShipTime() && !isFullyDelivered)
            WaitFor(ship.Deadline + extraDeadlineSafeTime);
        UpdateState();
        if (state == before)
            return;
        oldState = before;
        ShipStateChange.Raise(handler => handler(this, new(state, oldState)));
    }

    /// <param name="newShipData">Null when the ship is gone.</param>
    public virtual void UpdateShipData(HarborShipData? newShipData)
    {
        shipData = newShipData;
        RefreshData();
        DispatchShipUpdateEvent();
    }

    public virtual void DispatchShipUpdateEvent() => DataUpdate.Raise(handler => handler(this));

    /// <summary>A ship with nobody else on it is not loaded: the server will say what becomes of it.</summary>
    public bool CheckForCancelation()
    {
        if (shipData is not { Members: <= 1 } || IsShipComming())
            return false;
        SendRefereshRequestEvent(null);
        return true;
    }

    /// <summary>Asks the server for fresh data.</summary>
    public void SendRefereshRequestEvent(Action? receiveCallback) =>
        _networkManager.Tell("OnHarborPullData", [("buildingId", harbor?.id ?? 0)], instant: true, receiveCallback);

    protected override void OnDestroyed()
    {
        StopCountdown();
        dataReader?.DataUpdate -= DataReader_UpdateHandler;
        ShipLineLoadController.OnShipLineLoad -= ShipLineLoadController_OnShipLineLoadHandler;
        Harbor.CargoUpdated -= Harbor_CargoUpdatedHandler;
    }

    /// <summary>Takes what is for this ship.</summary>
    protected abstract void PortsUpdated(List<PortData> ports);

    protected virtual void DataReader_UpdateHandler(PortDataReader sender)
    {
        RefreshData();
        DispatchShipUpdateEvent();
    }

    /// <summary>The countdown's times are moments: it has "elapsed" until now.</summary>
    protected void WaitFor(int moment) => StartCountdown(moment, HarborShip_CountdownCallback, autoStop: true, offset: Now);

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
