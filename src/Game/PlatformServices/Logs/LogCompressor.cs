using System.IO.Compression;

namespace Pellorin.PlatformServices;

/// <summary>Packs all log files into one.</summary>
public static class LogCompressor
{
    /// <summary>Away from the game thread, while nobody writes to the log.</summary>
    /// <returns>The pack's path. It lies there until the next one is made.</returns>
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
        var logs = Directory.GetFiles(folder, "*.log").Order(StringComparer.Ordinal).ToList(); // the oldest day first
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
