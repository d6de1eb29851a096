namespace Pellorin.PlatformServices;

/// <summary>
/// Forwards the game's log to the crash-report service: what is serious as reports, the rest as the trail that led there. The rules
/// say whether, and what is serious.
/// </summary>
public static class SentryLogger
{
    static Qeltlogger.LogLevel minLogLevelForEvent = Qeltlogger.LogLevel.Error;

    /// <summary>No value until the rules have answered; until then it is on.</summary>
    static bool? sentryLogEnabled;

    static string playerName = "", playerId = "";

    static SentryLogger() => App.Starting += () =>
        (Client, minLogLevelForEvent, sentryLogEnabled, playerName, playerId) = (null, Qeltlogger.LogLevel.Error, null, "", "");

    /// <summary>The service, if this build has an account there.</summary>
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
            WriteToFile("Sentry logger error: " + error); // through the log it would come here again
        }
    }

    static void InitFromScript() => InitFromScriptAndCheckLogEnabled();

    /// <summary>Once in a process, unless the rules' answer makes no sense.</summary>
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
