namespace Pellorin.Map;

// What lies beside a thing decides how its edges are drawn.
public partial class MapElementsCollection
{
#pragma warning disable CS8981 // a name in small letters
    /// <summary>As seen on the screen.</summary>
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

    /// <summary>Unbought land goes on beyond the edge of the map.</summary>
    public bool CheckForSameGroupNeighbourhood(MapElement source, direction direction)
    {
        var position = GetNeighbourPosition(source, direction);
        var group = source.assetRules?.tabGroup;
        if (group == 0 && !SceneManager.instance!.allPossiblePlatformPositions.Contains(position))
            return true;
        return Grid.GetMapElementByPosition(position) is { } neighbour
            && !(group == 0 && IsBoughtLand(neighbour)) && group != null && neighbour.assetRules?.tabGroup == group;
    }

    /// <summary>The city's land ends in that direction.</summary>
    public bool CheckIfAtPlatformCorner(MapElement source, direction direction)
    {
        var position = GetNeighbourPosition(source, direction);
        var floor = Grid.GetFloorMapElementByPosition(position);
        return floor == null
            ? GetMyPlatformPosition(position - platformMiddle) == null
            : floor is Building { assetRules.tabGroup: 0, level: 0, state: not Building.State.underConstruction };
    }

    /// <summary>The corner of the square of land whose middle is near a position.</summary>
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
