namespace Pellorin.Protocol;

/// <summary>A request failed for good.</summary>
public sealed class NetworkRequestException(NetworkResult result)
    : Exception($"The request ended with {result.status} ({(int)result.response}).")
{
    public NetworkResult networkResult => result;
}
