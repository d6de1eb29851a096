namespace Pellorin.Trade;

/// <summary>Where caravans are loaded. They come back with what no factory makes.</summary>
public sealed class Caravansary : Building
{
    /// <summary>A line was opened, or got other wagons.</summary>
    public event EventHandler? LinesUpdated;

    /// <summary>The boost began, was prolonged or has ended.</summary>
    public event EventHandler? BoostUpdated;

    /// <summary>The one in the city, if there is one.</summary>
    public static Caravansary? instance =>
        SceneManager.instance?.mapElements.GetAll(Type.caravansary).OfType<Caravansary>().FirstOrDefault();

    /// <summary>By position: all that the player's level opens, and one that is still locked.</summary>
    public List<PortLine> lines { get; private set; } = [];

    public PortData? portData { get; private set; }

    /// <summary>Whether a line has all that it waited for.</summary>
    /// <param name="line">Its position, as events tell it.</param>
    public static bool IsLoaded(string? line) =>
        int.TryParse(line, out var position) && instance?.lines.ElementAtOrDefault(position - 1) is { accomplished: true };

    /// <summary>A caravansary that works.</summary>
    public bool IsOpened() => state == State.normal && level == 1;

    /// <summary>Caravans bring more for some hours.</summary>
    public bool boostEnabled => GetVariable(nameof(boostEnabled)).AsInt == 1;

    IEnumerable<PortLine> OpenLines => AppController.MAP_VISIT ? [] : lines.Where(line => !line.locked && !line.waiting);

    public void Init(PortData data)
    {
        Init(data.BaseData);
        portData = data;
        CreatePort();
        if (TrainingManager.instance is { } training)
            training.OnLevelupEnds += CreatePort;
        if (NetworkManager.instance is { } network)
            network.EventsReceived += NetworkManager_EventsReceivedHandler;
        Harbor.CargoUpdated += Harbor_CargoUpdatedHandler;
        ScheduleBoostEvent();
    }

    /// <summary>Makes the lines anew. One whose record has the same wishes stays, with all that happened on it since.</summary>
    public void CreatePort()
    {
        var old = lines;
        lines = [];
        var isChanged = false;
        foreach (var (arrivalTime, unlockLevel) in ReadLineParams())
        {
            var position = lines.Count + 1;
            var record = portData?.Lines?.Find(line => line.Position == position);
            var isLocked = _player.level < unlockLevel;
            if (!isLocked && old.Find(line => line.position == position && line.HasTheSameBaseData(record)) is { } same)
            {
                lines.Add(same);
                continue;
            }
            isChanged |= !isLocked;
            if (isLocked)
                record = new() { Position = position };
            lines.Add(new(record, this, arrivalTime, unlockLevel));
            if (isLocked)
                break;
        }
        foreach (var line in old.Except(lines))
            line.Dispose();
        if (isChanged)
            LinesUpdated.Raise(handler => handler(this, EventArgs.Empty));
    }

    public void PortsUpdated(List<PortData> ports)
    {
        foreach (var port in ports.Where(port => port.BaseData.Id == id))
        {
            portData = port;
            CreatePort();
        }
    }

    /// <summary>Pays the player for a wagon that he has loaded.</summary>
    /// <param name="args">What he paid for missing goods, if anything.</param>
    public void LoadCargo(PortOrder wagon, BaseConfirmPopup.BasePopupArgs? args)
    {
        var pearl = _player.pearl; // without the gems of a new level that this may bring
        _player.RemoveResource(wagon.requirement, Player.ResourceUpdateEvent.OnLoadCargo, "");
        _player.AddMoney(wagon.money, Player.ResourceUpdateEvent.OnLoadCargo, "");
        _player.xp += wagon.xp;
        _networkManager.Tell("OnLoadCargo",
            [
                ("buildingId", id), ("lineIndex", wagon.owner.position), ("wagonIndex", wagon.index),
                ("gems", args?.Gems ?? 0), ("cgem", pearl), AdsManager.Paid(args?.VideoGems),
            ], instant: true);
    }

    public void CollectCargoRewards(PortOrder wagon)
    {
        foreach (var reward in wagon.rewards)
            _player.AddResource(reward, Player.ResourceUpdateEvent.RewardCollect, "cargo");
        wagon.rewards.Clear();
        Tell("OnCargoRewardCollect", ("lineIndex", wagon.owner.position), ("wagonIndex", wagon.index));
    }

    /// <summary>Tells when the boost ends.</summary>
    public void ScheduleBoostEvent()
    {
        CancelDelay(FireBoostEvent);
        var remaining = _profileKeyValueManager.rovuvBoostExpireDate - TimeManagerCore.UtcNowTimestamp;
        if (remaining >= 1)
            Delay(FireBoostEvent, remaining);
    }

    /// <summary>Whoever sells a boost calls this.</summary>
    public void FireBoostEvent()
    {
        BoostUpdated.Raise(handler => handler(this, EventArgs.Empty));
        ScheduleBoostEvent();
    }

    public bool HasFeasibleOrder() => OpenLines.Any(line => line.orders?.Exists(wagon => wagon.feasible) == true);

    public bool HasReward() => OpenLines.Any(line => line.orders?.Exists(wagon => wagon.state == PortOrder.State.hasReward) == true);

    public override bool Select(bool holdSelect)
    {
        if (!base.Select(holdSelect) || level == 0 || state != State.normal)
            return false;
        _navigator.Push(Navigator.ScreenType.caravansary, new(this, null));
        return true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (TrainingManager.instance is { } training)
            training.OnLevelupEnds -= CreatePort;
        if (NetworkManager.instance is { } network)
            network.EventsReceived -= NetworkManager_EventsReceivedHandler;
        Harbor.CargoUpdated -= Harbor_CargoUpdatedHandler;
        foreach (var line in lines)
            line.Dispose();
    }

    void NetworkManager_EventsReceivedHandler(NetworkManager sender, NetEvent.NetworkReceivedEventArgs args) =>
        PortsUpdated(args.data?.Ports ?? []);

    void Harbor_CargoUpdatedHandler(object? sender, CargoData data) => PortsUpdated(data.Success ? data.Ports : []);

    /// <summary>One for each line, in their order.</summary>
    IEnumerable<(int ArrivalTime, int UnlockLevel)> ReadLineParams() => GetVariable("lineParams").AsMap?.Values
        .Select(line => (line.AsMap!["arrivalTime"].AsInt, line.AsMap!["unlockLevel"].AsInt)) ?? [];
}
