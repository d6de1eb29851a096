namespace Pellorin.Protocol;

/// <summary>
/// Finds the server that answers fastest, for all requests from then on. Small differences do not count: within the same
/// two seconds the order of the configuration decides.
/// </summary>
public static class ServerSelector
{
    const long NoAnswer = int.MaxValue; // In place of milliseconds.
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

    /// <summary>Raised on the game thread, without a sender.</summary>
    public static event EventHandler<PreferredServerUpdatedEventArgs>? PreferredServerUpdated
    {
        add => Subscribers.AddOnce(ref preferredServerUpdated, value);
        remove => Subscribers.Remove(ref preferredServerUpdated, value);
    }

    /// <summary>The selected server; before the first selection the first one that is configured for the connection.</summary>
    public static ServerConnectionInfo currentServerBaseUrl => _currentServerBaseUrl
        ?? ConfiguredServers(AppController.instance!).FirstOrDefault()
        ?? throw new InvalidOperationException($"No server is configured for the connection {AppController.instance!.connection}.");

    /// <summary>Some server has been selected in this process.</summary>
    public static bool IsEverInitialized => _currentServerBaseUrl != null;

    /// <summary>Starts a selection and returns at once. Selections run one after another.</summary>
    public static void SelectBestServer() => Select().LogFailure(nameof(ServerSelector));

    static async Task Select()
    {
        var turn = selections;
        await turn.WaitAsync();
        try
        {
            if (AppController.instance is not { } controller)
                return; // the next session selects anew
            var servers = ConfiguredServers(controller).ToList();
            var answers = await Probe(servers, controller.appConfig.serverVersion);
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

    /// <summary>Asks all servers at once. The slow ones are left behind soon after the first answer.</summary>
    static async Task<List<(ServerConnectionInfo Server, long Score)>> Probe(List<ServerConnectionInfo> servers, string serverVersion)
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
            await probes; // shows what failed unexpectedly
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

    /// <param name="servers">In the order of the configuration.</param>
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
