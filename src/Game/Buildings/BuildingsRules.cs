using Pellorin.Map;

namespace Pellorin.Buildings;

/// <summary>The presentation of one kind of thing on the map.</summary>
public class BuildingsRules
{
    public required string name { get; init; }

    public MapElement.Type type => Enum.Parse<MapElement.Type>(name);
}
