namespace Pellorin.Protocol;

/// <summary>
/// One call to the game server. It is tried until the server gives a final answer, which a refusal is, too, or the tries are
/// used up. An answer for a session that has ended meanwhile is marked so. Used once.
/// </summary>
public sealed class Request
{
    public enum RequestType { POST, GET }

    /// <summary>What the caller calls the body; every body is sent as a form.</summary>
    public enum ContentType { PARAMETERS, JSON }

    public delegate void CallbackHandler(NetworkResult result);

    static readonly TimeSpan pauseAfterFailure = TimeSpan.FromSeconds(0.5);

    /// <summary>A configuration that says 0 must not fail every request.</summary>
    static readonly TimeSpan shortestTimeout = TimeSpan.FromSeconds(1);

    readonly CallbackHandler? NetworkCallback;
    readonly CallbackHandler? FailureCallback;
    readonly SteppedDelayProvider stepDelayTimeoutProvider;
    Guid gameSessionId;

    public RequestType requestType { get; set; }
    public ContentType contentType { get; set; }

    /// <summary>Opens the reload popup after the last failed try.</summary>
    public bool sendReloadOnServerFailure { get; set; }

    public string url { get; set; }
    public byte[] content { get; set; }

    /// <summary>Tries that have failed.</summary>
    public int retryCounter { get; set; }

    public int maxTryCount { get; set; }

    static AppConfig Config => AppController.instance!.appConfig;

    public Request(string url, byte[] content, CallbackHandler? callback, CallbackHandler? failureCallback, RequestType requestType,
        ContentType contentType, bool sendReloadOnServerFailure, SteppedDelayProvider? stepDelayTimeoutProvider = null)
        : this(url, content, callback, failureCallback, requestType, contentType, sendReloadOnServerFailure,
            Config.network_retry_count, stepDelayTimeoutProvider)
    {
    }

    /// <param name="stepDelayTimeoutProvider">Shared with other requests, the time-outs keep growing from one to the next.</param>
    public Request(string url, byte[] content, CallbackHandler? callback, CallbackHandler? failureCallback, RequestType requestType,
        ContentType contentType, bool sendReloadOnServerFailure, int maxTryCountOverride, SteppedDelayProvider? stepDelayTimeoutProvider)
    {
        this.url = url;
        this.content = content;
        NetworkCallback = callback;
        FailureCallback = failureCallback;
        this.requestType = requestType;
        this.contentType = contentType;
        this.sendReloadOnServerFailure = sendReloadOnServerFailure;
        maxTryCount = maxTryCountOverride;
        this.stepDelayTimeoutProvider = stepDelayTimeoutProvider ?? new()
        {
            initialDelay = TimeSpan.FromSeconds(Config.http_request_timeout_initial),
            maxDelay = TimeSpan.FromSeconds(Config.http_request_timeout_max),
            delayMultiplier = Config.http_request_timeout_multiplier,
            timeToResetDelay = TimeSpan.FromSeconds(60),
        };
    }

    /// <summary>For the log, which may be uploaded: what a link asks for can be a phone number.</summary>
    public static string WithoutQuery(string url) => url.Split('?')[0];

    /// <summary>For any thread. Fails with a <see cref="NetworkRequestException"/> after the last failed try.</summary>
    public Task<NetworkResult> SendRequestAsync()
    {
        if (App.MainThread.IsCurrent)
            return SendRequestFromMainThreadAsync();
        var sending = new TaskCompletionSource<Task<NetworkResult>>(TaskCreationOptions.RunContinuationsAsynchronously);
        App.MainThread.Run(() => sending.SetResult(SendRequestFromMainThreadAsync()));
        return sending.Task.Unwrap();
    }

    public async Task<NetworkResult> SendRequestFromMainThreadAsync()
    {
        gameSessionId = GameManager.CurrentSessionGuid;
        NetworkResult result;
        do
        {
            var timeout = stepDelayTimeoutProvider.GetRetryDelay();
            result = await HttpRequestManager.SendRequest(this, timeout < shortestTimeout ? shortestTimeout : timeout, gameSessionId);
            if (result.status is NetworkResult.NetworkResultStatus.Ok or NetworkResult.NetworkResultStatus.LogicalError)
                return Answer(result);
            Qeltlogger.Log($"Request to {WithoutQuery(url)} failed with server error {result.response}; retryCounter is {retryCounter}.");
            await Task.Delay(pauseAfterFailure, App.Clock);
            retryCounter++;
        }
        while (retryCounter < maxTryCount);
        throw Fail(result);
    }

    NetworkResult Answer(NetworkResult result)
    {
        if (gameSessionId != GameManager.CurrentSessionGuid)
        {
            Qeltlogger.LogWarning($"Request to {WithoutQuery(url)} succeded, but game session is invalidated.");
            result = Invalidate(result);
        }
        NetworkCallback?.Invoke(result);
        return result;
    }

    NetworkRequestException Fail(NetworkResult result)
    {
        var isOfThisSession = gameSessionId == GameManager.CurrentSessionGuid;
        if (!isOfThisSession)
            result = Invalidate(result);
        Qeltlogger.LogError($"Request failed (Server error: {result.response}) after {retryCounter} retries for url '{WithoutQuery(url)}'.");
        FailureCallback?.Invoke(result);
        if (sendReloadOnServerFailure && isOfThisSession && GameManager.instance is { } game && !game.HandleServerErrorCode(result.response, result.status))
            game.OpenReloadGamePopUp("", "response_500", "retry_button", result.status.ToString()); // such as a gateway's 502: whoever asked waits
        return new(result);
    }

    static NetworkResult Invalidate(NetworkResult result) =>
        result with { status = NetworkResult.NetworkResultStatus.GameSessionInvalidated };
}
