namespace Pellorin.Map;

// Who stands where, and where there is room.
public partial class TileManager2
{
    // by the thing itself: all platforms share the id 0
    readonly Dictionary<MapElement, List<TileData?>> tilesCache = [];
    readonly Dictionary<IntVector2, bool> outOfPlatformCache = [];

    /// <summary>The tiles below a thing's transform, shared by all who ask: not to be changed.</summary>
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

    /// <summary>Registers a thing where its data says.</summary>
    /// <returns>Where it stands in the world.</returns>
    public Vector3 Place(MapElement element)
    {
        SetElement(element);
        return GetPlace(element);
    }

    /// <summary>Where its data says that it stands; its transform may swing about that.</summary>
    public Vector3 GetPlace(MapElement element) => GetCenterTile(element) is { } tile
        ? GetCenterPosition(tile.globalPosition, element.size)
        : new(element.buildingData!.X, 0, element.buildingData.Y);

    /// <summary>Registers a thing where its data says. Land fills what is empty; all others take what they cover.</summary>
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

    /// <summary>Registers a thing where its transform is.</summary>
    public Vector3 PlaceByTransformPosition(MapElement element)
    {
        AddElementByTransformPosition(element);
        return GetPlace(element);
    }

    public void AddElementByTransformPosition(MapElement element)
    {
        foreach (var tile in CellsBelow(element))
            tile.mapElement = element;
        ClearCaches();
    }

    public void ClearTiles(MapElement element)
    {
        foreach (var tile in CellsBelow(element))
            if (tile.mapElement == element)
                tile.mapElement = null;
        ClearCaches();
    }

    /// <summary>Finds room near a point of the world and writes it into the thing's data, but does not register it there.</summary>
    /// <returns>Where it would stand. Having no room anywhere is an error.</returns>
    public Vector3 FindEmptySpot(MapElement element, Vector3 prefredPoint)
    {
        (element.buildingData!.X, element.buildingData.Y) = properPositionFactory.GetProperPosition(element, prefredPoint);
        return GetPlace(element);
    }

    /// <summary>Where a thing would stand that comes as near as possible to a tile; null where there is no room around.</summary>
    public Vector3? FindRoomNear(MapElement element, IntVector2 position) =>
        properPositionFactory.FindRoomNear(element, position) is { } corner && GetCenterTile(corner.x, corner.z, element.size) is { } middle
            ? GetCenterPosition(middle.globalPosition, element.size)
            : null;

    /// <summary>Opens the new land on which a thing is put.</summary>
    public void OpenLandBelow(MapElement element)
    {
        foreach (var land in GetTiles(element).Select(tile => tile?.mapElement).OfType<Land>().Distinct().ToList())
            if (land.state == Building.State.opening)
                land.Select(false);
    }

    /// <summary>Whether something may be put on a tile.</summary>
    /// <param name="includePlatformlessSpace">It may stand where there is no land yet.</param>
    /// <param name="CheckFloorTiles">It is a floor, and the tile must have none.</param>
    public bool IsTileAvailable(TileData? tile, bool includePlatformlessSpace, bool CheckFloorTiles)
    {
        if (tile is not { type: TileData.Type.available })
            return false;
        if (tile.mapElement is not { } occupant)
            return true;
        if (occupant.type == MapElement.Type.singleBlock && CheckIfOutOfPlatform(tile.position))
            return false;
        if (occupant.type == MapElement.Type.platform || occupant is Land { state: Building.State.opening }
            || includePlatformlessSpace && occupant.assetRules?.menuType == MenuTabs.Land)
            return true;
        return CheckFloorTiles
            ? GetFloorMapElementByPosition(tile.position) is null or { type: MapElement.Type.platform }
            : IsFloorElement(occupant) && (includePlatformlessSpace || !CheckIfOutOfPlatform(tile.position)); // it may be taken away from below
    }

    public bool AreTilesAvailable(List<TileData?> tiles, bool includePlatformlessSpace, bool CheckFloorTiles) =>
        tiles.TrueForAll(tile => IsTileAvailable(tile, includePlatformlessSpace, CheckFloorTiles));

    /// <summary>The tile lies on land that has not been bought.</summary>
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

    /// <summary>The tiles below a thing's transform, in the layer where the thing belongs. Land fills both.</summary>
    IEnumerable<TileData> CellsBelow(MapElement element)
    {
        TileData[][] layers = element.isLand ? [floorTiles, tiles] : [LayerOf(element)];
        return GetTiles(element).OfType<TileData>().SelectMany(tile => layers.Select(layer => layer[GetTileIndex(tile.x, tile.z)]));
    }

    bool Covers(MapElement element, IntVector2 position) =>
        position - GetCornerTile(element.Transform.Position, element.size) is var (x, z) &&
        x >= 0 && z >= 0 && x < element.size.x && z < element.size.z;
}
