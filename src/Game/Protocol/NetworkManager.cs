using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Protocol;

/// <summary>Sends the player's actions to the server, in numbered batches.</summary>
public sealed class NetworkManager : LoadingStateHandler
{
    public static NetworkManager? instance => Single<NetworkManager>.Instance;
}
