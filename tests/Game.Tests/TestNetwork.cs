using System.Net;

namespace Pellorin;

/// <summary>
/// Passes all HTTP requests of the game directly to a server in the same test. The server runs on the game's thread and waits on
/// <c>App.Clock</c> only, so when the main thread has no work, every request has ended or waits for the test's clock.
/// </summary>
public sealed class TestNetwork(CookieContainer cookies, Func<HttpRequestMessage, CancellationToken, Task<HttpResponseMessage>> server)
    : HttpMessageHandler
{
    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        var address = request.RequestUri!;
        if (cookies.GetCookieHeader(address) is { Length: > 0 } known)
            request.Headers.Add("Cookie", known);
        var response = await server(request, cancellationToken);
        if (response.Headers.TryGetValues("Set-Cookie", out var added))
            foreach (var cookie in added)
                cookies.SetCookies(address, cookie);
        return response;
    }
}
