using Thrift.Protocol;

namespace Pellorin.Protocol;

/// <summary>
/// The base class of records from an older version of the server's interface. The error about a missing field has no message.
/// </summary>
public abstract class LegacyRecord : Record
{
    protected override TProtocolException Missing(string field) => new(TProtocolException.INVALID_DATA, "");
}
