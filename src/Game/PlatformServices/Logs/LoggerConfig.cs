namespace Pellorin.PlatformServices;

/// <summary>Where the log goes: one file for each day, of which the newest are kept.</summary>
public static class LoggerConfig
{
    public const int LogDaysToKeep = 2;

    public static readonly TimeSpan LogFileFlushInterval = TimeSpan.FromMilliseconds(100);

    static LoggerConfig() => App.Starting += () => Log.Written -= EngineLogMessageReceived;

    public static string LogFilePath => Path.Combine(App.Platform.DataFolder, "Log");

    public static string LogFileName => Path.Combine(LogFilePath, $"SobrelLog-{App.Clock.GetLocalNow():yyyy-MM-dd}.log");

    /// <summary>The first thing that the game runs.</summary>
    public static void Init()
    {
        RemoveOldLogFiles();
        Qeltlogger.Init();
        Qeltlogger.LogInfo("Will save logs at " + LogFileName);
        Qeltlogger.LogInfo("Subscribing to the engine's log messages...");
        Log.Written += EngineLogMessageReceived;
        Qeltlogger.LogInfo("The engine's own log is captured now.");
    }

    static void RemoveOldLogFiles()
    {
        if (!Directory.Exists(LogFilePath))
            return;
        // dates written year first sort by age
        foreach (var path in Directory.GetFiles(LogFilePath, "SobrelLog-*.log").Order(StringComparer.Ordinal).SkipLast(LogDaysToKeep))
        {
            Qeltlogger.LogInfo($"Deleting old log file '{path}'...");
            try
            {
                File.Delete(path);
            }
            catch (Exception exception)
            {
                Qeltlogger.LogError($"Error deleting old log file '{path}': {exception}");
            }
        }
    }

    /// <summary>Comes on whatever thread the engine logged.</summary>
    static void EngineLogMessageReceived(LogEntry entry)
    {
        switch (entry.Kind)
        {
            case LogKind.Error:
                Qeltlogger.LogError(entry.Text + Trace(entry));
                break;
            case LogKind.Exception:
                Qeltlogger.LogFatal(entry.Text + Trace(entry));
                break;
            case LogKind.Warning:
                Qeltlogger.LogWarning(entry.Text);
                break;
            default:
                Qeltlogger.LogInfo(entry.Text);
                break;
        }
    }

    static string Trace(LogEntry entry) => "\r\n\r\nStack Trace:\r\n" + entry.StackTrace.ReplaceLineEndings("\r\n");
}
