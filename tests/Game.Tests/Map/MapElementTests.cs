/*
 * Checks single map elements and the collection that holds them: variations, lookup by type,
 * stepping to the next building, selection, and the relation to the squares of land. Buildings
 * come from Put of the base class, which also registers them with the city, so City.mapElements
 * can be queried at once. The tests about land rely on the four squares that the base class
 * defines in its rules.
 */
using static Pellorin.Map.MapElement.Type;
using static Pellorin.Map.MapElementsCollection;

namespace Pellorin.Map;

public sealed class MapElementTests : MapTest
{
    /// <summary>
    /// The values 30 and 31 form a pair of their own. Any other start here, such as 5, first goes
    /// to 0 and then to 1, so the second rotation need not restore the starting value.
    /// </summary>
    [Theory]
    [InlineData(30, 31, 30)]
    [InlineData(31, 30, 31)]
    [InlineData(5, 0, 1)]
    public void Rotating_a_building_switches_between_two_variations(int before, int after, int twice)
    {
        var house = Put(MapElement.Type.house, 66, 46);
        house.variation = before;
        var seen = new List<int>();
        house.VariationChange += (_, args) => seen.Add(args.variation);
        house.DispatchRotateEvent();
        house.DispatchRotateEvent();
        Assert.Equal([after, twice], seen);
    }

    [Fact]
    public void A_changed_variation_is_sent_to_the_server_only_once()
    {
        var house = Put(MapElement.Type.house, 66, 46);
        house.DispatchRotateEvent();
        house.DispatchVariantChange();
        Assert.Equal(house.variation, house.buildingData!.Variant);
        house.DispatchVariantChange();
        // After the first dispatch the record holds the same variation as the house, so the second
        // one finds no difference and adds no log line.
        Assert.Single(LogLines(), line => line.Contains("AddEvent called for 'OnUpdateVariation'"));
    }

    [Fact]
    public void Get_finds_a_building_type_only_by_its_exact_class()
    {
        var house = Put(MapElement.Type.house, 66, 46);
        Assert.Equal(house, City.mapElements.Get<Buildings.Building>(MapElement.Type.house));
        Assert.Null(City.mapElements.Get<Buildings.Building>(bridge));
        Assert.Null(City.mapElements.Get<Buildings.Residency>(MapElement.Type.house));
        // The filter names house, so whatever the search for a bridge may log is not counted. The
        // single line comes from the search with the wrong class.
        Assert.Single(LogLines(), line => line.EndsWith("  Couldn't find map element of type: house"));
    }

    [Fact]
    public void GetNext_follows_buildings_of_the_same_type_by_their_position()
    {
        var (right, left, upper) = (Put(house, 90, 46), Put(house, 66, 46), Put(house, 66, 60));
        Put(pyramidGlass, 80, 46);
        // The order is by x and then by z, not by creation: 66,46, then 66,60, then 90,46, and
        // back to the start. The pyramidGlass at x 80 lies between them but is skipped because of
        // its type.
        Assert.Equal([upper, right, left], new[] { left, upper, right }.Select(thing => City.mapElements.GetNext(thing, true)));
        Assert.Equal(right, City.mapElements.GetNext(left, false));

        City.mapElements.Remove(upper);
        Assert.Equal(right, City.mapElements.GetNext(left, true));
        // A building that is not on the map must not cause an endless search.
        Assert.Equal(bridge, City.mapElements.GetNext(new Buildings.Building { type = bridge }, true).type);
    }

    [Fact]
    public void Deselecting_any_map_element_clears_the_selected_one()
    {
        var (one, other) = (Put(house, 66, 46), Put(house, 80, 46));
        one.DispatchSelectEvent(true, false);
        Assert.Equal(one, City.mapElements.selectedMapElement);
        // The second building was never selected. Deselecting it still clears the selection of the
        // first, so callers cannot deselect one element and expect another to stay selected.
        other.DispatchSelectEvent(false, false);
        Assert.Null(City.mapElements.selectedMapElement);
    }

    /// <summary>The city's land consists of four squares that meet at tile 72, 52.</summary>
    [Theory]
    [InlineData(64, 44, "left, down")]
    [InlineData(71, 51, "")]
    [InlineData(71, 59, "top")]
    [InlineData(79, 44, "down, right")]
    public void Map_elements_at_the_edge_of_the_land_are_recognized(int x, int z, string edges)
    {
        // Creates the platforms from the rules. Together they cover x 64 to 79 and z 44 to 59, and
        // a border counts only where no other square adjoins: 71,51 is the last tile of its square
        // but has land all around.
        City.SetPlatforms();
        var thing = Put(pyramidGlass, x, z);
        (direction Side, string Name)[] sides =
            [(direction.topLeft, "left"), (direction.topRight, "top"), (direction.downLeft, "down"), (direction.downRight, "right")];
        // The names are joined in the order of the array above, so the expected text must list
        // left, top, down, right in that order.
        var found = sides.Where(side => City.mapElements.CheckIfAtPlatformCorner(thing, side.Side)).Select(side => side.Name);
        Assert.Equal(edges, string.Join(", ", found));
    }

    /// <summary>
    /// A square claims positions from 3 tiles before its corner to 4 tiles after it. So 61 and 68
    /// belong to 64, 69 already belongs to 72, and 60 belongs to none and gives null.
    /// </summary>
    [Theory]
    [InlineData(4, 0, 64)]
    [InlineData(5, 0, 72)] // The position is nearer to the next square.
    [InlineData(-3, 0, 64)]
    [InlineData(-4, 0, null)]
    public void A_position_belongs_to_the_nearest_square_of_land(int right, int up, int? corner) =>
        Assert.Equal(corner, GetMyPlatformPosition(new(64 + right, 44 + up))?.x);
}
