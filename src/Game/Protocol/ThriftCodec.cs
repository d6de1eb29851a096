using System.Text;
using Thrift;
using Thrift.Protocol;
using Thrift.Transport;
using Thrift.Transport.Client;

namespace Pellorin.Protocol;

/// <summary>
/// Turns records into bytes and text and back: compact for the wire and the caches, JSON for copies in the preferences.
/// What is no such record ends in a <see cref="TProtocolException"/> that says what is wrong.
/// </summary>
public static class ThriftCodec
{
    public static byte[] ToBytes(Record record) => Write(record, transport => new TCompactProtocol(transport));

    public static string ToJson(Record record) => Encoding.UTF8.GetString(Write(record, transport => new TJsonProtocol(transport)));

    public static T FromBytes<T>(byte[] bytes) where T : Record, new() => Read(new T(), bytes, transport => new TCompactProtocol(transport));

    public static T FromJson<T>(string json) where T : Record, new() =>
        Read(new T(), Encoding.UTF8.GetBytes(json), transport => new TJsonProtocol(transport));

    /// <summary>Reads over a record that is in use: what the bytes leave out stays as it was.</summary>
    public static void Update(Record record, byte[] bytes) => Read(record, bytes, transport => new TCompactProtocol(transport));

    static byte[] Write(Record record, Func<TTransport, TProtocol> over)
    {
        using var transport = new TMemoryBufferTransport(new TConfiguration());
        record.Write(over(transport));
        return transport.GetBuffer();
    }

    static T Read<T>(T record, byte[] bytes, Func<TTransport, TProtocol> over) where T : Record
    {
        try
        {
            using var transport = new TMemoryBufferTransport(bytes, new TConfiguration());
            record.Read(over(transport));
            return record;
        }
        catch (Exception error) when (error is not TProtocolException)
        {
            // Cut or foreign bytes show as whatever the library ran into.
            var message = $"{bytes.Length} bytes are no {record.GetType().Name}: {error.Message}";
            throw new TProtocolException(TProtocolException.INVALID_DATA, message, error);
        }
    }
}
