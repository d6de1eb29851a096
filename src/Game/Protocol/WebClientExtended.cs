namespace Pellorin.Protocol;

/// <summary>Sends bytes to other services than the game server. Each request has the given time.</summary>
public sealed class WebClientExtended(TimeSpan timeout)
{
    /// <summary>Go with every request.</summary>
    public Dictionary<string, string> Headers { get; } = [];

    /// <summary>Posts the data and gives the answer's body. No answer, a late one and one that reports an error fail.</summary>
    public async Task<byte[]> UploadDataAsync(string url, byte[] data)
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, url) { Content = new ByteArrayContent(data) };
        foreach (var (name, value) in Headers)
            if (!request.Headers.TryAddWithoutValidation(name, value))
                request.Content.Headers.TryAddWithoutValidation(name, value);
        var client = new HttpMessageInvoker(new TimeLimitHandler(timeout, HttpRequestManager.Network));
        using var response = await client.SendAsync(request, default);
        return await response.EnsureSuccessStatusCode().Content.ReadAsByteArrayAsync();
    }
}
