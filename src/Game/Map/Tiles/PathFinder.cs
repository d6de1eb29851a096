namespace Pellorin.Map;

/// <summary>Finds paths for the creatures that walk through the city.</summary>
/// <remarks>Creatures walk in a straight line through everything, so a path consists only of its two ends.</remarks>
public sealed class PathFinder
{
    public List<TileData?> FindPath(TileData start, TileData end)
    {
        var grid = TileManager2.instance!;
        return [grid.GetTile(start.x, start.z), grid.GetTile(end.x, end.z)];
    }
}
