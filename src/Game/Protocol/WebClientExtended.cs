namespace Pellorin.Protocol;

/// <summary>Sends data to external web services, but not to the game server.</summary>
/// <param name="timeout">The time limit for each request.</param>
public sealed class WebClientExtended(TimeSpan timeout)
{
    /// <summary>The HTTP headers that are sent with every request.</summary>
    public Dictionary<string, string> Headers { get; } = [];

    /// <summary>Sends data in a POST request and returns the body of the response, or throws an exception if the request fails.</summary>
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
