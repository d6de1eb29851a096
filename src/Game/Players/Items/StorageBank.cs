namespace Pellorin.Players;

/// <summary>Keeps the number of items of each type in the player's warehouse, and the number of the player's tokens.</summary>
/// <remarks>
/// Each change raises <see cref="Player.ResourceChange"/>. The game rules read and change the counts by the names of the item types.
/// </remarks>
public sealed class StorageBank(Player player) : IContext
{
    readonly OrderedDictionary<Resource.Type, int> storage = [];

    /// <summary>The item types whose numbers this object keeps, in the order in which they were added.</summary>
    public IReadOnlyList<Resource.Type> allKeis => storage.Keys;

    /// <summary>The number of items in the player's warehouse, without tokens, because tokens take up no space.</summary>
    public int sum => storage.Sum(entry => entry.Key.isToken ? 0 : entry.Value);

    /// <summary>Adds an item type, with the number of items of this type that the player has.</summary>
    /// <remarks>Causes an exception if the type is already counted.</remarks>
    public void Add(Resource.Type key, int value)
    {
        storage.Add(key, value);
        player.FireResourceChange(key, value, 0);
    }

    /// <summary>Whether this object keeps the player's number of items of the given type. False for gems and money, for example.</summary>
    public bool Validate(Resource.Type key) => storage.ContainsKey(key);

    /// <summary>
    /// Returns how many items of the given type the player has, or 0 for types whose number this object does not keep, such as gems and
    /// money.
    /// </summary>
    public int Count(Resource.Type key) => storage.GetValueOrDefault(key);

    /// <summary>Adds a number of items of the given type to the player's warehouse.</summary>
    /// <remarks>Does nothing if the type is not counted.</remarks>
    public void Increase(Resource.Type key, int value)
    {
        if (storage.TryGetValue(key, out var count))
            Set(key, count + value);
    }

    /// <summary>Removes a number of items of the given type from the player's warehouse.</summary>
    /// <remarks>The count can fall below 0, so the caller must first check whether there are enough.</remarks>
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
