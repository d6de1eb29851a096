namespace Pellorin.Protocol;

/// <summary>The exception for a request that has failed in all attempts, with the result of the last attempt.</summary>
public sealed class NetworkRequestException(NetworkResult result)
    : Exception($"The request ended with {result.status} ({(int)result.response}).")
{
    public NetworkResult networkResult => result;
}
