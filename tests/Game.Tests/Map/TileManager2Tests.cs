/*
 * Checks the grid that links tiles, world positions and map elements. Each place has a main tile
 * and a floor tile, so a house can stand above a road or land, and several tests compare the two.
 * Putting a building fills its tiles, ClearTiles empties them, and Place or
 * PlaceByTransformPosition fills them again. World positions are measured from the middle of the
 * grid, tile positions from its corner.
 */
using static Pellorin.Map.MapElement.Type;

namespace Pellorin.Map;

public sealed class TileManager2Tests : MapTest
{
    /// <summary>
    /// The index is z * 160 + x, so the last tile is 119 * 160 + 159 = 19199. Both axes need their
    /// own check: 160,0 would otherwise give 160, the index of 0,1, and -1,1 would give 159.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(159, 0, 159)]
    [InlineData(0, 1, 160)]
    [InlineData(159, 119, 160 * 120 - 1)]
    [InlineData(160, 0, -1)]
    [InlineData(-1, 1, -1)]
    [InlineData(0, 120, -1)]
    public void A_tile_has_an_index_only_inside_the_grid(int x, int z, int index) => Assert.Equal(index, Grid.GetTileIndex(x, z));

    /// <summary>Buildings with an odd size are centered on a tile, buildings with an even size on the corner between tiles.</summary>
    [Theory]
    [InlineData(house, 3, 0.5f, 0.5f)]
    [InlineData(plantProducer, 2, 0, 0)]
    [InlineData(bridge, 4, 0, 0)]
    [InlineData(pyramidGlass, 1, 0.5f, 0.5f)]
    public void A_building_is_centered_on_the_tiles_that_it_covers(MapElement.Type type, int width, float tilesRight, float tilesUp)
    {
        var thing = Put(type, 70, 50);
        var center = new IntVector2(70, 50) + thing.size.Half;
        Assert.Equal(width, thing.size.x);
        // A tile is 0.25 wide and the world's origin lies at the corner of tile 80,60. A house at
        // 70 covers 70 to 72, so its center is 71.5 and its world x is (71.5 - 80) * 0.25 =
        // -2.125.
        Assert.Equal(new Vector3(center.x + tilesRight - 80, 0, center.z + tilesUp - 60) * 0.25f, thing.Transform.Position);
        Assert.Equal(new(70, 50), Grid.GetCornerTile(thing.Transform.Position, thing.size));

        var block = Grid.GetTiles(thing);
        // The block lists tiles along x first. A building of one tile has no second entry, so the
        // expected value is filled in to keep one assertion for all sizes.
        Assert.Equal((new IntVector2(70, 50), new IntVector2(71, 50)),
            (block[0]!.position, block.Count > 1 ? block[1]!.position : new(71, 50)));
        Assert.Equal(thing.size.x * thing.size.z, block.Count(tile => tile?.mapElement == thing));
    }

    /// <summary>Whether a house, a floor, or a decoration that needs no land may be placed on a tile with the given occupant.</summary>
    [Theory]
    [InlineData(none, 70, true, true, true)]
    [InlineData(none, 2, false, false, false)] // The edge of the map is locked.
    [InlineData(platform, 70, true, true, true)]
    [InlineData(extension, 70, false, false, true)]
    [InlineData(house, 70, false, true, false)]
    [InlineData(grassFloor, 70, true, false, true)]
    public void The_occupant_of_a_tile_decides_what_may_be_placed_there(MapElement.Type occupant, int x, bool house, bool floor,
        bool floating)
    {
        // An extension of level 0 is land that is not yet owned, which is why only the floating
        // decoration fits there. Inside this method, house is the bool parameter and not the
        // building type.
        if (occupant != none)
            Put(occupant, x, 50, level: occupant == extension ? 0 : 1);
        var tile = Grid.GetTile(x, 50);
        Assert.Equal((house, floor, floating),
            (Grid.IsTileAvailable(tile, false, false), Grid.IsTileAvailable(tile, false, true), Grid.IsTileAvailable(tile, true, false)));
    }

    [Fact]
    public void A_block_outside_the_land_occupies_its_tile()
    {
        Put(extension, 64, 44, level: 0);
        Put(singleBlock, 66, 46);
        Assert.False(Grid.IsTileAvailable(Grid.GetTile(66, 46), includePlatformlessSpace: true, CheckFloorTiles: false));
        // The extension covers 64 to 71 and 44 to 51, so 71,51 is its last tile. The empty tile at
        // 72,51 does not count as out of the platform, although no platform lies there.
        Assert.True(Grid.CheckIfOutOfPlatform(new(71, 51)));
        Assert.False(Grid.CheckIfOutOfPlatform(new(72, 51)));
    }

    /// <summary>Otherwise the player could build houses without buying land.</summary>
    [Fact]
    public void A_floor_outside_the_land_carries_only_elements_that_need_no_land()
    {
        Put(extension, 64, 44, level: 0);
        Put(grassFloor, 66, 46);
        var tile = Grid.GetTile(66, 46);
        // Unlike the block in the test above, a floor leaves the main tile open for floating
        // elements, but it does not turn the extension into land for houses.
        Assert.Equal((false, true),
            (Grid.IsTileAvailable(tile, includePlatformlessSpace: false, false), Grid.IsTileAvailable(tile,
                includePlatformlessSpace: true, false)));
    }

    [Fact]
    public void Land_fills_only_empty_tiles_and_floors_lie_below_houses()
    {
        var house = Put(MapElement.Type.house, 66, 46);
        var floor = Put(grassFloor, 67, 47);
        // The land comes last on purpose. It must take neither the main tile of the house nor the
        // floor tile of the road, and it fills both layers only where they are empty, as at 64,44.
        var land = Put(platform, 64, 44);
        Assert.Equal((house, floor), (Grid.GetTile(67, 47)!.mapElement, Grid.GetFloorTile(67, 47)!.mapElement));
        Assert.Equal((house, land), (Grid.GetTile(66, 46)!.mapElement, Grid.GetFloorTile(66, 46)!.mapElement));
        Assert.Equal(land, Grid.GetMapElementByPosition(new(64, 44)));

        // This static switch makes GetTile answer from the floor layer. It has to be set back, or
        // the checks below would read the wrong layer.
        Building.EDIT_MODE_FLOOR = true;
        Assert.Equal(floor, Grid.GetTile(67, 47)!.mapElement);
        Building.EDIT_MODE_FLOOR = false;

        Grid.ClearTiles(house);
        Assert.Null(Grid.GetMapElementByPosition(new(66, 46)));
        // Clearing the house leaves its main tiles empty, even where land lies below. Placing the
        // land again fills them, but at 67,47 the road takes precedence over the land.
        Grid.Place(land);
        Assert.Equal(land, Grid.GetMapElementByPosition(new(66, 46)));
        Assert.Equal(floor, Grid.GetTile(67, 47)!.mapElement);
    }

    /// <summary>All platforms have the id 0, so the grid cannot tell them apart by their id.</summary>
    [Fact]
    public void Each_platform_covers_its_own_square()
    {
        City.SetPlatforms();
        var corners = City.mapElements.Select(platform => Grid.GetTiles(platform)[0]!.position);
        Assert.Equal(Squares, corners);
        // A second call must replace the platforms or keep them, not add four more.
        City.SetPlatforms();
        Assert.Equal(Squares, City.GetPlatformPositions());
        Assert.Equal(Squares.Length, City.mapElements.Count);
    }

    [Fact]
    public void Moving_a_building_saves_the_position_of_its_corner_tile()
    {
        var house = Put(MapElement.Type.house, 66, 46);
        // The tiles are cleared while the house is still at its old position, since the grid finds
        // the tiles of a building from its position.
        Grid.ClearTiles(house);
        house.Transform.Position = MiddleOf(80, 60);
        Grid.PlaceByTransformPosition(house);
        house.DispatchMoveEvent(new(house.Transform.Position, false, true, []));
        // The house is centered on 80,60 and 3 tiles wide, so its corner is 79,59 and its last
        // tile 81,61. The record stores z in Y.
        Assert.Equal((79, 59), (house.buildingData!.X, house.buildingData.Y));
        Assert.Equal(house, Grid.GetMapElementByPosition(new(81, 61)));
        Assert.Null(Grid.GetMapElementByPosition(new(67, 47)));
    }

    [Fact]
    public void A_building_cannot_be_placed_outside_the_grid()
    {
        var house = Put(MapElement.Type.house, 66, 46);
        house.Transform.Position = new(100, 0, 100);
        // The position was set directly, so cached tiles of the old place have to go before
        // GetTiles is asked. 100 / 0.25 is 400 tiles from the middle, which means column 480, far
        // beyond 159.
        Grid.ClearCaches();
        Assert.False(Grid.AreTilesAvailable(Grid.GetTiles(house), false, false));
    }
}
