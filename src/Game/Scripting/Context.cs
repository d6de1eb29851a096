using System.Collections;
using System.Collections.Concurrent;

namespace Pellorin.Scripting;

/// <summary>Gives the game rules access to the public properties of a game object, by their names.</summary>
/// <remarks>
/// The rules can use integers, floats and texts. Properties of other types are read as an empty value. "a.b" is the entry b if a is a
/// dictionary, or the value b if a is another <see cref="IContext"/>.
/// </remarks>
public class Context(object owner) : IContext
{
    static readonly ConcurrentDictionary<Type, Dictionary<string, Lazy<ScriptProperty>>> types = new();

    readonly Dictionary<string, Lazy<ScriptProperty>> properties = types.GetOrAdd(owner.GetType(), ScriptProperty.AllOf);
    (string? Name, Func<object, double>? Get) lastNumber;

    public Variant getVariable(string name)
    {
        // The rules often read the same property repeatedly, mostly the player's level, so the getter of the last property is kept.
        if (ReferenceEquals(name, lastNumber.Name))
            return new Variant(lastNumber.Get!(owner));
        if (name.Contains('.'))
        {
            var (head, rest) = Split(name);
            return head.IsMap ? Convert((head.Get(owner) as IDictionary)?[rest], rest) : Inner(head).getVariable(rest);
        }

        var property = Find(name);
        if (property?.GetNumber is not { } getNumber)
            return Convert(property?.Get(owner), name);
        lastNumber = (name, getNumber);
        return new Variant(getNumber(owner));
    }

    public void setVariable(string name, Variant value)
    {
        if (name.Contains('.'))
        {
            var (head, rest) = Split(name);
            if (head.IsMap)
                head.SetEntry(owner, rest, value);
            else
                Inner(head).setVariable(rest, value);
        }
        else
        {
            (Find(name) ?? throw NotFound(name)).Set(owner, value);
        }
    }

    // Only the first dot separates the property from the key, because the key may contain dots.
    (ScriptProperty Head, string Key) Split(string name)
    {
        var dot = name.IndexOf('.');
        var head = name[..dot];
        return (Find(head) ?? throw NotFound(head), name[(dot + 1)..]);
    }

    ScriptProperty? Find(string name) => properties.TryGetValue(name, out var property) ? property.Value : null;

    IContext Inner(ScriptProperty property) =>
        property.Get(owner) as IContext ?? throw new ArgumentException($"{property.Name} of {owner} holds nothing with names.");

    Variant Convert(object? value, string name)
    {
        if (value == null)
            Qeltlogger.LogInfo($"{nameof(Context)} value: varName:{name} owner:{owner}");
        return value switch
        {
            int number => new Variant(number),
            long number => new Variant(number),
            float number => new Variant(number),
            string text => new Variant(text),
            _ => default,
        };
    }

    static ArgumentException NotFound(string name)
    {
        var error = $"{name} property not found.";
        Qeltlogger.LogError(error);
        return new ArgumentException(error);
    }
}
