namespace Pellorin.Map;

// Keeps track of which map element covers which tiles, and finds free space.
public partial class TileManager2
{
    // The key is the element and not its id, because all platforms have the id 0.
    readonly Dictionary<MapElement, List<TileData?>> tilesCache = [];
    readonly Dictionary<IntVector2, bool> outOfPlatformCache = [];

    /// <summary>
    /// Returns the tiles that a map element covers at its current position. The list is shared, so callers must not change it.
    /// </summary>
    public List<TileData?> GetTiles(MapElement element)
    {
        var isKept = !Building.EDIT_MODE && !Building.EDIT_MODE_FLOOR && element != TileTouchHandler.DISPLACED_ELEMENT;
        if (isKept && tilesCache.TryGetValue(element, out var known))
            return known;
        var found = GetTiles(GetTilePosition(element.Transform.Position) - element.size.Half, element.size);
        if (isKept)
            tilesCache[element] = found;
        return found;
    }

    /// <summary>
    /// Registers a map element on the tiles that it covers according to its <see cref="MapElement.buildingData"/>, and returns the
    /// element's position in the world.
    /// </summary>
    public Vector3 Place(MapElement element)
    {
        SetElement(element);
        return GetPlace(element);
    }

    /// <summary>Returns the position in the world that a map element has according to its <see cref="MapElement.buildingData"/>.</summary>
    /// <remarks>While the element is animated, its transform can differ from that.</remarks>
    public Vector3 GetPlace(MapElement element) => GetCenterTile(element) is { } tile
        ? GetCenterPosition(tile.globalPosition, element.size)
        : new(element.buildingData!.X, 0, element.buildingData.Y);

    /// <summary>Registers a map element on the tiles that it covers according to its <see cref="MapElement.buildingData"/>.</summary>
    /// <remarks>Land takes only the empty tiles. Any other element replaces what was registered there.</remarks>
    public void SetElement(MapElement element)
    {
        foreach (var index in GetTilesIndexes(element.buildingData!.X, element.buildingData.Y, element.size))
        {
            if (element.isLand)
            {
                floorTiles[index].mapElement ??= element;
                tiles[index].mapElement ??= element;
            }
            else
                LayerOf(element)[index].mapElement = element;
        }
        ClearCaches();
    }

    /// <summary>
    /// Registers a map element on the tiles that it covers at its current position in the world, and returns the position that the element
    /// has according to its data.
    /// </summary>
    public Vector3 PlaceByTransformPosition(MapElement element)
    {
        AddElementByTransformPosition(element);
        return GetPlace(element);
    }

    public void AddElementByTransformPosition(MapElement element)
    {
        foreach (var tile in GetCoveredTiles(element))
            tile.mapElement = element;
        ClearCaches();
    }

    public void ClearTiles(MapElement element)
    {
        foreach (var tile in GetCoveredTiles(element))
            if (tile.mapElement == element)
                tile.mapElement = null;
        ClearCaches();
    }

    /// <summary>
    /// Finds free space for a map element near a position in the world, writes it to the element's data, and returns the new position in
    /// the world.
    /// </summary>
    /// <remarks>Does not register the element on the tiles. Throws an exception if there is no free space anywhere.</remarks>
    public Vector3 FindEmptySpot(MapElement element, Vector3 prefredPoint)
    {
        (element.buildingData!.X, element.buildingData.Y) = properPositionFactory.GetProperPosition(element, prefredPoint);
        return GetPlace(element);
    }

    /// <summary>
    /// Returns the position in the world at which a map element has free space near the given tile, or null if there is none nearby.
    /// </summary>
    /// <remarks>The position is as near as possible to the tile.</remarks>
    public Vector3? FindFreeSpaceNear(MapElement element, IntVector2 position) =>
        properPositionFactory.FindClosestFreeTile(element, position) is { } corner
            && GetCenterTile(corner.x, corner.z, element.size) is { } middle
            ? GetCenterPosition(middle.globalPosition, element.size)
            : null;

    /// <summary>Whether a map element can be placed on the given tile.</summary>
    /// <param name="includePlatformlessSpace">Whether the element can also stand where the player has no land yet.</param>
    /// <param name="CheckFloorTiles">Whether the element is a floor, so that the tile must not have a floor yet.</param>
    public bool IsTileAvailable(TileData? tile, bool includePlatformlessSpace, bool CheckFloorTiles)
    {
        if (tile is not { type: TileData.Type.available })
            return false;
        if (tile.mapElement is not { } occupant)
            return true;
        if (occupant.type == MapElement.Type.singleBlock && CheckIfOutOfPlatform(tile.position))
            return false;
        if (occupant.type == MapElement.Type.platform || includePlatformlessSpace && occupant.assetRules?.menuType == MenuTabs.Land)
            return true;
        return CheckFloorTiles
            ? GetFloorMapElementByPosition(tile.position) is null or { type: MapElement.Type.platform }
            // Outside the player's land, an element that needs land must not stand on a floor, because the player can remove the floor.
            : IsFloorElement(occupant) && (includePlatformlessSpace || !CheckIfOutOfPlatform(tile.position));
    }

    public bool AreTilesAvailable(List<TileData?> tiles, bool includePlatformlessSpace, bool CheckFloorTiles) =>
        tiles.TrueForAll(tile => IsTileAvailable(tile, includePlatformlessSpace, CheckFloorTiles));

    /// <summary>Whether the tile at the given position belongs to land that the player has not bought and opened yet.</summary>
    public bool CheckIfOutOfPlatform(IntVector2 position)
    {
        if (!outOfPlatformCache.TryGetValue(position, out var isOut))
            outOfPlatformCache[position] = isOut =
                _sceneManager.mapElements.Any(element => element.isExtension && Covers(element, position));
        return isOut;
    }

    public bool IsFloorElement(MapElement element) => element.assetRules?.isFloor == true;

    public void ClearCaches()
    {
        tilesCache.Clear();
        outOfPlatformCache.Clear();
    }

    protected override Task OnCreated()
    {
        Building.OnEditModeChange += Building_EditModeChangeHandler;
        Building.OnEditModeFloorChange += Building_EditModeFloorChangeHandler;
        Building.OnPreviewModeChange += Building_PreviewModeChangeHandler;
        return base.OnCreated();
    }

    protected override void OnDestroyed()
    {
        Building.OnEditModeChange -= Building_EditModeChangeHandler;
        Building.OnEditModeFloorChange -= Building_EditModeFloorChangeHandler;
        Building.OnPreviewModeChange -= Building_PreviewModeChangeHandler;
    }

    void Building_EditModeChangeHandler(BuildingEvent.EditModeEventArgs args) => ClearCaches();

    void Building_EditModeFloorChangeHandler(BuildingEvent.EditModeFloorEventArgs args) => ClearCaches();

    void Building_PreviewModeChangeHandler(BuildingEvent.PreviewModeEventArgs args) => ClearCaches();

    TileData[] LayerOf(MapElement element) => IsFloorElement(element) ? floorTiles : tiles;

    /// <summary>Returns the tiles that a map element covers at its current position.</summary>
    /// <remarks>The tiles are from the layer to which the element belongs. Land belongs to both layers.</remarks>
    IEnumerable<TileData> GetCoveredTiles(MapElement element)
    {
        TileData[][] layers = element.isLand ? [floorTiles, tiles] : [LayerOf(element)];
        return GetTiles(element).OfType<TileData>().SelectMany(tile => layers.Select(layer => layer[GetTileIndex(tile.x, tile.z)]));
    }

    bool Covers(MapElement element, IntVector2 position) =>
        position - GetCornerTile(element.Transform.Position, element.size) is var (x, z) &&
        x >= 0 && z >= 0 && x < element.size.x && z < element.size.z;
}
