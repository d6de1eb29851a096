namespace Pellorin.Players;

/// <summary>
/// How many items of each kind lie in the player's warehouse, and of the few other kinds that are counted here. Every change
/// is told by <see cref="Player.ResourceChange"/>. The rules know the kinds by their names.
/// </summary>
public sealed class StorageBank(Player player) : IContext
{
    readonly OrderedDictionary<Resource.Type, int> storage = [];

    /// <summary>The kinds that are counted, in the order in which they came.</summary>
    public IReadOnlyList<Resource.Type> allKeis => storage.Keys;

    /// <summary>The room that is taken in the warehouse.</summary>
    public int sum => storage.Sum(entry => entry.Key.isToken ? 0 : entry.Value);

    /// <summary>Begins to count a kind. One that is counted already is an error.</summary>
    public void Add(Resource.Type key, int value)
    {
        storage.Add(key, value);
        player.FireResourceChange(key, value, 0);
    }

    public bool Validate(Resource.Type key) => storage.ContainsKey(key);

    /// <summary>0 for a kind that is not counted.</summary>
    public int Count(Resource.Type key) => storage.GetValueOrDefault(key);

    /// <summary>Items of a kind that is not counted are dropped.</summary>
    public void Increase(Resource.Type key, int value)
    {
        if (storage.TryGetValue(key, out var count))
            Set(key, count + value);
    }

    /// <summary>Counts may fall below zero: whoever takes items asks first whether there are enough.</summary>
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
