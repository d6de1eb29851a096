namespace Pellorin.Protocol;

/// <summary>A request to the game server, which is repeated until the server answers or no attempts are left.</summary>
/// <remarks>
/// Both a success and a rejection are answers. A response is marked as outdated if <see cref="GameManager.CurrentSessionGuid"/> has changed
/// since the request was sent.
/// </remarks>
public sealed class Request
{
    public enum RequestType { POST, GET }

    /// <summary>The stated format of a request's body, which has no effect because every body is sent as form data.</summary>
    public enum ContentType { PARAMETERS, JSON }

    public delegate void CallbackHandler(NetworkResult result);

    static readonly TimeSpan pauseAfterFailure = TimeSpan.FromSeconds(0.5);

    /// <summary>The minimum time limit for an attempt, so that requests can succeed even if the configured time limit is 0.</summary>
    static readonly TimeSpan shortestTimeout = TimeSpan.FromSeconds(1);

    readonly CallbackHandler? NetworkCallback;
    readonly CallbackHandler? FailureCallback;
    readonly SteppedDelayProvider stepDelayTimeoutProvider;
    Guid gameSessionId;

    public RequestType requestType { get; set; }
    public ContentType contentType { get; set; }

    /// <summary>Whether the game asks the player to reload if all attempts to send the request have failed.</summary>
    public bool sendReloadOnServerFailure { get; set; }

    public string url { get; set; }
    public byte[] content { get; set; }

    /// <summary>The number of failed attempts to send the request so far.</summary>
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

    /// <summary>Returns the URL without its query, which must not appear in the log because it may contain personal data.</summary>
    /// <remarks>The query may contain a phone number, for example, and logs may be uploaded.</remarks>
    public static string WithoutQuery(string url) => url.Split('?')[0];

    /// <summary>
    /// Sends the request and returns the server's response, or throws a <see cref="NetworkRequestException"/> if all attempts fail.
    /// </summary>
    /// <remarks>Can be called on any thread.</remarks>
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
            // The game has no message of its own for this status code, such as 502 from a gateway. The caller is still waiting for a
            // response, so the game must reload in any case.
            game.OpenReloadGamePopUp("", "response_500", "retry_button", result.status.ToString());
        return new(result);
    }

    static NetworkResult Invalidate(NetworkResult result) =>
        result with { status = NetworkResult.NetworkResultStatus.GameSessionInvalidated };
}
