namespace Pellorin.Players;

/// <summary>Counts the items in the player's warehouse by type, and also the player's tokens.</summary>
/// <remarks>
/// Each change raises <see cref="Player.ResourceChange"/>. The server's rules read and change the counts by the names of the item types.
/// </remarks>
public sealed class StorageBank(Player player) : IContext
{
    readonly OrderedDictionary<Resource.Type, int> storage = [];

    /// <summary>The item types that are counted, in the order in which they were added.</summary>
    public IReadOnlyList<Resource.Type> allKeis => storage.Keys;

    /// <summary>The number of items in the warehouse. Tokens are not included, because they take up no space.</summary>
    public int sum => storage.Sum(entry => entry.Key.isToken ? 0 : entry.Value);

    /// <summary>Adds an item type with its first count. Causes an exception if the type is already counted.</summary>
    public void Add(Resource.Type key, int value)
    {
        storage.Add(key, value);
        player.FireResourceChange(key, value, 0);
    }

    /// <summary>Whether items of this type are counted here.</summary>
    public bool Validate(Resource.Type key) => storage.ContainsKey(key);

    /// <summary>Returns the number of items of the given type, or 0 if the type is not counted.</summary>
    public int Count(Resource.Type key) => storage.GetValueOrDefault(key);

    /// <summary>Adds items of the given type. Does nothing if the type is not counted.</summary>
    public void Increase(Resource.Type key, int value)
    {
        if (storage.TryGetValue(key, out var count))
            Set(key, count + value);
    }

    /// <summary>
    /// Removes items of the given type. The count can fall below 0, so the caller must first check whether there are enough.
    /// </summary>
    public void Reduce(Resource.Type key, int value) => Increase(key, -value);

    public Variant getVariable(string varName) => new(storage[Resource.GetType(varName)]);

    public void setVariable(string varName, Variant value) => Set(Resource.GetType(varName), value.AsInt);

    void Set(Resource.Type key, int value)
    {
        var old = storage[key];
        storage[key] = value;
        player.FireResourceChange(key, value, old);
    }
}
