namespace Pellorin.Protocol;

/// <summary>One call to the game server.</summary>
public sealed class Request
{
    public enum RequestType { POST, GET }

    public enum ContentType { PARAMETERS, JSON }

    public delegate void CallbackHandler(NetworkResult result);
}
