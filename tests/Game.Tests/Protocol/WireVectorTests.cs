using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Pellorin.Protocol;

/// <summary>Checks every type of record against binary data and JSON that another implementation of the protocol has written.</summary>
public class WireVectorTests
{
    static readonly Dictionary<string, JsonNode> vectors = JsonNode.Parse(File.ReadAllText("Protocol/wire-vectors.json"))!
        .AsArray().ToDictionary(vector => (string)vector!["record"]!, vector => vector!);

    public static IEnumerable<object[]> Records => AllRecords.Types.Select(type => new object[] { type });

    [Theory, MemberData(nameof(Records))]
    public void Records_are_read_and_written_like_the_reference_data(Type type)
    {
        var vector = Vector(type);
        var bytes = Convert.FromHexString((string)vector["compact"]!);
        var json = Json(type);

        var record = AllRecords.FromBytes(type, bytes);
        AssertSame(vector["fields"]!, Describe(record));
        Assert.Equal(bytes, ThriftCodec.ToBytes(record));
        AssertSame(JsonNode.Parse(json)!, JsonNode.Parse(ThriftCodec.ToJson(record))!);
        Assert.Equal(bytes, ThriftCodec.ToBytes(AllRecords.FromJson(type, json)));
    }

    /// <summary>Returns a record of the given type with random values, in the JSON form of the protocol.</summary>
    public static string Json(Type type) => (string)Vector(type)["json"]!;

    static JsonNode Vector(Type type) => vectors[type.Namespace == "Pellorin.Protocol" ? type.Name : "Script" + type.Name];

    static void AssertSame(JsonNode expected, JsonNode actual) =>
        Assert.True(JsonNode.DeepEquals(expected, actual), $"expected {expected}\nbut was {actual}");

    /// <summary>Returns the fields that are set, by their names on the wire, in the format of wire-vectors.json.</summary>
    static JsonNode Describe(object value) => value switch
    {
        Record record => new JsonObject(
            from field in AllRecords.Fields(record.GetType())
            where field.IsSet(record)
            select KeyValuePair.Create(field.WireName, (JsonNode?)Describe(field.Property.GetValue(record)!))),
        byte[] bytes => new JsonObject { ["base64"] = Convert.ToBase64String(bytes) },
        IDictionary map => new JsonObject
        {
            ["map"] = new JsonArray([.. from object key in map.Keys select new JsonArray(Describe(key), Describe(map[key]!))]),
        },
        IList list => new JsonArray([.. list.Cast<object>().Select(Describe)]),
        _ => JsonSerializer.SerializeToNode(value)!,
    };
}
