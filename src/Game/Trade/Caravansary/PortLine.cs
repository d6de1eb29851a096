namespace Pellorin.Trade;

/// <summary>
/// One line of the caravansary: a caravan of wagons that waits until all of them are loaded, travels, and comes back with new
/// wishes. Its server record decides what it is; only a record with other wishes changes it.
/// </summary>
public sealed class PortLine : IDisposable
{
    public delegate void RequestUpdateHandler(PortLine sender);

    /// <param name="baseData">Null until the server has sent a line that was just opened.</param>
    /// <param name="totalArrivalTime">How long the caravan travels, in seconds.</param>
    public PortLine(PortLineData? baseData, Caravansary owner, int totalArrivalTime, int unlockLevel)
    {
        (this.owner, this.totalArrivalTime, this.unlockLevel) = (owner, totalArrivalTime, unlockLevel);
        if (baseData != null)
            Update(baseData);
        if (TrainingManager.instance is { } training)
            training.OnLevelupEnds += WaitingForUpdate;
    }

    /// <summary>Its wagons or its journey changed.</summary>
    public event RequestUpdateHandler? OnUpdate;

    public Caravansary owner { get; }

    /// <summary>From 1; 0 without a server record.</summary>
    public int position { get; private set; }

    /// <summary>When the caravan is back, in seconds since 1970; 0 while it is here.</summary>
    public int arrivalTime { get; private set; }

    public int totalArrivalTime { get; }
    public int unlockLevel { get; }

    /// <summary>Null until the server has sent them.</summary>
    public List<PortOrder>? orders { get; private set; }

    public PortLineData? baseData { get; private set; }

    /// <summary>The journey can be cut short: not before the server has sent the next wagons.</summary>
    public bool gemConsumeAllowed { get; private set; } = true;

    public bool locked => Player.instance!.level < unlockLevel;

    /// <summary>The caravan is on its way.</summary>
    public bool waiting => TimeManagerCore.UtcNowTimestamp < arrivalTime;

    /// <summary>Every wagon is loaded.</summary>
    public bool accomplished => orders?.TrueForAll(wagon => wagon.accomplished) == true;

    public bool loaded => accomplished;

    public void Update(PortLineData data)
    {
        if (HasTheSameBaseData(data))
        {
            Qeltlogger.LogInfo("PortLine.Update(): has the same base data. Will ignore this.");
            return;
        }
        (baseData, arrivalTime, position) = (data, data.ArrivalTime, data.Position);
        if (data.Orders is null)
            return;
        orders = [.. data.Orders.Select(order => new PortOrder(order, this))];
    }

    /// <summary>The same caravan with the same wishes.</summary>
    public bool HasTheSameBaseData(PortLineData? data) => data != null && baseData?.GetIdString() == data.GetIdString();

    /// <summary>After the last wagon the caravan leaves.</summary>
    internal void LeaveIfLoaded()
    {
        if (!accomplished)
            return;
        arrivalTime = TimeManagerCore.UtcNowTimestamp + totalArrivalTime;
        gemConsumeAllowed = false;
        RaiseUpdate();
    }

    /// <summary>Ends the journey now. It ends by itself without gems, which the server need not hear.</summary>
    public void ForcedArrival(int? videoGemsGained, int consumedGem)
    {
        if (consumedGem > 0 || videoGemsGained > 0)
            owner.Tell("OnCargoForcedArrival", ("lineIndex", position),
                ("gems", consumedGem), ("cgem", Player.instance!.pearl), AdsManager.Paid(videoGemsGained));
        arrivalTime = 0;
        RaiseUpdate();
    }

    /// <summary>Takes its own record from the answer to the next batch.</summary>
    public void WaitingForUpdate()
    {
        if (!owner.lines.Contains(this))
            return; // This line was already replaced by the same level-up.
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
