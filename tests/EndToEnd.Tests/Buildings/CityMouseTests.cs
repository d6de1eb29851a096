/*
 * Plays the running game through pointer, key and wheel input and then reads the city, the open
 * page and the messages to the server. A typical test places the camera with MovetoImmediate, lets
 * time pass, turns a ground position into a window position with OnScreen and presses there. The
 * outcome is read from shared static state: TileTouchHandler holds the previewed or lifted
 * element, Navigator the open pages, and SentEvents the messages in the order of sending. A window
 * position is valid only for the view in which it was calculated, so tests recalculate it after a
 * camera movement, or keep an old one on purpose. PlaceHut and the other private helpers near the
 * end prepare a preview, an offset or affordable land.
 */
using Pellorin.Desktop;
using static Pellorin.Players.UserPrefs.prefKey;

namespace Pellorin.EndToEnd;

/// <summary>
/// Tests how the player changes the city with simulated clicks and drags, at the positions where the player sees buttons and buildings.
/// </summary>
public sealed class CityMouseTests : GameplayTest
{
    [Fact]
    public void A_hut_can_be_built_and_upgraded_with_clicks_alone()
    {
        var hut = PlaceHut();
        Click("accept");
        Assert.Equal((Building.State.underConstruction, 0), (hut.state, Navigator.instance!.OpenScreensCount));
        // One extra second carries the hut past the end of its construction. It then stays in the
        // opening state until the player taps it, so the next tap opens it and only the one after
        // that brings up its page.
        Pass(hut.constructionRemainingTime + 1);
        Assert.Equal(Building.State.opening, hut.state);
        TapAt(hut);
        Assert.Equal(Building.State.normal, hut.state);
        TapAt(hut);
        Screen<ResidencyScreen>();
        Click("upgrade_button");
        // The level already reads 2 while the hut is still under construction, so it counts up
        // when the upgrade starts and not when it ends. The page must also have closed by itself,
        // which the 0 checks.
        Assert.Equal((Building.State.underConstruction, 2, 0), (hut.state, hut.level, Navigator.instance.OpenScreensCount));
        // An entry starts with the name of the event, followed by its values after spaces, so the
        // part before the first space is compared. The list is exact: a missing, repeated or
        // swapped event fails the test.
        Assert.Equal(["OnCreateStarted", "OnCreateFinished", "OnOpen", "OnUpgrade"], SentEvents.Select(told => told.Split(' ')[0]));
    }

    /// <summary>At the second tap, the bar is still sliding out of the window, with the city behind it.</summary>
    [Fact]
    public void A_second_tap_on_the_accept_button_does_not_reach_the_city()
    {
        PlaceHut();
        // The middle of the button is read before the first tap, because the bar leaves its place
        // afterwards. Both taps use this remembered point, as a player's hand would.
        var place = App.Scenes.FindAll<Picture>()
            .Last(picture => picture.Sprite == Kit.Sprite("accept")).SceneObject.Box.WorldRectangle.Middle;
        Touch(place);
        Assert.Null(TileTouchHandler.PREVIEWED_ELEMENT);
        // The handler is added after the first tap, so only a press that comes later can trigger
        // the failure. The null check before it proves that the first tap was accepted and that no
        // preview is left to receive the second one.
        InputManager.instance!.Began += (_, _) => Assert.Fail("The city was pressed.");
        Pass(0.18);
        Touch(place);
    }

    /// <summary>The first press closes the page. The player presses again, because the page takes a moment to disappear.</summary>
    [Fact]
    public void A_second_press_beside_a_page_does_not_reach_the_city()
    {
        Click("menu");
        Assert.True(Navigator.instance!.IsAnyScreenOpen());
        // The counter covers both touches of the loop. The press that closes the page is counted
        // and the second one must not be, hence the expected total of 1 for two touches.
        var presses = 0;
        InputManager.instance!.Began += (_, _) => presses++;
        for (var i = 0; i < 2; i++)
        {
            Touch(new Vector2(20, 360));
            Pass(0.5);
        }
        Assert.Equal((1, false), (presses, Navigator.instance.IsAnyScreenOpen()));
    }

    /// <summary>
    /// After each tap the camera moves to the tapped building, while the player already aims at the next building in the previous view.
    /// </summary>
    [Theory]
    [InlineData(0.35)]
    [InlineData(0.5)]
    public void Quick_taps_on_several_buildings_collect_the_product_of_each(double pace)
    {
        // The filter takes homes with one production slot and a true "single" variable, so one
        // finished product is what a home can hand over. The count check below also fails if fewer
        // than three homes match; without it, the final check could pass on an empty list.
        var homes = Player.buildings.Values.OfType<Factory2>()
            .Where(home => home is { maxQueues: 1, state: Building.State.normal } && home.GetVariable("single").AsBool).Take(3).ToList();
        foreach (var home in homes)
        {
            home.Produce(home.availableProducts[0]);
            home.FinishProduction(sendEvent: true);
        }
        Assert.Equal(3, homes.Count(home => home.workingState == FactoryProduct.State.ready));
        CameraPan.instance!.MovetoImmediate(homes[1].Transform.Position, Vector2.Zero);
        Pass(1);
        // The three positions are calculated once, before the first tap. The camera moves after a
        // tap, so the later taps aim at where the homes were in this first view, which is the
        // situation under test.
        var places = homes.Select(home => OnScreen(home.Transform.Position)).ToList();
        // Removes the events of the production above, so that the list holds only what the taps
        // cause.
        SentEvents.Clear();
        foreach (var place in places)
        {
            Touch(place);
            // Time advances in steps of a sixtieth of a second, so the camera moves in small steps
            // as in real play. A pace of 0.35 gives about 21 frames between two taps, and 0.5
            // gives 30.
            Pass(pace, 1 / 60.0);
        }
        // The space at the end of the prefix keeps ids apart: without it, the search for building
        // 7 would also find building 71. Assert.Single fails both when a tap is lost and when a
        // product is collected twice.
        Assert.All(homes, home => Assert.Single(SentEvents, told => told.StartsWith($"OnCollect buildingId={home.id} ")));
    }

    /// <param name="after">The time in seconds from the start of the camera's movement to the press.</param>
    [Theory]
    [InlineData(MapElement.Type.fox, 0.1)] // The camera still moves while the pointer is down.
    [InlineData(MapElement.Type.camel, 0.4)] // In the previous view, a laboratory with a finished product was at this position.
    public void A_press_during_a_camera_movement_selects_the_building_that_is_there_now(MapElement.Type kind, double after)
    {
        var city = SceneManager.instance!.mapElements;
        var (laboratory, home) = (city.GetAll<Factory2>(MapElement.Type.ecosystem)[0], city.GetAll(kind)[0]);
        Assert.Equal(FactoryProduct.State.ready, laboratory.workingState);
        Touch([new(700, 500), new(600, 500)]); // Before the first drag of a session the camera moves more slowly.
        // The camera jumps to the laboratory and then starts to glide towards the home. The
        // laboratory is therefore in the previous view, and its finished product would react if
        // the game used old positions for the press.
        CameraPan.instance!.MovetoImmediate(laboratory.Transform.Position, Vector2.Zero);
        CameraPan.instance.Moveto(home.Transform.Position, Vector2.Zero);
        Pass(after, 1 / 60.0);
        // The position is calculated from the view at the moment of the press, and the pointer
        // stays down for seven frames. In the 0.1 second case the view shifts under the resting
        // pointer during these frames.
        Touch(OnScreen(home.Transform.Position), frames: 7);
        Assert.Equal(home, city.selectedMapElement);
    }

    /// <summary>Until the first drag of a session, the camera needs several seconds for such a distance.</summary>
    [Fact]
    public void A_tap_during_a_long_camera_movement_selects_the_building()
    {
        var city = SceneManager.instance!.mapElements;
        var home = city.GetAll(MapElement.Type.camel)[0];
        // The camera starts at the element farthest from the home, which makes the way as long as
        // this city allows. No drag comes first, unlike in the test above, because a drag would
        // speed up the camera and end the movement too early.
        CameraPan.instance!.MovetoImmediate(
            city.MaxBy(thing => Vector3.Distance(thing.Transform.Position, home.Transform.Position))!.Transform.Position, Vector2.Zero);
        CameraPan.instance.Moveto(home.Transform.Position, Vector2.Zero);
        Pass(0.75, 1 / 60.0);
        Touch(OnScreen(home.Transform.Position), frames: 7);
        Assert.Equal(home, city.selectedMapElement);
    }

    /// <summary>The player taps the trade center again before its page has disappeared.</summary>
    [Fact]
    public void The_trade_center_page_can_be_closed_after_being_reopened_at_once()
    {
        var dealer = SceneManager.instance!.mapElements.GetAll(MapElement.Type.tradeCenter)[0];
        CameraPan.instance!.MovetoImmediate(dealer.Transform.Position, Vector2.Zero);
        Pass(1);
        TapAt(dealer);
        Pass(1);
        // The object of the page is kept, because the navigator can stop listing a page before it
        // has left the window. Checking Active on the object at the end also catches a page that
        // is closed for the navigator but still shown.
        var page = Navigator.instance!.Peek()!.SceneObject;
        Touch(page.Find("Page/Close")!.Box.WorldRectangle.Middle);
        // No time passes between the click on the close button and this tap, so the page is
        // reopened while it is still closing.
        TapAt(dealer);
        PressBack();
        Pass(1);
        Assert.False(page.Active);
    }

    [Fact]
    public void A_drag_that_ends_where_it_started_does_not_count_as_a_tap()
    {
        var lighthouse = App.Scenes.Find<LightHouse>()!;
        CameraPan.instance!.MovetoImmediate(lighthouse.Transform.Position, Vector2.Zero);
        Pass(0.5);
        var place = OnScreen(lighthouse.Transform.Position);
        // The pointer follows half a sine wave: step 0 is at the lighthouse, step 18 is 300 pixels
        // to the right, and step 36 is back at the start. Start and end are the same point, so a
        // game that compared only these two would take the drag for a tap.
        Touch([.. Enumerable.Range(0, 37).Select(step => place + new Vector2(300 * MathF.Sin(step / 36f * MathF.PI), 0))]);
        Pass(1);
        Assert.False(Navigator.instance!.IsAnyScreenOpen());
        // The position is calculated again, since the drag may have moved the camera. This plain
        // tap is the counter-check: it shows that the lighthouse does react at this place, so the
        // closed page above is due to the drag.
        Touch(OnScreen(lighthouse.Transform.Position));
        Pass(1);
        Screen<CoopScreen>(); // Fails if the tap has not opened the page of the ship race.
    }

    [Theory]
    [InlineData("close")]
    [InlineData("back key")]
    public void Closing_the_information_page_returns_to_the_selected_home(string how)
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
        // The owner of the page and the selected flag are checked together, because a page could
        // return for the home although the home itself had been deselected.
        Assert.Equal((home, true), (Screen<ResidencyScreen>().owner, home.selected));
    }

    [Theory]
    [InlineData("menu&selectedTab=2")]
    [InlineData("menu&buildingType=rabbit")]
    [InlineData("buildinginfo&buildingType=rabbit")]
    public void A_link_can_lead_to_an_animal(string screen)
    {
        GUIUtils.OpenURL("sobrel://open?screen=" + screen);
        Pass(1);
        // The three links take different ways, by the number of a tab, by a building type in the
        // menu, and by the information page. They share one check: some text on the top page must
        // use the key of the rabbit.
        Assert.Contains(Navigator.instance!.Peek()!.SceneObject.GetAllInChildren<TextLocalization>(),
            text => text.localizationKey == "rabbit");
    }

    [Fact]
    public void The_information_page_leads_to_the_players_building_of_the_selected_type()
    {
        // The page is opened from a house and then switched to the rabbit. The button must
        // therefore follow the type chosen in the list and not the building from which the page
        // was opened.
        TapAt(SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHouse)[0]);
        Click("info");
        Screen<BuildingInfoScreen>().SelectTheItemInList(MapElement.Type.rabbit);
        Click("view_building_button");
        Pass(2);
        Assert.False(Navigator.instance!.IsAnyScreenOpen());
        var rabbit = SceneManager.instance.mapElements.GetAll(MapElement.Type.rabbit)[0];
        // The point (640, 360) is the middle of a window of 1280 by 720 pixels. A distance of up
        // to 100 pixels is accepted, so the rabbit only has to be near the middle after two
        // seconds of camera movement.
        Assert.InRange(Vector2.Distance(OnScreen(rabbit.Transform.Position), new(640, 360)), 0, 100);
    }

    [Fact]
    public void The_information_page_has_space_for_the_image_in_an_upright_window()
    {
        // The size changes before the page opens, so the page is laid out for a window that is
        // higher than wide. In that shape the picture competes with the other content for space
        // and must keep a height of at least 200.
        WindowSize = (800, 1280);
        SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHouse)[0].Select(holdSelect: false);
        Pass(1);
        Click("info");
        Assert.True(Screen<BuildingInfoScreen>().SceneObject.Find("Page/Content/Catalogue/About/Picture")!.Box.Height >= 200);
    }

    [Fact]
    public void The_price_on_a_building_card_is_red_while_a_required_tool_is_missing()
    {
        Click("menu");
        Click("cate_3");
        var card = Card("body");
        var needs = card.GetData().constructionRequirements;
        // The first requirement is the amount that the price label shows; the others are goods
        // from the storage. Single fails if no label or more than one label shows this number, so
        // the colour checks below cannot look at the wrong text.
        var price = card.SceneObject.GetAllInChildren<Label>().Single(label => label.Text == Kit.Number(needs[0].count));
        // The storage receives the full required count of each tool, so nothing is missing
        // whatever the player owned before. The card does not follow the storage by itself here;
        // setting the same data again makes it choose its colours anew.
        foreach (var tool in needs.Skip(1))
            Player.storage.Increase(tool.product.type, tool.count);
        card.SetData(card.GetData());
        Assert.NotEqual(Kit.Alarm, price.Color);
        // The whole stock of a single tool is removed and the others stay. One missing tool must
        // be enough to turn the price red, although the price itself can still be paid.
        Player.storage.Reduce(needs[1].product.type, Player.storage.Count(needs[1].product.type));
        card.SetData(card.GetData());
        Assert.Equal(Kit.Alarm, price.Color);
    }

    /// <summary>In this city, the player can build only one more rabbit before the next level.</summary>
    [Fact]
    public void After_the_last_possible_rabbit_the_build_menu_names_a_later_level_for_the_next_one()
    {
        OpenAnimals(); // The game keeps what the cards show now, and must update it after the purchase.
        CloseAll();
        Build(MapElement.Type.rabbit);
        OpenAnimals();
        // The card is opened a second time on purpose. If it still showed the values from before
        // the purchase, its next available level would not be above the player's level and this
        // check would fail.
        Assert.True(Card("rabbit").GetData().nextAvailable > Player.level);

        void OpenAnimals()
        {
            Click("menu");
            Click("cate_2");
        }
    }

    [Fact]
    public void Opened_categories_of_the_build_menu_are_no_longer_new_even_after_a_short_look()
    {
        foreach (var (mark, value) in new[] { (new_badge, 0), (new_badge_0, 1), (new_badge_2, 1) })
            UserPrefs.SetInt(mark, value);
        Click("menu");
        // No time passes between the two calls, so the first category is replaced as soon as it
        // has opened. The common mark was set to 0 above and must become 1, although neither
        // category stayed open for long.
        Screen<MenuScreen>().ShowSubBuildingsViewByType(0);
        Screen<MenuScreen>().ShowSubBuildingsViewByType(2);
        Pass(1);
        Assert.Equal(1, UserPrefs.GetInt(new_badge, 0)); // No category is new anymore.
    }

    [Fact]
    public void The_player_pays_the_price_on_the_card_of_the_building()
    {
        Click("menu");
        Click("cate_0");
        // The price is read as text from the card before the click, because the menu gives way to
        // the placement. The money actually spent is formatted with the same Kit.Number and
        // compared with that text, so the test covers what the player reads and not only the
        // internal price.
        var price = Card("smallHut").SceneObject.Find("AllItems/Front/Costs/Price")!.GetInChildren<Label>()!.Text;
        var money = Player.money;
        Click("smallHut");
        Click("accept");
        Assert.Equal(Kit.Number(money - Player.money), price);
    }

    [Theory]
    [InlineData("close")]
    [InlineData("back key")]
    public void Cancelling_the_placement_of_a_hut_costs_nothing(string how)
    {
        var money = Player.money;
        PlaceHut();
        if (how == "close")
            Click("close");
        else
            PressBack();
        // An event count of 0 shows that the server was told nothing about the hut, so there is
        // nothing to take back there either. The edit mode flag must be off as well, or later taps
        // would be handled as in edit mode.
        Assert.Equal((null, false, money, 0), (TileTouchHandler.PREVIEWED_ELEMENT, Building.EDIT_MODE, Player.money, SentEvents.Count));
        // A second placement right after the cancelled one shows that no leftover state blocks the
        // menu, the card or the construction page. PlaceHut fails if one of these pages does not
        // open.
        PlaceHut();
    }

    [Fact]
    public void A_house_dragged_off_the_map_keeps_its_position_and_can_be_mirrored()
    {
        var house = (Building)SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut)[0];
        TapAt(house); // The tap moves the camera to the house.
        Click("close");
        var (x, y) = (house.buildingData!.X, house.buildingData.Y);
        Hold(house);
        Screen<EditModeScreen>();
        // The target is 40 units away, far beyond the map, so the drag cannot end on a valid tile.
        // The house keeps its coordinates, and the mirroring that follows must still be accepted
        // and sent to the server.
        Drag(house, new(0, 0, 40));
        Click("mirror");
        Click("accept");
        Assert.Equal((x, y, false, 0),
            (house.buildingData.X, house.buildingData.Y, Building.EDIT_MODE, Navigator.instance!.OpenScreensCount));
        Assert.Contains(SentEvents, told => told.StartsWith("OnUpdateVariation"));
    }

    /// <summary>Each of the clicked parts is drawn above a tile that does not belong to its building.</summary>
    /// <param name="kind">The type of the clicked map element.</param>
    /// <param name="x">The horizontal distance from the middle of the element's ground to the click, in drawing units.</param>
    /// <param name="y">The distance upwards, in drawing units.</param>
    [Theory]
    [InlineData(MapElement.Type.achievementBuilding, 0, 125)] // The bowl of the cup.
    [InlineData(MapElement.Type.storage, 8, 185)] // The silo behind the barn.
    [InlineData(MapElement.Type.zebra, -36, 110)] // The top of the glass tube.
    [InlineData(MapElement.Type.rabbit, 0, 200)] // The bubble with the finished product.
    public void A_click_selects_the_visible_element_and_not_the_tile_behind_it(MapElement.Type kind, float x, float y)
    {
        var thing = SceneManager.instance!.mapElements.GetAll(kind)[0];
        CameraPan.instance!.MovetoImmediate(thing.Transform.Position, Vector2.Zero);
        Pass(1);
        // The offset is given in drawing units. Dividing by DrawingUnits turns it into world
        // units, and multiplying by the scale of the view turns it into pixels, so the click hits
        // the same part of the picture at any zoom.
        var place = OnScreen(thing.Transform.Position) + new Vector2(x, y) * WorldCamera.Main!.View.Scale / WorldView.DrawingUnits;
        // A check of the test's own condition: the ground tile under the click must not belong to
        // the element. Otherwise a game that looked only at tiles would pass as well. A position
        // without a tile gives null, which also differs from the element.
        Assert.NotEqual(thing, TileManager2.instance!.GetTile(WorldCamera.Main.View.ToGround(place))?.mapElement);
        var touched = new List<MapElement>();
        // The handler is added to the whole city, so a wrongly selected neighbour is noticed.
        // Deselections raise the same event and add nothing to the list. Expecting a list of one
        // element also rules out that the building is selected twice.
        foreach (var element in SceneManager.instance.mapElements)
            element.Selected += (_, args) => touched.AddRange(args.isSelected ? [element] : []);
        Touch(place);
        Assert.Equal([thing], touched);
    }

    /// <summary>The pen keeps its distance to the pointer while it is dragged, and stays lifted when the pointer is released.</summary>
    [Fact]
    public void An_animal_pen_can_be_lifted_and_dragged_by_its_glass_tube()
    {
        var pen = SceneManager.instance!.mapElements.GetAll(MapElement.Type.zebra)[0];
        CameraPan.instance!.MovetoImmediate(pen.Transform.Position, Vector2.Zero);
        Pass(1);
        var (from, tube) = (pen.Transform.Position, new Vector3(-0.4f, 0, 0.2f));
        // Holding the pointer for 60 frames makes this a long press, which lifts the pen. The
        // press is on the tube, beside the middle of the pen, and the drag below grips the same
        // point.
        Touch(OnScreen(from + tube), frames: 60);
        Assert.Equal(pen, TileTouchHandler.DISPLACED_ELEMENT);
        Pass(1);
        Drag(pen, new(0, 0, 0.5f), tube);
        // The pen moves by exactly the length of the drag. If it jumped to the pointer when
        // gripped, its position would be off by the distance of the tube from its middle. It must
        // still be the lifted element, because nothing has confirmed the move yet.
        Assert.Equal((pen, from + new Vector3(0, 0, 0.5f)), (TileTouchHandler.DISPLACED_ELEMENT, pen.Transform.Position));
    }

    /// <summary>Only a selected building shows which of the tiles below it are free while the player drags it.</summary>
    [Fact]
    public void The_lifted_caravansary_stays_selected()
    {
        var caravansary = (Building)SceneManager.instance!.mapElements.GetAll(MapElement.Type.caravansary)[0];
        CameraPan.instance!.MovetoImmediate(caravansary.Transform.Position, Vector2.Zero);
        Pass(1);
        Hold(caravansary);
        Pass(1);
        Assert.Equal((caravansary, true), (TileTouchHandler.DISPLACED_ELEMENT, caravansary.selected));
    }

    /// <summary>The house follows the pointer even while it still swings from the tap that lifted it.</summary>
    [Theory, InlineData("accept"), InlineData("close the game"), InlineData("reload")]
    public void A_lifted_house_can_be_dragged_to_free_tiles(string end)
    {
        var houses = SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut);
        var (house, middle) = ((Building)houses[1], new Vector3(0.03f, 0, 0.03f)); // A tree covers the rest of the tile.
        // The way is calculated while the house still stands untouched, as the offset from its
        // current position to free tiles.
        var (from, way) = (house.Transform.Position, OffsetToFreeTiles(house));
        TapAt(houses[0]);
        Click("close");
        // The first house is held only to enter edit mode. The touch on the second house then
        // lifts that one, and the drag follows without a pause, so it starts during the swing.
        Hold(houses[0]);
        Pass(2);
        Touch(OnScreen(from + middle));
        // The small offset lets the pointer end inside the target tile instead of on its corner.
        // The house snaps to the tile, so the next line expects the way without the offset.
        Drag(house, way + middle);
        Assert.Equal(from + way, house.Transform.Position);
        // Three endings must keep the move: the button, the end of the game and a reload. The last
        // two never press the button, so they show that the game itself completes a pending move.
        if (end == "accept")
            Click("accept");
        else if (end == "close the game")
            Core.Game.End();
        else
        {
            // The city has new objects after a reload, so the house is found again by its id. The
            // old variable would still show the position from before the reload.
            Reload();
            house = SceneManager.instance.mapElements.GetAll(MapElement.Type.smallHut).Cast<Building>().Single(home => home.id == house.id);
        }
        Assert.Equal(from + way, house.Transform.Position);
        Assert.Equal($"OnMove buildingId={house.id} x={house.buildingData!.X} y={house.buildingData.Y}", SentEvents[^1]);
    }

    [Theory]
    [InlineData("accept", "cant_build_on_this")]
    [InlineData("a tap beside it", "cant_build_on_this")]
    [InlineData("back key", null)] // The Back key cancels the move on purpose, so no message explains it.
    public void A_house_dropped_on_another_house_returns_to_its_old_position(string how, string? said)
    {
        var homes = SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut);
        var (home, from) = (homes[0], homes[0].Transform.Position);
        CameraPan.instance!.MovetoImmediate(from, Vector2.Zero);
        Pass(1);
        Hold(home);
        Pass(1);
        // The grip and the target are shifted by the same small distance, which keeps the pointer
        // off the corner of a tile at both ends. While it is lifted, the house may stand on the
        // other one without any message, as the next check shows; only putting it down is refused.
        Drag(home, homes[1].Transform.Position - from + new Vector3(0.03f, 0, 0.03f), grip: new(0.03f, 0, 0.03f));
        Assert.Equal((homes[1].Transform.Position, null), (home.Transform.Position, Alert));
        if (how == "accept")
            Click("accept");
        else if (how == "back key")
            PressBack();
        else
            Touch(OnScreen(from));
        Pass(0.3);
        // The position and the message are checked together: the house always goes back, but only
        // the button and the tap explain why. The back key expects null, so an unwanted message
        // fails too.
        Assert.Equal((from, said), (home.Transform.Position, Alert));
    }

    /// <summary>A locked building is moved without edit mode. Its old tiles must become free all the same.</summary>
    [Fact]
    public void A_locked_building_can_only_be_moved_to_free_tiles()
    {
        var (tiles, bridge) = (TileManager2.instance!, (Building)SceneManager.instance!.mapElements.GetAll(MapElement.Type.bridge)[0]);
        // Level 0 makes the bridge a locked building.
        bridge.level = 0;
        var (from, before) = (bridge.Transform.Position, tiles.GetTiles(bridge));
        // Both ways are calculated before anything moves. The attempt with the taken tiles comes
        // first and must end at the old position, which is also where the second attempt starts.
        var (free, taken) = (OffsetToFreeTiles(bridge),
            SceneManager.instance.mapElements.GetAll(MapElement.Type.zebra)[0].Transform.Position - from);
        foreach (var (way, place) in new[] { (taken, from), (free, from + free) })
        {
            CameraPan.instance!.MovetoImmediate(from, new(0, 100)); // The camera must not move to the bridge during the drag.
            Pass(0.5);
            // The pointer rests for 60 frames before it moves, so the bridge is lifted and dragged
            // in one press. Releasing it decides the move at once, without an accept button, which
            // is why no element may be lifted afterwards.
            Drag(bridge, way, grip: new(0.03f, 0, 0.03f), holdFrames: 60);
            Assert.Equal((place, null), (bridge.Transform.Position, TileTouchHandler.DISPLACED_ELEMENT));
        }
        // The old and the new ground can overlap, so a former tile may still name the bridge if
        // the bridge also covers it now. Any other former tile that names the bridge would stay
        // blocked for new buildings.
        Assert.DoesNotContain(before, tile => tile!.mapElement == bridge && !tiles.GetTiles(bridge).Contains(tile));
    }

    [Fact]
    public void A_slow_click_on_a_locked_building_opens_its_page()
    {
        var bridge = (Building)SceneManager.instance!.mapElements.GetAll(MapElement.Type.bridge)[0];
        bridge.level = 0;
        CameraPan.instance!.MovetoImmediate(bridge.Transform.Position, Vector2.Zero);
        Pass(0.5);
        var pages = 0;
        // Counting the pages is necessary because the screen check alone would also pass if the
        // same page were opened twice, once during the press and once at its end.
        Navigator.instance!.OnPush += (_, _) => pages++;
        Hold(bridge);
        Assert.Same(bridge, Screen<ObstacleScreen>().building);
        Assert.Equal(1, pages); // The page opens when the pointer is released, and not also during the press.
        Assert.Null(TileTouchHandler.DISPLACED_ELEMENT);
    }

    [Fact]
    public void A_long_press_on_a_locked_building_names_the_level_that_unlocks_it()
    {
        var dealer = (Building)SceneManager.instance!.mapElements.GetAll(MapElement.Type.tradeCenter)[0];
        dealer.level = 0;
        // The level of the player is lowered too, so the building is out of reach and not merely
        // unbuilt. The long press then shows a message and neither opens a page nor lifts the
        // building.
        Player.setVariable("level", new(1));
        CameraPan.instance!.MovetoImmediate(dealer.Transform.Position, Vector2.Zero);
        Pass(1);
        Hold(dealer);
        Assert.Equal(("locked_building_with_name", null), (Alert, TileTouchHandler.DISPLACED_ELEMENT));
    }

    [Fact]
    public void A_drag_that_starts_on_a_locked_building_moves_the_camera_in_edit_mode()
    {
        var dealer = (Building)SceneManager.instance!.mapElements.GetAll(MapElement.Type.tradeCenter)[0];
        dealer.level = 0;
        Player.setVariable("level", new(1));
        Navigator.instance!.Push(Navigator.ScreenType.editmode);
        CameraPan.instance!.MovetoImmediate(dealer.Transform.Position, Vector2.Zero);
        Pass(1);
        // The tap shows that the building is really locked in edit mode, so the drag below starts
        // on an element that cannot be lifted. Only then is the position of the camera recorded
        // and compared.
        TapAt(dealer);
        Assert.Equal("locked_building_with_name", Alert);
        var before = CameraPan.instance.pan;
        Drag(dealer, new(1, 0, 0));
        Assert.NotEqual(before, CameraPan.instance.pan);
    }

    [Fact]
    public void Nothing_can_be_built_in_the_air_after_a_floating_tile_is_sold()
    {
        var land = SceneManager.instance!.mapElements.OfType<Obstacle>().First();
        var floating = Choose(MapElement.Type.lightGrayTile);
        // The tile goes next to land that the player does not own yet, where it floats in the air.
        // Its position is read later, after the purchase and before the sale.
        TileTouchHandler.MoveToFreeSpaceNear(floating, TileManager2.instance!.GetTilePosition(land.Transform.Position));
        Click("accept");
        PressBack(); // Cancels the next tile, which the game offers right after the first one.
        var place = floating.Transform.Position;
        Assert.True(floating.DestroyBuilding());
        // While it existed, the floating tile occupied a place without land. Selling it must not
        // leave that place marked as available, or the player could build in the air.
        Assert.False(TileManager2.instance.IsTileAvailable(TileManager2.instance.GetTile(place), false, false));
    }

    [Fact]
    public void A_floor_tile_shows_its_lower_side_only_in_the_sky()
    {
        var scene = SceneManager.instance!;
        var floor = Choose(MapElement.Type.lightGrayTile);
        Assert.Equal("floating", SkinOver(scene.mapElements.OfType<Obstacle>().First()));
        Assert.Equal("default", SkinOver(scene.land.First()));

        string SkinOver(MapElement land)
        {
            // The same preview is moved for both checks and its skin is read at once, without
            // letting time pass. The skin must therefore change with the move itself, in both
            // directions.
            TileTouchHandler.MoveToFreeSpaceNear(floor, TileManager2.instance!.GetTilePosition(land.Transform.Position));
            return floor.Get<FixedSkeletonAnimation>()!.Skeleton!.Skin;
        }
    }

    [Fact]
    public void A_full_city_explains_that_there_is_no_space_for_a_new_hut()
    {
        var grid = TileManager2.instance!;
        // The list is made at once because the next line changes the very property that the filter
        // reads. Without ToList, the query would run again at the end of the test, find no
        // available tile and restore nothing.
        var tiles = grid.floorTiles.Concat(grid.tiles).Where(tile => tile.type == TileData.Type.available).ToList();
        tiles.ForEach(tile => tile.type = TileData.Type.locked);
        var huts = CountHuts();
        Assert.Null(Choose(MapElement.Type.smallHut));
        Assert.Equal("remove_extension_popup_message", Assert.Single(PopupManager.instance!.openPopups).bundle!["message"]);
        Click("ok_button");
        // The refused hut must leave nothing behind: no building, no preview mode and no open
        // page. The second half of the test then frees the same tiles and builds a hut, so the
        // refusal has not blocked later construction either.
        Assert.Equal((huts, false, 0), (CountHuts(), Building.PREVIEW_MODE, Navigator.instance!.OpenScreensCount));

        tiles.ForEach(tile => tile.type = TileData.Type.available);
        Build(MapElement.Type.smallHut);
        Assert.Equal(huts + 1, CountHuts());

        static int CountHuts() => App.Scenes.FindAll<Residency>().Count(home => home.type == MapElement.Type.smallHut);
    }

    /// <summary>The player mirrors the building right after moving it, before the camera follows.</summary>
    [Fact]
    public void New_building_stays_where_the_player_moves_it_even_at_the_edge_of_the_window()
    {
        var hut = PlaceHut();
        var (start, view) = (hut.Transform.Position, WorldCamera.Main!.View);
        var edge = new Vector2(30, view.Height / 2f);
        // The 21 points run in equal steps from the hut (share 0) to a point 30 pixels from the
        // left edge (share 1), so the game sees a continuous drag and not a jump.
        Touch([.. Enumerable.Range(0, 21).Select(step => Vector2.Lerp(OnScreen(start), edge, step / 20f))]);
        var place = hut.Transform.Position;
        Assert.NotEqual(start, place);
        // This is checked before any waiting, so the hut is still near the edge and the camera has
        // not followed. After the two seconds below it must be in the middle half of the window,
        // for example between 320 and 960 of 1280 pixels, with its place on the ground unchanged.
        Assert.InRange(OnScreen(place).X, -50, 50);
        Click("mirror");
        Pass(2);
        Assert.Equal(place, hut.Transform.Position);
        Assert.InRange(OnScreen(place).X, view.Width / 4f, view.Width * 3 / 4f);
    }

    /// <summary>The mouse wheel zooms in on the middle of the window, so a building near the edge would leave the window.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void New_building_stays_in_place_and_in_view_when_the_player_zooms_in(bool isDragged)
    {
        var hut = PlaceHut();
        if (isDragged)
            Drag(hut, new(0, 0, -1));
        Pass(1);
        var place = hut.Transform.Position;
        // The second argument is the distance in pixels from the middle of the window, so the hut
        // appears at 640 - 500 = 140. Zooming in on the middle pushes it out over the left edge
        // within the following frames.
        CameraPan.instance!.MovetoImmediate(place, new(-500, 0));
        for (var i = 0; i < 30; i++)
        {
            if (i == 20) // A creature appears when the building is already out of view. It must not react to the zoom.
                App.Scenes.Open.Last().Add(new SceneObject("Creature") { new MapElementTouchHandler() });
            App.Input.Wheel = 1;
            Frame();
        }
        // The wheel keeps its value until it is set again, so it must return to 0 before the two
        // seconds pass. Otherwise the zoom would go on and the camera would have no quiet time to
        // bring the hut back.
        App.Input.Wheel = 0;
        Pass(2);
        Assert.Equal(place, hut.Transform.Position);
        Assert.InRange(OnScreen(place).X, 0, 1280);
    }

    /// <summary>In a full city, the game proposes a position far away, which the camera only reaches after a few seconds.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void New_building_stays_in_place_if_the_player_taps_or_zooms_before_the_camera_reaches_it(bool taps)
    {
        var hut = PlaceHut();
        var place = hut.Transform.Position;
        // The hut is put 2500 pixels to the right of the middle, well outside the window, and the
        // camera then starts to glide to it. The tap or the single frame of wheel input comes
        // right at the start of this way.
        CameraPan.instance!.MovetoImmediate(place, new(2500, 0));
        CameraPan.instance.Moveto(place, Vector2.Zero);
        App.Input.Wheel = taps ? 0 : 1;
        Frame();
        App.Input.Wheel = 0;
        if (taps)
            Touch(new Vector2(640, 360));
        Pass(4);
        Assert.Equal(place, hut.Transform.Position);
        // The camera must finish its way despite the input: the hut may be at most 40 pixels from
        // the middle at 640. Its position on the ground must be the proposed one, so the tap may
        // not have moved it.
        Assert.InRange(OnScreen(place).X, 600, 680);
    }

    /// <summary>The camera does not follow far beyond the land, where nothing can be built.</summary>
    [Fact]
    public void New_building_returns_into_view_if_the_camera_cannot_follow_it()
    {
        var hut = PlaceHut();
        var view = WorldCamera.Main!.View;
        for (var i = 0; i < 5; i++)
        {
            // The start of the drag is calculated again in each round, because the camera has
            // moved since the last one. Five drags to the left edge carry the hut farther than the
            // camera is able to follow.
            var from = OnScreen(hut.Transform.Position);
            Touch([.. Enumerable.Range(0, 21).Select(step => Vector2.Lerp(from, new(5, view.Height / 2f), step / 20f))]);
            Pass(3);
            // The lower limit is a quarter of a world unit in pixels, since the scale is the
            // number of pixels per unit. It grows with the zoom, so a visible part of the hut
            // stays within reach in any view.
            Assert.InRange(OnScreen(hut.Transform.Position).X, view.Scale / 4, view.Width);
        }
    }

    [Fact]
    public void Placing_a_road_offers_the_next_one_beside_it_until_the_player_cancels()
    {
        Click("menu");
        Click("cate_5");
        Click("cate_5_1");
        Click("road0");
        Touch(new Vector2(900, 250));
        List<Vector3> places = [];
        for (var i = 0; i < 3; i++)
        {
            // The position is recorded before the click, because accepting replaces the preview
            // with the next piece of road. Three rounds leave a fourth piece as a preview, which
            // the close button then cancels without an event.
            places.Add(TileTouchHandler.PREVIEWED_ELEMENT!.Transform.Position);
            Click("accept");
            Pass(0.5);
        }
        // The next piece of road is proposed beside the last one.
        Assert.All(places.Zip(places.Skip(1)), next => Assert.InRange(Vector3.Distance(next.First, next.Second), 0.01f, 0.5f));
        Click("close");
        Assert.Null(TileTouchHandler.PREVIEWED_ELEMENT);
        var roads = SentEvents.Where(told => told.StartsWith("OnCreateStarted")).ToList();
        // The text from " x=" to the end serves as the position of a piece. Three events with
        // three different positions prove that no piece was paid for twice on the same tile.
        Assert.Equal((3, 3), (roads.Count, roads.Select(told => told[told.IndexOf(" x=")..]).Distinct().Count()));

        // The hut is the counterpart to the road: after it is accepted, no further one is offered.
        PlaceHut();
        Click("accept");
        Assert.Null(TileTouchHandler.PREVIEWED_ELEMENT);
    }

    /// <summary>The row grows away from the middle of the window, because each tree stands beside the last one.</summary>
    [Fact]
    public void The_next_tree_in_a_row_is_in_view()
    {
        CameraPan.instance!.Zoomto(float.MinValue);
        // The row is started directly, without the menu. With inLoop set, accepting a tree offers
        // the next one beside it, which the ten clicks below rely on.
        SceneManager.instance!.CreateBuilding(new(AppController.instance!.assetsData.GetBuilding(MapElement.Type.bigTree)!), inLoop: true);
        Pass(2);
        for (var i = 0; i < 10; i++)
        {
            Click("accept");
            Assert.InRange(OnScreen(TileTouchHandler.PREVIEWED_ELEMENT!.Transform.Position).X, 0, 1280);
        }
    }

    [Fact]
    public void The_city_does_not_move_if_the_next_tree_in_a_row_is_visible()
    {
        SceneManager.instance!.CreateBuilding(new(AppController.instance!.assetsData.GetBuilding(MapElement.Type.bigTree)!), inLoop: true);
        Pass(2);
        var view = CameraPan.instance!.pan;
        Click("accept");
        Pass(2);
        // The next tree is offered beside the last one and is already in the window, so the camera
        // has no reason to follow. A shift of up to 0.05 units is tolerated.
        Assert.InRange(Vector3.Distance(view, CameraPan.instance.pan), 0, 0.05f);
    }

    [Fact]
    public void The_next_field_in_a_row_does_not_cover_the_road_beside_the_last_one()
    {
        Player.buildingCount.setVariable("plantProducer", new(0)); // Otherwise, the city could not have two more fields.
        var field = AppController.instance!.assetsData.GetBuilding(MapElement.Type.plantProducer)!;
        SceneManager.instance!.CreateBuilding(new(field), inLoop: true);
        Pass(0.5);
        var (grid, first) = (TileManager2.instance!, TileTouchHandler.PREVIEWED_ELEMENT!);
        var road = SceneManager.instance.mapElements.First(floor => floor.typeString.StartsWith("road"));
        // No real roads are built. One existing road is entered in the floor tiles around the
        // first field, closer than 6 tiles, so that each place directly beside it seems to be
        // taken.
        foreach (var tile in grid.floorTiles.Where(tile => tile.position.DistanceTo(grid.GetTilePosition(first.Transform.Position)) < 6))
            tile.mapElement = road;
        Click("accept");
        var next = TileTouchHandler.PREVIEWED_ELEMENT!;
        Assert.NotEqual(first, next);
        // First makes sure, one line above, that a new field was really offered. Its tiles must
        // still name the land itself; a single one that names the road would mean that the field
        // covers it.
        Assert.All(grid.GetTiles(next), tile => Assert.Equal(MapElement.Type.platform, tile!.mapElement!.type));
    }

    [Theory]
    [InlineData("ask_buy_house")]
    [InlineData("ask_upgrade_house")]
    public void Missing_population_leads_to_new_homes_or_to_the_smallest_existing_one(string choice)
    {
        Player.population = 0;
        Click("menu");
        Click("cate_3");
        Click("body");
        Click(choice);
        // Buying leads to the menu, where the hut can be chosen at once. Upgrading opens the page
        // of a home, and its population is compared instead of the object, because several homes
        // can share the smallest number.
        if (choice == "ask_buy_house")
        {
            Click("smallHut");
            Screen<ConstructionScreen>();
        }
        else
            Assert.Equal(SceneManager.instance!.mapElements.OfType<Residency>().Min(home => home.population),
                ((Residency)Screen<ResidencyScreen>().building!).population);
    }

    /// <summary>
    /// A single upgrade rarely provides enough people. So the game leads the player to a different home each time, and never to a home at
    /// its highest level.
    /// </summary>
    [Fact]
    public void Each_request_for_more_population_leads_to_another_home_to_upgrade()
    {
        Player.setVariable("money", new(100_000));
        Player.storage.Increase(Resource.Type.brick, 50);
        // One hut is raised to its highest level and must not be proposed. If it were, the upgrade
        // could not start, and the check of the states at the end would fail.
        SceneManager.instance!.mapElements.OfType<Residency>().First(home => home.type == MapElement.Type.smallHut).level = 5;
        var homes = new HashSet<Building>();
        for (var i = 0; i < 5; i++)
        {
            // The population is set to 0 again in each round so that the question appears again.
            // Add returns false for a home that is already in the set, so a repeated proposal
            // fails at once.
            Player.population = 0;
            Click("menu");
            Click("cate_3");
            Click("body");
            Click("ask_upgrade_house");
            Assert.True(homes.Add(Screen<ResidencyScreen>().building!));
            Click("upgrade_button");
        }
        Assert.All(homes, home => Assert.Equal(Building.State.underConstruction, home.state));
    }

    /// <summary>
    /// A tile costs 15 coins and is sold for half of them, rounded up to 8. The game and the server must round in the same way.
    /// </summary>
    [Fact]
    public void A_row_of_tiles_can_be_sold_with_one_tap_for_each()
    {
        List<Building> row = [.. Enumerable.Range(0, 3).Select(_ => Build(MapElement.Type.lightGrayTile))];
        Pass(1);
        // The money is read after the three tiles are paid for, so only the sales count: half of
        // 15 is 7.5, rounded up to 8, and three tiles bring 24 coins.
        var money = Player.money;
        Hold(row[0]);
        Pass(1);
        // Only the first tile is selected by hand. After a sale the game selects the next tile, so
        // one click per tile is enough for the whole row.
        foreach (var _ in row)
            Click("sell");
        Assert.All(row, tile => Assert.True(tile.IsDestroyed));
        Assert.Equal(money + 3 * 8, Player.money);
        Pass(1);
        // The restart loads the player's money from the server. If the server rounded 7.5 down to
        // 7, the amount would now be 3 coins lower than the game had shown.
        StartGame();
        Assert.Equal(money + 3 * 8, Player.money);
    }

    [Fact]
    public void The_floor_mode_selects_the_tile_below_a_decoration()
    {
        var tiles = TileManager2.instance!;
        // Looks for a decoration that is not a floor itself and has a decorative floor tile under
        // it. The plain land would not do, because the floor mode needs something that can be
        // selected there. First throws if the city has no such pair.
        var (lamp, floor) = SceneManager.instance!.mapElements.OfType<Decorative>().Where(thing => thing.assetRules is { isFloor: false })
            .Select(thing => (thing, tiles.GetFloorTile(thing.buildingData!.X, thing.buildingData.Y)?.mapElement))
            .First(pair => pair.mapElement is Decorative);
        CameraPan.instance!.MovetoImmediate(lamp.Transform.Position, Vector2.Zero);
        Pass(1);
        Hold(lamp);
        Pass(1);
        Click("floors_button");
        TapAt(lamp);
        Assert.Equal(floor, Screen<EditModeScreen>().building);
        // The same button turns the floor mode off again. Both taps go to the same place, so only
        // the mode decides whether the tile or the lamp is selected.
        Click("floors_button");
        TapAt(lamp);
        Assert.Equal(lamp, Screen<EditModeScreen>().building);
    }

    [Fact]
    public void The_buttons_of_the_edit_mode_are_hidden_while_a_photo_is_taken()
    {
        Hold(SceneManager.instance!.mapElements.GetAll(MapElement.Type.bigTree)[0]);
        Pass(1);
        Click("screenshot_button");
        // The check comes right after the click: the picture is kept and the buttons are gone at
        // the same moment. One second later they must be back, so a mode that stays hidden fails
        // as well.
        Assert.Equal((1, false), (Device.KeptPictures.Count, HasButtons()));
        Pass(1);
        Assert.True(HasButtons());

        static bool HasButtons() => App.Scenes.FindAll<TextLocalization>().Any(text => text.localizationKey == "screenshot_button");
    }

    /// <summary>After a sale, the game automatically selects the next tile.</summary>
    [Theory, InlineData("back key"), InlineData("page")]
    public void Leaving_edit_mode_after_a_sale_deselects_the_next_tile(string how)
    {
        var (sold, next) = (Build(MapElement.Type.lightGrayTile), Build(MapElement.Type.lightGrayTile));
        Pass(1);
        Hold(sold);
        Pass(1);
        Click("sell");
        // Confirms that the sale has selected the next tile. Without this, the last check would
        // also pass if nothing had been selected at all.
        Assert.True(next.selected);
        if (how == "back key")
            PressBack();
        else
            Navigator.instance!.Push(Navigator.ScreenType.tribe);
        Assert.False(next.selected);
    }

    [Fact]
    public void A_new_building_stays_in_view_and_moves_only_when_the_player_drags_it()
    {
        var hut = PlaceHut();
        // A swipe runs from x = 1000 to x = 300 in steps of 50. Six of them try to push the view
        // 4200 pixels aside, over three times the width of the window, and the hut must still be
        // visible.
        for (var i = 0; i < 6; i++)
            Touch([.. Enumerable.Range(0, 15).Select(step => new Vector2(1000 - 50 * step, 500))]);
        Pass(1);
        Assert.True(OnScreen(hut.Transform.Position) is { X: > 0 and < 1280, Y: > 0 and < 720 });

        var start = hut.Transform.Position;
        Drag(hut, new(0, 0, -1));
        var there = hut.Transform.Position;
        Assert.NotEqual(start, there);
        // A tap on the former place of the hut must not bring it back. Only the drag above, which
        // started on the hut itself, may change its position.
        Touch(OnScreen(start + new Vector3(0.03f, 0, 0.03f)));
        Assert.Equal(there, hut.Transform.Position);
    }

    /// <summary>The tap beside the lamp puts the lamp down and shows the bar of edit mode again.</summary>
    [Fact]
    public void A_moved_building_keeps_its_new_position_after_the_window_has_grown()
    {
        var lamp = Build(MapElement.Type.neonLight1);
        Pass(1);
        Hold(lamp);
        Pass(1);
        WindowSize = (1400, 900);
        Pass(1);
        var (old, grid) = (lamp.Transform.Position, TileManager2.instance!);
        // The target is searched on the real grid, two tiles from the lamp, so the drag ends where
        // the lamp can stand. The value is null if there is no space, and the test then stops
        // here.
        var place = grid.FindFreeSpaceNear(lamp, grid.GetTilePosition(old) + new IntVector2(2, 0))!.Value;
        Drag(lamp, place - old);
        Assert.Equal(place, lamp.Transform.Position);
        Touch(OnScreen(place) + new Vector2(0, 250));
        Pass(1);
        Assert.Equal(place, lamp.Transform.Position);
    }

    [Fact]
    public void A_lifted_building_can_be_sold_after_the_window_has_grown()
    {
        var lamp = Build(MapElement.Type.neonLight1);
        Hold(lamp);
        Pass(1);
        TapAt(lamp);
        // The window changes while the lamp is still being edited, so the lamp and the buttons
        // appear at other positions than before. The tap and the click after it must hit them in
        // the new window.
        WindowSize = (1400, 900);
        Pass(1);
        TapAt(lamp);
        Click("sell");
        Assert.True(lamp.IsDestroyed);
    }

    [Fact]
    public void Selling_a_lamp_that_was_dragged_over_a_house_keeps_the_tiles_of_the_house()
    {
        var (tiles, house) = (TileManager2.instance!, SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut)[0]);
        var lamp = Choose(MapElement.Type.neonLight1);
        TileTouchHandler.MoveToFreeSpaceNear(lamp, tiles.GetTilePosition(house.Transform.Position));
        Click("accept");
        CameraPan.instance!.MovetoImmediate(house.Transform.Position, Vector2.Zero);
        Pass(1);
        Hold(lamp);
        Pass(1);
        // The lamp is still lifted when it is sold, with the house below it. The tolerance of 0.2
        // units in the next check is there because the lamp does not need to stand exactly in the
        // middle of the house.
        Drag(lamp, house.Transform.Position - lamp.Transform.Position);
        Assert.Equal(house.Transform.Position, lamp.Transform.Position, (one, other) => Vector3.Distance(one, other) < 0.2f);
        Click("sell");
        Assert.True(lamp.IsDestroyed);
        // The sale may free only tiles that belong to the lamp. If it cleared the tiles below its
        // current position, the house would lose its ground and other buildings could be placed on
        // it.
        Assert.All(tiles.GetTiles(house), tile => Assert.Same(house, tile!.mapElement));
    }

    [Fact]
    public void A_building_cannot_be_moved_to_new_land_before_the_player_has_opened_it()
    {
        var land = FindAffordableLand();
        land.Upgrade(0);
        // Ends the construction at once but leaves the land in the opening state, so it is
        // finished and still waits for the tap of the player. Until then it counts as closed
        // ground.
        land.FinishCreate(1, setToOpening: true);
        var hut = SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut)
            .MinBy(hut => Vector3.Distance(hut.Transform.Position, land.Transform.Position))!;
        var place = hut.Transform.Position;
        var way = land.Transform.Position - place;
        CameraPan.instance!.Zoomto(float.MaxValue);
        // The camera looks at the point halfway between the hut and the land, because the drag
        // needs both of its ends inside the window.
        CameraPan.instance.MovetoImmediate(hut.Transform.Position + way / 2, Vector2.Zero);
        Pass(1);
        Hold(hut);
        Drag(hut, way);
        Click("accept");
        Assert.Equal((false, place), (land.IsDestroyed, hut.Transform.Position));
    }

    [Fact]
    public void A_building_can_be_placed_on_new_land_after_the_player_has_opened_it()
    {
        var land = FindAffordableLand();
        CameraPan.instance!.MovetoImmediate(land.Transform.Position, Vector2.Zero);
        Pass(1);
        var tile = Choose(MapElement.Type.lightGrayTile);
        Drag(tile, land.Transform.Position + new Vector3(0.6f, 0, 0.6f) - tile.Transform.Position);
        Click("accept");
        var picture = tile.Get<FixedSkeletonAnimation>()!;
        // Records the drawing order of the tile while it floats beside the closed land. The opened
        // land is drawn as well, so the order of the tile must be higher at the end to keep it
        // visible.
        var depth = picture.Order;
        land.Upgrade(0);
        land.FinishCreate(1, setToOpening: true);
        CameraPan.instance.MovetoImmediate(land.Transform.Position, Vector2.Zero);
        Pass(1);
        TapAt(land);
        var hut = PlaceHut();
        Drag(hut, land.Transform.Position + new Vector3(0.03f, 0, 0.03f) - hut.Transform.Position);
        Click("accept");
        Assert.Equal((Building.State.underConstruction, true), (hut.state, land.IsDestroyed));
        // Only the last three events are compared. Opening the land sends OnOpen and then removes
        // the old obstacle with OnDestroy, and both must come before the hut is created on it.
        Assert.Equal(["OnOpen", "OnDestroy", "OnCreateStarted"], SentEvents.Select(told => told.Split(' ')[0]).TakeLast(3));
        Assert.True(picture.Order > depth, "The new land covers the tile that floated there.");
    }

    [Theory]
    [InlineData(MapElement.Type.order)]
    [InlineData(MapElement.Type.storage)]
    [InlineData(MapElement.Type.plantProducer)]
    public void A_double_click_opens_a_building_like_a_single_click(MapElement.Type type)
    {
        var building = SceneManager.instance!.mapElements.GetAll(type)[0];
        // The building is far below the middle of the window, where a sheet from the first click would cover it.
        CameraPan.instance!.MovetoImmediate(building.Transform.Position, new(0, -250));
        Pass(1);
        var place = OnScreen(building.Transform.Position);
        Touch(place);
        // The second click follows after a tenth of a second, at the same window position. It must
        // neither close the page that the first click opened nor keep it from opening.
        Pass(0.1);
        Touch(place);
        Pass(1);
        Assert.True(Navigator.instance!.IsAnyScreenOpen());
    }

    [Fact]
    public void The_mouse_wheel_does_not_close_the_page_of_a_building()
    {
        var warehouse = SceneManager.instance!.mapElements.GetAll(MapElement.Type.storage)[0];
        CameraPan.instance!.MovetoImmediate(warehouse.Transform.Position, Vector2.Zero);
        Pass(0.5);
        TapAt(warehouse);
        Screen<StorageScreen>();
        App.Input.Wheel = -1;
        // The wheel turns for a single frame. The page is checked before and after it, so a
        // failure can be told apart from a page that never opened.
        Frame();
        App.Input.Wheel = 0;
        Pass(1);
        Screen<StorageScreen>();
    }

    /// <summary>The mouse wheel moves another item below the pointer.</summary>
    [Theory]
    [InlineData(0.1, -2, false)] // The tooltip has not opened yet.
    [InlineData(1, -2, false)]
    [InlineData(1, 1, false)] // The tooltip would follow its item and end up below the pointer.
    [InlineData(1, -2, true)]
    public void Scrolling_the_warehouse_leaves_no_tooltip_of_the_previous_item(double after, float wheel, bool isPressed)
    {
        // One piece of each product gives the warehouse enough rows to scroll. The stock is set in
        // the account, so the game must be started anew to load it.
        foreach (var kind in Enum.GetValues<Resource.Type>().Where(kind => new Product(kind).isProduct))
            Account.Storage[(int)kind] = 1;
        StartGame();
        Navigator.instance!.Push(Navigator.ScreenType.storage);
        Pass(1);
        // The list starts in the middle of its range, so it can move with a wheel value of -2 as
        // well as with 1. At either end, one of these directions would have no effect.
        App.Scenes.Find<StorageItemRenderer>()!.SceneObject.GetInParents<ScrollView>()!.VerticalPosition = 0.5f;
        // The pointer goes to the row nearest to the middle of the window, 40 pixels below the
        // middle of that row. In the pressed case, a long press opens the tooltip explicitly, and
        // the check there proves that it was open before the wheel turned.
        App.Input.Pointer = App.Scenes.FindAll<StorageItemRenderer>().Select(row => row.SceneObject.Box.WorldRectangle.Middle)
            .MinBy(place => Vector2.Distance(place, new(640, 360))) - new Vector2(0, 40);
        if (isPressed)
        {
            Touch(App.Input.Pointer, frames: 60);
            Assert.NotNull(ToolTipManager.instance!.toolTip);
        }
        Pass(after);
        App.Input.Wheel = wheel;
        Frame();
        App.Input.Wheel = 0;
        Pass(1);
        Assert.Null(ToolTipManager.instance!.toolTip);
    }

    /// <summary>The tooltip also shows the required items. They have tooltips of their own, which must not replace it.</summary>
    [Fact]
    public void A_tooltip_stays_open_while_the_mouse_rests_on_it()
    {
        Showcase.Open("queue");
        Pass(3);
        Touch(App.Scenes.Find<ProductItemTooltipTrigger>()!.SceneObject.Box.WorldRectangle.Middle);
        Pass(1);
        var card = Assert.IsType<SingleFactoryResourceTooltip>(ToolTipManager.instance!.toolTip);
        // The pointer is only moved and not pressed. It rests on a required item inside the open
        // tooltip, which has a trigger of its own, for long enough to open another one. Same
        // compares the object, so an equal new tooltip would not pass.
        App.Input.Pointer = card.SceneObject.GetInChildren<RequirementItemTooltipTrigger>()!.SceneObject.Box.WorldRectangle.Middle;
        Pass(1);
        Assert.Same(card, ToolTipManager.instance.toolTip);
    }

    [Fact]
    public void Dropping_a_building_over_the_buttons_unlocks_the_camera()
    {
        var hut = PlaceHut();
        var from = OnScreen(hut.Transform.Position);
        // The drag ends 40 pixels above the lower edge of the window, over the buttons. The
        // release happens there and not over the city, and the camera must be unlocked all the
        // same, or the player could no longer move the view.
        Touch([.. Enumerable.Range(0, 21).Select(step => Vector2.Lerp(from, new(640, 40), step / 20f))]);
        Assert.False(CameraPan.instance!.locked);
    }

    /// <summary>At this time the city is already visible, but still a little dark.</summary>
    [Fact]
    public void The_buttons_work_right_after_returning_from_another_city()
    {
        foreach (var city in new[] { "Sahar", "" })
        {
            VisitCity(city);
            // The second pass through the loop ends 0.6 seconds after the return, which is 36
            // frames. The click comes directly after it, so anything that still blocks input then
            // makes the test fail.
            Pass(0.6, 1 / 60.0);
        }
        Click("settings");
        Assert.NotNull(Screen<SettingsScreen>());
    }

    /// <summary>The player also touches the ground, and opens the menu while the popup with the offer is still closing.</summary>
    [Fact]
    public void An_unpaid_building_is_removed_even_if_the_player_opens_the_menu_meanwhile()
    {
        Player.setVariable("money", new(0));
        var hut = PlaceHut();
        var place = hut.Transform.Position;
        Touch(OnScreen(place));
        Click("accept");
        // The position of the menu button is read before the popup is closed. The two touches
        // after it follow without a pause, so the menu opens while the popup is still
        // disappearing.
        var menu = App.Scenes.Find<MenuButton>()!.SceneObject.Box.WorldRectangle.Middle;
        Touch(new Vector2(20, 400));
        Touch(menu);
        Pass(1);
        Screen<MenuScreen>();
        Assert.Null(TileTouchHandler.PREVIEWED_ELEMENT);
        // Removing the preview is not enough: the tile below it must be available again, or an
        // invisible hut would go on blocking it.
        Assert.True(TileManager2.instance!.IsTileAvailable(TileManager2.instance.GetTile(place), false, false));
    }

    /// <summary>Returns the distance from the building to the nearest free tiles on which it fits.</summary>
    static Vector3 OffsetToFreeTiles(Building house)
    {
        var tiles = TileManager2.instance!;
        // The coordinates are saved and put back after the search, so that the data of the house
        // still names the tile on which it stands. A caller can therefore compare or drag the
        // house as if no search had taken place.
        var (x, y) = (house.buildingData!.X, house.buildingData.Y);
        var way = tiles.FindEmptySpot(house, house.Transform.Position + new Vector3(2, 0, 0)) - house.Transform.Position;
        (house.buildingData.X, house.buildingData.Y) = (x, y);
        return way;
    }

    /// <summary>Returns land that the player can buy, and gives the player the money and materials for it.</summary>
    static Obstacle FindAffordableLand()
    {
        Player.setVariable("money", new(100_000));
        foreach (var item in Player.storage.allKeis)
            Player.storage.Increase(item, 10);
        // Skips land that is still locked, because money and materials alone do not make it
        // available. First throws if no unlocked land is left in the city.
        return SceneManager.instance!.mapElements.OfType<Obstacle>().First(land => !land.locked);
    }

    /// <summary>Returns the card of a building type on the open page of the build menu.</summary>
    static MenuBuildingItemRenderer Card(string building) =>
        App.Scenes.FindAll<MenuBuildingItemRenderer>().Single(card => card.GetData()?.rules.name == building);

    /// <summary>
    /// Opens the menu like a player and returns the hut as a preview, before it is paid for. The
    /// screen checks between the clicks stop the test at the step that failed. The caller must
    /// accept or cancel the hut, since only one previewed element is held at a time.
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
