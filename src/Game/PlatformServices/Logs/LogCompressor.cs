using System.IO.Compression;

namespace Pellorin.PlatformServices;

/// <summary>Compresses all log files of the game into a single file, for example to upload them.</summary>
public static class LogCompressor
{
    /// <summary>
    /// Compresses all log files of the game into a single file, and returns the path of that file. The next call deletes the file.
    /// </summary>
    /// <remarks>Runs outside of the game thread. Nothing is written to the log files meanwhile.</remarks>
    public static async Task<string> Compress()
    {
        await Qeltlogger.Flush();
        await LogFileWriter.semaphoreQueue.Join().ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
        try
        {
            return Pack(LoggerConfig.LogFilePath);
        }
        finally
        {
            LogFileWriter.semaphoreQueue.Release();
        }
    }

    static string Pack(string folder)
    {
        foreach (var old in Directory.GetFiles(folder, "*.gz"))
            File.Delete(old);
        var logs = Directory.GetFiles(folder, "*.log").Order(StringComparer.Ordinal).ToList(); // Sorted from the oldest day to the newest.
        Qeltlogger.LogInfoFormat("Found {0} log files. Compressing...", logs.Count);
        var path = Path.Combine(folder, $"SobrelLog-{App.Clock.GetLocalNow():yyyy-MM-dd--HH-mm-ss}.gz");
        using (var pack = new GZipStream(new FileStream(path, PrivateFile.Options(FileMode.Create)), CompressionMode.Compress))
            foreach (var log in logs)
            {
                using var text = File.OpenRead(log);
                text.CopyTo(pack);
            }
        Qeltlogger.LogInfo("Compressed.");
        return path;
    }
}
