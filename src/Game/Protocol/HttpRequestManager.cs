using System.Net;
using System.Net.Sockets;

namespace Pellorin.Protocol;

/// <summary>
/// Sends each HTTP request once, and returns every outcome, including failures and time-outs, as a <see cref="NetworkResult"/>.
/// </summary>
public static class HttpRequestManager
{
    internal readonly record struct HttpClientConfig(TimeSpan Timeout);

    const HttpStatusCode noProperHttpResponseReceived = 0;

    static readonly Dictionary<HttpClientConfig, HttpMessageInvoker> httpClientPool = [];
    static CookieContainer sharedCookieContainer = new();

    /// <summary>The game server that has most recently sent a session cookie, or null if no server has sent one yet.</summary>
    static ServerConnectionInfo? sessionServer;
    static HttpMessageHandler? network;

    static HttpRequestManager() => App.Starting += () =>
    {
        httpClientPool.Clear();
        sharedCookieContainer = new();
        sessionServer = null;
        network = null;
    };

    /// <summary>Whether the client has received a session cookie from the server at the given URL.</summary>
    public static bool HasCookies(string url)
    {
        if (GetServerConnectionInfoFor(url) is { } server)
            UpdateCookiesForHostOverride(server);
        return sharedCookieContainer.GetCookies(new Uri(url)).Count > 0;
    }

    /// <summary>The lowest-level handler of HTTP requests, through which all HTTP clients of the game access the network.</summary>
    internal static HttpMessageHandler Network => network ??= App.Platform.OpenNetwork(sharedCookieContainer);

    static CookieCollection CurrentCookies => sharedCookieContainer.GetCookies(new Uri(ServerSelector.currentServerBaseUrl.url));

    public static async Task<NetworkResult> SendRequest(Request request, TimeSpan timeout, Guid gameSessionId)
    {
        var link = Request.WithoutQuery(request.url);
        var client = GetHttpClientForConfig(new(timeout));
        try
        {
            using var message = new HttpRequestMessage(GetHttpMethod(request.requestType), request.url);
            message.Headers.Add("Accept-Encoding", "gzip");
            HostOverridePreprocess(request, message);
            CopySessionCookie(request);
            Qeltlogger.Log($"Cookies are '[{string.Join(',', CurrentCookies.Select(cookie => $"\"{cookie.Name}\""))}]' for request {link}");
            if (request.requestType == Request.RequestType.POST)
                message.Content = new ByteArrayContent(request.content)
                {
                    Headers = { ContentType = new("application/x-www-form-urlencoded") },
                };

            using var response = await client.SendAsync(message, default).WithTimeout(timeout + TimeSpan.FromSeconds(1));
            if (response == null)
            {
                Qeltlogger.LogError($"HttpRequestManager: Timeout (not handled by HttpClient after {timeout} + 1!) "
                    + $"happened for a request to {link}.");
                return new(HttpStatusCode.RequestTimeout, NetworkResult.NetworkResultStatus.Timeout, gameSessionId);
            }
            HostOverridePostprocess(request, response);
            if (response.Headers.Contains("Set-Cookie"))
                sessionServer = GetServerConnectionInfoFor(request.url) ?? sessionServer;
            return new(response.StatusCode, Classify(response, link), gameSessionId, await ReadBody(response));
        }
        catch (Exception error) when (error is HttpRequestException or SocketException)
        {
            Qeltlogger.LogError($"HttpRequest to '{link}' failed: {error}");
            return new(noProperHttpResponseReceived, NetworkResult.NetworkResultStatus.NetworkError, gameSessionId);
        }
        catch (OperationCanceledException error)
        {
            Qeltlogger.LogError($"HttpRequest to '{link}' timed out (timeout was {timeout}): {error}");
            return new(HttpStatusCode.RequestTimeout, NetworkResult.NetworkResultStatus.Timeout, gameSessionId);
        }
        catch (Exception error)
        {
            Qeltlogger.LogError($"HttpRequest unhandled exception: {error}");
            return new(noProperHttpResponseReceived, NetworkResult.NetworkResultStatus.Unknown, gameSessionId);
        }
    }

    static NetworkResult.NetworkResultStatus Classify(HttpResponseMessage response, string url)
    {
        if (response.IsSuccessStatusCode)
            return NetworkResult.NetworkResultStatus.Ok;
        if (GameManager.IsLogicalErrors(response.StatusCode))
        {
            Qeltlogger.LogWarning($"HttpRequestManager: Logical error ({response.StatusCode}) happened for a request to {url}.");
            return NetworkResult.NetworkResultStatus.LogicalError;
        }
        Qeltlogger.LogError($"HttpRequestManager: Server error ({response.StatusCode}) happened for a request to {url}.");
        return NetworkResult.NetworkResultStatus.ServerError;
    }

    static async Task<byte[]> ReadBody(HttpResponseMessage response)
    {
        var body = await response.Content.ReadAsByteArrayAsync();
        return response.Content.Headers.ContentEncoding.FirstOrDefault() == "gzip" && body.Length > 0 ? DecompressGZip(body) : body;
    }

    /// <summary>Decompresses gzip data, or throws an exception if the data has another format.</summary>
    public static byte[] DecompressGZip(byte[] data) => Toolbox.GZipDecompress(data);

    internal static HttpMessageInvoker GetHttpClientForConfig(HttpClientConfig config) =>
        httpClientPool.TryGetValue(config, out var client) ? client : httpClientPool[config] = CreateHttpClient(config);

    static HttpMessageInvoker CreateHttpClient(HttpClientConfig config) => new(new TimeLimitHandler(config.Timeout, Network));

    static HttpMethod GetHttpMethod(Request.RequestType requestType) =>
        requestType == Request.RequestType.GET ? HttpMethod.Get : HttpMethod.Post;

    /// <summary>Returns the server in the game's configuration to which the given URL belongs, or null if there is none.</summary>
    static ServerConnectionInfo? GetServerConnectionInfoFor(string url)
    {
        try
        {
            return AppController.instance?.appConfig.base_url.FirstOrDefault(server => url.StartsWith(server.url));
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
            return null;
        }
    }

    /// <summary>Copies the player's session cookie to the server that will receive the request, if that server has no cookie yet.</summary>
    /// <remarks>The game may switch between its servers during a session.</remarks>
    static void CopySessionCookie(Request request)
    {
        if (sessionServer != null && GetServerConnectionInfoFor(request.url) is { } server
            && server.connection == sessionServer.connection && !HasCookies(server.url))
            CopyCookies(new(sessionServer.url), new(server.url));
    }

    // A server that is reached under another host name sets its cookies for that name. The client keeps them for both names.

    static void HostOverridePreprocess(Request request, HttpRequestMessage message)
    {
        if (GetServerConnectionInfoFor(request.url) is not { hasHostOverride: true } server)
            return;
        message.Headers.Host = server.hostOverride;
        UpdateCookiesForHostOverride(server);
    }

    static void HostOverridePostprocess(Request request, HttpResponseMessage response)
    {
        if (GetServerConnectionInfoFor(request.url) is { hasHostOverride: true } server
            && response.Headers.TryGetValues("Set-Cookie", out var cookies))
            foreach (var cookie in cookies)
                StoreCookie(OverrideUri(server), cookie);
    }

    /// <summary>Stores a cookie that a server has sent, unless the cookie was set for a different host.</summary>
    /// <remarks>Cookies for a different host are ignored for all other servers, too.</remarks>
    static void StoreCookie(Uri host, string cookie)
    {
        try
        {
            sharedCookieContainer.SetCookies(host, cookie);
        }
        catch (CookieException)
        {
            Qeltlogger.LogWarning($"HttpRequestManager: A cookie of {host.Host} is not for that host, and was left out.");
        }
    }

    static void UpdateCookiesForHostOverride(ServerConnectionInfo server)
    {
        if (server.hasHostOverride)
            CopyCookies(OverrideUri(server), new Uri(server.url));
    }

    static void CopyCookies(Uri source, Uri destination)
    {
        foreach (Cookie cookie in sharedCookieContainer.GetCookies(source))
            sharedCookieContainer.SetCookies(destination, $"{cookie.Name}={cookie.Value}");
    }

    static Uri OverrideUri(ServerConnectionInfo server) => new($"{new Uri(server.url).Scheme}://{server.hostOverride}");
}
