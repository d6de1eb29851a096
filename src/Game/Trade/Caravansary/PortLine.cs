namespace Pellorin.Trade;

/// <summary>A caravan of the caravansary, which leaves when all its wagons are loaded and returns with rewards.</summary>
/// <remarks>
/// Each line of the caravansary has one caravan. After its return, the caravan requests new goods. New data from the server replaces the
/// wagons only if the caravan's id or the requested goods are different.
/// </remarks>
public sealed class PortLine : IDisposable
{
    public delegate void RequestUpdateHandler(PortLine sender);

    /// <summary>Creates a caravan from the server's data, or without wagons if the server has not sent the data yet.</summary>
    /// <param name="baseData">Null until the server has sent the data of a newly unlocked line.</param>
    /// <param name="totalArrivalTime">The caravan's travel time in seconds.</param>
    public PortLine(PortLineData? baseData, Caravansary owner, int totalArrivalTime, int unlockLevel)
    {
        (this.owner, this.totalArrivalTime, this.unlockLevel) = (owner, totalArrivalTime, unlockLevel);
        if (baseData != null)
            Update(baseData);
        if (TrainingManager.instance is { } training)
            training.OnLevelupEnds += WaitingForUpdate;
    }

    /// <summary>
    /// Raised when the caravan leaves, when <see cref="ForcedArrival"/> ends its journey, and when the server has sent new data.
    /// </summary>
    public event RequestUpdateHandler? OnUpdate;

    public Caravansary owner { get; }

    /// <summary>The position of the caravan in the caravansary, from 1, or 0 while there is no data from the server.</summary>
    public int position { get; private set; }

    /// <summary>The time at which the caravan returns, in seconds since 1970.</summary>
    /// <remarks>While the caravan is in the caravansary, the time is 0 or in the past.</remarks>
    public int arrivalTime { get; private set; }

    public int totalArrivalTime { get; }
    public int unlockLevel { get; }

    /// <summary>The wagons of the caravan, or null until the server has sent them.</summary>
    public List<PortOrder>? orders { get; private set; }

    public PortLineData? baseData { get; private set; }

    /// <summary>Whether the player can pay gems to end the caravan's journey early.</summary>
    /// <remarks>This is not possible until the server has sent the wagons for the caravan's return.</remarks>
    public bool gemConsumeAllowed { get; private set; } = true;

    public bool locked => Player.instance!.level < unlockLevel;

    /// <summary>Whether the caravan is traveling, so that the player has to wait for its return.</summary>
    public bool waiting => TimeManagerCore.UtcNowTimestamp < arrivalTime;

    /// <summary>Whether all wagons of the caravan are loaded.</summary>
    public bool accomplished => orders?.TrueForAll(wagon => wagon.accomplished) == true;

    public bool loaded => accomplished;

    public void Update(PortLineData data)
    {
        if (HasTheSameBaseData(data))
        {
            Qeltlogger.LogWarning("PortLine.Update(): has the same base data. Will ignore this.");
            return;
        }
        (baseData, arrivalTime, position) = (data, data.ArrivalTime, data.Position);
        if (data.Orders is null)
            return;
        orders = [.. data.Orders.Select(order => new PortOrder(order, this))];
    }

    /// <summary>Whether the given data from the server has the same id, position and requested goods as this caravan.</summary>
    public bool HasTheSameBaseData(PortLineData? data) => data != null && baseData?.GetIdString() == data.GetIdString();

    /// <summary>Sends the caravan on its journey if all its wagons are loaded.</summary>
    internal void LeaveIfLoaded()
    {
        if (!accomplished)
            return;
        arrivalTime = TimeManagerCore.UtcNowTimestamp + totalArrivalTime;
        gemConsumeAllowed = false;
        RaiseUpdate();
    }

    /// <summary>
    /// Ends the caravan's journey now. If the player has paid gems for this, or earned them by watching a video, also reports it to the
    /// server.
    /// </summary>
    /// <remarks>The server knows by itself when a journey ends in time.</remarks>
    public void ForcedArrival(int? videoGemsGained, int consumedGem)
    {
        if (consumedGem > 0 || videoGemsGained > 0)
            owner.Tell("OnCargoForcedArrival", ("lineIndex", position),
                ("gems", consumedGem), ("cgem", Player.instance!.pearl), AdsManager.VideoGemsParameter(videoGemsGained));
        arrivalTime = 0;
        RaiseUpdate();
    }

    /// <summary>Waits for the server's new data about this caravan after the player has reached a new level.</summary>
    /// <remarks>The server sends the data with its response to the next batch of events.</remarks>
    public void WaitingForUpdate()
    {
        if (!owner.lines.Contains(this))
            return; // The caravansary has already replaced this caravan because of the new level, so its data is no longer needed.
        NetworkManager.instance!.EventsFlushBegin += NetworkManager_EventsFlushBeginHandler;
        Harbor.CargoUpdated -= Harbor_CargoUpdatedHandler;
        Harbor.CargoUpdated += Harbor_CargoUpdatedHandler;
    }

    public void Dispose()
    {
        if (TrainingManager.instance is { } training)
            training.OnLevelupEnds -= WaitingForUpdate;
        StopWaitingForUpdate();
    }

    void StopWaitingForUpdate()
    {
        Harbor.CargoUpdated -= Harbor_CargoUpdatedHandler;
        if (NetworkManager.instance is not { } network)
            return;
        network.EventsFlushBegin -= NetworkManager_EventsFlushBeginHandler;
        network.EventsReceived -= NetworkManager_EventsReceivedHandler;
    }

    void RaiseUpdate() => OnUpdate.Raise(handler => handler(this));

    void NetworkManager_EventsFlushBeginHandler(NetworkManager sender, NetEvent.NetworkEventsSentArgs args)
    {
        sender.EventsFlushBegin -= NetworkManager_EventsFlushBeginHandler;
        sender.EventsReceived += NetworkManager_EventsReceivedHandler;
    }

    void NetworkManager_EventsReceivedHandler(NetworkManager sender, NetEvent.NetworkReceivedEventArgs args) =>
        PortsUpdated(args.data?.Ports);

    void Harbor_CargoUpdatedHandler(object? sender, CargoData data) => PortsUpdated(data.Success ? data.Ports : null);

    void PortsUpdated(List<PortData>? ports)
    {
        foreach (var line in (ports ?? []).Where(port => port.BaseData.Id == owner.id).SelectMany(port => port.Lines ?? [])
            .Where(line => line.Position == position))
        {
            StopWaitingForUpdate();
            gemConsumeAllowed = true;
            Update(line);
            RaiseUpdate();
        }
    }
}
