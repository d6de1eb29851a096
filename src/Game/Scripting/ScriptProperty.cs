using System.Collections;
using System.Reflection;

namespace Pellorin.Scripting;

/// <summary>
/// A public property of a game object that the game rules read and write by its name. It is read through a delegate, which is faster than
/// reflection.
/// </summary>
sealed class ScriptProperty
{
    readonly PropertyInfo property;

    /// <summary>
    /// Reads the property as a number, without creating an object as <see cref="Get"/> does. Null if the property is neither an integer nor
    /// a float.
    /// </summary>
    public Func<object, double>? GetNumber { get; private init; }

    public required Func<object, object?> Get { get; init; }

    public string Name => property.Name;

    public bool IsMap => typeof(IDictionary).IsAssignableFrom(property.PropertyType);

    /// <summary>Returns all readable properties of a type by their names, including inherited ones.</summary>
    public static Dictionary<string, Lazy<ScriptProperty>> AllOf(Type type)
    {
        var properties = new Dictionary<string, Lazy<ScriptProperty>>();
        foreach (var property in type.GetProperties())
            if (property.GetGetMethod() != null && property.GetIndexParameters() is [])
                // A property that hides an inherited one comes first, and TryAdd then ignores the inherited one.
                properties.TryAdd(property.Name, new(() => Bind(type, property)));
        return properties;
    }

    /// <summary>Writes an integer, a float or a text to the property. Does nothing if the property has another type.</summary>
    public void Set(object owner, Variant value)
    {
        if (!TryConvert(value, property.PropertyType, out var converted))
            return;
        if (property.GetSetMethod() == null)
            throw new ArgumentException($"{Name} cannot be written.");
        property.SetValue(owner, converted, BindingFlags.DoNotWrapExceptions, null, null, null);
    }

    /// <summary>Adds or replaces an entry in the dictionary that this property contains.</summary>
    public void SetEntry(object owner, string key, Variant value)
    {
        var map = (IDictionary?)Get(owner) ?? throw new ArgumentException($"{Name} holds no map.");
        var entryType = map.GetType().GetInterfaces()
            .FirstOrDefault(type => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(IDictionary<,>))?
            .GetGenericArguments()[1];
        if (TryConvert(value, entryType, out var converted))
            map[key] = converted;
    }

    ScriptProperty(PropertyInfo property) => this.property = property;

    static ScriptProperty Bind(Type owner, PropertyInfo property) =>
        (ScriptProperty)typeof(ScriptProperty)
            .GetMethod(nameof(Make), BindingFlags.NonPublic | BindingFlags.Static)!
            .MakeGenericMethod(owner, property.PropertyType)
            .Invoke(null, [property])!;

    static ScriptProperty Make<TOwner, TValue>(PropertyInfo property)
    {
        var get = property.GetGetMethod()!.CreateDelegate<Func<TOwner, TValue>>();
        return new ScriptProperty(property)
        {
            Get = owner => get((TOwner)owner),
            GetNumber = get switch
            {
                Func<TOwner, int> getInt => owner => getInt((TOwner)owner),
                Func<TOwner, long> getLong => owner => getLong((TOwner)owner),
                Func<TOwner, float> getFloat => owner => getFloat((TOwner)owner),
                _ => null,
            },
        };
    }

    static bool TryConvert(Variant value, Type? type, out object? converted)
    {
        converted = type == typeof(int) ? (object)value.AsInt
            : type == typeof(float) ? value.AsFloat
            : type == typeof(string) ? value.AsString
            : null;
        return converted != null || type == typeof(string);
    }
}
