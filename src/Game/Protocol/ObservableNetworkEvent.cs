namespace Pellorin.Protocol;

/// <summary>A game event with what only the client keeps of it.</summary>
public sealed class ObservableNetworkEvent : NetworkEvent
{
    /// <summary>The caller wants it sent at once.</summary>
    public bool instant { get; init; }

    /// <summary>Called when the event goes into a batch.</summary>
    public Action? sentCallback { get; init; }

    /// <summary>Called when the server has taken the event.</summary>
    public Action? receivedCallback { get; init; }
}
