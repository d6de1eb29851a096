namespace Pellorin.Protocol;

/// <summary>Another server is the best one now.</summary>
public sealed class PreferredServerUpdatedEventArgs : EventArgs
{
    public required ServerConnectionInfo PreviousServer { get; init; }
    public bool WasPreviousServerReachable { get; init; }
    public required ServerConnectionInfo NewServer { get; init; }
    public bool IsNewServerReachable { get; init; }
}
