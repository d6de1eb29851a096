using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using Jint.Native;
using Jint.Runtime;

namespace Pellorin.Scripting;

/// <summary>
/// What the program answered: a copy that no longer belongs to the interpreter, so any thread may read it. Objects keep
/// their own properties; functions, and the game's objects, are only known to be there.
/// </summary>
public sealed class JsScriptValue
{
    public static readonly JsScriptValue Undefined = new(JsValue.Undefined);

    readonly JsValue? primitive;
    readonly object? content; // List<JsScriptValue>, OrderedDictionary<string, JsScriptValue>, or null for a function

    /// <summary>A value without parts: undefined, null, a boolean, a number or a string.</summary>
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

    /// <summary>An object that is neither array nor function.</summary>
    public bool IsObject => content is OrderedDictionary<string, JsScriptValue>;

    /// <summary>The elements of an array; any other value is an error.</summary>
    public IReadOnlyList<JsScriptValue> Items =>
        content as List<JsScriptValue> ?? throw new ArgumentException("The value is not an array");

    /// <summary>The own properties of an object; any other value is an error.</summary>
    public IReadOnlyDictionary<string, JsScriptValue> Properties =>
        content as OrderedDictionary<string, JsScriptValue> ?? throw new ArgumentException("The value is not an object");

    /// <summary>An element of an array, undefined where there is none.</summary>
    public JsScriptValue this[int index] => index >= 0 && index < Items.Count ? Items[index] : Undefined;

    /// <summary>A property of an object, undefined where there is none.</summary>
    public JsScriptValue this[string name] => Properties.GetValueOrDefault(name, Undefined);

    /// <summary>A boolean; any other value is an error.</summary>
    public bool AsBoolean() =>
        IsBoolean ? ToBoolean() : throw new ArgumentException($"Expected boolean but got {KindName}");

    /// <summary>Truthiness, as the language has it.</summary>
    public bool ToBoolean() => primitive == null || TypeConverter.ToBoolean(primitive);

    /// <summary>The language's conversion to a number: NaN for what is none.</summary>
    public double ToNumber() => TypeConverter.ToNumber(Primitive());

    /// <summary>The language's conversion to a whole number: cut toward zero, wrapped to 32 bits, 0 for what is no number.</summary>
    public int ToInt32() => TypeConverter.ToInt32(Primitive());

    /// <summary>The language's conversion to a text.</summary>
    public override string ToString() => Primitive().ToString();

    /// <summary>The text that JSON.stringify gives; "null" where it gives none.</summary>
    public string ToJson()
    {
        var buffer = new ArrayBufferWriter<byte>();
        using (var json = new Utf8JsonWriter(buffer, new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, MaxDepth = 100 }))
            Write(json);
        return Encoding.UTF8.GetString(buffer.WrittenSpan);
    }

    /// <summary>The value as plain objects: text, double, bool, object?[], Dictionary&lt;string, object?&gt; or null.</summary>
    public object? ToPlain() => content switch
    {
        List<JsScriptValue> items => items.Select(item => item.ToPlain()).ToArray(),
        OrderedDictionary<string, JsScriptValue> properties =>
            properties.ToDictionary(property => property.Key, property => property.Value.ToPlain()),
        _ => primitive?.ToObject(),
    };

    string KindName => IsArray ? "array" : IsFunction ? "function" : IsObject ? "object" : primitive!.Type.ToString().ToLowerInvariant();

    /// <summary>Arrays and objects convert by way of their text, as in the language.</summary>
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
