using Pellorin.Map;
using Pellorin.Scripting;

namespace Pellorin.Players;

/// <summary>How many buildings of each kind the player has. The rules know the kinds by their names.</summary>
public class BuildingBank : IContext
{
    readonly OrderedDictionary<MapElement.Type, int> _counts = [];

    public int Count(MapElement.Type type) => _counts[type];

    public Variant getVariable(string name) => new(Count(Enum.Parse<MapElement.Type>(name)));

    public void setVariable(string name, Variant value) => _counts[Enum.Parse<MapElement.Type>(name)] = value.AsInt;
}
