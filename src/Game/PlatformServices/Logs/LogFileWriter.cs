using System.Text;

namespace Pellorin.PlatformServices;

/// <summary>Appends text to the log file of the current day.</summary>
/// <remarks>Only one caller at a time can write.</remarks>
public static class LogFileWriter
{
    static readonly TimeSpan pauseWhenDiskIsFull = TimeSpan.FromMinutes(1);

    static DateTimeOffset disableFileLogUntil;

    /// <summary>The lock for the log files, which must be held while reading or writing them.</summary>
    /// <remarks>Without the lock, a reader could find an incomplete line or a closed file.</remarks>
    public static SemaphoreQueue semaphoreQueue { get; } = new(1, 1);

    /// <summary>Appends text to the log file of the current day.</summary>
    /// <remarks>Does not resume on the game thread, which may be blocked waiting for the same file.</remarks>
    public static async Task WriteLog(string log)
    {
        await semaphoreQueue.Join().ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
        try
        {
            Directory.CreateDirectory(LoggerConfig.LogFilePath);
            await AppendTextAsync(LoggerConfig.LogFileName, log);
        }
        finally
        {
            semaphoreQueue.Release();
        }
    }

    static async Task AppendTextAsync(string filePath, string text)
    {
        if (App.Clock.GetUtcNow() < disableFileLogUntil)
            return;
        try
        {
            await using var stream = new FileStream(filePath, PrivateFile.Options(FileMode.Append));
            await stream.WriteAsync(Encoding.UTF8.GetBytes(text));
        }
        catch (IOException exception) when (IsDiskFull(exception))
        {
            disableFileLogUntil = App.Clock.GetUtcNow() + pauseWhenDiskIsFull;
        }
    }

    /// <summary>Whether the given error means that the disk is full.</summary>
    /// <remarks>The error code is 39 or 112 on Windows, and 28 on other systems.</remarks>
    static bool IsDiskFull(IOException exception) => (exception.HResult & 0xFFFF) is 39 or 112 or 28;
}
