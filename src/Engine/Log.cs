using System.Text.RegularExpressions;

namespace Pellorin.Engine;

public enum LogKind { Info, Warning, Error, Exception }

public sealed record LogEntry(LogKind Kind, string Text, string StackTrace);

/// <summary>What the engine has to say, errors of the game's hooks included. The game writes it to its own log.</summary>
public static partial class Log
{
    /// <summary>Raised on the thread that logs.</summary>
    public static event Action<LogEntry>? Written;

    public static void Info(string text) => Write(LogKind.Info, text);

    public static void Warning(string text) => Write(LogKind.Warning, text);

    public static void Error(string text) => Write(LogKind.Error, text);

    /// <summary>An error that was caught at a border; <paramref name="where"/> names what failed.</summary>
    public static void Error(Exception error, object where) =>
        Write(LogKind.Exception, $"{error.GetType().Name}: {error.Message} (in {where})", error.ToString());

    /// <summary>Lets a task run by itself: nobody awaits it, but its failure is logged.</summary>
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

    /// <summary>All keys that the game and its server make are 32 hexadecimal digits, also the one in the server's address.</summary>
    public static string WithoutSecrets(string text) => Secret().Replace(text, "…");

    static void Write(LogKind kind, string text, string stackTrace = "") =>
        Written?.Invoke(new(kind, WithoutSecrets(text), WithoutSecrets(stackTrace)));

    [GeneratedRegex(@"\b[0-9a-f]{32}\b")]
    private static partial Regex Secret();
}
