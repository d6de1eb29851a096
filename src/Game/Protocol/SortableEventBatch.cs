namespace Pellorin.Protocol;

/// <summary>A list of game events that can be converted to bytes for the server and to JSON for storage.</summary>
public sealed class SortableEventBatch : NetworkEventBatch
{
    public SortableEventBatch() => Events = [];

    public byte[] GetBytes() => ThriftCodec.ToBytes(this);

    public string GetJson() => ThriftCodec.ToJson(this);

    public static string GetJson(NetworkEvent networkEvent) => ThriftCodec.ToJson(networkEvent);
}
