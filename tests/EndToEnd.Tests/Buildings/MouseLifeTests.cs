/*
 * Plays the city through mouse, keys, wheel and finger paths and checks what the elements, the
 * screens and the log Told hold afterwards. A typical test fetches elements from
 * SceneManager.instance.mapElements, brings them into view with CameraPan, acts by Click, TapAt,
 * Hold, Drag or Touch, and lets game time run with Pass before it looks. What is being placed is
 * found in TileTouchHandler.PREVIEWED_ELEMENT, what is lifted in DISPLACED_ELEMENT, and Navigator
 * knows the open pages. These are static, so the order of steps within a test matters: a page left
 * open or a preview not given up changes what the next press does. PlaceHut and WayToRoom serve
 * several tests, the first by walking the menu, the second by measuring the way to free ground.
 */
using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

/// <summary>The city, changed by a player who has only a mouse and what he sees.</summary>
public sealed class MouseLifeTests : LifeTest
{
    /// <summary>
    /// One hut runs through its states, each step needing the one before: underConstruction after
    /// accept, opening when the time is over, normal after the first tap, and underConstruction
    /// once more, now at level 2, after the upgrade.
    /// </summary>
    [Fact]
    public void AHutIsChosenPlacedBuiltOpenedAndEnlarged()
    {
        var hut = PlaceHut();
        Click("accept");
        Assert.Equal((Building.State.underConstruction, 0), (hut.state, Navigator.instance!.OpenScreensCount));
        // One second more than what remains, so that the end of the work lies surely behind.
        Pass(hut.constructionRemainingTime + 1);
        Assert.Equal(Building.State.opening, hut.state);
        TapAt(hut);
        Assert.Equal(Building.State.normal, hut.state);
        // A page left open would take the next tap from the hut, and would spoil the count of 0
        // screens after the upgrade.
        while (Navigator.instance.IsAnyScreenOpen()) // experience brings offers of the store
            PressBack();
        TapAt(hut);
        Screen<ResidencyScreen>();
        Click("upgrade_button");
        Assert.Equal((Building.State.underConstruction, 2, 0), (hut.state, hut.level, Navigator.instance.OpenScreensCount));
        // Entries of Told begin with the event name, followed by its arguments. The whole sequence
        // of names is compared, so one event too many fails as well as one too few.
        Assert.Equal(["OnCreateStarted", "OnCreateFinished", "OnOpen", "OnUpgrade"], Told.Select(told => told.Split(' ')[0]));
    }

    /// <summary>The bar is on its way out by then, and below it lies the city.</summary>
    [Fact]
    public void ASecondTapOnABarIsNoneOnTheCity()
    {
        PlaceHut();
        // The point is taken before the first touch, since the second has to fall on the same spot
        // while the bar is leaving.
        var place = App.Scenes.FindAll<Picture>().Last(picture => picture.Sprite == Kit.Sprite("accept")).SceneObject.Box.WorldRectangle.Middle;
        Touch(place);
        Assert.Null(TileTouchHandler.PREVIEWED_ELEMENT);
        // Subscribed after the first touch only, so that nothing but the second can fail the test.
        InputManager.instance!.Began += (_, _) => Assert.Fail("The city was pressed.");
        Pass(0.18);
        Touch(place);
    }

    /// <summary>He closes it by that, and presses on since it takes a while to go.</summary>
    [Fact]
    public void ASecondPressBesideAPageIsNoneOnTheCity()
    {
        Click("menu");
        Assert.True(Navigator.instance!.IsAnyScreenOpen());
        // Counts the presses that InputManager reports, which need not be as many as the touches
        // made.
        var presses = 0;
        InputManager.instance!.Began += (_, _) => presses++;
        for (var i = 0; i < 2; i++)
        {
            Touch(new Vector2(20, 360));
            Pass(0.5);
        }
        // Two touches, but only one press reported, and no page left open at the end.
        Assert.Equal((1, false), (presses, Navigator.instance.IsAnyScreenOpen()));
    }

    /// <summary>The view glides to each of them while the finger is on its way to the next.</summary>
    [Theory]
    [InlineData(0.35)]
    [InlineData(0.5)]
    public void WhatIsReadyIsCollectedOneAfterAnother(double pace)
    {
        // Three working homes with a single queue are wanted. Take(3) is content with fewer, which
        // is why their number is checked below.
        var homes = Player.buildings.Values.OfType<Factory2>()
            .Where(home => home is { maxQueues: 1, state: Building.State.normal } && home.GetVariable("single").AsBool).Take(3).ToList();
        foreach (var home in homes)
        {
            // Starting and finishing in one go makes the goods ready without waiting for their
            // time.
            home.Produce(home.availableProducts[0]);
            home.FinishProduction(sendEvent: true);
        }
        // Guards the checks at the end: Assert.All passes on an empty list, so too few homes would
        // otherwise go unnoticed.
        Assert.Equal(3, homes.Count(home => home.workingState == FactoryProduct.State.ready));
        CameraPan.instance!.MovetoImmediate(homes[1].Transform.Position, Vector2.Zero);
        Pass(1);
        // The places are worked out once, while the view rests on the middle home, and are not
        // corrected when the view moves between the touches.
        var places = homes.Select(home => OnScreen(home.Transform.Position)).ToList();
        Told.Clear();
        foreach (var place in places)
        {
            Touch(place);
            Pass(pace, 1 / 60.0);
        }
        // The space after the id matters: without it, id 4 would also match the entry of id 41.
        // Single demands that each home is collected once, neither skipped nor doubled.
        Assert.All(homes, home => Assert.Single(Told, told => told.StartsWith($"OnCollect buildingId={home.id} ")));
    }

    /// <param name="after">Seconds.</param>
    [Theory]
    [InlineData(MapElement.Type.fox, 0.1)] // it glides on below the finger
    [InlineData(MapElement.Type.camel, 0.4)] // a laboratory with goods on its shelf lay there before
    public void WhileTheViewGlidesAPressIsForWhatLiesThereNow(MapElement.Type kind, double after)
    {
        var city = SceneManager.instance!.mapElements;
        var (laboratory, home) = (city.GetAll<Factory2>(MapElement.Type.ecosystem)[0], city.GetAll(kind)[0]);
        // A condition for the test, not its result: the second case is about goods that lay below
        // the finger before the view moved.
        Assert.Equal(FactoryProduct.State.ready, laboratory.workingState);
        Touch([new(700, 500), new(600, 500)]); // the view is slower before the first drag
        // The jump sets the start of the glide and Moveto its goal. The press then comes after 0.1
        // or 0.4 seconds, while the view is still on its way.
        CameraPan.instance!.MovetoImmediate(laboratory.Transform.Position, Vector2.Zero);
        CameraPan.instance.Moveto(home.Transform.Position, Vector2.Zero);
        Pass(after, 1 / 60.0);
        // OnScreen is asked at the moment of the press, so the finger goes to where the home is by
        // then, not to where it will come to rest.
        Touch(OnScreen(home.Transform.Position), frames: 7);
        Assert.Equal(home, city.selectedMapElement);
    }

    /// <summary>It takes seconds until the first drag of a session.</summary>
    [Fact]
    public void ATapIsHeardHoweverLongTheViewGlides()
    {
        // Unlike the test before, no drag is made first, so the glide keeps the slow pace of a
        // fresh session.
        var city = SceneManager.instance!.mapElements;
        var home = city.GetAll(MapElement.Type.camel)[0];
        // The element farthest from the home is the start, which gives the longest way that this
        // city offers to it.
        CameraPan.instance!.MovetoImmediate(city.MaxBy(thing => Vector3.Distance(thing.Transform.Position, home.Transform.Position))!.Transform.Position, Vector2.Zero);
        CameraPan.instance.Moveto(home.Transform.Position, Vector2.Zero);
        Pass(0.75, 1 / 60.0);
        Touch(OnScreen(home.Transform.Position), frames: 7);
        Assert.Equal(home, city.selectedMapElement);
    }

    /// <summary>He has tapped the dealer again before the page was gone.</summary>
    [Fact]
    public void WhoComesBackAtOnceCanLeaveTheDealerAgain()
    {
        var dealer = SceneManager.instance!.mapElements.GetAll(MapElement.Type.tradeCenter)[0];
        CameraPan.instance!.MovetoImmediate(dealer.Transform.Position, Vector2.Zero);
        Pass(1);
        TapAt(dealer);
        Pass(1);
        // The object of the first visit is kept, and the check at the end asks this very one
        // whether it has gone.
        var page = Navigator.instance!.Peek()!.SceneObject;
        // No Pass stands between closing the page and tapping the dealer again, because the test
        // is about the time in which the page is still leaving.
        Touch(page.Find("Page/Close")!.Box.WorldRectangle.Middle);
        TapAt(dealer);
        PressBack();
        Pass(1);
        Assert.False(page.Active);
    }

    /// <summary>A drag that ends where it began is no tap.</summary>
    [Fact]
    public void WhoDragsTheCityOutAndBackOpensNothing()
    {
        var lighthouse = App.Scenes.Find<LightHouse>()!;
        CameraPan.instance!.MovetoImmediate(lighthouse.Transform.Position, Vector2.Zero);
        Pass(0.5);
        var place = OnScreen(lighthouse.Transform.Position);
        // Half a sine wave in 37 points: step 0 lies at 0, step 6 at 150, step 18 at 300, and step
        // 36 is back at 0. A check that compared only the first and last point would take this for
        // a tap.
        Touch([.. Enumerable.Range(0, 37).Select(step => place + new Vector2(300 * MathF.Sin(step / 36f * MathF.PI), 0))]);
        Pass(1);
        Assert.False(Navigator.instance!.IsAnyScreenOpen());
    }

    /// <summary>
    /// The home is selected, its info page opened and left again in one of two ways. Both have to
    /// end on the page of the same home, with the home still selected.
    /// </summary>
    [Theory]
    [InlineData("close")]
    [InlineData("back key")]
    public void WhoHasReadAboutAHomeIsBackAtIt(string how)
    {
        var home = SceneManager.instance!.mapElements.GetAll<Residency>(MapElement.Type.smallHouse)[0];
        home.Select(holdSelect: false);
        Pass(1);
        Click("info");
        Screen<BuildingInfoScreen>();
        if (how == "close")
            Click("close");
        else
            PressBack();
        Assert.Equal((home, true), (Screen<ResidencyScreen>().owner, home.selected));
    }

    /// <summary>
    /// The window is made upright before the home is selected, so that both pages open in the
    /// narrow shape. The picture must keep a height of at least 200 there instead of being squeezed
    /// away.
    /// </summary>
    [Fact]
    public void WhoReadsAboutAHomeInAnUprightWindowSeesItToo()
    {
        WindowSize = (800, 1280);
        SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHouse)[0].Select(holdSelect: false);
        Pass(1);
        Click("info");
        Assert.True(Screen<BuildingInfoScreen>().SceneObject.Find("Page/Content/Catalogue/About/Picture")!.Box.Height >= 200);
    }

    [Fact]
    public void ACardShowsTheToolThatIsMissing()
    {
        Click("menu");
        Click("cate_3");
        // Cards without data are passed over by the question mark. Single also fails if two cards
        // offer the same building.
        var card = App.Scenes.FindAll<MenuBuildingItemRenderer>().Single(card => card.GetData()?.rules.name == "body");
        var tool = card.GetData().constructionRequirements[1];
        // One below the need and exactly the need, the two sides of the border: if 3 are asked
        // for, 2 must show the tool as missing and 3 must not.
        foreach (var (has, isMissing) in new[] { (tool.count - 1, true), (tool.count, false) })
        {
            // Taking away the whole stock and then adding gives an exact number, whatever the
            // player owned before.
            Player.storage.Reduce(tool.product.type, Player.storage.Count(tool.product.type));
            Player.storage.Increase(tool.product.type, has);
            // The card gets its own data again, so that it compares them with the changed storage.
            card.SetData(card.GetData());
            // Other cards can show the same tool, so a picture counts only if it lies within this
            // card.
            Assert.Equal(isMissing, App.Scenes.FindAll<Picture>().Any(picture => picture.Sprite == Kit.Sprite(tool.name)
                && picture.SceneObject.GetInParents<MenuBuildingItemRenderer>() == card));
        }
    }

    /// <summary>
    /// A hut is proposed and given up by button or key. Nothing may remain of it: no preview, no
    /// edit mode, no coin spent and no event told.
    /// </summary>
    [Theory]
    [InlineData("close")]
    [InlineData("back key")]
    public void AHutThatIsNotWantedCostsNothing(string how)
    {
        var money = Player.money;
        PlaceHut();
        if (how == "close")
            Click("close");
        else
            PressBack();
        Assert.Equal((null, false, money, 0), (TileTouchHandler.PREVIEWED_ELEMENT, Building.EDIT_MODE, Player.money, Told.Count));
        // A second try shows that the first has left nothing that blocks the menu or the placing,
        // since PlaceHut itself asks for both screens on its way.
        PlaceHut();
    }

    /// <summary>
    /// Passes through edit mode from holding to accepting. The mirroring must be reported as
    /// OnUpdateVariation, and afterwards neither edit mode nor a page may remain.
    /// </summary>
    [Fact]
    public void AHouseIsLiftedMovedMirroredAndPutDown()
    {
        var house = (Building)SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut)[0];
        TapAt(house); // the camera comes to it
        Click("close");
        // Noted before the house is lifted. After a drag of 40 units along z and the accept, the
        // coordinates are expected to be these same ones.
        var (x, y) = (house.buildingData!.X, house.buildingData.Y);
        Hold(house);
        Screen<EditModeScreen>();
        Drag(house, new(0, 0, 40));
        Click("mirror");
        Click("accept");
        Assert.Equal((x, y, false, 0), (house.buildingData.X, house.buildingData.Y, Building.EDIT_MODE, Navigator.instance!.OpenScreensCount));
        Assert.Contains(Told, told => told.StartsWith("OnUpdateVariation"));
    }

    /// <summary>Each of them lies over tiles where something else stands.</summary>
    /// <param name="kind">What is clicked.</param>
    /// <param name="x">On the screen, from the middle of its ground, in drawing units.</param>
    /// <param name="y">The same, upwards.</param>
    [Theory]
    [InlineData(MapElement.Type.achievementBuilding, 0, 125)] // the bowl of the cup
    [InlineData(MapElement.Type.storage, 8, 185)] // the silo behind the barn
    [InlineData(MapElement.Type.zebra, -36, 110)] // the top of the glass tube
    [InlineData(MapElement.Type.rabbit, 0, 200)] // the bubble of what can be collected
    public void WhatOneSeesIsWhatOneClicks(MapElement.Type kind, float x, float y)
    {
        var thing = SceneManager.instance!.mapElements.GetAll(kind)[0];
        CameraPan.instance!.MovetoImmediate(thing.Transform.Position, Vector2.Zero);
        Pass(1);
        // Drawing units become screen units by the scale of the view. Where Scale equals
        // DrawingUnits, 125 upwards stays 125; at twice that scale it is 250.
        var place = OnScreen(thing.Transform.Position) + new Vector2(x, y) * WorldCamera.Main!.View.Scale / WorldView.DrawingUnits;
        // The ground below the point must not belong to the thing itself. Otherwise a search by
        // tile alone would find it, and the test would say nothing about its picture.
        Assert.NotEqual(thing, TileManager2.instance!.GetTile(WorldCamera.Main.View.ToGround(place))?.mapElement);
        // Listening to all elements shows wrong answers too. Only events with isSelected are
        // noted, so letting go of something does not count, and the list must hold this one thing
        // and no other.
        var touched = new List<MapElement>();
        foreach (var element in SceneManager.instance.mapElements)
            element.Selected += (_, args) => touched.AddRange(args.isSelected ? [element] : []);
        Touch(place);
        Assert.Equal([thing], touched);
    }

    /// <summary>It keeps its distance to the finger, and stays lifted when that lets go.</summary>
    [Fact]
    public void APenIsTakenByItsGlassTube()
    {
        var pen = SceneManager.instance!.mapElements.GetAll(MapElement.Type.zebra)[0];
        CameraPan.instance!.MovetoImmediate(pen.Transform.Position, Vector2.Zero);
        Pass(1);
        // The tube is given as an offset from the position of the pen, and serves as the grip both
        // for the long press and for the drag.
        var (from, tube) = (pen.Transform.Position, new Vector3(-0.4f, 0, 0.2f));
        // Sixty frames on the same point make it a hold, which lifts the pen, instead of a tap.
        Touch(OnScreen(from + tube), frames: 60);
        Assert.Equal(pen, TileTouchHandler.DISPLACED_ELEMENT);
        Pass(1);
        // The pen is dragged by the tube, not by its middle. It must move by exactly the way
        // given; if its middle jumped to the finger, the offset of the tube would be added.
        Drag(pen, new(0, 0, 0.5f), tube);
        Assert.Equal((pen, from + new Vector3(0, 0, 0.5f)), (TileTouchHandler.DISPLACED_ELEMENT, pen.Transform.Position));
    }

    /// <summary>It goes along with the finger, also while it still swings from the tap that lifted it.</summary>
    [Fact]
    public void AHouseIsDraggedToFreeTiles()
    {
        var houses = SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut);
        var (house, middle) = ((Building)houses[1], new Vector3(0.03f, 0, 0.03f)); // a tree hides the rest of the tile
        // The way is measured first, while both houses still stand in their places.
        var (from, way) = (house.Transform.Position, WayToRoom(house));
        TapAt(houses[0]);
        Click("close");
        // Holding the first house starts edit mode. The second is then lifted by a mere touch, and
        // the drag follows without any wait.
        Hold(houses[0]);
        Pass(2);
        Touch(OnScreen(from + middle));
        // The finger ends a little off the corner of the tile, by the 0.03 of middle, yet the
        // house is expected at exactly from + way: it settles on the tile, not under the finger.
        Drag(house, way + middle);
        Assert.Equal(from + way, house.Transform.Position);
        Click("accept");
        Assert.Equal(from + way, house.Transform.Position);
        Assert.Equal($"OnMove buildingId={house.id} x={house.buildingData!.X} y={house.buildingData.Y}", Told[^1]);
    }

    /// <summary>
    /// A lifted home is dropped onto another, and then edit mode is left in three ways. Each brings
    /// it back to where it was, but only the attempts to put it down give the message.
    /// </summary>
    [Theory]
    [InlineData("accept", "cant_build_on_this")]
    [InlineData("a tap beside it", "cant_build_on_this")]
    [InlineData("back key", null)] // he wants it back
    public void WhatIsPutOnAnotherHouseGoesBack(string how, string? said)
    {
        var homes = SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut);
        var (home, from) = (homes[0], homes[0].Transform.Position);
        CameraPan.instance!.MovetoImmediate(from, Vector2.Zero);
        Pass(1);
        Hold(home);
        Pass(1);
        Drag(home, homes[1].Transform.Position - from + new Vector3(0.03f, 0, 0.03f), grip: new(0.03f, 0, 0.03f));
        // Lying over another house is allowed while it is lifted, and nothing is said yet. The
        // refusal comes only with the attempt to leave it there.
        Assert.Equal((homes[1].Transform.Position, null), (home.Transform.Position, Alert));
        // The last branch taps the place the home came from, which is empty now and so lies beside
        // the lifted home.
        if (how == "accept")
            Click("accept");
        else if (how == "back key")
            PressBack();
        else
            Touch(OnScreen(from));
        Pass(0.3);
        Assert.Equal((from, said), (home.Transform.Position, Alert));
    }

    /// <summary>It is moved without edit mode, and all the same leaves nothing where it was.</summary>
    [Fact]
    public void ABuildingThatSleepsIsMovedToFreeTilesOnly()
    {
        var (tiles, bridge) = (TileManager2.instance!, (Building)SceneManager.instance!.mapElements.GetAll(MapElement.Type.bridge)[0]);
        // Level 0 is what makes the bridge a sleeping building here.
        bridge.level = 0;
        var (from, before) = (bridge.Transform.Position, tiles.GetTiles(bridge));
        // One way leads to free ground, the other straight onto the pen of the zebra, which is
        // taken.
        var (free, taken) = (WayToRoom(bridge), SceneManager.instance.mapElements.GetAll(MapElement.Type.zebra)[0].Transform.Position - from);
        // The refused move comes first: it leaves the bridge at its old place, from which the
        // second round starts and must succeed.
        foreach (var (way, place) in new[] { (taken, from), (free, from + free) })
        {
            CameraPan.instance!.MovetoImmediate(from, Vector2.Zero);
            Pass(0.5);
            Hold(bridge);
            Drag(bridge, way, grip: new(0.03f, 0, 0.03f));
            // Choosing something new ends the moving. The back key then gives up that hut, so that
            // the next round begins without a preview.
            Choose(MapElement.Type.smallHut); // puts it down
            PressBack();
            Assert.Equal(place, bridge.Transform.Position);
        }
        // Old and new ground may overlap. A tile from before may therefore still name the bridge,
        // but only if the bridge stands on it now as well.
        Assert.DoesNotContain(before, tile => tile!.mapElement == bridge && !tiles.GetTiles(bridge).Contains(tile));
    }

    /// <summary>
    /// A tile is laid where an obstacle's land is and then sold. Below it there was no ground of
    /// the city, so the place must count as unavailable again, not as free.
    /// </summary>
    [Fact]
    public void WhereAFloatingTileWasSoldNobodyBuildsInTheAir()
    {
        var land = SceneManager.instance!.mapElements.OfType<Obstacle>().First();
        var floating = Choose(MapElement.Type.lightGrayTile);
        TileTouchHandler.Bring(floating, TileManager2.instance!.GetTilePosition(land.Transform.Position));
        Click("accept");
        PressBack(); // the next one of the row
        // Read before the tile is destroyed, since the check afterwards needs the place without
        // its owner.
        var place = floating.Transform.Position;
        Assert.True(floating.DestroyBuilding());
        Assert.False(TileManager2.instance.IsTileAvailable(TileManager2.instance.GetTile(place), false, false));
    }

    /// <summary>
    /// After each accept the next road is proposed at once, until the close button ends the row.
    /// The hut at the end is the counterexample: its accept leaves no preview behind.
    /// </summary>
    [Fact]
    public void RoadsAreLaidInARowUntilOneIsEnough()
    {
        Click("menu");
        Click("cate_5");
        Click("cate_5_1");
        Click("road0");
        Touch(new Vector2(900, 250));
        List<Vector3> places = [];
        for (var i = 0; i < 3; i++)
        {
            // Noted before the accept, which already moves on to the next piece.
            places.Add(TileTouchHandler.PREVIEWED_ELEMENT!.Transform.Position);
            Click("accept");
            Pass(0.5);
        }
        // Three places give two pairs of neighbours. The lower limit rules out the same place
        // twice, the upper one a jump to somewhere else.
        Assert.All(places.Zip(places.Skip(1)), next => Assert.InRange(Vector3.Distance(next.First, next.Second), 0.01f, 0.5f)); // a road goes on where it ended
        Click("close");
        Assert.Null(TileTouchHandler.PREVIEWED_ELEMENT);
        var roads = Told.Where(told => told.StartsWith("OnCreateStarted")).ToList();
        // The text is cut from " x=" onwards, so the building ids before it, which might differ
        // anyway, cannot make two roads on the same tile look distinct.
        Assert.Equal((3, 3), (roads.Count, roads.Select(told => told[told.IndexOf(" x=")..]).Distinct().Count()));

        PlaceHut();
        Click("accept");
        Assert.Null(TileTouchHandler.PREVIEWED_ELEMENT);
    }

    /// <summary>The way there leads to the homes in the menu, or to the smallest one in the city.</summary>
    [Theory]
    [InlineData("ask_buy_house")]
    [InlineData("ask_upgrade_house")]
    public void WhoLacksPeopleForABuildingIsLedToHomes(string choice)
    {
        // With nobody living in the city the chosen building cannot be had, and the question with
        // its two answers appears.
        Player.population = 0;
        Click("menu");
        Click("cate_3");
        Click("body");
        Click(choice);
        // The first answer must leave the hut within reach without choosing a category again. The
        // second opens the home with the fewest people, compared by number because several may
        // share the minimum.
        if (choice == "ask_buy_house")
        {
            Click("smallHut");
            Screen<ConstructionScreen>();
        }
        else
            Assert.Equal(SceneManager.instance!.mapElements.OfType<Residency>().Min(home => home.population),
                ((Residency)Screen<ResidencyScreen>().building!).population);
    }

    /// <summary>One step of a home is seldom enough: meanwhile he is led to another, and never to one that is complete.</summary>
    [Fact]
    public void WhoEnlargesHomesIsLedFromOneToTheNext()
    {
        // Money and bricks for five upgrades, so that no other shortage comes between the question
        // and the button.
        Player.setVariable("money", new(100_000));
        Player.storage.Increase(Resource.Type.brick, 50);
        // One hut is brought to level 5 by hand, to have a complete home among those that could be
        // proposed.
        SceneManager.instance!.mapElements.OfType<Residency>().First(home => home.type == MapElement.Type.smallHut).level = 5;
        var homes = new HashSet<Building>();
        for (var i = 0; i < 5; i++)
        {
            // Set anew in each round, so that the question about missing people comes again
            // whatever the rounds before have changed.
            Player.population = 0;
            Click("menu");
            Click("cate_3");
            Click("body");
            Click("ask_upgrade_house");
            // Add returns false for a home that is already in the set, so being led to the same
            // one twice fails right here.
            Assert.True(homes.Add(Screen<ResidencyScreen>().building!));
            Click("upgrade_button");
        }
        Assert.All(homes, home => Assert.Equal(Building.State.underConstruction, home.state));
    }

    /// <summary>Half of 15 coins is 8, on the screen as in both accounts.</summary>
    [Fact]
    public void ARowOfTilesIsSoldTapByTap()
    {
        List<Building> row = [.. Enumerable.Range(0, 3).Select(_ => Build(MapElement.Type.lightGrayTile))];
        Pass(1);
        // Noted after the tiles were built, so that their price is not part of the sum.
        var money = Player.money;
        Hold(row[0]);
        Pass(1);
        // Only the first tile is held. The same button is pressed three times because after each
        // sale the next tile of the row is selected by itself.
        foreach (var _ in row)
            Click("sell");
        Assert.All(row, tile => Assert.True(tile.IsDestroyed));
        // Rounding happens per tile: 7.5 becomes 8, and three of them bring 24. Rounding the sum
        // of 22.5 would give 23.
        Assert.Equal(money + 3 * 8, Player.money);
        Pass(1);
        // The game starts again and takes its money from the account, which shows whether the
        // other side has rounded in the same way.
        StartGame();
        Assert.Equal(money + 3 * 8, Player.money);
    }

    /// <summary>The next one is chosen by itself, and let go.</summary>
    [Theory, InlineData("back key"), InlineData("page")]
    public void WhoLeavesAfterASaleHoldsNothing(string how)
    {
        var (sold, next) = (Build(MapElement.Type.lightGrayTile), Build(MapElement.Type.lightGrayTile));
        Pass(1);
        Hold(sold);
        Pass(1);
        Click("sell");
        // Makes sure that there is something to let go of; otherwise the last check would pass
        // without any doing.
        Assert.True(next.selected);
        if (how == "back key")
            PressBack();
        else
            Navigator.instance!.Push(Navigator.ScreenType.tribe);
        Assert.False(next.selected);
    }

    /// <summary>It is proposed beside the roads, comes along to where he looks, and goes where he taps.</summary>
    [Fact]
    public void WhatIsBeingPlacedFollowsThePlayer()
    {
        var road = SceneManager.instance!.mapElements.First(floor => floor.typeString.StartsWith("road"));
        CameraPan.instance!.MovetoImmediate(road.Transform.Position, Vector2.Zero);
        Pass(0.5);
        var hut = PlaceHut();
        // A tile with nothing on it, or with something that has no rules, gives null here.
        // Comparing with true accepts that and refuses floors only.
        Assert.All(TileManager2.instance!.GetTiles(hut), tile => Assert.NotEqual(true, tile!.mapElement?.assetRules?.isFloor));

        // Each stroke runs from x = 1000 to 300 in 15 points, and six of them push the view far
        // from where the hut was proposed.
        for (var i = 0; i < 6; i++)
            Touch([.. Enumerable.Range(0, 15).Select(step => new Vector2(1000 - 50 * step, 500))]);
        Pass(1);
        Assert.True(OnScreen(hut.Transform.Position) is { X: > 0 and < 1280, Y: > 0 and < 720 });

        var there = hut.Transform.Position;
        // The hut is taken away from the spot first, so that the tap on it afterwards has
        // something to bring back.
        Drag(hut, new(0, 0, -1));
        Assert.NotEqual(there, hut.Transform.Position);
        Touch(OnScreen(there + new Vector3(0.03f, 0, 0.03f)));
        Assert.Equal(there, hut.Transform.Position);
    }

    /// <summary>The tap beside it asks for the bar of edit mode again.</summary>
    [Fact]
    public void WhatIsMovedStaysWhereItIsPutAlsoWhenTheWindowHasGrown()
    {
        var lamp = Build(MapElement.Type.neonLight1);
        Pass(1);
        Hold(lamp);
        Pass(1);
        WindowSize = (1400, 900);
        Pass(1);
        var (old, grid) = (lamp.Transform.Position, TileManager2.instance!);
        // Room is looked for around the tile two further along x. FindRoomNear may find none, and
        // then Value throws.
        var place = grid.FindRoomNear(lamp, grid.GetTilePosition(old) + new IntVector2(2, 0))!.Value;
        // The window has grown while the lamp was lifted, so the drag shows whether finger and
        // ground still fit together in the new size.
        Drag(lamp, place - old);
        Assert.Equal(place, lamp.Transform.Position);
        // A point 250 above the lamp, far enough to count as beside it. The lamp must not follow
        // this tap.
        Touch(OnScreen(place) + new Vector2(0, 250));
        Pass(1);
        Assert.Equal(place, lamp.Transform.Position);
    }

    /// <summary>
    /// The window grows between two taps on the same lamp. The second must still hit it in the new
    /// size and lead to a bar whose sell button works.
    /// </summary>
    [Fact]
    public void WhatHasBeenMovedCanBeSoldAlsoWhenTheWindowHasGrown()
    {
        var lamp = Build(MapElement.Type.neonLight1);
        Hold(lamp);
        Pass(1);
        TapAt(lamp);
        WindowSize = (1400, 900);
        Pass(1);
        TapAt(lamp);
        Click("sell");
        Assert.True(lamp.IsDestroyed);
    }

    [Fact]
    public void ALampGoesOntoThePavementThatHeTaps()
    {
        // A pavement with something standing on it is no use here. The tile has to name the marble
        // itself as its element.
        var pavement = SceneManager.instance!.mapElements.GetAll(MapElement.Type.marbleBlock)
            .Select(stone => stone.Transform.Position).First(place => TileManager2.instance!.GetTile(place)!.mapElement!.type == MapElement.Type.marbleBlock);
        CameraPan.instance!.MovetoImmediate(pavement, Vector2.Zero);
        Pass(0.5);
        var lamp = Choose(MapElement.Type.neonLight1);
        // Moves the lamp away in case it was proposed on this very stone; the tap would prove
        // nothing then.
        Drag(lamp, new(0, 0, -1));
        Assert.NotEqual(pavement, lamp.Transform.Position);
        Touch(OnScreen(pavement));
        Assert.Equal(pavement, lamp.Transform.Position);
    }

    /// <summary>
    /// A tile floats beside an obstacle, the obstacle is cleared up to its opening, and a hut is
    /// put on it. That has to open the land, remove the obstacle and start the hut in one step.
    /// </summary>
    [Fact]
    public void ABuildingOpensTheNewLandOnWhichItIsPut()
    {
        // Money and ten of each item, so that neither the land nor the hut fails for want of
        // something.
        Player.setVariable("money", new(100_000));
        foreach (var item in Player.storage.allKeis)
            Player.storage.Increase(item, 10);
        var land = SceneManager.instance!.mapElements.OfType<Obstacle>().First(land => !land.locked);
        CameraPan.instance!.MovetoImmediate(land.Transform.Position, Vector2.Zero);
        Pass(1);
        var tile = Choose(MapElement.Type.lightGrayTile);
        Touch(OnScreen(land.Transform.Position + new Vector3(0.6f, 0, 0.6f)));
        Click("accept");
        var picture = tile.Get<FixedSkeletonAnimation>()!;
        // The drawing order before the land changes. It must have risen at the end, or the tile
        // would vanish behind the new ground.
        var depth = picture.Order;
        // Upgrade and FinishCreate skip the waiting. With setToOpening the land stays one step
        // short of open, and that step is left to the hut.
        land.Upgrade(0);
        land.FinishCreate(1, setToOpening: true);
        CameraPan.instance.MovetoImmediate(land.Transform.Position, Vector2.Zero);
        Pass(1);
        var hut = PlaceHut();
        Touch(OnScreen(land.Transform.Position + new Vector3(0.03f, 0, 0.03f)));
        Click("accept");
        Assert.Equal((Building.State.underConstruction, true), (hut.state, land.IsDestroyed));
        // The order counts: the land opens, the obstacle goes, and only then does the hut begin.
        Assert.Equal(["OnOpen", "OnDestroy", "OnCreateStarted"], Told.Select(told => told.Split(' ')[0]).TakeLast(3));
        Assert.True(picture.Order > depth, "The new land hides what floated there.");
    }

    /// <summary>
    /// Two touches 0.1 seconds apart fall on the same point. The second must neither close what the
    /// first has opened nor keep it from opening.
    /// </summary>
    [Theory]
    [InlineData(MapElement.Type.order)]
    [InlineData(MapElement.Type.storage)]
    [InlineData(MapElement.Type.plantProducer)]
    public void ADoubleClickOpensABuildingAsOneClickDoes(MapElement.Type type)
    {
        var building = SceneManager.instance!.mapElements.GetAll(type)[0];
        CameraPan.instance!.MovetoImmediate(building.Transform.Position, new(0, -250)); // a sheet would cover it there
        Pass(1);
        var place = OnScreen(building.Transform.Position);
        Touch(place);
        Pass(0.1);
        Touch(place);
        Pass(1);
        Assert.True(Navigator.instance!.IsAnyScreenOpen());
    }

    [Fact]
    public void AWheelOverThePageOfABuildingLeavesItOpen()
    {
        var warehouse = SceneManager.instance!.mapElements.GetAll(MapElement.Type.storage)[0];
        CameraPan.instance!.MovetoImmediate(warehouse.Transform.Position, Vector2.Zero);
        Pass(0.5);
        TapAt(warehouse);
        Screen<StorageScreen>();
        // The wheel is turned for one frame and set back, otherwise it would go on turning through
        // the second that follows.
        App.Input.Wheel = -1;
        Frame();
        App.Input.Wheel = 0;
        Pass(1);
        Screen<StorageScreen>();
    }

    /// <summary>The wheel has brought something else below the mouse.</summary>
    [Theory]
    [InlineData(0.1, -2)] // the card is still to come
    [InlineData(1, -2)]
    [InlineData(1, 1)] // it would follow its item, and come below the mouse
    public void WhoScrollsTheWarehouseReadsNoCardOfWhatIsGone(double after, float wheel)
    {
        // One of each product gives a list long enough to scroll. The account is filled before the
        // start, so that the game begins with these goods.
        foreach (var kind in Enum.GetValues<Resource.Type>().Where(kind => new Product(kind).isProduct))
            Account.Storage[(int)kind] = 1;
        StartGame();
        Navigator.instance!.Push(Navigator.ScreenType.storage);
        Pass(1);
        // Halfway down the list, so that the wheel finds room in both directions.
        App.Scenes.Find<StorageItemRenderer>()!.SceneObject.GetInParents<ScrollView>()!.VerticalPosition = 0.5f;
        // The mouse goes to the row nearest to the middle of the window, 40 units off its centre,
        // so that a short way of the list is enough to put another row there.
        App.Input.Pointer = App.Scenes.FindAll<StorageItemRenderer>().Select(row => row.SceneObject.Box.WorldRectangle.Middle)
            .MinBy(place => Vector2.Distance(place, new(640, 360))) - new Vector2(0, 40);
        Pass(after);
        App.Input.Wheel = wheel;
        Frame();
        App.Input.Wheel = 0;
        Pass(1);
        Assert.Null(ToolTipManager.instance!.toolTip);
    }

    /// <summary>What is needed stands there, too, and could explain itself in its place.</summary>
    [Fact]
    public void WhoRestsTheMouseOnACardReadsOn()
    {
        Showcase.Open("queue");
        Pass(3);
        // The touch brings up the card, and its instance is kept for comparison.
        Touch(App.Scenes.Find<ProductItemTooltipTrigger>()!.SceneObject.Box.WorldRectangle.Middle);
        Pass(1);
        var card = Assert.IsType<SingleFactoryResourceTooltip>(ToolTipManager.instance!.toolTip);
        // The mouse rests on a requirement within the card, which has a trigger of its own. The
        // same instance must still be open a second later, not merely another one of its kind.
        App.Input.Pointer = card.SceneObject.GetInChildren<RequirementItemTooltipTrigger>()!.SceneObject.Box.WorldRectangle.Middle;
        Pass(1);
        Assert.Same(card, ToolTipManager.instance.toolTip);
    }

    /// <summary>The finger lets go over the buttons, and the view is free all the same.</summary>
    [Fact]
    public void WhatIsDroppedOverTheButtonsLeavesTheViewFree()
    {
        var hut = PlaceHut();
        var from = OnScreen(hut.Transform.Position);
        // A straight way in 21 points from the hut to (640, 40); step 20 lies exactly on the goal,
        // where the finger is lifted.
        Touch([.. Enumerable.Range(0, 21).Select(step => Vector2.Lerp(from, new(640, 40), step / 20f))]);
        Assert.False(CameraPan.instance!.locked);
    }

    /// <summary>By then the city shows, but the server has not sent the letters yet.</summary>
    [Theory]
    [InlineData(0.6)]
    [InlineData(1)]
    public void WhoComesHomeCanPressWhatHeSees(double after)
    {
        foreach (var city in new[] { "Sahar", "" })
        {
            GameManager.instance!.VisitMap(city, flushEvents: true);
            // Waiting for the loader alone could end at once, with the state from before the
            // visit. MAP_VISIT has to fit the city asked for as well.
            PassUntil(() => AppController.MAP_VISIT == (city != "") && AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
            Pass(after, 1 / 60.0);
        }
        Click("inbox");
        Assert.NotEmpty(Screen<InboxScreen>().SceneObject.GetAllInChildren<InboxItemRenderer>());
    }

    /// <summary>Also when he has touched the ground meanwhile, and turns to something else before the offer has gone.</summary>
    [Fact]
    public void WhatNobodyPaidForIsNotInTheWay()
    {
        // Without a coin the accept cannot buy the hut, and an offer appears in its stead.
        Player.setVariable("money", new(0));
        var hut = PlaceHut();
        var place = hut.Transform.Position;
        Touch(OnScreen(place));
        Click("accept");
        // The middle of the button is taken beforehand and touched directly, right after the touch
        // beside the offer and without a Pass in between.
        var menu = App.Scenes.Find<MenuButton>()!.SceneObject.Box.WorldRectangle.Middle;
        Touch(new Vector2(20, 400));
        Touch(menu);
        Pass(1);
        Screen<MenuScreen>();
        Assert.Null(TileTouchHandler.PREVIEWED_ELEMENT);
        // The hut was never paid for, so its tile must be free again and not only the preview
        // gone.
        Assert.True(TileManager2.instance!.IsTileAvailable(TileManager2.instance.GetTile(place), false, false));
    }

    /// <summary>To the nearest free tiles for it.</summary>
    static Vector3 WayToRoom(Building house)
    {
        var tiles = TileManager2.instance!;
        // Kept and written back after the search, so that measuring a way leaves the coordinates
        // of the house as they were.
        var (x, y) = (house.buildingData!.X, house.buildingData.Y);
        // The search starts two units along x from the house. The result is an offset: from (3, 0,
        // 1) to a free spot at (5, 0, 1) it is (2, 0, 0), ready to be handed to Drag.
        var way = tiles.FindEmptySpot(house, house.Transform.Position + new Vector3(2, 0, 0)) - house.Transform.Position;
        (house.buildingData.X, house.buildingData.Y) = (x, y);
        return way;
    }

    /// <summary>
    /// Goes through the menu until the hut is proposed and its bar is open. Nothing is bought yet:
    /// the caller accepts, gives up or leaves the hut in the preview. It needs a city without an
    /// open page, since it begins with the menu button.
    /// </summary>
    Building PlaceHut()
    {
        Click("menu");
        Screen<MenuScreen>();
        Click("cate_0");
        Click("smallHut");
        Screen<ConstructionScreen>();
        return (Building)TileTouchHandler.PREVIEWED_ELEMENT!;
    }
}
