namespace Pellorin.Buildings;

/// <summary>The harbor of the city, where the tribe ship and the trade ship arrive.</summary>
public sealed class Harbor : Building
{
    /// <summary>
    /// Raised when the server has responded to <see cref="CollectReward"/> with the current state of the harbor and the caravansary.
    /// </summary>
    /// <remarks>The event is static, so subscribers have to unsubscribe when they are destroyed.</remarks>
    public static event EventHandler<CargoData>? CargoUpdated;

    public CoopShip coopShip => field ??= Get<CoopShip>()!;

    public HarborShip harborShip => field ??= Get<HarborShip>()!;

    public HarborShipDataChatController? harborShipDataChatController { get; private set; }

    public void Init(PortData data)
    {
        coopShip.Init(data);
        Init(data.BaseData);
        harborShipDataChatController = new();
    }

    /// <summary>Selects the harbor, for example after a tap or a long press.</summary>
    /// <remarks>Also opens the ship race between tribes, except after a long press.</remarks>
    public override bool Select(bool holdSelect)
    {
        if (!base.Select(holdSelect) || level == 0 || state != State.normal)
            return false;
        if (!holdSelect)
            _coopManager.OpenProperView();
        return true;
    }

    /// <summary>
    /// Requests the current state of the tribe ship from the server, and calls the given function when the server has responded.
    /// </summary>
    /// <remarks>Needed after a lost connection, because another ship may have arrived.</remarks>
    public static void PullData(Action? receiveCallback) =>
        SceneManager.instance?.mapElements.Get<Harbor>(Type.harbor)?.coopShip.SendRefereshRequestEvent(receiveCallback);

    /// <summary>Collects the reward that a ship has brought to the harbor with the given id.</summary>
    /// <remarks>The server's response raises <see cref="CargoUpdated"/>.</remarks>
    public static void CollectReward(int id) => SendRequestWrapper.Send(
        AppController.instance!.baseURL + AppConfig.DEF_HARBOR_COLLECT_REWARD,
        Toolbox.ConvertDicToKeyValueStringWithEscape(new() { ["buildingId"] = id.ToString() }),
        PullDataCallback, Request.RequestType.POST, reloadOnServerFailure: true);

    public static void PullDataCallback(NetworkResult result)
    {
        if (result is not { status: NetworkResult.NetworkResultStatus.Ok, data: { } data })
            return;
        var cargo = ThriftCodec.FromBytes<CargoData>(data);
        CargoUpdated.Raise(handler => handler(null, cargo));
    }
}
