namespace Pellorin.EndToEnd;

/// <summary>Tests that the sample city is built on the map exactly as the server sends it.</summary>
public sealed class CityTests : RealNetworkTest
{
    [Fact]
    public void The_city_matches_the_servers_data_and_is_the_same_after_a_reload()
    {
        Play(() => true);
        var data = Player.instance!.loadedData;
        var records = data.Decorations.Concat(data.Obstacles).Concat(data.Supports).Concat(data.Residents)
            .Concat(data.Factories.Select(factory => factory.BaseData)).Concat(data.Ports.Select(port => port.BaseData));
        var things = SceneManager.instance!.mapElements.ToDictionary(thing => (thing.type, thing.buildingData!.X, thing.buildingData.Y));
        Assert.Equal([], records.Where(record => !things.Remove(((MapElement.Type)record.Type, record.X, record.Y))));
        Assert.All(things.Keys, rest => Assert.Equal(MapElement.Type.platform, rest.type));
        Assert.Equal(SceneManager.instance.allPossiblePlatformPositions.Count, things.Count + data.Obstacles.Count);
        Assert.True(Player.instance is { population: > 0, storageMaxCapacity: > 0 });

        var (before, session) = (Describe().ToList(), AppController.instance);
        GameManager.instance!.Reload(newSession: true);
        Play(() => AppController.instance != session);
        Assert.Equal(before, Describe());
    }

    /// <summary>
    /// Returns a line of text for each map element, with its position, drawing order and skin, and for each occupied tile.
    /// </summary>
    static IEnumerable<string> Describe()
    {
        foreach (var thing in SceneManager.instance!.mapElements)
        {
            var skeleton = thing.Get<FixedSkeletonAnimation>()!;
            yield return $"{thing.id} {thing.typeString} at {thing.Transform.Position}, drawn {skeleton.Layer} {skeleton.Order} as {skeleton.Skeleton?.Skin}";
        }
        var grid = TileManager2.instance!;
        foreach (var tile in grid.tiles.Concat(grid.floorTiles))
            if (tile.mapElement is { } occupant)
                yield return $"{tile.position} {occupant.id} {occupant.typeString}";
    }
}
