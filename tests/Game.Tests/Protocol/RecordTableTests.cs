/*
 * Runs each test once per record type from AllRecords.Types, starting from the reference JSON of
 * WireVectorTests. The tests alter that JSON, or shrink the binary form to a single byte, and read
 * it back through AllRecords, whose field table says which fields are required. AssertMissing
 * holds the shared expectation for a required field that is absent.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Thrift.Protocol;

namespace Pellorin.Protocol;

/// <summary>Checks for every type of record how it reads fields that are missing, unknown or of another type.</summary>
public class RecordTableTests
{
    public static IEnumerable<object[]> Records => WireVectorTests.Records;

    [Theory, MemberData(nameof(Records))]
    public void Unknown_fields_are_skipped(Type type)
    {
        var json = WireVectorTests.Json(type);
        // The new field goes first: json[1..] drops the opening brace, so {"1":...} becomes
        // {"32000":{...},"1":...}. Its value nests a map, a record and a list, so skipping it has
        // to work recursively.
        var withUnknown = """{"32000":{"map":["str","rec",1,{"a":{"1":{"lst":["i32",2,7,8]}}}]},""" + json[1..];
        Assert.Equal(
            ThriftCodec.ToJson(AllRecords.FromJson(type, json)),
            ThriftCodec.ToJson(AllRecords.FromJson(type, withUnknown)));
    }

    [Theory, MemberData(nameof(Records))]
    public void A_field_of_another_type_counts_as_missing(Type type)
    {
        foreach (var field in AllRecords.Fields(type))
        {
            var fields = JsonNode.Parse(WireVectorTests.Json(type))!;
            // The replacement must differ from the real type, so only double fields get an
            // integer.
            var otherType = field.Property.PropertyType == typeof(double) ? """{"i64":1}""" : """{"dbl":1.5}""";
            fields[$"{field.Id}"] = JsonNode.Parse(otherType);
            // The Thrift library reads lower-case escapes only.
            var json = Regex.Replace(fields.ToJsonString(), @"\\u\w{4}", escape => escape.Value.ToLower());

            if (field.IsRequired)
                AssertMissing(type, field, () => AllRecords.FromJson(type, json));
            else
                Assert.Equal(field.StartsSet, field.IsSet(AllRecords.FromJson(type, json)));
        }
    }

    [Theory, MemberData(nameof(Records))]
    public void The_error_names_the_first_missing_field(Type type)
    {
        var required = AllRecords.Fields(type).Where(field => field.IsRequired).ToList();
        // A lone 0 byte is the stop mark of a record without fields. If nothing is required, it
        // must survive reading and writing unchanged.
        if (required.Count == 0)
            Assert.Equal([0], ThriftCodec.ToBytes(AllRecords.FromBytes(type, [0])));
        else
            AssertMissing(type, required[0], () => AllRecords.FromBytes(type, [0]));

        // On writing, only a reference can be missing, because it starts as null while a value
        // type already has a value.
        if (required.FirstOrDefault(field => !field.Property.PropertyType.IsValueType) is { } reference)
            AssertMissing(type, reference, () => ThriftCodec.ToBytes((Record)Activator.CreateInstance(type)!));
    }

    static void AssertMissing(Type type, AllRecords.Field field, Func<object> action)
    {
        var error = Assert.Throws<TProtocolException>(action);
        var message = type.IsSubclassOf(typeof(LegacyRecord)) ? "" : $"required field {field.Property.Name} not set";
        Assert.Equal(message, error.Message);
        Assert.Equal(TProtocolException.INVALID_DATA, error.GetExceptionType());
    }
}
