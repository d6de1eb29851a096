namespace Pellorin.Protocol;

/// <summary>
/// Delegates and arguments for the events of <see cref="NetworkManager"/>, which sends the player's actions to the server.
/// </summary>
public static class NetEvent
{
    public delegate void NetworkEventAddedHandler(NetworkManager sender, NetworkEventAddedArgs args);

    public sealed record NetworkEventAddedArgs(ObservableNetworkEvent nevent);

    public delegate void NetworkEventsSentHandler(NetworkManager sender, NetworkEventsSentArgs args);

    /// <summary>The arguments of the event that is raised right before a batch of the player's actions is sent to the server.</summary>
    /// <param name="eventBatch">The batch itself, not a copy. Changes by subscribers are sent, too.</param>
    public sealed record NetworkEventsSentArgs(NetworkEventBatch eventBatch);

    public delegate void NetworkReceivedEventHandler(NetworkManager sender, NetworkReceivedEventArgs args);

    public sealed record NetworkReceivedEventArgs(NetworkResultData? data);
}
