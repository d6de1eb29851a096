using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Protocol;

namespace Pellorin.Buildings;

/// <summary>Where ships arrive.</summary>
public sealed class Harbor : Building
{
    /// <summary>The server has sent all ports anew. It belongs to no session: whoever listens stops when he goes.</summary>
    public static event EventHandler<CargoData>? CargoUpdated;

    public void Init(PortData data) => Init(data.BaseData);

    /// <summary>Gets what a ship has brought. The answer comes as <see cref="CargoUpdated"/>.</summary>
    public static void CollectReward(int id) => SendRequestWrapper.Send(
        AppController.instance!.baseURL + AppConfig.DEF_HARBOR_COLLECT_REWARD,
        Toolbox.ConvertDicToKeyValueStringWithEscape(new() { ["buildingId"] = id.ToString() }),
        PullDataCallback, Request.RequestType.POST, reloadOnServerFailure: true);

    public static void PullDataCallback(NetworkResult result)
    {
        if (result is { status: NetworkResult.NetworkResultStatus.Ok, data: { } data })
            RaiseCargoUpdated(ThriftCodec.FromBytes<CargoData>(data));
    }

    internal static void RaiseCargoUpdated(CargoData cargo) => CargoUpdated.Raise(handler => handler(null, cargo));
}
