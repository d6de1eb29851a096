using Pellorin.Map;

namespace Pellorin.Buildings;

/// <summary>What the rules say of one kind of building.</summary>
public sealed class BuildingType(int type)
{
    public MapElement.Type type { get; } = (MapElement.Type)type;
}
