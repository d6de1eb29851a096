namespace Pellorin.Map;

/// <summary>
/// Finds ways for those who walk through the city. They walk straight, through whatever stands there: a way is its two ends.
/// </summary>
public sealed class PathFinder
{
    public List<TileData?> FindPath(TileData start, TileData end)
    {
        var grid = TileManager2.instance!;
        return [grid.GetTile(start.x, start.z), grid.GetTile(end.x, end.z)];
    }
}
