namespace Pellorin.PlatformServices;

/// <summary>Sends the game's log messages to a crash reporting service.</summary>
/// <remarks>
/// Serious messages become reports. The others are sent together with the next report, as its history. The game rules define whether
/// messages are sent, and which of them are serious.
/// </remarks>
public static class SentryLogger
{
    static Qeltlogger.LogLevel minLogLevelForEvent = Qeltlogger.LogLevel.Error;

    /// <summary>
    /// Whether the game rules allow sending log messages to the crash reporting service. Null until the rules are loaded.
    /// </summary>
    /// <remarks>Messages are sent until then.</remarks>
    static bool? sentryLogEnabled;

    static string playerName = "", playerId = "";

    static SentryLogger() => App.Starting += () =>
        (Client, minLogLevelForEvent, sentryLogEnabled, playerName, playerId) = (null, Qeltlogger.LogLevel.Error, null, "", "");

    /// <summary>The client of the crash reporting service. Null if this build of the game has no account there.</summary>
    public static ICrashReports? Client { get; set; }

    public static void Init(SceneObject owner, string appVersion)
    {
        try
        {
            if (Client == null && owner.Get<AppController>()!.appConfig.sentry_dsn is { Length: > 0 } dsn)
                Client = new SentryReports(dsn, appVersion);
            ScriptEngine.LoadComplete -= InitFromScript;
            ScriptEngine.LoadComplete += InitFromScript;
        }
        catch (Exception error)
        {
            Qeltlogger.LogErrorFormat("An exception occured during initialize Sentry SDK {0}", error);
        }
    }

    public static void SetPlayer(long playerId, string playerName) =>
        (SentryLogger.playerId, SentryLogger.playerName) = (playerId.ToString(), playerName);

    public static void Log(Qeltlogger.LogLevel level, string message)
    {
        if (Client == null || sentryLogEnabled == false)
            return;
        try
        {
            if (level < minLogLevelForEvent)
                Client.AddBreadcrumb(message);
            else
                Client.Send(message, GetLevelSentryString(level), playerName, playerId);
        }
        catch (Exception error)
        {
            // This error goes directly to the file, because the game's log would pass it to this method again.
            WriteToFile("Sentry logger error: " + error);
        }
    }

    static void InitFromScript() => InitFromScriptAndCheckLogEnabled();

    /// <summary>Whether the game rules allow sending log messages to the crash reporting service.</summary>
    /// <remarks>The rules are read only once, unless their answer was invalid.</remarks>
    static bool InitFromScriptAndCheckLogEnabled()
    {
        if (sentryLogEnabled is { } known)
            return known;
        try
        {
            var rules = ScriptEngine.instance!;
            var enabled = rules.GetConstant("CLIENT_SENTRY_LOG_ENABLED");
            if (enabled == "")
            {
                Qeltlogger.LogWarning("constant CLIENT_SENTRY_LOG_ENABLED is missing in script. "
                    + "Will enable sentry logging and use Error as minimum event log.");
                sentryLogEnabled = true;
                return true;
            }
            var isEnabled = int.Parse(enabled) == 1;
            minLogLevelForEvent = ParseMinLogLevelString(rules.GetConstant("CLIENT_SENTRY_MIN_LOG_LEVEL_FOR_EVENT"));
            Qeltlogger.LogInfo(isEnabled
                ? $"Sentry logging is enabled, and minimum log level for event is '{minLogLevelForEvent}'"
                : "Sentry logging is disabled.");
            sentryLogEnabled = isEnabled;
            return isEnabled;
        }
        catch (Exception error)
        {
            WriteToFile($"Getting constant CLIENT_SENTRY_LOG_ENABLED from script failed ({error.Message}). "
                + "Will enable sentry logging and assume Error as minimum event log for now.");
            return true;
        }
    }

    static Qeltlogger.LogLevel ParseMinLogLevelString(string level)
    {
        switch (level.ToLowerInvariant())
        {
            case "warn": return Qeltlogger.LogLevel.Warn;
            case "error": return Qeltlogger.LogLevel.Error;
            case "fatal": return Qeltlogger.LogLevel.Fatal;
        }
        Qeltlogger.LogWarning($"Invalid log level '{level}' for sentry. will assume Error as minimum level for events.");
        return Qeltlogger.LogLevel.Error;
    }

    static string GetLevelSentryString(Qeltlogger.LogLevel level) => level switch
    {
        Qeltlogger.LogLevel.Trace or Qeltlogger.LogLevel.Debug => "debug",
        Qeltlogger.LogLevel.Warn => "warning",
        Qeltlogger.LogLevel.Error => "error",
        Qeltlogger.LogLevel.Fatal => "fatal",
        _ => "info",
    };

    static void WriteToFile(string line) => LogFileWriter.WriteLog(line + "\n").LogFailure(nameof(SentryLogger));
}
