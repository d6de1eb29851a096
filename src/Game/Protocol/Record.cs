using System.Collections;
using Thrift.Protocol;
using Thrift.Protocol.Entities;
using Thrift.Protocol.Utilities;

namespace Pellorin.Protocol;

/// <summary>
/// One structured message of the server's Thrift interface. A record only declares its fields, as partial properties
/// marked <see cref="RequiredAttribute"/> or <see cref="OptionalAttribute"/> with their ids; the build adds the rest.
/// </summary>
public abstract class Record
{
    /// <summary>What <see cref="ReadField"/> returns for a field to skip, and for an optional field.</summary>
    protected const ulong Unknown = 0, Known = 1UL << 63;
    protected const string Mask = "***";

    protected abstract string RecordName { get; }

    /// <summary>The property names of the required fields, in the order of their ids.</summary>
    protected abstract string[] RequiredFields { get; }

    /// <summary>Fills the record. A field that the input leaves out keeps the value it had.</summary>
    public void Read(TProtocol input)
    {
        input.IncrementRecursionDepth();
        try
        {
            var seen = ReadFields(input);
            for (var i = 0; i < RequiredFields.Length; i++)
                if ((seen & 1UL << i) == 0)
                    throw Missing(RequiredFields[i]);
        }
        finally
        {
            input.DecrementRecursionDepth();
        }
    }

    public void Write(TProtocol output)
    {
        output.IncrementRecursionDepth();
        try
        {
            output.BeginRecord(RecordName);
            WriteFields(output);
            output.EndRecord();
        }
        finally
        {
            output.DecrementRecursionDepth();
        }
    }

    /// <summary>The form for log lines: secrets are masked, lists and maps only named.</summary>
    public override string ToString() =>
        $"{RecordName}({string.Join(", ", PrintedFields().Select(field => $"{field.Name}: {Print(field.Value)}"))})";

    /// <summary>Reads the field's value and returns its bit: 1 &lt;&lt; its place among the required fields.</summary>
    protected abstract ulong ReadField(TProtocol input, short id, TType type);

    protected abstract void WriteFields(TProtocol output);

    protected abstract IEnumerable<(string Name, object? Value)> PrintedFields();

    protected virtual TProtocolException Missing(string field) =>
        new(TProtocolException.INVALID_DATA, $"required field {field} not set");

    ulong ReadFields(TProtocol input)
    {
        var seen = 0UL;
        input.ReadStructBeginAsync().Now();
        while (input.ReadFieldBeginAsync().Now() is { Type: not TType.Stop } field)
        {
            var bit = ReadField(input, field.ID, field.Type);
            if (bit == Unknown)
                TProtocolUtil.SkipAsync(input, field.Type, default).Now();
            seen |= bit;
            input.ReadFieldEndAsync().Now();
        }
        input.ReadStructEndAsync().Now();
        return seen;
    }

    static object? Print(object? value) => value switch
    {
        byte[] => "Binary",
        IList => "List",
        IDictionary => "Map",
        _ => value,
    };
}
