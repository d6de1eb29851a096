/*
 * Runs one tournament match at a time, from its start to the report of its score, and records the
 * steps in analytics and in the log. OnLoaderKilled creates the client and restores a saved match,
 * so it must run before the methods that send requests. StartTournamentMatch keeps the session id
 * in reservedSessionId and in UserPrefs, and EndTournamentMatch uses it up.
 */
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Pellorin.PlatformServices;

/// <summary>Starts and ends the player's matches in the tournaments of the app store Cafe Bazaar.</summary>
/// <remarks>A match continues when the game is closed and opened again.</remarks>
public sealed class BazaarGameHub : LoadingStateHandler
{
    /// <summary>
    /// The relaxed encoder keeps letters outside ASCII readable instead of writing escape codes. It
    /// also leaves HTML characters as they are, so the output suits a log but not a web page.
    /// </summary>
    static readonly JsonSerializerOptions logFormat = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>The id of the player's current match in the app store's tournament, or an empty string.</summary>
    string reservedSessionId = "";

    public static BazaarGameHub? instance => Single<BazaarGameHub>.Instance;

    /// <summary>The client of the app store's tournament service. Null until the loading page has closed.</summary>
    /// <remarks>Tests can replace it.</remarks>
    public IGameHub? gameHub { get; set; }

    public async Task<bool> Connect()
    {
        try
        {
            // Any status but Success counts as not connected, including LoginBazaar. Exceptions
            // end in the catch block, so the caller gets false for them too.
            var isConnected = (await gameHub!.Connect(showPrompts: true)).Status == IGameHub.Status.Success;
            Qeltlogger.Log("connect bazaaaar=  " + isConnected);
            Report("Connect:" + isConnected);
            return isConnected;
        }
        catch (Exception error)
        {
            Report("Connect:Error:" + error.Message);
            Qeltlogger.Log($"connect bazaaaar failed with error: {error}");
            return false;
        }
    }

    public async Task<bool> StartTournamentMatch()
    {
        var metadata = await JsScript.QuestController.cafebazaarEventMetadataKeyAsync();
        var result = await gameHub!.StartTournamentMatch(_appController.appConfig.gamehub_tournament, metadata.ToString());
        if (result.Status != IGameHub.Status.Success)
        {
            ReportFailure("StartTournamentMatch", result);
            Qeltlogger.LogWarning("StartTournamentMatch failed: " + ToJson(result));
            return false;
        }
        Report("StartTournamentMatch:Success");
        Qeltlogger.LogInfo("StartTournamentMatch success: " + ToJson(result));
        // An empty id means that no match is running, so a response without an id is stored as
        // such.
        reservedSessionId = result.SessionId ?? "";
        // The saved copy lets OnLoaderKilled restore the match after a restart.
        App.MainThread.Run(() => UserPrefs.SetString(UserPrefs.prefKey.bazaargamehub_last_tournament, reservedSessionId));
        return true;
    }

    /// <summary>
    /// Ends the player's match in the app store's tournament with the given score. Returns whether the store has accepted the score.
    /// </summary>
    /// <remarks>The match is over even if the store refuses the score.</remarks>
    public async Task<bool> EndTournamentMatch(float score)
    {
        if (reservedSessionId == "")
        {
            Report("EndTournamentMatch:Failed:NoSessionId");
            Qeltlogger.LogInfo("Call `StartTournamentMatch` before!");
            return false;
        }
        // The saved id goes before the request is sent, so a restart while waiting does not bring
        // the match back.
        App.MainThread.Run(() => UserPrefs.DeleteKey(UserPrefs.prefKey.bazaargamehub_last_tournament));
        // The log messages below still need the id after the field has been cleared.
        var session = reservedSessionId;
        var result = await gameHub!.EndTournamentMatch(session, score);
        // Cleared before the status is checked, so a refused score ends the match as well, and a
        // second call stops at the check for an empty id.
        reservedSessionId = "";
        if (result.Status != IGameHub.Status.Success)
        {
            ReportFailure("EndTournamentMatch", result);
            Qeltlogger.LogWarning($"EndTournamentMatch {session},{score} failed: {ToJson(result)}");
            return false;
        }
        Report("EndTournamentMatch:Success");
        Qeltlogger.LogInfo($"EndTournamentMatch {session},{score} success: {ToJson(result)}");
        return true;
    }

    /// <summary>
    /// Returns without waiting for the ranking page; a failure of the task is left to LogFailure.
    /// </summary>
    public void ShowLastTournamentRanking() => Show().LogFailure(this);

    public Task<IGameHub.Result> GetLastTournamentRanking() => Get("GetLastTournamentRanking", gameHub!.GetLastTournamentRanking);

    public Task<IGameHub.Result> GetTournaments() => Get("GetTournaments", gameHub!.GetTournaments);

    protected override Task OnLoaderKilled()
    {
        gameHub = new LocalGameHub(_appController.appConfig.gamehub_tournament);
        Qeltlogger.LogInfo("BazaarGameHub: Plugin Version: " + gameHub.Version);
        // Must come after the loading has finished, and replaces whatever id the field held.
        reservedSessionId = UserPrefs.GetString(UserPrefs.prefKey.bazaargamehub_last_tournament);
        if (reservedSessionId != "")
            Qeltlogger.LogInfo("BazaarGameHub: Reserved SessionId: " + reservedSessionId);
        return Task.CompletedTask;
    }

    async Task Show()
    {
        Report("ShowLastTournamentRanking");
        var result = await gameHub!.ShowLastTournamentRanking();
        if (result.Status == IGameHub.Status.Success)
            return;
        Report("ShowLastTournamentRanking:Failed");
        Qeltlogger.LogInfo(result.ToString());
    }

    /// <summary>
    /// Reports the name before calling the delegate, so that an attempt is counted even if the
    /// request then fails.
    /// </summary>
    static async Task<IGameHub.Result> Get(string name, Func<Task<IGameHub.Result>> ask)
    {
        Report(name);
        var result = await ask();
        Qeltlogger.LogInfo($"{name}: {result}");
        return result;
    }

    static void Report(string what) => AnalyticController.Instance.LogEvent("BazaarGameHub:" + what);

    /// <summary>
    /// Adds the details to an event such as "BazaarGameHub:EndTournamentMatch:Failed". A missing
    /// message or stack trace is sent as the text "null".
    /// </summary>
    static void ReportFailure(string what, IGameHub.Result result) =>
        AnalyticController.Instance.LogEvent($"BazaarGameHub:{what}:Failed", new()
        {
            ["status"] = result.Status.ToString(),
            ["message"] = result.Message ?? "null",
            ["stacktrace"] = result.StackTrace ?? "null",
        });

    /// <summary>
    /// The options contain no converter for enums, so the status appears as a number, for example 1
    /// for Disconnected.
    /// </summary>
    static string ToJson(IGameHub.Result result) => JsonSerializer.Serialize(result, logFormat);
}
