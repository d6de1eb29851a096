using System.Net;

namespace Pellorin.Protocol;

/// <summary>The outcome of an HTTP request: the server's response, or the type of failure.</summary>
/// <param name="response">The HTTP status code. 408 after a time-out, and 0 if no response arrived.</param>
/// <param name="requestSessionId">The id of the game session that sent the request.</param>
/// <param name="data">The decompressed body of the response, or null if no response arrived.</param>
public sealed record NetworkResult(
    HttpStatusCode response, NetworkResult.NetworkResultStatus status, Guid requestSessionId, byte[]? data = null)
{
    public enum NetworkResultStatus
    {
        Ok,
        LogicalError, // The server has rejected the request, so sending it again would not help.
        ServerError,
        Timeout,
        NetworkError,
        Unknown,
        GameSessionInvalidated, // The response belongs to a game session that has ended.
    }
}
