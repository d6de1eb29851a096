namespace Pellorin.Players;

/// <summary>
/// How many buildings of each kind the player has. The kinds are those of the assets data; another one is an error. The rules
/// know the kinds by their names.
/// </summary>
public sealed class BuildingBank : IContext
{
    readonly OrderedDictionary<MapElement.Type, int> storage = new() { [MapElement.Type.none] = 0 };

    /// <summary>Some count is another now.</summary>
    public event EventHandler? CountChanged;

    /// <summary>The kinds that are counted, in the order in which they came.</summary>
    public IReadOnlyList<MapElement.Type> allKeis => storage.Keys;

    public int sum => storage.Values.Sum();

    /// <summary>Begins to count a kind. One that is counted already is an error.</summary>
    public void Add(MapElement.Type key, int value)
    {
        storage.Add(key, value);
        FireCountChanged();
    }

    public bool Contains(MapElement.Type type) => storage.ContainsKey(type);

    public int Count(MapElement.Type key) => storage[key];

    /// <summary>All buildings that share a tab of the build menu with that kind.</summary>
    public int CountGroup(MapElement.Type key)
    {
        var assets = AppController.instance!.assetsData;
        return assets.GetBuilding(key) is { tabGroup: var group }
            ? assets.buildings.Where(rules => rules.tabGroup == group).Sum(rules => storage.GetValueOrDefault(rules.type))
            : 0;
    }

    public void Increase(MapElement.Type key, int value) => Set(key, Count(key) + value);

    public void Reduce(MapElement.Type key, int value) => Set(key, Count(key) - value);

    public Variant getVariable(string varName) => new(Count(MapElement.GetType(varName)));

    /// <summary>Begins to count the kind if need be.</summary>
    public void setVariable(string varName, Variant value) => Set(MapElement.GetType(varName), value.AsInt);

    void Set(MapElement.Type key, int value)
    {
        storage[key] = value;
        FireCountChanged();
    }

    void FireCountChanged() => CountChanged.Raise(handler => handler(this, EventArgs.Empty));
}
