/*
 * Sends requests through the game's HTTP code to a listener on this machine and checks the
 * results, headers, cookies, timeouts and logs. The constructor picks a free port and creates the
 * controller whose configuration the tests change; a test then calls Listen when it wants a
 * server. Listen passes requests to Answer, which records them in heard and shapes the reply by
 * words in the query, such as silent, damaged or status=409. The network runs in real time while
 * Pass moves the test's clock, so tests that need both alternate between them.
 */
using System.IO.Compression;
using System.IO.Pipelines;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Status = Pellorin.Protocol.NetworkResult.NetworkResultStatus;

namespace Pellorin.Protocol;

/// <summary>Tests requests over a real HTTP connection. Only the timeouts run on the test's clock.</summary>
public sealed class HttpConnectionTests : GameTest
{
    readonly HttpListener listener = new();
    readonly List<string> heard = [];
    readonly string url;

    public HttpConnectionTests()
    {
        // Port 0 lets the system choose a free port. It is read while the socket is open, and
        // leaving the block frees it for the listener.
        using (var port = new TcpListener(IPAddress.Loopback, 0))
        {
            port.Start();
            url = $"http://localhost:{((IPEndPoint)port.LocalEndpoint).Port}/";
        }
        App.Scenes.Open.Last().Add(new SceneObject("session") { new AppController(), new Localization() });
    }

    static AppConfig Config => AppController.instance!.appConfig;

    [Theory]
    [InlineData("", "localhost")]
    [InlineData("game.example", "game.example")]
    public void Requests_accept_gzip_and_send_the_cookies_of_earlier_replies(string hostOverride, string host)
    {
        // The request still goes to url; the override changes just the host name that the server
        // sees.
        Config.base_url = [new(Config.connection, url, hostOverride)];
        Listen();
        Assert.False(HttpRequestManager.HasCookies(url));
        var first = Send(Request.RequestType.POST, "");
        var second = Send(Request.RequestType.POST, "");
        var third = Send(Request.RequestType.GET, "?status=409");

        Assert.Equal((200, Status.Ok, "answer"), Describe(first));
        Assert.Equal((200, Status.Ok, "answer"), Describe(second));
        Assert.Equal((409, Status.LogicalError, "answer"), Describe(third));
        // An empty body gives empty data, not null, and Describe keeps the two apart.
        Assert.Equal((200, Status.Ok, ""), Describe(Send(Request.RequestType.GET, "?empty")));
        Assert.Equal((200, Status.Ok, "answer"), Describe(Send(Request.RequestType.GET, "?foreignCookie")));
        Assert.True(HttpRequestManager.HasCookies(url));
        // The first request has no cookie yet, so its line ends in a space; the GET has neither
        // content type nor body, which leaves three spaces in a row.
        Assert.Equal([
            $"POST {host} gzip application/x-www-form-urlencoded a=1& ",
            $"POST {host} gzip application/x-www-form-urlencoded a=1& session=7",
            $"GET {host} gzip   session=7",
        ], heard.Take(3));
    }

    [Fact]
    public void Connection_failures_and_timeouts_are_returned_as_results()
    {
        Config.base_url = [new(Config.connection, url)];
        // Nothing listens on the port yet, so the connection itself fails.
        Assert.Equal((0, Status.NetworkError, null), Describe(Send(Request.RequestType.POST, "")));

        Listen();
        // The reply claims to be gzip but holds plain text, so reading it fails and its status 200
        // is not reported.
        Assert.Equal((0, Status.Unknown, null), Describe(Send(Request.RequestType.POST, "?damaged")));
        // Without this, the wait below would end at once because of the earlier request.
        heard.Clear();
        var silent = HttpRequestManager.SendRequest(NewRequest(Request.RequestType.POST, "?silent"), TimeSpan.FromSeconds(5), Guid.Empty);
        // The request has to arrive in real time before the clock moves; 4.9 seconds then stay
        // within the limit of 5, and 5.1 exceed it.
        Wait(Task.Run(() => SpinWait.SpinUntil(() => heard.Count > 0, 20_000)));
        Pass(4.9);
        Assert.False(silent.IsCompleted);
        Pass(0.2);
        Assert.Equal((408, Status.Timeout, null), Describe(Wait(silent)));

        var client = new WebClientExtended(TimeSpan.FromSeconds(5)) { Headers = { ["Content-Type"] = "application/octet-stream" } };
        Assert.NotEmpty(Wait(client.UploadDataAsync(url, [1])));
        Assert.Contains(heard, request => request.Contains("application/octet-stream"));
        // Here a status of 500 is thrown as an exception, not returned as a result.
        Assert.Throws<HttpRequestException>(() => Wait(client.UploadDataAsync(url + "?status=500", [1])));
    }

    /// <summary>The headers of the response have arrived, but its body never does. The game would otherwise wait for it forever.</summary>
    [Fact]
    public void An_incomplete_response_times_out()
    {
        // Nothing writes to this pipe, so reading the body never ends.
        var stalled = new HttpResponseMessage { Content = new StreamContent(new Pipe().Reader.AsStream()) };
        using var client = new HttpMessageInvoker(
            new TimeLimitHandler(TimeSpan.FromSeconds(5), new TestNetwork(new(), (_, _) => Task.FromResult(stalled))));
        var response = client.SendAsync(new(HttpMethod.Get, url), default);
        Pass(4.9);
        Assert.False(response.IsCompleted);
        Pass(0.2);
        Assert.ThrowsAny<OperationCanceledException>(() => Wait(response));
    }

    /// <summary>Players upload their logs, and the query of a link can contain a phone number.</summary>
    [Fact]
    public void The_query_of_a_request_is_not_logged()
    {
        Listen();
        // The four queries lead to a success, a status 409, a status 500 and an unreadable body,
        // so the log is checked for each outcome.
        foreach (var query in (string[])["?phone=09121234567", "?phone=09121234567&status=409", "?phone=09121234567&status=500",
            "?phone=09121234567&damaged"])
        {
            var request = SendRequestWrapper.SendAsync(url + "some/path" + query, "", Request.RequestType.GET,
                Request.ContentType.PARAMETERS,
                1, false, null);
            // Sleep gives the real network time, and Pass lets the game's side advance.
            for (; !request.IsCompleted; Thread.Sleep(1))
                Pass(0.01);
        }
        var log = LogLines();
        // Shows that the requests were logged at all; otherwise the next check would pass on an
        // empty log.
        Assert.Contains(log, line => line.Contains("some/path"));
        Assert.DoesNotContain(log, line => line.Contains("09121234567"));
    }

    /// <summary>The secret gives access to the local server, which may belong to another window of the game.</summary>
    [Fact]
    public void The_secret_in_a_server_address_appears_in_neither_log_nor_console()
    {
        const string secret = "0123456789abcdef0123456789abcdef";
        var console = new List<string>();
        void Note(LogEntry entry) => console.Add(entry.Text + entry.StackTrace);
        Log.Written += Note;
        Listen();
        // The callback throws with the secret as its message, so the check also covers exception
        // text, not just the address.
        SendRequestWrapper.Send($"{url}{secret}/some/path", "", _ => throw new FormatException(secret), Request.RequestType.GET, false);
        for (; !console.Exists(text => text.Contains("/some/path")); Thread.Sleep(1))
            Pass(0.01);
        Log.Written -= Note;

        Assert.Contains(LogLines(), line => line.Contains("/some/path"));
        Assert.DoesNotContain(LogLines().Concat(console), line => line.Contains(secret));
    }

    NetworkResult Send(Request.RequestType type, string query) =>
        Wait(HttpRequestManager.SendRequest(NewRequest(type, query), TimeSpan.FromSeconds(5), Guid.Empty));

    Request NewRequest(Request.RequestType type, string query) =>
        new(url + query, "a=1&"u8.ToArray(), null, null, type, Request.ContentType.PARAMETERS, false, 1, new SteppedDelayProvider());

    static (int, Status, string?) Describe(NetworkResult result) =>
        ((int)result.response, result.status, result.data == null ? null : Encoding.UTF8.GetString(result.data));

    void Listen()
    {
        // The wildcard accepts any host name, which the test with game.example in the Host header
        // needs.
        listener.Prefixes.Add(url.Replace("localhost", "*"));
        listener.Start();
        _ = Task.Run(async () =>
        {
            while (listener.IsListening)
                Answer(await listener.GetContextAsync());
        });
    }

    void Answer(HttpListenerContext context)
    {
        var (request, response) = (context.Request, context.Response);
        var body = new StreamReader(request.InputStream).ReadToEnd();
        heard.Add($"{request.HttpMethod} {request.UserHostName.Split(':')[0]} {request.Headers["Accept-Encoding"]} {request.ContentType} {body} "
            + request.Headers["Cookie"]);
        // Leaves the request open without a reply, so the caller's timeout has to end it.
        if (request.RawUrl!.Contains("silent"))
            return;
        response.StatusCode = int.Parse(request.QueryString["status"] ?? "200");
        response.AddHeader("Set-Cookie", request.RawUrl.Contains("foreignCookie") ? "other=1; Domain=elsewhere.example"
            : request.UserHostName == "game.example" ? "session=7; Path=/; Domain=game.example" : "session=7; Path=/");
        response.AddHeader("Content-Encoding", "gzip");
        if (request.RawUrl.Contains("damaged"))
            response.OutputStream.Write("answer"u8);
        else if (!request.RawUrl.Contains("empty"))
            using (var gzip = new GZipStream(response.OutputStream, CompressionMode.Compress))
                gzip.Write("answer"u8);
        response.Close();
    }

    public override void Dispose()
    {
        listener.Close();
        base.Dispose();
    }
}
