/*
 * Plays through the life of buildings and land in the running game, by taps, clicks and direct
 * calls, and checks the state of the game, the screens and the events sent to the server. Tests
 * first bring the player's money, gems or stock to the amounts that a case needs. Choose only
 * opens the preview of a building, and the construction starts when its screen is confirmed. Time
 * moves on through Pass, so a test must let it pass before it looks at results that take time.
 */
namespace Pellorin.EndToEnd;

/// <summary>Tests how the player builds, upgrades and moves buildings, buys land, and pays for what is missing.</summary>
public sealed class BuildingTests : GameplayTest
{
    [Fact]
    public void A_hut_is_built_upgraded_and_moved_and_each_step_is_reported()
    {
        // Taken before the preview, because the assertions below compare with these values.
        var (money, huts) = (Player.money, Player.buildingCount.Count(MapElement.Type.smallHut));
        var hut = Choose(MapElement.Type.smallHut);
        // A preview costs nothing and reports nothing.
        Assert.Equal((Building.State.preview, money, 0), (hut.state, Player.money, SentEvents.Count));
        var homes = MenuData.instance[MenuTabs.Homes];
        var left = homes.numAvailables; // The build menu shows this number on the button for homes.
        Screen<ConstructionScreen>().CloseAndConstruct();
        Assert.Equal((Building.State.underConstruction, huts + 1, left - 1),
            (hut.state, Player.buildingCount.Count(MapElement.Type.smallHut), homes.numAvailables));
        // One second more than the remaining time, so the construction is over. The building
        // becomes normal only after the tap that follows.
        Pass(hut.constructionRemainingTime + 1);
        Tap(hut);
        Assert.Equal((Building.State.normal, 1), (hut.state, hut.level));
        Pass(2);
        Assert.Equal(Kit.Number(Player.population), Shown<PopulationIndicator>());

        Assert.True(hut.Upgrade(0));
        // The second call is refused, because the upgrade from the first one is still running. The
        // event list below therefore has only one OnUpgrade.
        Assert.False(hut.Upgrade(0));
        // Ends the upgrade early for 2 gems, which appear as gems=2 in the second
        // OnCreateFinished.
        hut.FinishCreate(2, setToOpening: true);
        Tap(hut);
        var place = hut.Transform.Position;
        // Drags the hut one unit along x and drops it where it was. The position stays the same,
        // yet one OnMove is expected, with the old coordinates.
        hut.DispatchMoveEvent(new(place + new Vector3(1, 0, 0), isBegin: false, isEnd: false, []));
        hut.DispatchMoveEvent(new(place, isBegin: false, isEnd: true, []));
        Tap(hut);
        // Turns the hut once, which changes its variation from 30 to 31.
        hut.DispatchRotateEvent();
        hut.DeSelect();
        Pass(0.1);

        var (x, y) = (hut.buildingData!.X, hut.buildingData.Y);
        Assert.Equal(place, hut.Transform.Position);
        // Comparing one joined text checks the content, the order and the number of the events at
        // once.
        Assert.Equal(string.Join("\n",
        [
            $"OnCreateStarted buildingId=-1 building=smallHut x={x} y={y} gems=0 variation=30",
            "OnCreateFinished buildingId=-1 gems=0", "OnOpen buildingId=-1 building=smallHut",
            "OnUpgrade buildingId=-1 gems=0 building=smallHut",
            "OnCreateFinished buildingId=-1 gems=2", "OnOpen buildingId=-1 building=smallHut",
            $"OnMove buildingId=-1 x={x} y={y}", "OnUpdateVariation buildingId=-1 variation=31",
        ]), string.Join("\n", SentEvents));
    }

    /// <summary>
    /// Covers both answers to the offer: closing it discards the preview without any event, and
    /// accepting it starts the construction for gems.
    /// </summary>
    [Fact]
    public void A_new_building_is_removed_unless_the_player_pays_for_missing_resources()
    {
        // Without money, confirming the hut must open an offer instead of starting the
        // construction.
        Player.setVariable("money", new(0));
        Build(MapElement.Type.smallHut);
        var offer = Assert.IsType<BuyRequirementsPopup>(Assert.Single(PopupManager.instance!.openPopups));
        offer.Close();
        Pass(1);
        Assert.Equal((null, 0), (TileTouchHandler.PREVIEWED_ELEMENT, SentEvents.Count));

        var hut = Build(MapElement.Type.smallHut);
        var (gems, price) = (Player.pearl, offer.GetRequieredGems());
        // Clicks twice to show that a quick second click does not pay again: the gems fall by the
        // price once, and a single event is sent.
        offer.acceptButton!.Click();
        offer.acceptButton.Click();
        Pass(1);
        Assert.Equal((Building.State.underConstruction, gems - price), (hut.state, Player.pearl));
        Assert.Contains($"gems={price}", Assert.Single(SentEvents));

        Tap(SceneManager.instance!.mapElements.GetAll(MapElement.Type.shop)[0]);
        Screen<PurchaseScreen>().Close(); // Closing the store removes only buildings that are not paid yet.
        Pass(1);
        Assert.False(hut.IsDestroyed);
    }

    [Fact]
    public void The_player_sees_all_costs_and_the_time_before_paying_for_a_laboratory()
    {
        // Without axes the laboratory cannot be paid, so confirming it leads to the offer whose
        // texts are checked at the end.
        Player.storage.Reduce(Resource.Type.axe, Player.storage.Count(Resource.Type.axe));
        var laboratory = Choose(MapElement.Type.look);
        // Formatted the way the player sees it, so it can be compared with the labels.
        var time = Localization.instance!.GetNumbers(Toolbox.ConvertToTimeFormat(laboratory.constructionTime), extended: false);
        var screen = Screen<ConstructionScreen>();
        Assert.Equal(["money", "brick", "axe"],
            screen.SceneObject.GetAllInChildren<RequirementItemRenderer>().Select(row => row.requirement!.name));
        Assert.Contains(time, Texts(screen));
        screen.CloseAndConstruct();
        Pass(1);
        // The construction screen shows the time as a label of its own, but the offer must have it
        // inside a longer text.
        Assert.Contains(Texts(Assert.IsType<BuyRequirementsPopup>(Assert.Single(PopupManager.instance!.openPopups))),
            text => text.Contains(time) && text != time);

        static IEnumerable<string> Texts(Component page) => page.SceneObject.GetAllInChildren<Label>().Select(label => label.Text);
    }

    [Fact]
    public void The_offer_for_missing_items_shows_the_stock_of_materials_and_the_missing_money_in_red()
    {
        // Sets up one shortage of each kind: 2 of 3 bricks, shown as "2 / 3", and 1,000 of 1,600
        // money, shown as the missing 600.
        Player.setVariable("money", new(1000));
        Player.storage.Reduce(Resource.Type.brick, Player.storage.Count(Resource.Type.brick));
        Player.storage.Increase(Resource.Type.brick, 2);
        var offer = PurchaseManager.instance!.OfferMissing([new("brick", 3), new("money", 1600)]);
        Pass(1);
        var red = GUIUtils.GetColor(GUIUtils.Colors.unavailbledOrange);
        // The search covers the loaded scenes, so rows outside this offer are filtered out. The
        // first label of a row holds the amount.
        Assert.Equal([(Localization.instance!.GetNumbers("2 / 3", extended: false), red), (Kit.Number(600), red)],
            App.Scenes.FindAll<RequirementItemRenderer>()
                .Where(row => row.SceneObject.GetInParents<BuyRequirementsPopup>() == offer)
                .Select(row => row.SceneObject.GetInChildren<Label>()!).Select(amount => (amount.Text, amount.Color)));
        offer.acceptButton!.Click();
        // Accepting the offer adds only the missing brick to the 2 in stock.
        Assert.Equal(3, Player.storage.Count(Resource.Type.brick));
    }

    [Fact]
    public void The_warehouse_gains_the_room_that_the_player_was_told_before_the_upgrade()
    {
        // Stocks 10 of each item, so that the upgrade does not fail for lack of materials.
        foreach (var item in Player.storage.allKeis)
            Player.storage.Increase(item, 10);
        var (warehouse, before) = (SceneManager.instance!.mapElements.Get<Storage>(MapElement.Type.storage)!, Player.storageMaxCapacity);
        Tap(warehouse);
        Pass(1);
        Click("upgrade_button");
        Pass(1);
        // Read before the confirmation, because the test is about what the player was told in
        // advance.
        var texts = PopupManager.instance!.openPopups[0].SceneObject.GetAllInChildren<Label>().Select(label => label.Text).ToList();
        Click("storage_upgrade_confirm_button");
        warehouse.FinishCreate(1, setToOpening: true);
        Pass(5);
        Tap(warehouse);
        // The capacity must really grow. Without this check, a gain of 0 could match any text that
        // contains a 0.
        Assert.InRange(Player.storageMaxCapacity, before + 1, int.MaxValue);
        Assert.Contains(texts, text => text.Contains(Kit.Number(Player.storageMaxCapacity - before)));
    }

    /// <summary>
    /// Follows a piece of land from the purchase to the finished platform, including the progress
    /// bar and the celebration.
    /// </summary>
    [Fact]
    public void Bought_land_becomes_a_platform_that_can_be_built_on()
    {
        Player.setVariable("money", new(100_000));
        foreach (var item in Player.storage.allKeis)
            Player.storage.Increase(item, 10);
        // Locked land is skipped, because the test needs a piece that can be bought now.
        var obstacle = SceneManager.instance!.mapElements.OfType<Obstacle>().First(land => !land.locked);
        var (platforms, place) = (SceneManager.instance.GetPlatformPositions().Count, obstacle.Transform.Position);
        Assert.True(obstacle.Upgrade(0));
        // Brings the land into view, so that the middle of its progress bar can be compared with
        // the place of the land on the screen. They may differ by at most 1.
        CameraPan.instance!.MovetoImmediate(place, Vector2.Zero);
        Pass(0.1);
        var bar = App.Scenes.Find<UnderConstructionProgressBar>()!.SceneObject.Box.WorldRectangle;
        Assert.InRange(Vector2.Distance(OnScreen(place), bar.Middle), 0, 1);
        obstacle.FinishCreate(1, setToOpening: true);
        Tap(obstacle);
        Pass(0.1);
        Assert.Equal(place, App.Scenes.Find<ParticleActivator>()!.Transform.Position); // The celebration of the new land.
        Assert.Equal(platforms + 1, SceneManager.instance.GetPlatformPositions().Count);
        // Only the name of the last event matters here, which is the part before the first space.
        Assert.Equal("OnDestroy", SentEvents[^1].Split(' ')[0]);
        var tiles = TileManager2.instance!;
        // The obstacle still tells which tiles it covered, and those tiles must now be free for
        // buildings.
        Assert.All(tiles.GetTiles(obstacle),
            tile => Assert.True(tiles.IsTileAvailable(tile, false, false), "The new platform is not available for buildings."));
    }

    [Fact]
    public void Closing_the_store_leads_back_to_the_city()
    {
        // With neither money nor gems, the attempt to buy land ends in the store. Adding the
        // negative balance brings the gems to exactly 0.
        Player.setVariable("money", new(0));
        Player.AddPearl(-Player.pearl, Player.ResourceUpdateEvent.NotSet, "");
        var land = SceneManager.instance!.mapElements.OfType<Obstacle>().First(land => !land.locked);
        Tap(land);
        Pass(0.5);
        Click("remove_popup_button_label");
        Click("remove_popup_button_label");
        Click("consume_gem_button");
        Screen<PurchaseScreen>().Close();
        Pass(1);
        // Checks that no screen is left open and that the land is neither selected nor still
        // showing its animation.
        Assert.Equal((0, false, false),
            (Navigator.instance!.OpenScreensCount, land.selected, land.Get<FixedSkeletonAnimation>()!.IsShown));
    }

    /// <summary>
    /// The first three cases close the building's own page, the fourth closes a quest page that
    /// replaced it, and the last one also resizes the window before that.
    /// </summary>
    [Theory]
    [InlineData(MapElement.Type.harbor)]
    [InlineData(MapElement.Type.shop)]
    [InlineData(MapElement.Type.sense)]
    [InlineData(MapElement.Type.sense, Navigator.ScreenType.quest)]
    [InlineData(MapElement.Type.sense, Navigator.ScreenType.quest, true)]
    public void Closing_the_page_of_a_building_deselects_the_building(MapElement.Type type, Navigator.ScreenType? next = null,
        bool isResized = false)
    {
        Tap(SceneManager.instance!.mapElements.GetAll(type)[0]);
        Pass(1);
        PopupManager.instance!.RemoveAll(); // The start of a ship race may have opened a popup.
        Assert.True(Navigator.instance!.IsAnyScreenOpen());
        if (isResized)
            WindowSize = (1400, 800);
        if (next is { } page)
            Navigator.instance.Push(page); // Replaces the page of the building.
        // A single step back must close the page and remove the glow of the selection, even if
        // another page has taken the place of the first.
        PressBack();
        Assert.False(Navigator.instance.IsAnyScreenOpen());
        Assert.Null(App.Scenes.Find<SelectGlowDecorator>());
    }

    [Fact]
    public void Missing_essential_buildings_are_added_at_the_start_and_are_ready_to_use()
    {
        MapElement.Type[] unique =
        [
            MapElement.Type.order, MapElement.Type.tradeCenter, MapElement.Type.harbor, MapElement.Type.tribeBuilding, MapElement.Type.shop,
            MapElement.Type.achievementBuilding,
        ];
        // These types can be in either list of the account, so both are cleared before the game
        // starts.
        Account.Supports.RemoveAll(thing => unique.Contains((MapElement.Type)thing.Type));
        Account.Ports.RemoveAll(port => unique.Contains((MapElement.Type)port.BaseData.Type));
        // The first start must add the missing buildings, and the second must not add them again:
        // Assert.Single fails for none as well as for two.
        for (var session = 0; session < 2; session++)
        {
            StartGame();
            Assert.All(unique, type =>
            {
                var building = Assert.IsAssignableFrom<Building>(Assert.Single(SceneManager.instance!.mapElements.GetAll(type)));
                Assert.Equal((Building.State.normal, 1), (building.state, building.level));
            });
            // Opening the store through its building shows that an added building reacts to a tap.
            Tap(SceneManager.instance!.mapElements.GetAll(MapElement.Type.shop)[0]);
            Screen<PurchaseScreen>();
            Pass(1);
        }
    }
}
