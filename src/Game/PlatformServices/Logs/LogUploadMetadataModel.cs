namespace Pellorin.PlatformServices;

/// <summary>The data that accompanies an uploaded log file: the id of the player whose log it is.</summary>
/// <remarks>The log service receives the data as JSON.</remarks>
public sealed record LogUploadMetadataModel(long PlayerId);
