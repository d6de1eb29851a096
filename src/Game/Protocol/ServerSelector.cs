namespace Pellorin.Protocol;

/// <summary>Finds the game server that responds fastest, and uses it for all following requests.</summary>
/// <remarks>Response times are rounded to two seconds. If they are then equal, the first server in the configuration is chosen.</remarks>
public static class ServerSelector
{
    const long NoAnswer = int.MaxValue; // The score of a server that cannot be reached. Other scores are response times in milliseconds.
    const int roundServerTimesByMilliseconds = 2000;

    static readonly TimeSpan maxWaitForFinishAfterFirstAnswer = TimeSpan.FromSeconds(2);
    static readonly TimeSpan maxWaitForRequest = TimeSpan.FromSeconds(20);

    static ServerConnectionInfo? _currentServerBaseUrl;
    static EventHandler<PreferredServerUpdatedEventArgs>? preferredServerUpdated;
    static SemaphoreQueue selections = new(1, 1);

    static ServerSelector() => App.Starting += () =>
    {
        _currentServerBaseUrl = null;
        preferredServerUpdated = null;
        selections = new(1, 1);
    };

    /// <summary>Raised on the game thread when the client switches to another game server.</summary>
    /// <remarks>The sender is null.</remarks>
    public static event EventHandler<PreferredServerUpdatedEventArgs>? PreferredServerUpdated
    {
        add => Subscribers.AddOnce(ref preferredServerUpdated, value);
        remove => Subscribers.Remove(ref preferredServerUpdated, value);
    }

    /// <summary>The game server to which the client sends its requests.</summary>
    /// <remarks>Before the first selection, this is the first server that is configured for the current connection.</remarks>
    public static ServerConnectionInfo currentServerBaseUrl => _currentServerBaseUrl
        ?? ConfiguredServers(AppController.instance!).FirstOrDefault()
        ?? throw new InvalidOperationException($"No server is configured for the connection {AppController.instance!.connection}.");

    /// <summary>Whether the search for the fastest game server has succeeded at least once since the process started.</summary>
    public static bool IsEverInitialized => _currentServerBaseUrl != null;

    /// <summary>Starts a search for the fastest game server, to which the client then switches, and returns immediately.</summary>
    /// <remarks>Searches run one after another.</remarks>
    public static void SelectBestServer() => Select().LogFailure(nameof(ServerSelector));

    static async Task Select()
    {
        var turn = selections;
        await turn.WaitAsync();
        try
        {
            if (AppController.instance is not { } controller)
                return; // No session is running. The next one starts its own search.
            var servers = ConfiguredServers(controller).ToList();
            var answers = await MeasureResponseTimes(servers, controller.appConfig.serverVersion);
            var scores = CalculateFinalScores(servers, answers).OrderBy(entry => entry.Value).ToList();
            Qeltlogger.Log("ServerSelector.SelectBestServer() finished. Results are (best-first):\n"
                + string.Join("\n", scores.Select(entry => $"{entry.Key} -> {entry.Value}")));
            if (scores.Count == 0)
                AnalyticController.Instance.LogEvent("ServerSelectorNoServerAvailableA");
            else if (!IsServerReachable(scores[0]))
                AnalyticController.Instance.LogEvent("ServerSelectorNoServerAvailableB");
            else
                Switch(scores);
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
            AnalyticController.Instance.LogEvent("ServerSelectorException", new() { ["Exception"] = error.ToString() });
        }
        finally
        {
            turn.Release();
        }
    }

    static IEnumerable<ServerConnectionInfo> ConfiguredServers(AppController controller) =>
        controller.appConfig.base_url.Where(server => server.connection == controller.connection);

    /// <summary>Sends a request to all given servers at once, and returns the response times in milliseconds.</summary>
    /// <remarks>Soon after the first server has answered or failed, the slower servers are ignored.</remarks>
    static async Task<List<(ServerConnectionInfo Server, long Score)>> MeasureResponseTimes(List<ServerConnectionInfo> servers,
        string serverVersion)
    {
        var answers = new List<(ServerConnectionInfo, long)>();
        var probes = Task.WhenAll(servers.Select(server => SendRequestAndGetElapsedTime(server, serverVersion, answers)));
        var startedAt = App.Clock.GetTimestamp();
        var limit = maxWaitForRequest;
        var hasAnswer = false;
        while (!probes.IsCompleted && App.Clock.GetElapsedTime(startedAt) is var elapsed && elapsed < limit)
        {
            if (!hasAnswer && answers.Count > 0)
            {
                hasAnswer = true;
                limit = elapsed + maxWaitForFinishAfterFirstAnswer;
            }
            await Task.Delay(TimeSpan.FromMilliseconds(100), App.Clock);
        }
        if (probes.IsCompleted)
            // Awaiting the completed task throws its unexpected errors, so that they are logged.
            await probes;
        return answers;
    }

    static async Task SendRequestAndGetElapsedTime(
        ServerConnectionInfo server, string serverVersion, List<(ServerConnectionInfo, long)> answers)
    {
        var url = server.url + serverVersion + AppConfig.DEF_SYNC_TIME;
        var startedAt = App.Clock.GetTimestamp();
        var (result, isAnswered) = await Ask(url);
        var score = (long)App.Clock.GetElapsedTime(startedAt).TotalMilliseconds;
        Qeltlogger.Log($"ServerSelector: request to '{url}' finished ({(isAnswered ? "SUCCESS" : "FAIL")}) in {score} ms, "
            + $"with result {result.status} and status code {result.response}.");
        if (result.status == NetworkResult.NetworkResultStatus.GameSessionInvalidated)
            return;
        if (result.status != NetworkResult.NetworkResultStatus.Ok)
        {
            score = NoAnswer;
            AnalyticController.Instance.LogEvent("ServerSelectorServerNotAvailable" + (isAnswered ? "S" : "F"),
                new() { ["Server"] = server.url, ["Error"] = $"F;{result.status};{result.response}" });
        }
        answers.Add((server, score));
    }

    static async Task<(NetworkResult Result, bool IsAnswered)> Ask(string url)
    {
        try
        {
            return (await SendRequestWrapper.SendAsync(url, "", Request.RequestType.POST, reloadOnServerFailure: false), true);
        }
        catch (NetworkRequestException error)
        {
            return (error.networkResult, false);
        }
    }

    /// <summary>
    /// Returns a score for each server that has answered or failed, based mainly on its response time. The lowest score is the best one.
    /// </summary>
    /// <param name="servers">All servers, in the order of the configuration.</param>
    internal static Dictionary<ServerConnectionInfo, long> CalculateFinalScores(
        List<ServerConnectionInfo> servers, List<(ServerConnectionInfo Server, long Score)> answers)
    {
        var scores = new Dictionary<ServerConnectionInfo, long>();
        foreach (var (server, score) in answers)
            scores[server] = Round(score) + servers.IndexOf(server);
        return scores;
    }

    static bool IsServerReachable(KeyValuePair<ServerConnectionInfo, long> entry) => entry.Key != null && entry.Value < Round(NoAnswer);

    static long Round(long score) => score / roundServerTimesByMilliseconds * roundServerTimesByMilliseconds;

    static void Switch(List<KeyValuePair<ServerConnectionInfo, long>> scores)
    {
        var previous = currentServerBaseUrl;
        _currentServerBaseUrl = scores[0].Key;
        if (_currentServerBaseUrl == previous)
            return;
        Qeltlogger.LogWarning($"ServerSelector: CurrentServerBaseUrl has been set to {_currentServerBaseUrl}. (was previously {previous})");
        App.MainThread.Post(_ =>
        {
            var current = currentServerBaseUrl;
            var args = new PreferredServerUpdatedEventArgs
            {
                PreviousServer = previous,
                WasPreviousServerReachable = IsReachable(previous),
                NewServer = current,
                IsNewServerReachable = IsReachable(current),
            };
            preferredServerUpdated.Raise(handler => handler(null, args));
        }, null);
        AnalyticController.Instance.LogEvent("ServerSelectorPreferredServerUpdated",
            new() { ["Server"] = _currentServerBaseUrl.ToString() });

        bool IsReachable(ServerConnectionInfo server) => IsServerReachable(scores.Find(entry => entry.Key == server));
    }
}
