namespace Pellorin.PlatformServices;

/// <summary>Tells the log service whose log it gets, as JSON.</summary>
public sealed record LogUploadMetadataModel(long PlayerId);
