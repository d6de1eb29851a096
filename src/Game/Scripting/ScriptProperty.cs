using System.Collections;
using System.Reflection;

namespace Pellorin.Scripting;

/// <summary>A public property of a game object that the game rules read and write by its name.</summary>
/// <remarks>The property is read through a delegate, which is faster than reflection.</remarks>
sealed class ScriptProperty
{
    readonly PropertyInfo property;

    /// <summary>A function that reads the property as a number, or null if the property is neither an integer nor a float.</summary>
    /// <remarks>Unlike <see cref="Get"/>, it creates no object for the number.</remarks>
    public Func<object, double>? GetNumber { get; private init; }

    public required Func<object, object?> Get { get; init; }

    public string Name => property.Name;

    public bool IsMap => typeof(IDictionary).IsAssignableFrom(property.PropertyType);

    /// <summary>Returns all readable properties of the given class by their names, including inherited properties.</summary>
    public static Dictionary<string, Lazy<ScriptProperty>> AllOf(Type type)
    {
        var properties = new Dictionary<string, Lazy<ScriptProperty>>();
        foreach (var property in type.GetProperties())
            if (property.GetGetMethod() != null && property.GetIndexParameters() is [])
                // A property that hides an inherited one comes first, and TryAdd then ignores the inherited one.
                properties.TryAdd(property.Name, new(() => Bind(type, property)));
        return properties;
    }

    /// <summary>Writes a value from the game rules to this property of the given object.</summary>
    /// <remarks>Does nothing if the property is neither an int, a float nor a string.</remarks>
    public void Set(object owner, Variant value)
    {
        if (!TryConvert(value, property.PropertyType, out var converted))
            return;
        if (property.GetSetMethod() == null)
            throw new ArgumentException($"{Name} cannot be written.");
        property.SetValue(owner, converted, BindingFlags.DoNotWrapExceptions, null, null, null);
    }

    /// <summary>Adds or replaces an entry in the dictionary that this property of the given object contains.</summary>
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
