namespace Pellorin.Engine;

/// <summary>The network of a computer that is offline: every HTTP request fails.</summary>
sealed class NoNetwork : HttpMessageHandler
{
    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) =>
        Task.FromException<HttpResponseMessage>(new HttpRequestException("This platform has no network."));
}
