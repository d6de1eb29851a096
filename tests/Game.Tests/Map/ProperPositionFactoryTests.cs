using static Pellorin.Map.MapElement.Type;

namespace Pellorin.Map;

public sealed class ProperPositionFactoryTests : MapTest
{
    (int X, int Z) FindPlaceFor(MapElement.Type type, int nearX, int nearZ)
    {
        var thing = Put(type, 0, 0); // the map's corner is locked: nobody will miss it
        Grid.FindEmptySpot(thing, MiddleOf(nearX, nearZ));
        return (thing.buildingData!.X, thing.buildingData.Y);
    }

    /// <summary>All is full but these tiles.</summary>
    void LeaveFree(params IEnumerable<(int X, int Z)> places)
    {
        foreach (var tile in Grid.tiles)
            tile.type = TileData.Type.locked;
        foreach (var (column, row) in places)
            Grid.GetFloorTile(column, row)!.type = Grid.tiles[Grid.GetTileIndex(column, row)].type = TileData.Type.available;
    }

    /// <summary>The first free tile around 70, 50, ring by ring.</summary>
    [Theory]
    [InlineData(70, 50)]
    [InlineData(71, 50, 70, 50)]
    [InlineData(69, 50, 70, 50, 71, 50)]
    [InlineData(70, 51, 70, 50, 71, 50, 69, 50)]
    [InlineData(70, 49, 70, 50, 71, 50, 69, 50, 70, 51)]
    [InlineData(72, 50, 70, 50, 71, 50, 69, 50, 70, 51, 70, 49)]
    public void DecorationsGoNextToWhereThePlayerLooks(int x, int z, params int[] taken)
    {
        foreach (var place in taken.Chunk(2))
            Put(pyramidGlass, place[0], place[1]);
        Assert.Equal((x, z), FindPlaceFor(pyramidGlass, 70, 50));
    }

    /// <summary>Two neighbours of its kind are worth more from afar than from near.</summary>
    [Theory]
    [InlineData(3, 85)]
    [InlineData(2, 70)]
    public void BuildingsGoBesideTheirLike(float zoom, int x)
    {
        App.Scenes.Open.Last().Add(new SceneObject("Eye") { new WorldCamera { OrthographicSize = zoom } });
        // one place is near, one between two fields
        LeaveFree((70, 50), (71, 50), (70, 51), (71, 51), (85, 50), (86, 50), (85, 51), (86, 51));
        Put(plantProducer, 87, 50);
        Assert.Equal((x, 50), FindPlaceFor(plantProducer, 70, 51));
    }

    /// <summary>A road lies across both places, but ends in the second.</summary>
    [Fact]
    public void WithoutBareGroundAHouseTakesTheEndOfTheRoad()
    {
        LeaveFree(from x in Enumerable.Range(70, 3).Concat(Enumerable.Range(80, 3)) from z in Enumerable.Range(50, 3) select (x, z));
        foreach (var x in (int[])[70, 71, 72, 80])
            Put(grassFloor, x, 51);
        Assert.Equal((80, 50), FindPlaceFor(house, 70, 50));
    }

    [Fact]
    public void WithoutRoomTheSearchFails()
    {
        foreach (var tile in Grid.floorTiles)
            tile.type = TileData.Type.locked;
        Assert.Throws<InvalidOperationException>(() => FindPlaceFor(house, 70, 50));
    }
}
