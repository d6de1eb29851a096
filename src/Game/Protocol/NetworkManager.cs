using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Protocol;

/// <summary>Sends the player's actions to the server, in numbered batches.</summary>
public sealed class NetworkManager : LoadingStateHandler
{
    NetEvent.NetworkEventAddedHandler? eventAdded;

    public static NetworkManager? instance => Single<NetworkManager>.Instance;

    /// <summary>An event has been queued.</summary>
    public event NetEvent.NetworkEventAddedHandler? EventAdded
    {
        add => Subscribers.AddOnce(ref eventAdded, value);
        remove => Subscribers.Remove(ref eventAdded, value);
    }
}
