namespace Pellorin.Core;

/// <summary>The address of a game server, as defined in the configuration.</summary>
/// <param name="url">The server's address. Request paths are appended to it without a separator.</param>
/// <param name="hostOverride">The host name to send in the Host header instead of the URL's host. Blank if both are the same.</param>
public sealed record ServerConnectionInfo(AppConfig.Connection connection, string url, string hostOverride = "")
{
    public bool hasHostOverride => !string.IsNullOrWhiteSpace(hostOverride);

    public override string ToString() => $"{connection}::{url}" + (hasHostOverride ? $"::(host={hostOverride})" : "");

    public bool Equals(ServerConnectionInfo? other) => other?.ToString() == ToString();

    public override int GetHashCode() => ToString().GetHashCode();
}
