using static Pellorin.Map.MapElement.Type;

namespace Pellorin.Map;

public sealed class ProperPositionFactoryTests : MapTest
{
    (int X, int Z) FindPositionFor(MapElement.Type type, int nearX, int nearZ)
    {
        var thing = Put(type, 0, 0); // The corner of the map is locked, so the new building occupies no free tile there.
        Grid.FindEmptySpot(thing, MiddleOf(nearX, nearZ));
        return (thing.buildingData!.X, thing.buildingData.Y);
    }

    /// <summary>Locks all tiles except the given ones.</summary>
    void LeaveFree(params IEnumerable<(int X, int Z)> places)
    {
        foreach (var tile in Grid.tiles)
            tile.type = TileData.Type.locked;
        foreach (var (column, row) in places)
            Grid.GetFloorTile(column, row)!.type = Grid.tiles[Grid.GetTileIndex(column, row)].type = TileData.Type.available;
    }

    /// <summary>The search starts at tile 70, 50 and continues in growing circles.</summary>
    [Theory]
    [InlineData(70, 50)]
    [InlineData(71, 50, 70, 50)]
    [InlineData(69, 50, 70, 50, 71, 50)]
    [InlineData(70, 51, 70, 50, 71, 50, 69, 50)]
    [InlineData(70, 49, 70, 50, 71, 50, 69, 50, 70, 51)]
    [InlineData(72, 50, 70, 50, 71, 50, 69, 50, 70, 51, 70, 49)]
    public void New_decorations_take_the_nearest_free_tile(int x, int z, params int[] taken)
    {
        foreach (var place in taken.Chunk(2))
            Put(pyramidGlass, place[0], place[1]);
        Assert.Equal((x, z), FindPositionFor(pyramidGlass, 70, 50));
    }

    /// <summary>
    /// The farther the camera has zoomed out, the farther away a new building may be placed to stand beside others of its type.
    /// </summary>
    [Theory]
    [InlineData(3, 85)]
    [InlineData(2, 70)]
    public void New_buildings_prefer_a_position_beside_others_of_their_type(float zoom, int x)
    {
        App.Scenes.Open.Last().Add(new SceneObject("Eye") { new WorldCamera { OrthographicSize = zoom } });
        // One position is near the start of the search, the other one is beside a field.
        LeaveFree((70, 50), (71, 50), (70, 51), (71, 51), (85, 50), (86, 50), (85, 51), (86, 51));
        Put(plantProducer, 87, 50);
        Assert.Equal((x, 50), FindPositionFor(plantProducer, 70, 51));
    }

    /// <summary>If all free space is covered by roads, the road stays below the house and appears again when the house is moved.</summary>
    [Theory]
    [InlineData(80, 70, 71, 72)]
    [InlineData(70, 70, 71, 72, 80)]
    public void A_new_house_only_covers_a_road_if_there_is_no_other_space(int expected, params int[] road)
    {
        LeaveFree(from x in Enumerable.Range(70, 3).Concat(Enumerable.Range(80, 3)) from z in Enumerable.Range(50, 3) select (x, z));
        foreach (var x in road)
            Put(grassFloor, x, 51);
        Assert.Equal((expected, 50), FindPositionFor(house, 70, 50));
    }

    /// <summary>Players would pay for a road that they cannot see.</summary>
    [Fact]
    public void New_roads_are_not_hidden_below_a_building()
    {
        LeaveFree((70, 50), (72, 50));
        Put(house, 69, 49);
        Assert.Equal((72, 50), FindPositionFor(grassFloor, 70, 50));
        Put(grassFloor, 72, 50);
        Assert.Throws<InvalidOperationException>(() => FindPositionFor(grassFloor, 70, 50));
    }

    [Fact]
    public void Finding_a_position_throws_when_all_tiles_are_locked()
    {
        foreach (var tile in Grid.floorTiles)
            tile.type = TileData.Type.locked;
        Assert.Throws<InvalidOperationException>(() => FindPositionFor(house, 70, 50));
    }
}
