using Thrift.Protocol;

namespace Pellorin.Protocol;

/// <summary>The base class of the records that form the game rules, and of <see cref="MessageData"/>.</summary>
/// <remarks>If a required field is missing, the exception has no message.</remarks>
public abstract class LegacyRecord : Record
{
    protected override TProtocolException Missing(string field) => new(TProtocolException.INVALID_DATA, "");
}
