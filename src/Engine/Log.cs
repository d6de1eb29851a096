using System.Text.RegularExpressions;

namespace Pellorin.Engine;

public enum LogKind { Info, Warning, Error, Exception }

public sealed record LogEntry(LogKind Kind, string Text, string StackTrace);

/// <summary>The log for messages and caught errors.</summary>
/// <remarks>This class only raises an event for each entry; the game writes the entries to its log files.</remarks>
public static partial class Log
{
    /// <summary>Raised for each log entry, on the thread that logs it.</summary>
    public static event Action<LogEntry>? Written;

    public static void Info(string text) => Write(LogKind.Info, text);

    public static void Warning(string text) => Write(LogKind.Warning, text);

    public static void Error(string text) => Write(LogKind.Error, text);

    /// <summary>Logs a caught exception with its stack trace, and with a description of what has failed.</summary>
    /// <param name="where">What failed, such as a component or the path of a file.</param>
    public static void Error(Exception error, object where) =>
        Write(LogKind.Exception, $"{error.GetType().Name}: {error.Message} (in {where})", error.ToString());

    /// <summary>
    /// Logs the error if a background task fails, with a description of what has failed (<paramref name="where"/>). Call it for each task
    /// that is not awaited.
    /// </summary>
    public static void LogFailure(this Task task, object where)
    {
        if (task.IsCompletedSuccessfully)
            return;
        if (task.IsFaulted)
            Error(task.Exception.InnerException!, where);
        else
            task.ContinueWith(static (failed, state) => Error(failed.Exception!.InnerException!, state!), where, CancellationToken.None,
                TaskContinuationOptions.OnlyOnFaulted | TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
    }

    /// <summary>Returns the text with every secret key replaced by "…", so that it can be logged.</summary>
    /// <remarks>All keys of the game and its server consist of 32 hexadecimal digits, also the key in the server's address.</remarks>
    public static string WithoutSecrets(string text) => Secret().Replace(text, "…");

    static void Write(LogKind kind, string text, string stackTrace = "") =>
        Written?.Invoke(new(kind, WithoutSecrets(text), WithoutSecrets(stackTrace)));

    [GeneratedRegex(@"\b[0-9a-f]{32}\b")]
    private static partial Regex Secret();
}
