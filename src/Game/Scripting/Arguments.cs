namespace Pellorin.Scripting;

/// <summary>The arguments and local variables of one evaluation of the game rules, by their names.</summary>
/// <remarks>The search is linear, which is faster than hashing for so few values.</remarks>
public sealed class Arguments
{
    (string Name, Variant Value)[] _items = new (string, Variant)[2];
    int count;

    public Variant this[string name]
    {
        get => TryGetValue(name, out var value) ? value : throw new KeyNotFoundException($"There is no variable {name}.");
        set
        {
            var index = Find(name);
            if (index == _items.Length)
                Array.Resize(ref _items, 2 * count);
            if (index == count)
                count++;
            _items[index] = (name, value);
        }
    }

    public bool TryGetValue(string name, out Variant value)
    {
        var index = Find(name);
        value = index < count ? _items[index].Value : default;
        return index < count;
    }

    /// <summary>Returns the index of the value with the given name, or the number of values if there is none with that name.</summary>
    int Find(string name)
    {
        var index = 0;
        while (index < count && _items[index].Name != name)
            index++;
        return index;
    }
}
