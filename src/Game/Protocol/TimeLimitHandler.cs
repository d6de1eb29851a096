namespace Pellorin.Protocol;

/// <summary>Gives up a request whose whole answer has not arrived in time. The time is that of the game's clock.</summary>
sealed class TimeLimitHandler(TimeSpan timeout, HttpMessageHandler network) : DelegatingHandler(network)
{
    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        using var limit = new CancellationTokenSource(timeout, App.Clock);
        var response = await base.SendAsync(request, limit.Token);
        await response.Content.LoadIntoBufferAsync(limit.Token);
        return response;
    }
}
