using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using Jint.Native;
using Jint.Runtime;

namespace Pellorin.Scripting;

/// <summary>A result of the server's JavaScript program, copied so that any thread may read it.</summary>
/// <remarks>
/// Objects contain only their own properties. Functions have no content, and the game's objects appear without properties.
/// </remarks>
public sealed class JsScriptValue
{
    public static readonly JsScriptValue Undefined = new(JsValue.Undefined);

    readonly JsValue? primitive;
    // The elements of an array (List), the properties of an object (OrderedDictionary), or null for any other value.
    readonly object? content;

    /// <summary>Creates a simple value: undefined, null, a boolean, a number or a string.</summary>
    internal JsScriptValue(JsValue primitive) => this.primitive = primitive;

    internal JsScriptValue(List<JsScriptValue> items) => content = items;

    internal JsScriptValue(OrderedDictionary<string, JsScriptValue> properties) => content = properties;

    JsScriptValue() { }

    internal static JsScriptValue Function { get; } = new();

    public bool IsUndefined => primitive is { Type: Types.Undefined };
    public bool IsNull => primitive is { Type: Types.Null };
    public bool IsBoolean => primitive is { Type: Types.Boolean };
    public bool IsNumber => primitive is { Type: Types.Number };
    public bool IsString => primitive is { Type: Types.String };
    public bool IsArray => content is List<JsScriptValue>;
    public bool IsFunction => this == Function;

    /// <summary>Whether the value is an object, but neither an array nor a function.</summary>
    public bool IsObject => content is OrderedDictionary<string, JsScriptValue>;

    /// <summary>The elements of the value if it is an array. Otherwise, reading this property throws an exception.</summary>
    public IReadOnlyList<JsScriptValue> Items =>
        content as List<JsScriptValue> ?? throw new ArgumentException("The value is not an array");

    /// <summary>The properties of the value if it is an object. Otherwise, reading this property throws an exception.</summary>
    public IReadOnlyDictionary<string, JsScriptValue> Properties =>
        content as OrderedDictionary<string, JsScriptValue> ?? throw new ArgumentException("The value is not an object");

    /// <summary>Returns the array element at the given index, or undefined if there is no such element.</summary>
    public JsScriptValue this[int index] => index >= 0 && index < Items.Count ? Items[index] : Undefined;

    /// <summary>Returns the object's property with the given name, or undefined if there is no such property.</summary>
    public JsScriptValue this[string name] => Properties.GetValueOrDefault(name, Undefined);

    /// <summary>Returns the value as a boolean, or throws an exception if it is not a boolean.</summary>
    public bool AsBoolean() =>
        IsBoolean ? ToBoolean() : throw new ArgumentException($"Expected boolean but got {KindName}");

    /// <summary>Converts any value to a boolean, as JavaScript does. For example, 0 and an empty string are false.</summary>
    public bool ToBoolean() => primitive == null || TypeConverter.ToBoolean(primitive);

    /// <summary>Converts any value to a number, as JavaScript does. Returns NaN if that is not possible.</summary>
    public double ToNumber() => TypeConverter.ToNumber(Primitive());

    /// <summary>Converts any value to a 32-bit integer, as JavaScript does, or returns 0 if the value is not a number.</summary>
    /// <remarks>Cuts off the fraction, and wraps around if the number exceeds 32 bits.</remarks>
    public int ToInt32() => TypeConverter.ToInt32(Primitive());

    /// <summary>Converts any value to text, as JavaScript does.</summary>
    public override string ToString() => Primitive().ToString();

    /// <summary>
    /// Converts the value to JSON, like JSON.stringify. Returns "null" if the value has no JSON form, such as a function.
    /// </summary>
    public string ToJson()
    {
        var buffer = new ArrayBufferWriter<byte>();
        using (var json = new Utf8JsonWriter(buffer, new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, MaxDepth = 100 }))
            Write(json);
        return Encoding.UTF8.GetString(buffer.WrittenSpan);
    }

    /// <summary>Converts the value to .NET objects: string, double, bool, object?[], Dictionary&lt;string, object?&gt; or null.</summary>
    public object? ToPlain() => content switch
    {
        List<JsScriptValue> items => items.Select(item => item.ToPlain()).ToArray(),
        OrderedDictionary<string, JsScriptValue> properties =>
            properties.ToDictionary(property => property.Key, property => property.Value.ToPlain()),
        _ => primitive?.ToObject(),
    };

    string KindName => IsArray ? "array" : IsFunction ? "function" : IsObject ? "object" : primitive!.Type.ToString().ToLowerInvariant();

    /// <summary>
    /// Returns arrays, objects and functions as text, as JavaScript does before it converts them to other types, and simple values
    /// unchanged.
    /// </summary>
    JsValue Primitive() => primitive ?? (content switch
    {
        List<JsScriptValue> items => string.Join(",", items.Select(item => item.IsUndefined || item.IsNull ? "" : item.ToString())),
        null => "function",
        _ => "[object Object]",
    });

    void Write(Utf8JsonWriter json)
    {
        switch (content)
        {
            case List<JsScriptValue> items:
                json.WriteStartArray();
                foreach (var item in items)
                    item.Write(json);
                json.WriteEndArray();
                break;
            case OrderedDictionary<string, JsScriptValue> properties:
                json.WriteStartObject();
                foreach (var (name, value) in properties)
                {
                    if (value.IsUndefined || value.IsFunction)
                        continue;
                    json.WritePropertyName(name);
                    value.Write(json);
                }
                json.WriteEndObject();
                break;
            case null when IsString:
                json.WriteStringValue(ToString());
                break;
            case null when IsBoolean || IsNumber && double.IsFinite(ToNumber()):
                json.WriteRawValue(ToString());
                break;
            default:
                json.WriteNullValue();
                break;
        }
    }
}
