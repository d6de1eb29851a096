/*
 * Checks how decorators turn the state of a building into what is drawn: layer and order, colour,
 * skin, animation and covers. Show connects a building, a skeleton animation and a decorator and
 * runs one frame. A test then changes the building through an event, a field or its state, and
 * reads the skeleton again. Events and state changes are expected to act at once, or to start a
 * short fade, whereas a new drawing order or level is applied by calling Refresh. Pass takes
 * seconds here, optionally with the length of a frame.
 */
using static Pellorin.Map.MapElement.Type;

namespace Pellorin.Map;

public sealed class DecoratorTests : MapTest
{
    FixedSkeletonAnimation Show(Building building, BuildingDecorator? decorator = null, bool drawn = true)
    {
        var skeleton = new FixedSkeletonAnimation();
        // Without data the skeleton has nothing to draw until the decorator chooses it, as the
        // tests of the field and of the new land expect.
        if (drawn)
            skeleton.Data = ResourceManager.GetSkeleton("smallHouse", ResourceManager.SkeletonType.map);
        building.SceneObject.Add(skeleton);
        // The owner and the skeleton are set before the decorator joins the scene, because the
        // frame below already runs it.
        decorator ??= new();
        (decorator.owner, decorator.skeletonAnimation) = (building, skeleton);
        building.SceneObject.Add(decorator);
        App.Frame();
        return skeleton;
    }

    /// <summary>
    /// The drawing order grows by 16 for each unit along the diagonal, and is truncated, not rounded. Floors are drawn below buildings, and
    /// odd columns above even ones.
    /// </summary>
    [Theory]
    [InlineData(house, 70, 1.99f, 31)]
    [InlineData(house, 70, -1.99f, -31)]
    [InlineData(house, 71, 0, 1)]
    [InlineData(grassFloor, 71, 0, -22)]
    [InlineData(lineLightSingle, 70, 0, -16)]
    public void Map_elements_farther_down_are_drawn_on_top(MapElement.Type type, int x, float diagonal, int order)
    {
        // The column given to Put decides between odd and even, and the position set below gives
        // the diagonal, x - z. For example, 1.99 * 16 = 31.84 becomes 31, and -31.84 becomes -31,
        // where rounding down would give -32.
        var thing = Put(type, x, 50);
        var decorator = new BuildingDecorator();
        var skeleton = Show(thing, decorator);
        thing.Transform.Position = new(diagonal + 1, 0, 1);
        decorator.Refresh();
        Assert.Equal((SortingLayer.Map, order), (skeleton.Layer, skeleton.Order));
    }

    [Fact]
    public void Only_a_long_press_draws_a_building_above_all_others()
    {
        // The local variable hides the imported enum member of the same name, so the type must be
        // written in full here.
        var house = Put(MapElement.Type.house, 70, 50);
        var skeleton = Show(house);
        house.DispatchSelectEvent(selected: true, isStationary: false);
        Assert.Equal(SortingLayer.Map, skeleton.Layer);
        house.DispatchSelectEvent(selected: true, isStationary: true);
        Assert.Equal(SortingLayer.Displaced, skeleton.Layer);
        house.DispatchSelectEvent(selected: false, isStationary: false);
        Assert.Equal(SortingLayer.Map, skeleton.Layer);
    }

    /// <summary>The bridge covers 4 x 2 tiles, of which the third one in the first row is occupied.</summary>
    [Fact]
    public void Occupied_tiles_below_a_moved_building_are_red()
    {
        var bridge = Put(MapElement.Type.bridge, 70, 50);
        Assert.Equal((4, 2), (bridge.size.x, bridge.size.z));
        bridge.SceneObject.Add(new ArrowDecorator { owner = bridge });
        App.Frame();
        bridge.DispatchSelectEvent(selected: true, isStationary: true);
        Assert.Empty(Cells());
        // The flags go through the tiles row by row, and true means free. The false at index 2 is
        // the third tile of the first row, F0X2Y1. With eight true flags no cell is visible, so
        // free tiles are marked only if another one is occupied.
        bridge.DispatchMoveEvent(new(bridge.Transform.Position, false, false, [true, true, false, true, true, true, true, true]));
        Assert.Equal("F0X0Y1 F0X1Y1 F0X2Y1! F0X3Y1 F0X0Y2 F0X1Y2 F0X2Y2 F0X3Y2", string.Join(" ", Cells()));
        bridge.DispatchMoveEvent(new(bridge.Transform.Position, false, false, [.. Enumerable.Repeat(true, 8)]));
        Assert.Empty(Cells());
        bridge.DispatchSelectEvent(selected: false, isStationary: true);
        Assert.False(bridge.SceneObject.Find("Arrows")!.Active);

        // Lists the visible cells by row and then by column: in F0X2Y1, character 5 is the row and
        // character 3 the column. An exclamation mark follows if the cell is more red than green.
        IEnumerable<string> Cells() => bridge.SceneObject.Find("Arrows")!.Get<FixedSkeletonAnimation>()!.Skeleton!.Slots
            .Where(slot => slot.Name[0] == 'F' && slot.Color.A > 0).OrderBy(slot => (slot.Name[5], slot.Name[3]))
            .Select(slot => slot.Name + (slot.Color.R > slot.Color.G ? "!" : ""));
    }

    [Fact]
    public void A_rotated_building_is_drawn_mirrored()
    {
        var house = Put(MapElement.Type.house, 70, 50);
        var skeleton = Show(house);
        house.DispatchRotateEvent();
        Assert.Equal(-1, skeleton.Skeleton!.ScaleX);
    }

    [Theory]
    [InlineData(70, 50)]
    [InlineData(79, 59)] // the exact middle of the map
    public void A_building_returns_to_its_position_after_repeated_taps(int x, int z)
    {
        var house = Put(MapElement.Type.plantProducer, x, z);
        var decorator = new BuildingDecorator();
        Show(house, decorator);
        var place = house.Transform.Position;
        decorator.Punch();
        Pass(0.1, 0.02);
        Assert.NotEqual(place, house.Transform.Position);
        // This tap comes while the first one still displaces the building. If the decorator took
        // the current position as the place to return to, the building would drift.
        decorator.Punch();
        Pass(0.7, 0.02);
        decorator.Punch();
        Pass(0.7, 0.02);
        Assert.Equal((place, Vector3.One), (house.Transform.Position, house.Transform.Scale));
    }

    /// <summary>An animation that is updated only every third frame must keep its speed.</summary>
    [Fact]
    public void Skeletons_are_animated_only_while_they_are_visible()
    {
        App.Scenes.Open.Last().Add(new SceneObject("Eye") { new WorldCamera() });
        var house = Put(MapElement.Type.house, 79, 59);
        var skeleton = Show(house);
        skeleton.SetAnimation("idle", hasLoopAnimation: true);
        skeleton.Goto(0, resume: true);
        skeleton.AnimationFrameSkipRatioCalculator = () => 3;
        var times = new List<double>();
        for (var frame = 0; frame < 9; frame++)
        {
            Pass(0.1);
            times.Add(Math.Round(skeleton.State!.Current(0)!.TrackTime, 3));
        }
        // An update every third frame gives three different times in nine frames, whichever frame
        // is the first to update.
        Assert.Equal(3, times.Distinct().Count(time => time > 0));
        // The subtraction allows for an update in the first frame. If frames 1, 4 and 7 reach 0.1,
        // 0.4 and 0.7, the result is 0.7 - (0.1 - 0.3) = 0.9. If each update advanced by just one
        // frame, the result would be 0.5 at most and fail.
        Assert.Equal(0.9, times[^1] - (times[0] > 0 ? times[0] - 0.3 : 0), 0.301);

        house.Transform.Position = new(-15, 0, 0);
        // The skeleton gets a moment to notice that it is out of view before its time is stored.
        Pass(0.2);
        var stoppedAt = skeleton.State!.Current(0)!.TrackTime;
        Pass(1);
        Assert.Equal(stoppedAt, skeleton.State.Current(0)!.TrackTime);
    }

    [Fact]
    public void A_ripe_field_shows_its_crop()
    {
        // The ripe crop is a finished product in the storage line, while the production line is
        // empty. The skeleton starts without data, so the skin must come from the decorator.
        var field = Put(new Factory2(), plantProducer, 70, 50);
        field.Init(new FactoryData
        {
            BaseData = field.buildingData!,
            ProductLine = [],
            StorageLine = [new() { Status = (int)FactoryProduct.State.storageReady, Product = (int)Resource.Type.turnip }],
        });
        Assert.Equal("turnip", Show(field, new AgricultureDecorator(), drawn: false).Skeleton!.Skin);
    }

    [Fact]
    public void A_harbor_looks_unconstructed_until_it_is_built()
    {
        var harbor = Put(bridge, 70, 50, level: 0);
        var skeleton = Show(harbor, new HarborDecorator());
        Assert.Equal("unconstructed", skeleton.AnimationName);
        harbor.level = 1;
        harbor.Get<HarborDecorator>()!.Refresh();
        Assert.Equal("inactive", skeleton.AnimationName);
    }

    /// <summary>The last stage of a crop that grows for long starts one minute before it is ripe.</summary>
    [Theory]
    [InlineData(300, 119, 1)]
    [InlineData(300, 120, 2)]
    [InlineData(300, 240, 3)]
    [InlineData(60, 17, 1)]
    [InlineData(60, 18, 2)]
    [InlineData(60, 36, 3)]
    public void Crops_grow_in_three_stages(int total, int elapsed, int stage) =>
        Assert.Equal(stage, AgricultureDecorator.StageAt(elapsed, total));

    /// <summary>After a quarter of the construction time, 35% of the 64 blocks are visible, and one more.</summary>
    [Fact]
    public void New_land_appears_block_by_block_during_its_construction()
    {
        var land = new Site();
        Put(land, extension, 64, 44);
        var skeleton = Show(land, new ExtensionDecorator(), drawn: false);
        Assert.Null(skeleton.Data); // Nothing is drawn before the construction starts.

        // With 75 seconds left, a quarter of the time has passed. The integer division gives 64 *
        // 35 / 100 = 22, so 23 blocks are expected.
        land.Begin(seconds: 75);
        Assert.Equal(64 * 35 / 100 + 1, CountBlocks());
        land.End();
        Pass(0.6, 0.05);
        Assert.Equal(64, CountBlocks());

        int CountBlocks() => skeleton.Skeleton!.Slots.Count(slot => slot.Name.StartsWith("F0X") && slot.Color.A > 0);
    }

    [Fact]
    public void A_building_is_covered_during_construction_and_until_it_is_opened()
    {
        var house = new Site();
        Put(house, MapElement.Type.house, 70, 50);
        house.SceneObject.Add(new CoverDecorator { owner = house });
        App.Frame();
        Assert.Empty(Covers());

        house.Begin(seconds: 75);
        // The numbers are relative to the house, whose own order is 0 in this even column: one
        // cover is drawn in front of it and one behind it.
        Assert.Equal(["underConstruction-3x3 2", "underConstruction-back-3x3 -1"], Covers());
        house.End();
        Assert.Equal(["opening-3x3 2", "opening-back-3x3 -1"], Covers());
        house.Open();
        Assert.Empty(Covers());

        // Subtracts the order that follows from the position, so that the result does not depend
        // on where the house stands.
        IEnumerable<string> Covers()
        {
            var at = house.Transform.Position;
            return from cover in house.SceneObject.GetAllInChildren<FixedSkeletonAnimation>()
                   select $"{cover.AnimationName} {cover.Order - (int)((at.X - at.Z) * 16)}";
        }
    }

    [Fact]
    public void A_building_is_transparent_only_during_its_construction_and_while_the_player_lays_floors()
    {
        var house = new Site();
        Put(house, MapElement.Type.house, 70, 50);
        var skeleton = Show(house);
        house.Begin(seconds: 75);
        Assert.Equal(0.5f, skeleton.Skeleton!.Color.A);
        house.End();
        // The house may fade in after the construction, so the test waits. The floor mode below
        // must act without any delay.
        Pass(0.6, 0.05);
        Assert.Equal(1, skeleton.Skeleton.Color.A);
        Building.EDIT_MODE_FLOOR = true;
        Assert.Equal(0.1f, skeleton.Skeleton.Color.A);
        Building.EDIT_MODE_FLOOR = false;
        Assert.Equal(1, skeleton.Skeleton.Color.A);
    }

    /// <summary>A building whose construction state the test changes.</summary>
    sealed class Site : Building
    {
        /// <summary>
        /// The finish time is set before the state, because decorators react to the new state at
        /// once and need the remaining time for their progress. Put must come first, since
        /// buildingData is used here without a null check.
        /// </summary>
        public void Begin(int seconds)
        {
            buildingData!.FinishTime = TimeManagerCore.UtcNowTimestamp + seconds;
            state = State.underConstruction;
        }

        /// <summary>
        /// The building stays covered in this state until Open makes it normal.
        /// </summary>
        public void End() => state = State.opening;

        public void Open() => state = State.normal;
    }
}
