namespace Pellorin.Scripting;

/// <summary>Values by name. A question has so few of them that looking at each is faster than hashing.</summary>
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

    /// <summary>The name's place, or the one after the last.</summary>
    int Find(string name)
    {
        var index = 0;
        while (index < count && _items[index].Name != name)
            index++;
        return index;
    }
}
