using Pellorin.Core;
using Pellorin.Map;

namespace Pellorin.Buildings;

/// <summary>How the kinds of things on the map are presented: what the rules do not tell.</summary>
public class AssetsData
{
    public BuildingsRules[] buildings { get; init; } = [];

    public static AssetsData Load() => new();

    public BuildingsRules? GetBuilding(MapElement.Type type)
    {
        var rules = Array.Find(buildings, rules => rules.type == type);
        if (rules == null)
            Qeltlogger.LogWarning($"{type} not found in assets data.");
        return rules;
    }
}
