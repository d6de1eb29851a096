namespace Pellorin.PlatformServices;

/// <summary>Defines where the game writes its log files, and deletes old ones.</summary>
/// <remarks>Each day has its own file, and only the newest files are kept.</remarks>
public static class LoggerConfig
{
    public const int LogDaysToKeep = 2;

    public static readonly TimeSpan LogFileFlushInterval = TimeSpan.FromMilliseconds(100);

    static LoggerConfig() => App.Starting += () => Log.Written -= EngineLogMessageReceived;

    public static string LogFilePath => Path.Combine(App.Platform.DataFolder, "Log");

    public static string LogFileName => Path.Combine(LogFilePath, $"SobrelLog-{App.Clock.GetLocalNow():yyyy-MM-dd}.log");

    /// <summary>Deletes old log files and starts the log.</summary>
    /// <remarks>Called when the game opens its first scene.</remarks>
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
        // The file names contain the year first, then the month and the day, so sorting by name also sorts by age.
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

    /// <summary>Copies a log message of the game engine to the game's own log.</summary>
    /// <remarks>Called on the thread on which the engine has logged the message.</remarks>
    static void EngineLogMessageReceived(LogEntry entry)
    {
        switch (entry.Kind)
        {
            case LogKind.Error:
                Qeltlogger.Add(Qeltlogger.LogLevel.Error, entry.Text + Trace(entry));
                break;
            case LogKind.Exception:
                Qeltlogger.Add(Qeltlogger.LogLevel.Fatal, entry.Text + Trace(entry));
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
