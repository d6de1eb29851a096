using Pellorin.Map;

namespace Pellorin.Buildings;

/// <summary>The presentation of one kind of thing on the map.</summary>
public class BuildingsRules
{
    public required string name { get; init; }

    /// <summary>The kind of reminder when one is built.</summary>
    public string? notifType { get; init; }

    public MapElement.Type type => Enum.Parse<MapElement.Type>(name);
}
