namespace Pellorin.Buildings;

/// <summary>Where ships arrive.</summary>
public sealed class Harbor : Building
{
    /// <summary>The server has sent all ports anew. It belongs to no session: whoever listens stops when he goes.</summary>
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

    /// <summary>Leads to what the tribe does together.</summary>
    public override bool Select(bool holdSelect)
    {
        if (!base.Select(holdSelect) || level == 0 || state != State.normal)
            return false;
        if (!holdSelect)
            _coopManager.OpenProperView();
        return true;
    }

    /// <summary>Asks for the tribe's ship as it is now. Whoever was cut off may have missed another one.</summary>
    public static void PullData(Action? receiveCallback) =>
        SceneManager.instance?.mapElements.Get<Harbor>(Type.harbor)?.coopShip.SendRefereshRequestEvent(receiveCallback);

    /// <summary>Gets what a ship has brought. The answer comes as <see cref="CargoUpdated"/>.</summary>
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
