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

/// <summary>
/// Puts a game server, and what its players tell each other, on ports that only this machine reaches. Its other users do, too, and
/// so do pages in the player's browser: hence the secret in the addresses.
/// </summary>
public sealed partial class WebHost : IHttpApplication<HttpContext>, IDisposable
{
    readonly string secret;
    readonly KestrelServer http;
    Broker? broker;

    /// <param name="port">The one to take if it is free; 0: any.</param>
    /// <param name="brokerPort">Likewise.</param>
    /// <param name="secret">32 hexadecimal digits; null for new ones.</param>
    public WebHost(GameServer game, int port = 0, int brokerPort = 0, string? secret = null)
        : this(Task.FromResult(game), port, brokerPort, secret)
    {
    }

    /// <param name="game">Reads its content meanwhile. Requests wait for it.</param>
    public WebHost(Task<GameServer> game, int port = 0, int brokerPort = 0, string? secret = null)
    {
        this.secret = secret ?? GameServer.MakeSecret();
        http = Listen(port);
        Url = http.Features.Get<IServerAddressesFeature>()!.Addresses.Single() + $"/{this.secret}/";
        Game = Task.Run(() => Open(game, brokerPort));
        Game.LogFailure(this);
    }

    /// <summary>Paths are appended to it as they are. Only whoever was told it may ask.</summary>
    public string Url { get; }

    /// <summary>There as soon as it can answer.</summary>
    public Task<GameServer> Game { get; }

    /// <summary>
    /// The address for a browser. While that one runs, the system shows it to all users of this machine: so it has another secret,
    /// which opens the payment pages and nothing else.
    /// </summary>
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
            // a payment page is from before the player has lost his settings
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
        Task.WhenAny(Game).Wait(); // or a broker would open that nobody closes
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
        catch (Exception error) when (port != 0 && error is IOException or SocketException) // taken, or refused: Windows keeps whole ranges
        {
            http.Dispose();
            return Listen(0);
        }
    }
}
