namespace Pellorin.Scripting;

/// <summary>
/// The named values of a script evaluation: its arguments and local variables. The search is linear, which is faster than hashing for so
/// few values.
/// </summary>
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

    /// <summary>Returns the index of the value with this name, or the number of values if there is none.</summary>
    int Find(string name)
    {
        var index = 0;
        while (index < count && _items[index].Name != name)
            index++;
        return index;
    }
}
