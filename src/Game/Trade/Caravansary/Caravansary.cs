namespace Pellorin.Trade;

/// <summary>The caravansary, a building from which the player sends caravans to get building materials.</summary>
/// <remarks>No factory makes these materials. The caravansary has several lines with one caravan each.</remarks>
public sealed class Caravansary : Building
{
    /// <summary>Raised when the player has unlocked another caravan, or when a caravan has received new wagons.</summary>
    public event EventHandler? LinesUpdated;

    /// <summary>Raised when the boost that doubles what caravans bring back has started, was extended or has ended.</summary>
    public event EventHandler? BoostUpdated;

    /// <summary>The caravansary in the current city, or null if the city has none.</summary>
    public static Caravansary? instance =>
        SceneManager.instance?.mapElements.GetAll(Type.caravansary).OfType<Caravansary>().FirstOrDefault();

    /// <summary>The caravans that the player's level has unlocked, followed by the next locked caravan.</summary>
    /// <remarks>They are in the order of their positions.</remarks>
    public List<PortLine> lines { get; private set; } = [];

    public PortData? portData { get; private set; }

    /// <summary>Whether all wagons of the caravan with the given number are loaded.</summary>
    /// <param name="line">The position of the caravan as text, from 1, as it appears in events.</param>
    public static bool IsLoaded(string? line) =>
        int.TryParse(line, out var position) && instance?.lines.ElementAtOrDefault(position - 1) is { accomplished: true };

    /// <summary>Whether the caravansary is unlocked and not under construction.</summary>
    public bool IsOpened() => state == State.normal && level == 1;

    /// <summary>Whether the boost that doubles what caravans bring back is active.</summary>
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

    /// <summary>Recreates the caravans from the server's data, but keeps each caravan whose id and requested goods are the same.</summary>
    /// <remarks>
    /// A kept caravan keeps everything that has happened to it since, such as loaded wagons. The server gives a caravan a new id for each
    /// journey.
    /// </remarks>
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

    /// <summary>
    /// Loads a wagon: takes the requested goods from the player, adds money and experience, and reports this to the server, with the gems
    /// that the player has paid for missing goods.
    /// </summary>
    /// <param name="args">
    /// The result of the popup in which the player confirmed the loading, with the gems for missing goods. Null if there was no popup.
    /// </param>
    public void LoadCargo(PortOrder wagon, BaseConfirmPopup.BasePopupArgs? args)
    {
        // The gems are read before the experience is added, because the experience may bring a new level, and the gems for that level must
        // not be reported here.
        var pearl = _player.pearl;
        _player.RemoveResource(wagon.requirement, Player.ResourceUpdateEvent.OnLoadCargo, "");
        _player.AddMoney(wagon.money, Player.ResourceUpdateEvent.OnLoadCargo, "");
        _player.xp += wagon.xp;
        _networkManager.Tell("OnLoadCargo",
            [
                ("buildingId", id), ("lineIndex", wagon.owner.position), ("wagonIndex", wagon.index),
                ("gems", args?.Gems ?? 0), ("cgem", pearl), AdsManager.VideoGemsParameter(args?.VideoGems),
            ], instant: true);
    }

    public void CollectCargoRewards(PortOrder wagon)
    {
        foreach (var reward in wagon.rewards)
            _player.AddResource(reward, Player.ResourceUpdateEvent.RewardCollect, "cargo");
        wagon.rewards.Clear();
        Tell("OnCargoRewardCollect", ("lineIndex", wagon.owner.position), ("wagonIndex", wagon.index));
    }

    /// <summary>Schedules the BoostUpdated event for the end of the boost that doubles what caravans bring back.</summary>
    public void ScheduleBoostEvent()
    {
        CancelDelay(FireBoostEvent);
        var remaining = _profileKeyValueManager.rovuvBoostExpireDate - TimeManagerCore.UtcNowTimestamp;
        if (remaining >= 1)
            Delay(FireBoostEvent, remaining);
    }

    /// <summary>Raises the BoostUpdated event now and at the end of the boost that doubles what caravans bring back.</summary>
    /// <remarks>Must be called after the player has bought the boost.</remarks>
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
        if (!holdSelect)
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

    /// <summary>Returns the travel time in seconds and the unlock level of each caravan, in the order of their positions.</summary>
    IEnumerable<(int ArrivalTime, int UnlockLevel)> ReadLineParams() => GetVariable("lineParams").AsMap?.Values
        .Select(line => (line.AsMap!["arrivalTime"].AsInt, line.AsMap!["unlockLevel"].AsInt)) ?? [];
}
