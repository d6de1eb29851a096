using System.Text;
using Pellorin.Core;

namespace Pellorin.Protocol;

/// <summary>The one door to the game server.</summary>
public static class SendRequestWrapper
{
    public static Task<NetworkResult> SendAsync(string url, string parameters, Request.RequestType type, bool reloadOnServerFailure) =>
        SendAsync(url, Encoding.UTF8.GetBytes(parameters), type, Request.ContentType.PARAMETERS, 1, reloadOnServerFailure, null);

    /// <summary>There is no line yet: every request fails.</summary>
    public static Task<NetworkResult> SendAsync(string url, byte[] parameters, Request.RequestType type, Request.ContentType contentType,
        int maximumTryCount, bool reloadOnServerFailure, SteppedDelayProvider? stepDelayTimeoutProvider) =>
        Task.FromException<NetworkResult>(new NetworkRequestException(
            new(0, NetworkResult.NetworkResultStatus.NetworkError, GameManager.CurrentSessionGuid)));
}
