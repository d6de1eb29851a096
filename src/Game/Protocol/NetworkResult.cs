using System.Net;

namespace Pellorin.Protocol;

/// <summary>The outcome of a request.</summary>
/// <param name="response">408 for a time-out, 0 when no answer came.</param>
/// <param name="requestSessionId">The game session that asked.</param>
/// <param name="data">The body, unpacked; absent when no answer came.</param>
public sealed record NetworkResult(
    HttpStatusCode response, NetworkResult.NetworkResultStatus status, Guid requestSessionId, byte[]? data = null)
{
    public enum NetworkResultStatus
    {
        Ok,
        LogicalError, // The server refuses the request itself: answered, not tried again.
        ServerError,
        Timeout,
        NetworkError,
        Unknown,
        GameSessionInvalidated, // The answer came for a session that is over.
    }
}
