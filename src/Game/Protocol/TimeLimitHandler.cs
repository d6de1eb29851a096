namespace Pellorin.Protocol;

/// <summary>Cancels an HTTP request if its complete response has not arrived within the time limit.</summary>
/// <remarks>The time is measured on the game's clock.</remarks>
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
