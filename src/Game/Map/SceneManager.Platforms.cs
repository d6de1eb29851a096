namespace Pellorin.Map;

// The city's land consists of squares. Each square has either an extension, which the player can buy, or a platform, which belongs to the
// player.
public partial class SceneManager
{
    readonly Dictionary<IntVector2, Platform> platforms = [];

    /// <summary>The corner tiles of all land squares on the map, including those that the player has not bought.</summary>
    public List<IntVector2> allPossiblePlatformPositions => field ??= GetAllExtensionPositions();

    /// <summary>The land squares that belong to the player.</summary>
    /// <remarks>Squares are added when the player opens land after buying it, and never removed.</remarks>
    public IReadOnlyCollection<Platform> land => platforms.Values;

    public List<IntVector2> GetPlatformPositions() => [.. platforms.Keys];

    /// <summary>Whether the tile at the given position lies on land that belongs to the player.</summary>
    /// <remarks>Creatures can walk only there.</remarks>
    public bool IsLand(IntVector2 tile)
    {
        const int Side = 8; // The side length of a land square, in tiles.
        foreach (var corner in platforms.Keys)
            if (tile.x - corner.x is >= 0 and < Side && tile.z - corner.z is >= 0 and < Side)
                return true;
        return false;
    }

    public List<IntVector2> GetAllExtensionPositions() =>
        [.. _scriptEngine.EvaluateFormula("get_extension_positions").AsMap!.Values
            .Select(place => new IntVector2(place.AsMap!["x"].AsInt, place.AsMap["z"].AsInt))];

    /// <summary>Returns the corner tiles of all land squares that belong to the player and can be built on.</summary>
    public List<IntVector2> GetAvailableExtensionPositions()
    {
        var positions = GetAllExtensionPositions();
        foreach (var building in _player.buildings.Values)
            if (GetBuildingFamily((int)building.type) == BuildingFamily.obstacle)
                positions.Remove(_tileManager2.GetCornerTile(building.Transform.Position, building.size));
        return positions;
    }

    /// <summary>Creates the land on all squares that the player has bought and opened since the last call.</summary>
    /// <remarks>Then raises <see cref="OnMapElementInitilized"/>, because the city's land was updated.</remarks>
    public void SetPlatforms()
    {
        foreach (var position in GetAvailableExtensionPositions())
            if (!platforms.ContainsKey(position))
                AddPlatform(position);
        DispatchMapElementInitilizedEvent(MapElement.Type.platform);
    }

    public void AddPlatform(IntVector2 position) => platforms[position] = Build<Platform>("PlatformPrefab", platform =>
        platform.Init(new BuildingData(0, (int)MapElement.Type.platform, (int)Building.State.normal, position.x, position.z)));

    /// <summary>Marks empty tiles as land again after a building was moved or removed.</summary>
    public void RefillAllEmptyTilesWithPlatforms()
    {
        foreach (var platform in platforms.Values)
            _tileManager2.Place(platform);
        foreach (var extension in mapElements.Where(element => element.isExtension))
            _tileManager2.Place(extension);
    }
}
