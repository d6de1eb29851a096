using Thrift.Protocol;

namespace Pellorin.Protocol;

/// <summary>The base class of messages whose format comes from an older version of the server's interface.</summary>
/// <remarks>If a required field is missing, the exception has no message.</remarks>
public abstract class LegacyRecord : Record
{
    protected override TProtocolException Missing(string field) => new(TProtocolException.INVALID_DATA, "");
}
