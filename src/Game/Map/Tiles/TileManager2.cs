namespace Pellorin.Map;

/// <summary>Manages the tile grid of the city, and keeps track of which map element covers which tiles.</summary>
/// <remarks>
/// Also converts between tiles and positions in the world. The middle of the grid is at the world's origin. The data of a map element
/// contains its corner, which is the covered tile with the smallest x and z. The transform of the element is in the middle of the tiles
/// that it covers.
/// </remarks>
public sealed partial class TileManager2 : DravelObject
{
    TilesData? _tilesData;
    TileData[]? _floorTiles;

    public static TileManager2? instance => Single<TileManager2>.Instance;

    public TilesData tilesData => _tilesData ??= TilesData.Load(
        ResourceManager.GetTextAsset("tiles-data") ?? throw new InvalidDataException("There is no tiles-data."));

    public TileData[] tiles => tilesData.tiles;

    /// <summary>The lower layer of the city's tiles, with land and floors such as roads.</summary>
    /// <remarks>Everything that stands on them is in <see cref="tiles"/>.</remarks>
    public TileData[] floorTiles => _floorTiles ??=
        [.. tiles.Select(tile => new TileData { type = tile.type, x = tile.x, z = tile.z, globalPosition = tile.globalPosition })];

    /// <summary>The offset from the corner of the tile grid to the world's origin, in world units.</summary>
    public Vector3 mapOffset => new Vector3(tilesData.width, 0, tilesData.height) * (tilesData.tileSize * 0.5f);

    ProperPositionFactory properPositionFactory => field ??= Get<ProperPositionFactory>()!;

    // --- Conversion between the world and the grid ---

    public Vector3 TransformPointToLocal(Vector3 point) => point + mapOffset;

    /// <summary>Returns the position of the tile at a point in the world.</summary>
    /// <remarks>The position can be outside the tile grid.</remarks>
    public IntVector2 GetTilePosition(Vector3 point)
    {
        var local = TransformPointToLocal(point) / tilesData.tileSize;
        return new((int)MathF.Floor(local.X), (int)MathF.Floor(local.Z));
    }

    /// <summary>Returns the index of the tile at the given position in <see cref="tiles"/>, or -1 outside the tile grid.</summary>
    public int GetTileIndex(int x, int z) => x >= 0 && z >= 0 && x < tilesData.width && z < tilesData.height ? x + z * tilesData.width : -1;

    public int GetTileIndex(Vector3 point) => GetTilePosition(point) is var (x, z) ? GetTileIndex(x, z) : -1;

    /// <summary>Returns the position in the world at which a map element stands, from its size and the corner of its center tile.</summary>
    /// <param name="point">The corner of the element's center tile, in world units from the corner of the tile grid.</param>
    public Vector3 GetCenterPosition(Vector3 point, IntVector2 size) =>
        point - mapOffset + new Vector3(size.x % 2, 0, size.z % 2) * (tilesData.tileSize / 2);

    /// <summary>Returns the corner tile of a map element with the given size and position in the world.</summary>
    /// <remarks>The corner is the covered tile with the smallest x and z. Returns 0, 0 outside the tile grid.</remarks>
    public IntVector2 GetCornerTile(Vector3 point, IntVector2 size) =>
        GetTileIndex(point) < 0 ? default : GetTilePosition(point) - size.Half;

    // --- Access to tiles, which are null outside the grid ---

    /// <summary>Returns the upper tile at the given position if a building stands there, otherwise the floor tile below.</summary>
    /// <remarks>
    /// This is the tile that a touch refers to. While the player lays floors, always returns the floor tile. Returns null outside the tile
    /// grid.
    /// </remarks>
    public TileData? GetTile(int x, int z) => GetTileIndex(x, z) is >= 0 and var index
        ? !Building.EDIT_MODE_FLOOR && IsTileFull(tiles[index]) ? tiles[index] : floorTiles[index]
        : null;

    public TileData? GetTile(Vector3 point) => GetTilePosition(point) is var (x, z) ? GetTile(x, z) : null;

    public TileData? GetFloorTile(int x, int z) => GetTileIndex(x, z) is >= 0 and var index ? floorTiles[index] : null;

    public TileData? GetFloorTile(Vector3 point) => GetTilePosition(point) is var (x, z) ? GetFloorTile(x, z) : null;

    /// <summary>Returns the tile in the middle of the area with the given corner tile, or null outside the tile grid.</summary>
    public TileData? GetCenterTile(int x, int z, IntVector2 size) => GetTile(x + size.Half.x, z + size.Half.z);

    public TileData? GetCenterTile(MapElement element) => GetCenterTile(element.buildingData!.X, element.buildingData.Y, element.size);

    public MapElement? GetMapElementByPosition(IntVector2 position) => GetTileIndex(position.x, position.z) is >= 0 and var index
        ? (Building.EDIT_MODE_FLOOR ? floorTiles : tiles)[index].mapElement
        : null;

    public MapElement? GetFloorMapElementByPosition(IntVector2 position) => GetFloorTile(position.x, position.z)?.mapElement;

    /// <summary>Returns the tiles of an area with the given center tile and size, with null for tiles outside the tile grid.</summary>
    /// <remarks>The tiles are in order row by row along x.</remarks>
    public List<TileData?> GetTiles(TileData centerTile, IntVector2 size) => GetTiles(centerTile.position - size.Half, size);

    List<TileData?> GetTiles(IntVector2 corner, IntVector2 size)
    {
        var block = new List<TileData?>(size.x * size.z);
        for (var z = corner.z; z < corner.z + size.z; z++)
            for (var x = corner.x; x < corner.x + size.x; x++)
                block.Add(GetTile(x, z));
        return block;
    }

    /// <summary>Returns the indexes of the tiles in an area with the given corner tile and size.</summary>
    /// <remarks>Tiles outside the tile grid are left out.</remarks>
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
