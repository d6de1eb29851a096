namespace Pellorin.Map;

// Finds out what is next to an element, because the edges of some drawings depend on it.
public partial class MapElementsCollection
{
#pragma warning disable CS8981 // The warning is about type names that consist of lowercase letters only.
    /// <summary>A direction on the map, as the player sees it on the screen.</summary>
    public enum direction { topLeft, topRight, downLeft, downRight }
#pragma warning restore CS8981

    static readonly IntVector2 platformMiddle = new(3, 3);

    public static IntVector2 GetNeighbourPosition(MapElement source, direction direction)
    {
        var (corner, size) = (new IntVector2(source.buildingData!.X, source.buildingData.Y), source.size);
        return direction switch
        {
            direction.topLeft => corner - new IntVector2(size.x, 0),
            direction.topRight => corner + new IntVector2(0, size.z),
            direction.downLeft => corner - new IntVector2(0, size.z),
            direction.downRight => corner + new IntVector2(size.x, 0),
            _ => default,
        };
    }

    public bool CheckForSameTypeNeighbourhood(MapElement source, direction direction) =>
        Grid.GetMapElementByPosition(GetNeighbourPosition(source, direction)) is { } neighbour
        && !IsBoughtLand(neighbour) && neighbour.type == source.type;

    /// <summary>Whether the neighbor of a map element in the given direction belongs to the same group of building types.</summary>
    /// <remarks>For land that is for sale, positions outside the map also count as such land.</remarks>
    public bool CheckForSameGroupNeighbourhood(MapElement source, direction direction)
    {
        var position = GetNeighbourPosition(source, direction);
        var group = source.assetRules?.tabGroup;
        if (group == 0 && !SceneManager.instance!.allPossiblePlatformPositions.Contains(position))
            return true;
        return Grid.GetMapElementByPosition(position) is { } neighbour
            && !(group == 0 && IsBoughtLand(neighbour)) && group != null && neighbour.assetRules?.tabGroup == group;
    }

    /// <summary>Whether the city's land ends next to a map element in the given direction.</summary>
    public bool CheckIfAtPlatformCorner(MapElement source, direction direction)
    {
        var position = GetNeighbourPosition(source, direction);
        var floor = Grid.GetFloorMapElementByPosition(position);
        return floor == null
            ? GetMyPlatformPosition(position - platformMiddle) == null
            : floor is Building { assetRules.tabGroup: 0, level: 0, state: not Building.State.underConstruction };
    }

    /// <summary>Returns the corner of the land square that contains a tile, or null if no land square does.</summary>
    /// <param name="position">The position of the tile, minus 3 tiles in each direction.</param>
    public static IntVector2? GetMyPlatformPosition(IntVector2 position)
    {
        var positions = SceneManager.instance!.allPossiblePlatformPositions;
        if (positions.Count == 0)
            return null;
        var nearest = positions.MinBy(position.DistanceTo);
        return position - nearest is { x: >= -3 and <= 4, z: >= -3 and <= 4 } ? nearest : null;
    }

    static TileManager2 Grid => TileManager2.instance!;

    static bool IsBoughtLand(MapElement element) => element is Building { assetRules.tabGroup: 0, level: 1 };
}
