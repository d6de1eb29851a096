namespace Pellorin.Protocol;

/// <summary>Handlers and arguments of the event queue's events.</summary>
public static class NetEvent
{
    public delegate void NetworkEventAddedHandler(NetworkManager sender, NetworkEventAddedArgs args);

    public sealed record NetworkEventAddedArgs(ObservableNetworkEvent nevent);

    public delegate void NetworkEventsSentHandler(NetworkManager sender, NetworkEventsSentArgs args);

    /// <param name="eventBatch">The batch itself: what is changed now is sent.</param>
    public sealed record NetworkEventsSentArgs(NetworkEventBatch eventBatch);

    public delegate void NetworkReceivedEventHandler(NetworkManager sender, NetworkReceivedEventArgs args);

    public sealed record NetworkReceivedEventArgs(NetworkResultData? data);
}
