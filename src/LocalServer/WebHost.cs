using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;

namespace Pellorin.LocalServer;

/// <summary>Makes a game server and its message broker available over the network, but only to programs on this computer.</summary>
/// <remarks>Other users of the computer and pages in the browser can reach the ports, too, so the addresses contain a secret.</remarks>
public sealed partial class WebHost : IHttpApplication<HttpContext>, IDisposable
{
    readonly string secret;
    readonly KestrelServer http;
    Broker? broker;

    /// <param name="port">The preferred port, or 0 for any free port.</param>
    /// <param name="brokerPort">The preferred port for the message broker, or 0 for any free port.</param>
    /// <param name="secret">The secret in the server's address, as 32 hexadecimal digits. Null creates a new one.</param>
    public WebHost(GameServer game, int port = 0, int brokerPort = 0, string? secret = null)
        : this(Task.FromResult(game), port, brokerPort, secret)
    {
    }

    /// <param name="game">The game server, which may still be loading its content. Requests wait until it is ready.</param>
    public WebHost(Task<GameServer> game, int port = 0, int brokerPort = 0, string? secret = null)
    {
        this.secret = secret ?? GameServer.MakeSecret();
        http = Listen(port);
        Url = http.Features.Get<IServerAddressesFeature>()!.Addresses.Single() + $"/{this.secret}/";
        Game = Task.Run(() => Open(game, brokerPort));
        Game.LogFailure(this);
    }

    /// <summary>The address of the game server, including the secret that the game's requests need.</summary>
    /// <remarks>It ends with a slash. Paths are appended directly.</remarks>
    public string Url { get; }

    /// <summary>The game server. The task completes as soon as the server can answer requests.</summary>
    public Task<GameServer> Game { get; }

    /// <summary>
    /// Replaces the secret in an address of the game server with another one that gives a browser access only to the payment pages. Returns
    /// all other addresses unchanged.
    /// </summary>
    /// <remarks>
    /// The original secret must not reach the browser's command line, because the system shows this line to all users of the computer while
    /// the browser runs.
    /// </remarks>
    public static string ForBrowser(string url) => SecretInAddress().Replace(url, secret => KeyToPages(secret.Value));

    [GeneratedRegex(@"(?<=^http://127\.0\.0\.1:[0-9]+/)[0-9a-f]{32}(?=/)")]
    private static partial Regex SecretInAddress();

    static string KeyToPages(string secret) => GameContent.Hash(Encoding.UTF8.GetBytes(secret));

    public HttpContext CreateContext(IFeatureCollection features) => new DefaultHttpContext(features);

    public async Task ProcessRequestAsync(HttpContext context)
    {
        var address = new Uri(new(Url), context.Request.Path + context.Request.QueryString);
        var key = address.Segments.ElementAtOrDefault(1)?.TrimEnd('/');
        if (key != secret && !(key == KeyToPages(secret) && PaymentPage.Paths.Contains(GameRequest.PathOf(address))))
        {
            // The request may come from a payment page that was opened before the player lost the game's settings. These contain the
            // secret.
            context.Response.StatusCode = 403;
            await context.Response.WriteAsync("This address is no longer valid. Open the page from the game again.");
            return;
        }
        using var request = new HttpRequestMessage(new(context.Request.Method), address)
        {
            Content = new StreamContent(context.Request.Body),
        };
        request.Headers.TryAddWithoutValidation("Cookie", context.Request.Headers.Cookie.ToString());
        try
        {
            using var response = await (await Game).Handle(request, context.RequestAborted);
            context.Response.StatusCode = (int)response.StatusCode;
            foreach (var (name, values) in response.Headers)
                context.Response.Headers[name] = values.ToArray();
            context.Response.ContentType = response.Content.Headers.ContentType?.ToString();
            await response.Content.CopyToAsync(context.Response.Body, context.RequestAborted);
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException)
        {
            context.Abort();
        }
    }

    public void DisposeContext(HttpContext context, Exception? exception)
    {
    }

    public void Dispose()
    {
        Task.WhenAny(Game).Wait(); // Wait for the start to finish. Otherwise it could open a message broker that is never closed.
        broker?.Dispose();
        http.Dispose();
    }

    async Task<GameServer> Open(Task<GameServer> start, int brokerPort)
    {
        var game = await start;
        broker = await Broker.Open(game, brokerPort, secret);
        game.Content.SetAddresses(Url.TrimEnd('/'), broker.Port, secret);
        return game;
    }

    KestrelServer Listen(int port)
    {
        var options = new KestrelServerOptions { AddServerHeader = false };
        options.Listen(IPAddress.Loopback, port);
        var log = NullLoggerFactory.Instance;
        var sockets = new SocketTransportFactory(Options.Create(new SocketTransportOptions()), log);
        var http = new KestrelServer(Options.Create(options), sockets, log);
        try
        {
            http.StartAsync(this, default).GetAwaiter().GetResult();
            return http;
        }
        // The port is taken, or Windows refuses it, because Windows reserves whole ranges of ports.
        catch (Exception error) when (port != 0 && error is IOException or SocketException)
        {
            http.Dispose();
            return Listen(0);
        }
    }
}
