namespace Pellorin.Protocol;

/// <summary>
/// A request to the game server. It is repeated until the server gives a final answer, such as a success or a rejection, or until no
/// attempts are left. A response that arrives after the end of the game session is marked as outdated.
/// </summary>
public sealed class Request
{
    public enum RequestType { POST, GET }

    /// <summary>The format that the caller states for the body. It has no effect, because every body is sent as form data.</summary>
    public enum ContentType { PARAMETERS, JSON }

    public delegate void CallbackHandler(NetworkResult result);

    static readonly TimeSpan pauseAfterFailure = TimeSpan.FromSeconds(0.5);

    /// <summary>The shortest time limit of an attempt. A configured time limit of 0 must not let every request fail.</summary>
    static readonly TimeSpan shortestTimeout = TimeSpan.FromSeconds(1);

    readonly CallbackHandler? NetworkCallback;
    readonly CallbackHandler? FailureCallback;
    readonly SteppedDelayProvider stepDelayTimeoutProvider;
    Guid gameSessionId;

    public RequestType requestType { get; set; }
    public ContentType contentType { get; set; }

    /// <summary>Whether to ask the player to reload the game after the last failed attempt.</summary>
    public bool sendReloadOnServerFailure { get; set; }

    public string url { get; set; }
    public byte[] content { get; set; }

    /// <summary>The number of failed attempts so far.</summary>
    public int retryCounter { get; set; }

    public int maxTryCount { get; set; }

    static AppConfig Config => AppController.instance!.appConfig;

    public Request(string url, byte[] content, CallbackHandler? callback, CallbackHandler? failureCallback, RequestType requestType,
        ContentType contentType, bool sendReloadOnServerFailure, SteppedDelayProvider? stepDelayTimeoutProvider = null)
        : this(url, content, callback, failureCallback, requestType, contentType, sendReloadOnServerFailure,
            Config.network_retry_count, stepDelayTimeoutProvider)
    {
    }

    /// <param name="stepDelayTimeoutProvider">
    /// Provides the time limit for each attempt. If several requests share the object, the time limits keep growing from one request to the
    /// next.
    /// </param>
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

    /// <summary>
    /// Returns a URL without its query, for the log. The query may contain personal data, such as a phone number, and logs may be uploaded.
    /// </summary>
    public static string WithoutQuery(string url) => url.Split('?')[0];

    /// <summary>
    /// Sends the request and returns the server's answer. Can be called on any thread. Throws a <see cref="NetworkRequestException"/> after
    /// the last failed attempt.
    /// </summary>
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
        if (sendReloadOnServerFailure && isOfThisSession && GameManager.instance is { } game
            && !game.HandleServerErrorCode(result.response, result.status))
            // Other status codes, such as 502 from a gateway, have no message of their own. The caller is still waiting, so the game must
            // reload in any case.
            game.OpenReloadGamePopUp("", "response_500", "retry_button", result.status.ToString());
        return new(result);
    }

    static NetworkResult Invalidate(NetworkResult result) =>
        result with { status = NetworkResult.NetworkResultStatus.GameSessionInvalidated };
}
