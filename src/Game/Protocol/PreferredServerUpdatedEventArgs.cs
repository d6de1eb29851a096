namespace Pellorin.Protocol;

/// <summary>The arguments of the event that is raised when the client switches to another game server.</summary>
public sealed class PreferredServerUpdatedEventArgs : EventArgs
{
    public required ServerConnectionInfo PreviousServer { get; init; }
    public bool WasPreviousServerReachable { get; init; }
    public required ServerConnectionInfo NewServer { get; init; }
    public bool IsNewServerReachable { get; init; }
}
