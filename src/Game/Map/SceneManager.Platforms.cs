namespace Pellorin.Map;

// The city's land consists of squares. Each is either covered by an extension, which can be bought, or it has a platform.
public partial class SceneManager
{
    readonly Dictionary<IntVector2, Platform> platforms = [];

    /// <summary>The corners of all squares.</summary>
    public List<IntVector2> allPossiblePlatformPositions => field ??= GetAllExtensionPositions();

    /// <summary>It only grows.</summary>
    public IReadOnlyCollection<Platform> land => platforms.Values;

    public List<IntVector2> GetPlatformPositions() => [.. platforms.Keys];

    /// <summary>Whether somebody can walk there.</summary>
    public bool IsLand(IntVector2 tile)
    {
        const int Side = 8; // of a square
        foreach (var corner in platforms.Keys)
            if (tile.x - corner.x is >= 0 and < Side && tile.z - corner.z is >= 0 and < Side)
                return true;
        return false;
    }

    public List<IntVector2> GetAllExtensionPositions() =>
        [.. _scriptEngine.EvaluateFormula("get_extension_positions").AsMap!.Values
            .Select(place => new IntVector2(place.AsMap!["x"].AsInt, place.AsMap["z"].AsInt))];

    /// <summary>The squares that no extension covers.</summary>
    public List<IntVector2> GetAvailableExtensionPositions()
    {
        var positions = GetAllExtensionPositions();
        foreach (var building in _player.buildings.Values)
            if (GetBuildingFamily((int)building.type) == BuildingFamily.obstacle)
                positions.Remove(_tileManager2.GetCornerTile(building.Transform.Position, building.size));
        return positions;
    }

    /// <summary>Gives a platform to every free square that has none.</summary>
    public void SetPlatforms()
    {
        foreach (var position in GetAvailableExtensionPositions())
            if (!platforms.ContainsKey(position))
                AddPlatform(position);
        DispatchMapElementInitilizedEvent(MapElement.Type.platform);
    }

    public void AddPlatform(IntVector2 position) => platforms[position] = Build<Platform>("PlatformPrefab", platform =>
        platform.Init(new BuildingData(0, (int)MapElement.Type.platform, (int)Building.State.normal, position.x, position.z)));

    /// <summary>To be called when something has left its place.</summary>
    public void RefillAllEmptyTilesWithPlatforms()
    {
        foreach (var platform in platforms.Values)
            _tileManager2.Place(platform);
        foreach (var extension in mapElements.Where(element => element.isExtension))
            _tileManager2.Place(extension);
    }
}
