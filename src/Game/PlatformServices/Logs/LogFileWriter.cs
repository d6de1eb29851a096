using System.Text;

namespace Pellorin.PlatformServices;

/// <summary>Appends to the day's log file, one writer at a time.</summary>
public static class LogFileWriter
{
    static readonly TimeSpan pauseWhenDiskIsFull = TimeSpan.FromMinutes(1);

    static DateTimeOffset disableFileLogUntil;

    /// <summary>Whoever reads the log files takes this too, or would meet a half-written line or a closed file.</summary>
    public static SemaphoreQueue semaphoreQueue { get; } = new(1, 1);

    /// <summary>Never resumes on the game thread, which may be waiting for the files itself.</summary>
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

    /// <summary>39 and 112 on Windows, 28 elsewhere.</summary>
    static bool IsDiskFull(IOException exception) => (exception.HResult & 0xFFFF) is 39 or 112 or 28;
}
