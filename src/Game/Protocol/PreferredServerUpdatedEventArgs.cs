namespace Pellorin.Protocol;

/// <summary>Another server is the best one now.</summary>
public sealed class PreferredServerUpdatedEventArgs : EventArgs
{
    public bool WasPreviousServerReachable { get; init; }
    public bool IsNewServerReachable { get; init; }
}
