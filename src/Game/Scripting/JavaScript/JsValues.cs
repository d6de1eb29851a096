using System.Collections;
using Jint;
using Jint.Native;
using Jint.Native.Function;
using Jint.Native.Object;
using Jint.Runtime;

namespace Pellorin.Scripting;

/// <summary>Converts values between the types of the game and those of the server's JavaScript program.</summary>
/// <remarks>The game's own objects are converted by <see cref="JsGameObjects"/>.</remarks>
static class JsValues
{
    /// <summary>The maximum number of nested levels that are copied from a result of the JavaScript program.</summary>
    /// <remarks>Deeper parts are omitted.</remarks>
    const int MaxDepth = 20;

    /// <summary>The maximum number of values in a result of the JavaScript program.</summary>
    /// <remarks>Without a limit, copying nested lists that contain the same list many times would take forever.</remarks>
    const int MaxParts = 100_000;

    /// <summary>Copies a result of the JavaScript program, so that any thread can read it without the interpreter.</summary>
    /// <remarks>Runs the getters of properties. A reference from an object to itself, also through other objects, is omitted.</remarks>
    public static JsScriptValue Copy(JsValue value)
    {
        var parts = 0;
        return Copy(value, [], ref parts);
    }

    /// <summary>Copies a collection, so that the JavaScript program can use the copy while the game changes the original.</summary>
    /// <remarks>Returns a value that is not a collection unchanged.</remarks>
    public static object? CopyCollection(object? value) => value switch
    {
        string => value,
        IDictionary map => map.Keys.Cast<object>().ToDictionary(key => key.ToString()!, key => CopyCollection(map[key])),
        IEnumerable items => items.Cast<object?>().Select(CopyCollection).ToArray(),
        _ => value,
    };

    /// <summary>
    /// Converts a value from the JavaScript program to the given .NET type, which a property or method of the game requires.
    /// </summary>
    public static object? ToGame(JsValue value, Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (value is JsGameObject { Target: var target } && type.IsInstanceOfType(target))
            return target;
        if (value.IsNull() || value.IsUndefined())
            return type.IsValueType ? Activator.CreateInstance(type) : null;
        if (type.IsEnum)
            return value.IsString() ? Enum.Parse(type, value.ToString()) : Enum.ToObject(type, TypeConverter.ToInt32(value));
        if (type.IsArray && value is JsArray items)
            return ToArray(items, type.GetElementType()!);
        return Type.GetTypeCode(type) switch
        {
            TypeCode.String => TypeConverter.ToString(value),
            TypeCode.Boolean => TypeConverter.ToBoolean(value),
            TypeCode.Int32 => TypeConverter.ToInt32(value),
            TypeCode.Int64 => (long)TypeConverter.ToNumber(value),
            TypeCode.Single => (float)TypeConverter.ToNumber(value),
            TypeCode.Double => TypeConverter.ToNumber(value),
            _ when Copy(value) is var copy && type.IsInstanceOfType(copy) => copy,
            _ when value.IsObject() && type.GetConstructor([typeof(JsScriptValue)]) is { } make => make.Invoke([Copy(value)]),
            _ when Copy(value).ToPlain() is var plain && type.IsInstanceOfType(plain) => plain,
            _ => throw new ArgumentException($"The game takes no {value.Type} for a {type.Name}."),
        };
    }

    static Array ToArray(JsArray items, Type type)
    {
        var array = Array.CreateInstance(type, items.Length);
        var i = 0;
        foreach (var item in items)
            array.SetValue(ToGame(item, type), i++);
        return array;
    }

    static JsScriptValue Copy(JsValue value, Stack<JsValue> around, ref int parts)
    {
        if (++parts > MaxParts)
            throw new InvalidOperationException($"The answer has more than {MaxParts} parts.");
        switch (value)
        {
            case JsString:
                // The interpreter may still store a string in several parts. ToString joins them.
                return new((JsValue)value.ToString());
            case not ObjectInstance:
                return new(value);
            case Function:
                return JsScriptValue.Function;
            case var _ when around.Count == MaxDepth || around.Contains(value):
                return JsScriptValue.Undefined;
        }
        around.Push(value);
        try
        {
            if (value is JsArray array)
            {
                var items = new List<JsScriptValue>();
                foreach (var item in array)
                    items.Add(Copy(item, around, ref parts));
                return new(items);
            }
            var properties = new OrderedDictionary<string, JsScriptValue>();
            var source = (ObjectInstance)value;
            foreach (var name in source.GetOwnPropertyKeys(Types.String))
                if (source.GetOwnProperty(name).Enumerable)
                    properties[name.ToString()] = Copy(source.Get(name, source), around, ref parts);
            return new(properties);
        }
        finally
        {
            around.Pop();
        }
    }
}
