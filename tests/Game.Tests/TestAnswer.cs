/*
 * Describes one reply to an HTTP request of the game. TestServer.Handle first waits for After on
 * the test's clock, then throws if Status is 0, and otherwise calls ToResponse.
 */
using System.Net;
using Pellorin.Protocol;

namespace Pellorin;

/// <param name="Status">0: the line dies before the answer arrives.</param>
public sealed record TestAnswer(int Status, byte[]? Body = null)
{
    public static readonly TestAnswer Never = new(200) { After = 1e6 };

    public TestAnswer(Protocol.Record record) : this(200, ThriftCodec.ToBytes(record))
    {
    }

    /// <summary>Seconds of the test's clock.</summary>
    public double After { get; init; }

    public string? Cookie { get; init; }
    public string? Encoding { get; init; }

    public HttpResponseMessage ToResponse()
    {
        var response = new HttpResponseMessage((HttpStatusCode)Status) { Content = new ByteArrayContent(Body ?? []) };
        // This only sets the header, so Body must already be encoded.
        if (Encoding != null)
            response.Content.Headers.ContentEncoding.Add(Encoding);
        if (Cookie != null)
            response.Headers.Add("Set-Cookie", Cookie);
        return response;
    }
}
