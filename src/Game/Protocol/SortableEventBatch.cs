namespace Pellorin.Protocol;

/// <summary>A list of game events that can be sent and stored.</summary>
public sealed class SortableEventBatch : NetworkEventBatch
{
    public SortableEventBatch() => Events = [];

    public byte[] GetBytes() => ThriftCodec.ToBytes(this);

    public string GetJson() => ThriftCodec.ToJson(this);

    public static string GetJson(NetworkEvent networkEvent) => ThriftCodec.ToJson(networkEvent);
}
