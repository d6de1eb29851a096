namespace Pellorin.Players;

/// <summary>Keeps the number of the player's buildings of each type.</summary>
/// <remarks>
/// The counted types are those of the game's building data; other types cause an exception. The game rules read and change the counts by
/// the names of the types.
/// </remarks>
public sealed class BuildingBank : IContext
{
    readonly OrderedDictionary<MapElement.Type, int> storage = new() { [MapElement.Type.none] = 0 };

    /// <summary>Raised when the player's number of buildings of any type may have changed.</summary>
    public event EventHandler? CountChanged;

    /// <summary>The building types whose numbers this object keeps, in the order in which they were added.</summary>
    public IReadOnlyList<MapElement.Type> allKeis => storage.Keys;

    public int sum => storage.Values.Sum();

    /// <summary>Adds a building type, with the number of buildings of this type that the player has.</summary>
    /// <remarks>Causes an exception if the type is already counted.</remarks>
    public void Add(MapElement.Type key, int value)
    {
        storage.Add(key, value);
        FireCountChanged();
    }

    public bool Contains(MapElement.Type type) => storage.ContainsKey(type);

    public int Count(MapElement.Type key) => storage[key];

    /// <summary>Returns how many buildings the player has whose types belong to the same group as the given type.</summary>
    /// <remarks>The game treats the types of a group alike, for example when the player switches to the next building.</remarks>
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

    /// <summary>Sets the player's number of buildings of the type with the given name.</summary>
    /// <remarks>Adds the type if it is not counted yet.</remarks>
    public void setVariable(string varName, Variant value) => Set(MapElement.GetType(varName), value.AsInt);

    void Set(MapElement.Type key, int value)
    {
        storage[key] = value;
        FireCountChanged();
    }

    void FireCountChanged() => CountChanged.Raise(handler => handler(this, EventArgs.Empty));
}
