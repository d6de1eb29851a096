/*
 * Checks that a client built on NonLocalProxy sends requests for other hosts to the default proxy,
 * but reaches this machine directly, and that cookies are stored either way. One listener plays
 * both the proxy and the web server, and Serve tells the roles apart by the form of the request.
 * The default proxy is shared by the whole process, so Dispose puts the earlier one back.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

public sealed class ProxyTests : IDisposable
{
    readonly IWebProxy ofThisMachine = HttpClient.DefaultProxy;

    /// <summary>Simulates two servers: a proxy that requires a user name, and a web server on this machine.</summary>
    readonly TcpListener listener = new(IPAddress.Loopback, 0);

    /// <summary>
    /// A proxy is asked for the full address, a web server only for the path, so the first line of
    /// the request reveals which way it took.
    /// </summary>
    [Theory]
    [InlineData("http://city.example/time", "GET http://city.example/time HTTP/1.1")]
    [InlineData("http://127.0.0.1:PORT/time", "GET /time HTTP/1.1")]
    [InlineData("http://localhost:PORT/time", "GET /time HTTP/1.1")]
    public async Task Requests_use_the_proxy_except_for_addresses_on_this_machine(string url, string asked)
    {
        listener.Start();
        // Port 0 lets the system choose a free port, which is known only after Start.
        var port = ((IPEndPoint)listener.LocalEndpoint).Port;
        HttpClient.DefaultProxy = new WebProxy("127.0.0.1", port) { Credentials = new NetworkCredential("mina", "secret") };
        var cookies = new CookieContainer();
        using var client = new HttpClient(NonLocalProxy.Open(cookies));

        // Serve must already be running while the client waits for its answer, so its task is
        // awaited only afterwards.
        var request = Serve();
        Assert.Equal("noon", await client.GetStringAsync(url.Replace("PORT", port.ToString())));
        Assert.Equal(asked, await request);
        Assert.Equal("session=1", Assert.Single(cookies.GetAllCookies()).ToString()); // Without this cookie, the game could not log in.
    }

    public void Dispose()
    {
        HttpClient.DefaultProxy = ofThisMachine;
        listener.Dispose();
    }

    /// <summary>Answers requests until one is accepted.</summary>
    /// <returns>The first line of the accepted request.</returns>
    async Task<string> Serve()
    {
        while (true)
        {
            using var line = await listener.AcceptTcpClientAsync();
            using var reader = new StreamReader(line.GetStream());
            var request = new List<string>();
            // An empty line ends the headers, and null means that the connection was closed.
            while (await reader.ReadLineAsync() is { Length: > 0 } header)
                request.Add(header);
            // A direct request passes at once. A request to the proxy first gets status 407, and
            // passes when the client repeats it with the user name on a new connection.
            var isKnown = request[0].StartsWith("GET /") || request.Exists(header => header.StartsWith("Proxy-Authorization: Basic "));
            await line.GetStream().WriteAsync(Encoding.ASCII.GetBytes(isKnown
                ? "HTTP/1.1 200 OK\r\nConnection: close\r\nSet-Cookie: session=1\r\nContent-Length: 4\r\n\r\nnoon"
                : "HTTP/1.1 407 Who?\r\nConnection: close\r\nContent-Length: 0\r\nProxy-Authenticate: Basic realm=\"city\"\r\n\r\n"));
            if (isKnown)
                return request[0];
        }
    }
}
