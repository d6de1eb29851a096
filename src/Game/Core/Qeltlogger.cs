using System.Collections.Concurrent;

namespace Pellorin.Core;

/// <summary>
/// The client's one log. Any thread may write, and nobody waits: a call only queues its message, with the time of the
/// call. Never log secrets: salts, passwords, codes, tokens, receipts, phone numbers, the query of a link.
/// </summary>
public static class Qeltlogger
{
    public enum LogLevel { Trace, Debug, Info, Warn, Error, Fatal }

    static readonly ConcurrentQueue<(DateTime Time, LogLevel Level, string Message)> pendingFileLogs = new();

    public static void Log(LogLevel level, object message) => pendingFileLogs.Enqueue((DateTime.Now, level, message.ToString() ?? ""));

    public static void Log(object message) => Log(LogLevel.Info, message);

    public static void LogTrace(object message) => Log(LogLevel.Trace, message);

    public static void LogDebug(object message) => Log(LogLevel.Debug, message);

    public static void LogInfo(object message) => Log(LogLevel.Info, message);

    public static void LogWarning(object message) => Log(LogLevel.Warn, message);

    public static void LogError(object message) => Log(LogLevel.Error, message);

    public static void LogFatal(object message) => Log(LogLevel.Fatal, message);

    /// <summary>An exception whole: its kind, message and stack trace.</summary>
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
