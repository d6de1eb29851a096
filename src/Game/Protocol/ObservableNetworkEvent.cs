namespace Pellorin.Protocol;

/// <summary>An action of the player that is reported to the server, with callbacks and other data that only the client uses.</summary>
public sealed class ObservableNetworkEvent : NetworkEvent
{
    /// <summary>Whether the event is sent to the server immediately instead of with the next batch.</summary>
    public bool instant { get; init; }

    /// <summary>Called when the event has been added to a batch that is about to be sent.</summary>
    public Action? sentCallback { get; init; }

    /// <summary>Called when the server has confirmed the event.</summary>
    public Action? receivedCallback { get; init; }
}
