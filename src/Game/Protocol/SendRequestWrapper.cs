/*
 * Turns a URL and a body into a Request, through overloads that differ in body type, callbacks,
 * attempt limit and time limits. All of them end in Ask: Send gets there through Start and returns
 * nothing, while SendAsync returns Ask's task. When an answer arrives, SendRequestCallback logs it
 * with the elapsed time, calls the caller's callback and then reports the time to analytics as an
 * interval. A request without an answer skips these steps and goes to the failure callback, if
 * there is one.
 */
using System.Text;
using static Pellorin.Protocol.Request;

namespace Pellorin.Protocol;

/// <summary>Sends all requests to the game server, and can be used on any thread.</summary>
/// <remarks>
/// A body is a text with form data or the bytes of a record. <c>Send</c> reports the result to callbacks on the game thread, if there are
/// any. A rejection, such as 400 or 404, also counts as an answer and is reported like a success. <c>SendAsync</c> throws a
/// <see cref="NetworkRequestException"/> if there was no answer.
/// </remarks>
public static class SendRequestWrapper
{
    /// <summary>
    /// The time limits in milliseconds by which response times are grouped for the analytics services, from the longest to the shortest.
    /// </summary>
    static readonly int[] responseTimes = [30000, 20000, 15000, 10000, 8000, 5000, 4000, 3000, 2000, 1500, 1000, 500, 250];

    /// <summary>
    /// Sends an empty body and drops the outcome, but an answer is still logged and timed, since
    /// Ask sets a callback of its own.
    /// </summary>
    public static void Send(string url, RequestType type, bool reloadOnServerFailure) =>
        Start(url, [], null, null, type, ContentType.PARAMETERS, null, reloadOnServerFailure);

    public static void Send(string url, string parameters, CallbackHandler? callback, RequestType type, bool reloadOnServerFailure) =>
        Start(url, Bytes(parameters), callback, null, type, ContentType.PARAMETERS, null, reloadOnServerFailure);

    public static void Send(string url, string parameters, CallbackHandler? callback, RequestType type, ContentType contentType,
        bool reloadOnServerFailure) =>
        Start(url, Bytes(parameters), callback, null, type, contentType, null, reloadOnServerFailure);

    public static void Send(string url, byte[] parameters, CallbackHandler? callback, RequestType type, ContentType contentType,
        bool reloadOnServerFailure) =>
        Start(url, parameters, callback, null, type, contentType, null, reloadOnServerFailure);

    public static void Send(string url, string parameters, CallbackHandler? callback, CallbackHandler? failureCallback, RequestType type,
        bool reloadOnServerFailure) =>
        Start(url, Bytes(parameters), callback, failureCallback, type, ContentType.PARAMETERS, null, reloadOnServerFailure);

    public static void Send(string url, string parameters, CallbackHandler? callback, CallbackHandler? failureCallback, RequestType type,
        ContentType contentType, bool reloadOnServerFailure) =>
        Start(url, Bytes(parameters), callback, failureCallback, type, contentType, null, reloadOnServerFailure);

    /// <summary>
    /// The maximum counts attempts, not repeats: with 3, the request gives up after the third
    /// failure. Even with 0 there is one attempt, because Request checks the limit only after a
    /// failure.
    /// </summary>
    public static void Send(string url, string parameters, CallbackHandler? callback, CallbackHandler? failureCallback, RequestType type,
        ContentType contentType, int maximumTryCount, bool reloadOnServerFailure) =>
        Start(url, Bytes(parameters), callback, failureCallback, type, contentType, maximumTryCount, reloadOnServerFailure);

    public static void Send(string url, byte[] parameters, CallbackHandler? callback, CallbackHandler? failureCallback, RequestType type,
        ContentType contentType, bool reloadOnServerFailure) =>
        Start(url, parameters, callback, failureCallback, type, contentType, null, reloadOnServerFailure);

    public static Task<NetworkResult> SendAsync(string url, string parameters, RequestType type, bool reloadOnServerFailure) =>
        Ask(url, Bytes(parameters), type, ContentType.PARAMETERS, null, reloadOnServerFailure, null);

    public static Task<NetworkResult> SendAsync(string url, string parameters, RequestType type, ContentType contentType,
        bool reloadOnServerFailure) =>
        Ask(url, Bytes(parameters), type, contentType, null, reloadOnServerFailure, null);

    public static Task<NetworkResult> SendAsync(string url, string parameters, RequestType type, ContentType contentType,
        int maximumTryCount, bool reloadOnServerFailure, SteppedDelayProvider? stepDelayTimeoutProvider) =>
        Ask(url, Bytes(parameters), type, contentType, maximumTryCount, reloadOnServerFailure, stepDelayTimeoutProvider);

    public static Task<NetworkResult> SendAsync(string url, byte[] parameters, RequestType type, ContentType contentType,
        int maximumTryCount, bool reloadOnServerFailure, SteppedDelayProvider? stepDelayTimeoutProvider) =>
        Ask(url, parameters, type, contentType, maximumTryCount, reloadOnServerFailure, stepDelayTimeoutProvider);

    public static Task<NetworkResult> SendAsync(string url, byte[] parameters, RequestType type, ContentType contentType,
        bool reloadOnServerFailure, SteppedDelayProvider? stepDelayTimeoutProvider) =>
        Ask(url, parameters, type, contentType, null, reloadOnServerFailure, stepDelayTimeoutProvider);

    static byte[] Bytes(string parameters) => Encoding.UTF8.GetBytes(parameters);

    /// <summary>
    /// Ask is not async, so an exception while the request is being created reaches the caller of
    /// Send directly. Later failures end up in the task, which nobody awaits, so they are handled
    /// here.
    /// </summary>
    static void Start(string url, byte[] parameters, CallbackHandler? callback, CallbackHandler? failureCallback, RequestType type,
        ContentType contentType, int? maximumTryCount, bool reloadOnServerFailure) =>
        IgnoreRequestFailure(Ask(url, parameters, type, contentType, maximumTryCount, reloadOnServerFailure, null, callback,
            failureCallback))
            .LogFailure(WithoutQuery(url));

    /// <summary>
    /// Swallows only the lack of an answer. Other exceptions, such as one thrown by a caller's
    /// callback, pass on to LogFailure in Start.
    /// </summary>
    static async Task IgnoreRequestFailure(Task<NetworkResult> request)
    {
        try
        {
            await request;
        }
        catch (NetworkRequestException)
        {
            // The request itself has already logged and reported this failure.
        }
    }

    /// <summary>
    /// The failure callback goes to Request unwrapped, so failed requests add no response time to
    /// the analytics events.
    /// </summary>
    static Task<NetworkResult> Ask(string url, byte[] parameters, RequestType type, ContentType contentType, int? maximumTryCount,
        bool reloadOnServerFailure, SteppedDelayProvider? stepDelayTimeoutProvider,
        CallbackHandler? callback = null, CallbackHandler? failureCallback = null)
    {
        // Taken once, before the first attempt, so the reported time includes failed attempts and
        // the pauses after them. Two failures add about a second, as Request waits half a second
        // after each.
        var startedAt = App.Clock.GetTimestamp();
        CallbackHandler answered = result => SendRequestCallback(result, App.Clock.GetElapsedTime(startedAt), callback, url);
        // Without a count, the number of attempts comes from network_retry_count in the
        // configuration.
        var request = maximumTryCount is { } count
            ? new Request(url, parameters, answered, failureCallback, type, contentType, reloadOnServerFailure, count,
                stepDelayTimeoutProvider)
            : new Request(url, parameters, answered, failureCallback, type, contentType, reloadOnServerFailure, stepDelayTimeoutProvider);
        return request.SendRequestAsync();
    }

    /// <summary>
    /// Runs before the request's task completes, so code awaiting SendAsync continues only after
    /// the logging and the analytics events. The result may be a rejection or have the status
    /// GameSessionInvalidated, so callbacks must check the status.
    /// </summary>
    static void SendRequestCallback(NetworkResult result, TimeSpan elapsed, CallbackHandler? callback, string url)
    {
        // The cast drops fractions, so 250.9 ms counts as 250 and falls into the lowest interval.
        var milliseconds = (long)elapsed.TotalMilliseconds;
        Qeltlogger.Log($"{result.response} NetworkResult, URL: {WithoutQuery(url)}, ResponseTime: {milliseconds}");
        callback?.Invoke(result);
        SendFlurryEventForAPIs(milliseconds, url);
    }

    static void SendFlurryEventForAPIs(long milliseconds, string url)
    {
        var parameters = new Dictionary<string, string> { ["ResponseTime"] = FindResponseTimeInterval(milliseconds) };
        // A player load is reported under both events, so the general one includes it too.
        if (url.Contains(AppConfig.DEF_LOAD_URL, StringComparison.OrdinalIgnoreCase))
            AnalyticController.Instance.LogEvent("API Request Player Load", parameters);
        AnalyticController.Instance.LogEvent("API Request", parameters);
    }

    /// <summary>
    /// For 1200, the limits down to 1500 are passed over and 1000 matches, which gives
    /// "moreThan1000". Exactly 1000 gives "moreThan500", because the comparison is strict.
    /// </summary>
    internal static string FindResponseTimeInterval(long milliseconds)
    {
        // Needs the descending order of responseTimes, as the first limit exceeded wins. In
        // ascending order, 12000 would already stop at 250.
        foreach (var limit in responseTimes)
            if (milliseconds > limit)
                return "moreThan" + limit;
        return "LessThan250";
    }
}
