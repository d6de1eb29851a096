namespace Pellorin.PlatformServices;

public enum UploadStatus { Success, UploadFailed, Disabled }

/// <summary>The result of uploading a log file.</summary>
/// <param name="Key">
/// The key under which the log service has stored the file. If the upload failed, the key is empty or names the reason.
/// </param>
public sealed record UploadResult(UploadStatus Status, string Key);
