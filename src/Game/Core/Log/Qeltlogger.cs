using System.Collections.Concurrent;
using System.Text;

namespace Pellorin.Core;

/// <summary>Writes messages to the game's log, which must never contain secrets such as passwords. Can be used on any thread.</summary>
/// <remarks>
/// A call queues the message with the current time, and does not wait for the log file. Secrets are salts, passwords, codes, tokens,
/// receipts, phone numbers and the query of a link.
/// </remarks>
public static class Qeltlogger
{
    public enum LogLevel { Trace, Debug, Info, Warn, Error, Fatal }

    static readonly ConcurrentQueue<(DateTimeOffset Time, LogLevel Level, string Message)> pendingFileLogs = new();

    static Platform? writesFor;

    static Qeltlogger() => App.Starting += pendingFileLogs.Clear;

    /// <summary>Raised for each error that the game logs, on the thread that logs it, so that the terminal can show the error.</summary>
    /// <remarks>Errors of the engine raise <see cref="Engine.Log.Written"/> instead.</remarks>
    public static event Action<string>? ErrorLogged;

    /// <summary>Starts to write queued log messages to the log file several times per second.</summary>
    /// <remarks>Later calls in the same run of the application do nothing.</remarks>
    public static void Init()
    {
        if (writesFor == App.Platform)
            return;
        writesFor = App.Platform;
        InitFlushLoop(writesFor).LogFailure(nameof(Qeltlogger));
    }

    /// <summary>Writes all queued messages to the log file and sends them to the crash reporting service.</summary>
    /// <remarks>The game thread may block while it waits for the returned task.</remarks>
    public static Task Flush()
    {
        var block = new StringBuilder();
        while (pendingFileLogs.TryDequeue(out var entry))
        {
            block.Append($"{entry.Time:yyyy-MM-dd HH:mm:ss.ffff} | {entry.Level.ToString().ToUpperInvariant()} | {entry.Message}\n");
            try
            {
                SentryLogger.Log(entry.Level, entry.Message);
            }
            catch
            {
                // The crash reporting service has failed. Logging this error would send another message to the same service, which could
                // fail again.
            }
        }
        return block.Length > 0 ? Write(block.ToString()) : Task.CompletedTask;
    }

    /// <summary>Appends text to the log file. Ignores errors, because there is no other place to report them.</summary>
    static async Task Write(string block) =>
        await LogFileWriter.WriteLog(block).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);

    static async Task InitFlushLoop(Platform application)
    {
        while (writesFor == application)
        {
            await Task.Delay(LoggerConfig.LogFileFlushInterval, application.Clock);
            await Flush();
        }
    }

    public static void Log(LogLevel level, object message)
    {
        var text = Engine.Log.WithoutSecrets(message.ToString() ?? "");
        Add(level, text);
        if (level >= LogLevel.Error)
            ErrorLogged?.Invoke(text);
    }

    internal static void Add(LogLevel level, string text) => pendingFileLogs.Enqueue((App.Clock.GetLocalNow(), level, text));

    public static void Log(object message) => Log(LogLevel.Info, message);

    public static void LogTrace(object message) => Log(LogLevel.Trace, message);

    public static void LogDebug(object message) => Log(LogLevel.Debug, message);

    public static void LogInfo(object message) => Log(LogLevel.Info, message);

    public static void LogWarning(object message) => Log(LogLevel.Warn, message);

    public static void LogError(object message) => Log(LogLevel.Error, message);

    public static void LogFatal(object message) => Log(LogLevel.Fatal, message);

    /// <summary>Logs an exception as an error, with its type, message and stack trace.</summary>
    public static void LogException(Exception exception) => Log(LogLevel.Error, exception);

    public static void LogFormat(LogLevel level, string format, params object?[] args) => Log(level, string.Format(format, args));

    public static void LogFormat(string format, params object?[] args) => LogFormat(LogLevel.Info, format, args);

    public static void LogTraceFormat(string format, params object?[] args) => LogFormat(LogLevel.Trace, format, args);

    public static void LogDebugFormat(string format, params object?[] args) => LogFormat(LogLevel.Debug, format, args);

    public static void LogInfoFormat(string format, params object?[] args) => LogFormat(LogLevel.Info, format, args);

    public static void LogWarningFormat(string format, params object?[] args) => LogFormat(LogLevel.Warn, format, args);

    public static void LogErrorFormat(string format, params object?[] args) => LogFormat(LogLevel.Error, format, args);

    public static void LogFatalFormat(string format, params object?[] args) => LogFormat(LogLevel.Fatal, format, args);
}
