using System.Text;
using Thrift;
using Thrift.Protocol;
using Thrift.Transport.Client;

namespace Pellorin.Protocol;

/// <summary>
/// Converts records to bytes and text, and back. Requests and cached files use a compact binary format, and the preferences use JSON.
/// Throws a <see cref="TProtocolException"/> for data that is not such a record.
/// </summary>
public static class ThriftCodec
{
    static readonly TProtocolFactory compact = new TCompactProtocol.Factory();
    static readonly TProtocolFactory json = new TJsonProtocol.Factory();

    public static byte[] ToBytes(Record record) => Write(record, compact);

    public static string ToJson(Record record) => Encoding.UTF8.GetString(Write(record, json));

    public static T FromBytes<T>(byte[] bytes) where T : Record, new() => Read(new T(), bytes, compact);

    /// <summary>
    /// Reads a record from a response. If the data is not such a record, logs a warning and returns null. This happens if another party
    /// answers the request, such as the log-in page of a public network.
    /// </summary>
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

    /// <summary>Updates an existing record. Fields that are not in the data keep their values.</summary>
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
            // The library throws various errors for incomplete or foreign data, so this converts them all to one type.
            var message = $"{bytes.Length} bytes are no {record.GetType().Name}: {error.Message}";
            throw new TProtocolException(TProtocolException.INVALID_DATA, message, error);
        }
    }
}
