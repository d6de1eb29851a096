using System.Text;
using Thrift;
using Thrift.Protocol;
using Thrift.Transport.Client;

namespace Pellorin.Protocol;

/// <summary>
/// Turns records into bytes and text and back: compact for the wire and the caches, JSON for copies in the preferences.
/// What is no such record ends in a <see cref="TProtocolException"/> that says what is wrong.
/// </summary>
public static class ThriftCodec
{
    static readonly TProtocolFactory compact = new TCompactProtocol.Factory();
    static readonly TProtocolFactory json = new TJsonProtocol.Factory();

    public static byte[] ToBytes(Record record) => Write(record, compact);

    public static string ToJson(Record record) => Encoding.UTF8.GetString(Write(record, json));

    public static T FromBytes<T>(byte[] bytes) where T : Record, new() => Read(new T(), bytes, compact);

    /// <summary>Null, and a warning, for an answer that is none: a foreign page on the way says 200, too.</summary>
    public static T? TryRead<T>(byte[]? answer) where T : Record, new()
    {
        try
        {
            return FromBytes<T>(answer ?? []);
        }
        catch (TProtocolException error)
        {
            Qeltlogger.LogWarning(error.Message);
            return null;
        }
    }

    public static T FromJson<T>(string json) where T : Record, new() => Read(new T(), Encoding.UTF8.GetBytes(json), ThriftCodec.json);

    /// <summary>Reads over a record that is in use: what the bytes leave out stays as it was.</summary>
    public static void Update(Record record, byte[] bytes) => Read(record, bytes, compact);

    static byte[] Write(Record record, TProtocolFactory protocol)
    {
        using var buffer = new TMemoryBufferTransport(new TConfiguration());
        record.Write(protocol.GetProtocol(buffer));
        return buffer.GetBuffer();
    }

    static T Read<T>(T record, byte[] bytes, TProtocolFactory protocol) where T : Record
    {
        try
        {
            using var buffer = new TMemoryBufferTransport(bytes, new TConfiguration());
            record.Read(protocol.GetProtocol(buffer));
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
