using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Protocol;

/// <summary>Sends the player's actions to the server, in numbered batches.</summary>
public sealed class NetworkManager : LoadingStateHandler
{
    NetEvent.NetworkEventAddedHandler? eventAdded;
    NetEvent.NetworkReceivedEventHandler? eventsReceived;

    public static NetworkManager? instance => Single<NetworkManager>.Instance;

    /// <summary>An event has been queued.</summary>
    public event NetEvent.NetworkEventAddedHandler? EventAdded
    {
        add => Subscribers.AddOnce(ref eventAdded, value);
        remove => Subscribers.Remove(ref eventAdded, value);
    }

    /// <summary>The server has taken a batch.</summary>
    public event NetEvent.NetworkReceivedEventHandler? EventsReceived
    {
        add => Subscribers.AddOnce(ref eventsReceived, value);
        remove => Subscribers.Remove(ref eventsReceived, value);
    }

    public Task FlushBatchList() => Task.CompletedTask;

    public void StartFlushingBatchList()
    {
    }

    public Task ClearAndIgnoreBatchEventList() => Task.CompletedTask;
}
