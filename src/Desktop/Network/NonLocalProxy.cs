using System.Net;

namespace Pellorin.Desktop;

/// <summary>The system's proxy server, except for addresses on this computer, because a proxy cannot reach the local game server.</summary>
sealed class NonLocalProxy : IWebProxy
{
    /// <summary>Creates a handler that sends HTTP requests through this proxy and keeps the given cookies.</summary>
    public static HttpMessageHandler Open(CookieContainer cookies) =>
        new SocketsHttpHandler { CookieContainer = cookies, Proxy = new NonLocalProxy() };

    public ICredentials? Credentials
    {
        get => HttpClient.DefaultProxy.Credentials;
        set => HttpClient.DefaultProxy.Credentials = value;
    }

    public Uri? GetProxy(Uri destination) => HttpClient.DefaultProxy.GetProxy(destination);

    public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
}
