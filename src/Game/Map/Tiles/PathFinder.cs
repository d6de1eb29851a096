namespace Pellorin.Map;

/// <summary>
/// Finds paths for the creatures in the city. Creatures walk in a straight line through everything, so a path consists only of its two
/// ends.
/// </summary>
public sealed class PathFinder
{
    public List<TileData?> FindPath(TileData start, TileData end)
    {
        var grid = TileManager2.instance!;
        return [grid.GetTile(start.x, start.z), grid.GetTile(end.x, end.z)];
    }
}
