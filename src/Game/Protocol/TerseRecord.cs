using Thrift.Protocol;

namespace Pellorin.Protocol;

/// <summary>A record of the interface's older generation, which reports a missing field without a text.</summary>
public abstract class TerseRecord : Record
{
    protected override TProtocolException Missing(string field) => new(TProtocolException.INVALID_DATA, "");
}
