using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;

namespace Pellorin.LocalServer;

/// <summary>Puts a game server, and what its players tell each other, on ports that only this machine reaches.</summary>
public sealed class WebHost : IHttpApplication<HttpContext>, IDisposable
{
    /// <summary>Stands in the addresses: other users of this machine, and pages in the player's browser, reach the ports as well.</summary>
    readonly string _secret = GameServer.MakeSecret();

    readonly KestrelServer _http;
    Broker? _broker;

    /// <param name="port">The one to take if it is free; 0: any.</param>
    /// <param name="brokerPort">Likewise.</param>
    public WebHost(GameServer game, int port = 0, int brokerPort = 0) : this(Task.FromResult(game), port, brokerPort)
    {
    }

    /// <param name="game">Reads its content meanwhile. Requests wait for it.</param>
    public WebHost(Task<GameServer> game, int port = 0, int brokerPort = 0)
    {
        _http = Listen(port);
        Url = _http.Features.Get<IServerAddressesFeature>()!.Addresses.Single() + $"/{_secret}/";
        Game = Task.Run(() => Open(game, brokerPort));
        Game.LogFailure(this);
    }

    /// <summary>Paths are appended to it as they are. Only whoever was told it may ask.</summary>
    public string Url { get; }

    /// <summary>There as soon as it can answer.</summary>
    public Task<GameServer> Game { get; }

    public HttpContext CreateContext(IFeatureCollection features) => new DefaultHttpContext(features);

    public async Task ProcessRequestAsync(HttpContext context)
    {
        if (!context.Request.Path.StartsWithSegments("/" + _secret))
        {
            context.Response.StatusCode = 403;
            return;
        }
        using var request = new HttpRequestMessage(new(context.Request.Method), new Uri(new(Url), context.Request.Path + context.Request.QueryString))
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
        _broker?.Dispose();
        _http.Dispose();
    }

    async Task<GameServer> Open(Task<GameServer> start, int brokerPort)
    {
        var game = await start;
        _broker = await Broker.Open(game, brokerPort, _secret);
        game.Content.SetAddresses(Url.TrimEnd('/'), _broker.Port, _secret);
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
