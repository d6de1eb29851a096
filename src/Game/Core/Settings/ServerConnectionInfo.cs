namespace Pellorin.Core;

/// <summary>A configured server.</summary>
/// <param name="url">Paths are appended to it as they are.</param>
/// <param name="hostOverride">Sent as the Host header in place of the URL's host, unless it is blank.</param>
public sealed record ServerConnectionInfo(AppConfig.Connection connection, string url, string hostOverride = "")
{
    public bool hasHostOverride => !string.IsNullOrWhiteSpace(hostOverride);

    public override string ToString() => $"{connection}::{url}" + (hasHostOverride ? $"::(host={hostOverride})" : "");

    public bool Equals(ServerConnectionInfo? other) => other?.ToString() == ToString();

    public override int GetHashCode() => ToString().GetHashCode();
}
