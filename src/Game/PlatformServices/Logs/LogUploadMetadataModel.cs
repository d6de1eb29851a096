namespace Pellorin.PlatformServices;

/// <summary>The information that the log service receives as JSON with an uploaded log: the id of the player whose log it is.</summary>
public sealed record LogUploadMetadataModel(long PlayerId);
