using System.Text;
using Thrift;
using Thrift.Protocol;
using Thrift.Transport.Client;

namespace Pellorin.Protocol;

/// <summary>Converts messages between client and server (<see cref="Record"/>) to bytes or JSON, and back.</summary>
/// <remarks>
/// Requests and cached files use the bytes, a compact binary format, and the preferences use JSON. Throws a
/// <see cref="TProtocolException"/> for data that is not a record of the expected type.
/// </remarks>
public static class ThriftCodec
{
    static readonly TProtocolFactory compact = new TCompactProtocol.Factory();
    static readonly TProtocolFactory json = new TJsonProtocol.Factory();

    public static byte[] ToBytes(Record record) => Write(record, compact);

    public static string ToJson(Record record) => Encoding.UTF8.GetString(Write(record, json));

    public static T FromBytes<T>(byte[] bytes) where T : Record, new() => Read(new T(), bytes, compact);

    /// <summary>Reads a message from the server's response, or returns null if the data is not a message of the expected type.</summary>
    /// <remarks>
    /// Null is returned, with a warning in the log, if another party answers the request, such as the log-in page of a public network.
    /// </remarks>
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

    public static T FromJson<T>(string text) where T : Record, new() => Read(new T(), Encoding.UTF8.GetBytes(text), json);

    /// <summary>
    /// Replaces the fields of an existing record that are contained in the given data, and keeps the values of its other fields.
    /// </summary>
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
            // The library throws various exceptions for incomplete or foreign data. Callers expect a single type, so all of them are
            // converted.
            var message = $"{bytes.Length} bytes are no {record.GetType().Name}: {error.Message}";
            throw new TProtocolException(TProtocolException.INVALID_DATA, message, error);
        }
    }
}
