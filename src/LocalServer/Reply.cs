using System.Net;

namespace Pellorin.LocalServer;

/// <summary>The server's response to a request.</summary>
/// <param name="Status">The HTTP status, or 0 to simulate a lost connection.</param>
public sealed record Reply(int Status, byte[]? Body = null)
{
    public static readonly Reply Forbidden = new(403);
    public static readonly Reply NotFound = new(404);
    public static readonly Reply LostConnection = new(0);

    /// <summary>A response that never arrives, so that the request stays open until the client cancels it.</summary>
    public static readonly Reply Never = new(200) { After = Timeout.InfiniteTimeSpan };

    public Reply(Record record) : this(200, ThriftCodec.ToBytes(record))
    {
    }

    public static implicit operator Reply(Record record) => new(record);

    /// <summary>The delay before the response is sent.</summary>
    public TimeSpan After { get; init; }

    public string? Cookie { get; init; }

    /// <summary>The content type of a page for the browser, or null for responses to the game.</summary>
    public string? ContentType { get; init; }

    internal HttpResponseMessage ToMessage()
    {
        if (Status == 0)
            throw new HttpRequestException("The line is dead.");
        var message = new HttpResponseMessage((HttpStatusCode)Status) { Content = new ByteArrayContent(Body ?? []) };
        if (ContentType != null)
            message.Content.Headers.ContentType = System.Net.Http.Headers.MediaTypeHeaderValue.Parse(ContentType);
        if (Cookie != null)
            message.Headers.Add("Set-Cookie", Cookie);
        return message;
    }
}
