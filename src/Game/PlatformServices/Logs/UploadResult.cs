namespace Pellorin.PlatformServices;

public enum UploadStatus { Success, UploadFailed, Disabled }

/// <param name="Key">Where the log service keeps the log; "" if it does not.</param>
public sealed record UploadResult(UploadStatus Status, string Key);
