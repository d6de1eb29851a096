namespace Pellorin.Map;

/// <summary>
/// The tile grid of the city: where a tile lies in the world, and what stands on it. The grid lies around the world's
/// origin. A thing's place is kept as its corner, the tile with the smallest x and z that it covers; its transform stands in
/// the middle of what it covers.
/// </summary>
public sealed partial class TileManager2 : DravelObject
{
    TilesData? _tilesData;
    TileData[]? _floorTiles;

    public static TileManager2? instance => Single<TileManager2>.Instance;

    public TilesData tilesData => _tilesData ??= TilesData.Load(
        ResourceManager.GetTextAsset("tiles-data") ?? throw new InvalidDataException("There is no tiles-data."));

    public TileData[] tiles => tilesData.tiles;

    /// <summary>A second layer on the same ground. What one walks on lies here, what stands on that in <see cref="tiles"/>.</summary>
    public TileData[] floorTiles => _floorTiles ??=
        [.. tiles.Select(tile => new TileData { type = tile.type, x = tile.x, z = tile.z, globalPosition = tile.globalPosition })];

    /// <summary>From the grid's corner to the world's origin.</summary>
    public Vector3 mapOffset => new Vector3(tilesData.width, 0, tilesData.height) * (tilesData.tileSize * 0.5f);

    ProperPositionFactory properPositionFactory => field ??= Get<ProperPositionFactory>()!;

    // --- the world and the grid ---

    public Vector3 TransformPointToLocal(Vector3 point) => point + mapOffset;

    /// <summary>The tile under a point of the world; it may lie outside the grid.</summary>
    public IntVector2 GetTilePosition(Vector3 point)
    {
        var local = TransformPointToLocal(point) / tilesData.tileSize;
        return new((int)MathF.Floor(local.X), (int)MathF.Floor(local.Z));
    }

    /// <summary>-1 outside the grid.</summary>
    public int GetTileIndex(int x, int z) => x >= 0 && z >= 0 && x < tilesData.width && z < tilesData.height ? x + z * tilesData.width : -1;

    public int GetTileIndex(Vector3 point) => GetTilePosition(point) is var (x, z) ? GetTileIndex(x, z) : -1;

    /// <summary>Where a thing stands in the world.</summary>
    /// <param name="point">The corner of its centre tile, from the corner of the grid.</param>
    public Vector3 GetCenterPosition(Vector3 point, IntVector2 size) =>
        point - mapOffset + new Vector3(size.x % 2, 0, size.z % 2) * (tilesData.tileSize / 2);

    /// <summary>The corner of a thing of that size that stands at that point of the world; 0, 0 outside the grid.</summary>
    public IntVector2 GetCornerTile(Vector3 point, IntVector2 size) =>
        GetTileIndex(point) < 0 ? default : GetTilePosition(point) - size.Half;

    // --- tiles; null outside the grid ---

    /// <summary>The tile that a touch means: the upper one where something stands on it.</summary>
    public TileData? GetTile(int x, int z) => GetTileIndex(x, z) is >= 0 and var index
        ? !Building.EDIT_MODE_FLOOR && IsTileFull(tiles[index]) ? tiles[index] : floorTiles[index]
        : null;

    public TileData? GetTile(Vector3 point) => GetTilePosition(point) is var (x, z) ? GetTile(x, z) : null;

    public TileData? GetFloorTile(int x, int z) => GetTileIndex(x, z) is >= 0 and var index ? floorTiles[index] : null;

    public TileData? GetFloorTile(Vector3 point) => GetTilePosition(point) is var (x, z) ? GetFloorTile(x, z) : null;

    /// <param name="x">Of the block's corner.</param>
    /// <param name="z">Of the block's corner.</param>
    public TileData? GetCenterTile(int x, int z, IntVector2 size) => GetTile(x + size.Half.x, z + size.Half.z);

    public TileData? GetCenterTile(MapElement element) => GetCenterTile(element.buildingData!.X, element.buildingData.Y, element.size);

    public MapElement? GetMapElementByPosition(IntVector2 position) => GetTileIndex(position.x, position.z) is >= 0 and var index
        ? (Building.EDIT_MODE_FLOOR ? floorTiles : tiles)[index].mapElement
        : null;

    public MapElement? GetFloorMapElementByPosition(IntVector2 position) => GetFloorTile(position.x, position.z)?.mapElement;

    /// <summary>The block around a centre tile, x running fastest, with null for what lies outside the grid.</summary>
    public List<TileData?> GetTiles(TileData centerTile, IntVector2 size) => GetTiles(centerTile.position - size.Half, size);

    List<TileData?> GetTiles(IntVector2 corner, IntVector2 size)
    {
        var block = new List<TileData?>(size.x * size.z);
        for (var z = corner.z; z < corner.z + size.z; z++)
            for (var x = corner.x; x < corner.x + size.x; x++)
                block.Add(GetTile(x, z));
        return block;
    }

    /// <summary>The indexes of the block with that corner, without what lies outside the grid.</summary>
    public List<int> GetTilesIndexes(int x, int z, IntVector2 size)
    {
        var indexes = new List<int>(size.x * size.z);
        for (var row = z; row < z + size.z; row++)
            for (var column = x; column < x + size.x; column++)
                if (GetTileIndex(column, row) is >= 0 and var index)
                    indexes.Add(index);
        return indexes;
    }

    static bool IsTileFull(TileData tile) => tile.mapElement is { isLand: false };
}
