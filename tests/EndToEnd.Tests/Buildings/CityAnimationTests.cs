namespace Pellorin.EndToEnd;

/// <summary>Tests the creatures and animations in the city, and the progress bars above its buildings.</summary>
public sealed class CityAnimationTests() : GameplayTest(withCreatures)
{
    static readonly GameContent withCreatures = new(contentFolder, GameContent.SampleCity);

    static List<Character> Creatures => [.. SceneManager.instance!.mapElements.OfType<Character>()];

    static MapElement Warehouse => SceneManager.instance!.mapElements.GetAll(MapElement.Type.storage)[0];

    /// <summary>The second product gets the bubble that the first one has used.</summary>
    [Fact]
    public void Products_bounce_while_they_wait_above_a_building()
    {
        var balloon = App.Scenes.Find<ProductBalloonRenderer>()!;
        foreach (var product in (Resource.Type[])[Resource.Type.carrot, Resource.Type.leaves])
        {
            balloon.SetData([product]);
            var picture = balloon.SceneObject.Find("Product/Picture")!;
            PassUntil(() => picture.Transform.LocalScale.X > 1.05f);
        }
    }

    /// <summary>The home is dark while it grows. In this test, the player starts to lay floors during that time.</summary>
    [Fact]
    public void An_animal_home_becomes_bright_again_after_its_upgrade()
    {
        var home = SceneManager.instance!.mapElements.OfType<Factory2>().First(home => home is { assetRules.isAnimal: true, level: > 0 });
        Assert.True(home.Upgrade(0));
        Pass(1);
        Building.EDIT_MODE_FLOOR = true;
        Pass(5);
        var drawing = home.SceneObject.Get<BodyDecorator>()!.skeletonAnimation!.Skeleton!;
        Assert.Equal(Color.White.WithAlpha(0.1f), drawing.Color); // The floors behind the home are visible.
        Building.EDIT_MODE_FLOOR = false;
        Assert.Equal(Color.White, drawing.Color);
    }

    /// <summary>The shine must replace the usual animation of the land, which hides it.</summary>
    [Fact]
    public void Land_shines_for_a_moment_after_a_tap()
    {
        var land = SceneManager.instance!.land.First();
        CameraPan.instance!.MovetoImmediate(land.Transform.Position, default);
        var drawing = land.Get<FixedSkeletonAnimation>()!;
        for (var i = 0; i < 2; i++)
        {
            Tap(land);
            Assert.Equal("shine", drawing.AnimationName);
            Pass(1);
            Assert.Equal("idle", drawing.AnimationName);
        }
    }

    [Fact]
    public void Two_clicks_on_the_price_finish_a_construction()
    {
        var home = SceneManager.instance!.mapElements.OfType<Residency>()
            .First(home => home is { state: Building.State.normal, upgradable: true });
        Player.setVariable("money", new(1_000_000));
        foreach (var item in Player.storage.allKeis)
            Player.storage.Increase(item, 50);
        Assert.True(home.Upgrade(0));
        Pass(1.1);
        var bar = App.Scenes.FindAll<UnderConstructionProgressBar>(includeInactive: true).Single().SceneObject;
        Assert.True(bar.Active);
        SceneManager.instance.DispatchEarthTouch(passTrainingLock: false);
        Assert.False(bar.Active);

        Tap(home);
        Assert.True(bar.Active);
        var (gems, price) = (Player.pearl, TimeManager.instance!.CalculateTimeToGem(
            home.countdownElapsed + home.countdownRemaining, home.constructionRemainingTime, isConstruction: true));
        Assert.True(price > 0);
        var (width, height) = (App.Platform.Graphics.ScreenSize.Width, App.Platform.Graphics.ScreenSize.Height);
        // While a part of the building site is visible, the whole bar stays in the window.
        Assert.InRange(BarAt(bar, home, new(-20, height / 2)).Left, 0, 1);
        // Once the building site is out of view, the bar leaves the window with it.
        Assert.True(BarAt(bar, home, new(-width / 2, height / 2)).Left < -10);
        Assert.InRange(BarAt(bar, home, new(width / 2, height + 5)).Top, height - 1, height + 0.1f);
        Assert.True(BarAt(bar, home, new(width / 2, height * 1.5f)).Top > height + 10);
        // The text that asks for a second click must be visible, too.
        BarAt(bar, home, new(width / 2, -40));
        Assert.InRange(bar.Find("Finish/Confirm")!.Box.WorldRectangle.Bottom, -0.1f, 1);
        var finish = bar.Find("Finish")!.Get<Button>()!;
        finish.Click();
        Assert.Equal((Building.State.underConstruction, gems, true), (home.state, Player.pearl, bar.Find("Finish/Confirm")!.Active));
        finish.Click();
        Assert.Equal((Building.State.opening, gems - price, false), (home.state, Player.pearl, bar.Active));
    }

    /// <summary>
    /// Moves the camera so that the building site appears at a point of the window. Returns the rectangle that the site's progress bar then
    /// covers.
    /// </summary>
    ClipRectangle BarAt(SceneObject bar, MapElement site, Vector2 place)
    {
        var screen = App.Platform.Graphics.ScreenSize;
        CameraPan.instance!.MovetoImmediate(site.Transform.Position, place - new Vector2(screen.Width, screen.Height) / 2);
        Pass(0.1);
        return bar.Box.WorldRectangle;
    }

    [Theory, InlineData(-1, false), InlineData(1, true)]
    public void A_creature_can_be_clicked_in_front_of_a_house_but_not_behind_it(float nearer, bool isCaught)
    {
        var creature = PlaceCreature(nearer);
        Touch(OnScreen(creature.Transform.Position + new Vector3(0, 0.2f, 0)));
        Assert.Equal(isCaught, creature.charState == Character.CharState.flying);
        Assert.Equal(!isCaught, Navigator.instance!.Peek() is StorageScreen);
    }

    [Fact]
    public void A_slow_click_has_no_effect_if_the_creature_walks_away_from_the_pointer()
    {
        var creature = PlaceCreature(nearer: 1);
        TapAt(Warehouse); // The slow click on the creature must not continue this click on the house.
        PressBack();
        CameraPan.instance!.MovetoImmediate(Warehouse.Transform.Position, Vector2.Zero);
        Pass(0.1);
        var place = creature.Transform.Position;
        App.Tweens.MoveInWorld(creature.SceneObject, place + new Vector3(2, 0, -2), 0.2f, delay: 0.2f);
        Touch(OnScreen(place + new Vector3(0, 0.2f, 0)), frames: 60);
        Assert.NotEqual(Character.CharState.flying, creature.charState);
        Assert.Equal((null, null, 0),
            (Navigator.instance!.Peek(), TileTouchHandler.DISPLACED_ELEMENT, PopupManager.instance!.openPopups.Count));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_field_can_cover_the_shadow_of_a_creature(bool isCovered)
    {
        Configure = _ => AppController.instance!.assetsData.buildingslist[MapElement.Type.plantProducer] =
            new() { name = nameof(MapElement.Type.plantProducer), aboveCharacterShadow = isCovered };
        StartGame();
        var (creature, field) = (AwaitCreature(), SceneManager.instance!.mapElements.GetAll(MapElement.Type.plantProducer)[0]);
        App.Tweens.Stop(creature.SceneObject);
        creature.Transform.Position = field.Transform.Position;
        Pass(0.1);
        // The drawing order of a building depends on its position in the same way.
        var fieldOrder = (field.Transform.Position.X - field.Transform.Position.Z) * 16;
        Assert.Equal(isCovered, creature.SceneObject.GetInChildren<CharacterDecorator>()!.shadow.Order < fieldOrder);
    }

    /// <summary>Moves a creature and the camera to the warehouse.</summary>
    /// <param name="nearer">1 for a place in front of the warehouse, and -1 for a place behind it.</param>
    Character PlaceCreature(float nearer)
    {
        var creature = AwaitCreature();
        // Hide all other creatures, because one of them could stand in front of this creature and receive the click.
        foreach (var other in Creatures.Where(other => other != creature))
            other.SceneObject.Active = false;
        App.Tweens.Stop(creature.SceneObject); // Without its tween the creature stays in place and never starts to walk again.
        creature.Transform.Position = Warehouse.Transform.Position + new Vector3(0.55f, 0, -0.1f) * nearer;
        CameraPan.instance!.MovetoImmediate(Warehouse.Transform.Position, Vector2.Zero);
        Pass(0.1);
        return creature;
    }

    /// <summary>
    /// Moves the camera to a creature and waits until the creature walks. Creatures start at random positions, and their first animation
    /// plays only while they are visible.
    /// </summary>
    Character AwaitCreature()
    {
        var creature = Creatures[0];
        CameraPan.instance!.MovetoImmediate(creature.Transform.Position, Vector2.Zero);
        PassUntil(() => creature.charState == Character.CharState.moving);
        return creature;
    }

    [Fact]
    public void Creatures_hide_in_edit_mode_and_are_replaced_after_flying_away()
    {
        var count = SceneManager.instance!.GetPlatformPositions().Count / 4;
        Assert.Equal(count, Creatures.Count);
        Building.EDIT_MODE = true;
        Assert.All(Creatures, creature => Assert.False(creature.SceneObject.Active));
        Building.EDIT_MODE = false;
        Assert.All(Creatures, creature => Assert.True(creature.SceneObject.Active));

        var touched = Creatures[0];
        touched.Select(false);
        Pass(2.2);
        Assert.True(touched.IsDestroyed);
        Assert.Equal(count - 1, Creatures.Count);
        Pass(5);
        Assert.Equal(count, Creatures.Count);
    }

    [Fact]
    public void Creatures_are_drawn_behind_houses_and_float_in_a_bubble_beside_the_land()
    {
        var creature = AwaitCreature();
        var (drawing, bubble) = (creature.Get<FixedSkeletonAnimation>()!, creature.SceneObject.Find("Bubble")!);
        var home = SceneManager.instance!.mapElements.OfType<Residency>().First();
        PutAt(creature, home.Transform.Position);
        Assert.True(drawing.Order < home.Get<FixedSkeletonAnimation>()!.Order);
        Assert.Equal(0, bubble.Transform.LocalScale.X, 0.01f);
        PutAt(creature, -TileManager2.instance!.mapOffset); // The first tile of the map is far from the city's land.
        Assert.StartsWith("floating", drawing.AnimationName);
        Assert.Equal(1, bubble.Transform.LocalScale.X, 0.01f);
    }

    /// <summary>The city contains a picture of low blocks, and a palace in front of some of them.</summary>
    [Fact]
    public void Creatures_walk_on_low_blocks_but_behind_the_building_in_front_of_them()
    {
        VisitCity("رویا");
        PassUntil(() => Creatures.Count > 0);
        var creature = AwaitCreature();
        var palace = SceneManager.instance!.mapElements.GetAll(MapElement.Type.palace)[0];
        var behindPalace = palace.Transform.Position + new Vector3(-0.5f, 0, 0.5f);
        var blocks = SceneManager.instance.mapElements.GetAll(MapElement.Type.singleBlock)
            .OrderBy(block => Vector3.Distance(block.Transform.Position, behindPalace)).ToList();
        PutAt(creature, blocks[0].Transform.Position);
        var nextTile = blocks[0].Transform.Position + new Vector3(TileManager2.instance!.tilesData.tileSize, 0, 0);
        var next = blocks.MinBy(block => Vector3.Distance(block.Transform.Position, nextTile))!;
        Assert.InRange(OrderOf(creature), OrderOf(next) + 1, OrderOf(palace) - 1);

        static int OrderOf(MapElement element) => element.Get<FixedSkeletonAnimation>()!.Order;
    }

    void PutAt(Character creature, Vector3 place)
    {
        for (var i = 0; i < 30; i++)
        {
            App.Tweens.Stop(creature.SceneObject); // Otherwise the creature would continue to walk.
            creature.Transform.Position = place;
            Pass(0.02);
        }
    }

    [Fact]
    public void A_tap_removes_a_shooting_star_unless_land_hides_it()
    {
        App.Scenes.Find<AnimatedMapElementsManager>()!.ShowAnimatedMapElement(MapElement.Type.crystalMeteor);
        var star = App.Scenes.Find<AnimatedMapElement>()!;
        App.Tweens.Stop(star.SceneObject);
        Tap(SceneManager.instance!.land.First().Transform.Position);
        Assert.False(star.IsDestroyed);
        // This position is so far outside that no land can ever be there.
        Tap(new(10, 0, 0));
        Assert.True(star.IsDestroyed);

        void Tap(Vector3 place)
        {
            star.Transform.Position = place;
            CameraPan.instance!.MovetoImmediate(place, Vector2.Zero);
            Pass(0.1);
            Touch(OnScreen(place + new Vector3(0, 0.2f, 0)));
            Pass(1);
        }
    }

    [Theory, InlineData(MapElement.Type.crystalMeteor), InlineData(MapElement.Type.meteoriteMeteor)]
    public void A_shooting_star_has_its_tail_behind_it(MapElement.Type type)
    {
        App.Scenes.Find<AnimatedMapElementsManager>()!.ShowAnimatedMapElement(type);
        var star = App.Scenes.Find<AnimatedMapElement>()!.SceneObject;
        var start = star.Transform.Position;
        Pass(1);
        var way = Vector2.Normalize(OnScreen(star.Transform.Position) - OnScreen(start));
        App.Tweens.Stop(star);
        star.Transform.Position = new(10, 0, 0);
        CameraPan.instance!.MovetoImmediate(star.Transform.Position, Vector2.Zero);
        Pass(0.1);
        var place = OnScreen(star.Transform.Position);
        Assert.True(Reach(-way) > 2 * Reach(way), $"{Reach(-way)} pixels behind, {Reach(way)} ahead");

        int Reach(Vector2 way) => Enumerable.Range(0, 200).Last(pixels => Enumerable.Range(-10, 21).Any(aside =>
            App.World.PictureAt(place + pixels * way + aside * new Vector2(-way.Y, way.X), thing => thing == star) != null));
    }

    [Fact]
    public void The_lighthouse_of_a_visited_city_does_not_burn()
    {
        VisitCity("رویا");
        Assert.Equal("idle", App.Scenes.Find<LightHouse>()!.Get<FixedSkeletonAnimation>()!.AnimationName);
    }

    [Fact]
    public void New_land_covers_the_old_waterfall_and_has_its_own()
    {
        var spring = App.Scenes.FindAll<WaterfallDecorator>().Single();
        var data = spring.SceneObject.GetInParents<PlatformDecorator>()!.owner.buildingData!;
        SceneManager.instance!.AddPlatform(new(data.X, data.Y - 8));
        Pass(0.1);
        var next = App.Scenes.FindAll<WaterfallDecorator>().Single(other => other != spring);
        var land = next.SceneObject.GetInParents<PlatformDecorator>()!.skeletonAnimation!;
        Assert.True(land.Order > spring.skeletonAnimation.Order);
        Assert.True(next.skeletonAnimation.Order > land.Order);
    }

    [Fact]
    public void A_fed_rabbit_eats_its_meal_and_then_starts_to_work()
    {
        var rabbit = SceneManager.instance!.mapElements.OfType<Factory2>().First(factory => factory.type == MapElement.Type.rabbit);
        while (rabbit.workingState == FactoryProduct.State.ready)
            rabbit.Collect(0);
        Player.storage.Increase(Resource.Type.carrot, 5);
        Assert.True(rabbit.Produce(rabbit.availableProducts[0]));
        Pass(0.1);
        var (drawing, meal) = (rabbit.Get<FixedSkeletonAnimation>()!, rabbit.SceneObject.Find("Meal")!);
        Assert.Equal(("eating", true), (drawing.AnimationName, meal.Active));
        Pass(3);
        Assert.Equal(("busy", false), (drawing.AnimationName, meal.Active));
    }

    [Fact]
    public void A_laboratory_shows_its_idle_animation_once_its_product_is_finished()
    {
        var laboratory = SceneManager.instance!.mapElements.GetAll<Factory2>(MapElement.Type.sense)[0];
        Assert.Equal(FactoryProduct.State.ready, laboratory.workingState);
        Player.storage.Increase(Resource.Type.rabbitDNA, 5);
        Assert.True(laboratory.Produce(laboratory.availableProducts[0]));
        var drawing = laboratory.Get<FixedSkeletonAnimation>()!;
        Assert.Equal("busy", drawing.AnimationName);
        Pass(laboratory.producer!.remainingTime + 2, frame: 1);
        Assert.Equal("idle", drawing.AnimationName);
    }

    /// <summary>The server stores the player's choice.</summary>
    [Fact]
    public void The_choice_of_a_dark_sky_changes_the_land_and_survives_a_restart()
    {
        var land = SceneManager.instance!.mapElements.First(thing => thing.type == MapElement.Type.platform);
        Assert.Equal((0, "test0"), (BackgroundManager.instance!.darkLightState, land.Get<FixedSkeletonAnimation>()!.Skeleton!.Skin));
        BackgroundManager.instance.darkLightState = 1;
        Assert.Equal("test1", land.Get<FixedSkeletonAnimation>()!.Skeleton!.Skin);
        Pass(11);
        StartGame();
        Assert.Equal(1, BackgroundManager.instance!.darkLightState);
        Assert.Equal(11, ProfileKeyValueManager.instance.GetSettingsInt(ProfileKeyValueManager.SETTINGS_TOTAL_TIME_DARK_OFF));
    }
}
