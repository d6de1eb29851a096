/*
 * Plays scenarios against a started game and compares what the player would notice with what the
 * server is told. A test takes a building from the loaded city, orders and collects either through
 * its methods or with simulated touches, and lets time run with Pass. It then checks the state of
 * the building, the stock and money in Player, and the messages in SentEvents. Order matters: a
 * page must be open before its rows can be found, and buildings must be fetched again after
 * StartGame. The private helpers at the end open pages, buy slots with gems and turn a drag into a
 * series of pointer positions.
 */
namespace Pellorin.EndToEnd;

/// <summary>Tests how fields, animals and laboratories make products, and how the player collects and sells them.</summary>
public sealed class ProductionTests : GameplayTest
{
    [Fact]
    public void A_field_can_be_sown_and_harvested_once_it_is_ripe()
    {
        var field = Factory(MapElement.Type.plantProducer);
        // The city may start with a crop that is ripe, and the field takes a new order only once
        // that is gone. The second that follows lets the message about this collection go out
        // before the list is cleared, because the last assertion compares the complete list.
        Empty(field);
        Pass(1);
        SentEvents.Clear();
        // Taken after the field was emptied, so the two leaves harvested below are the whole
        // difference.
        var (money, leaves) = (Player.money, Player.storage.Count(Resource.Type.leaves));
        Assert.True(field.Produce(new("leaves")));
        // The field has room for one crop, so the second order is refused. The exact list at the
        // end also shows that the refused order sent no message.
        Assert.False(field.Produce(new("leaves")));
        // Sowing is free: the money is the same as before the order.
        Assert.Equal((FactoryProduct.State.busy, money), (field.workingState, Player.money));
        Pass(30);
        Assert.Equal("leaves-3", field.Get<FixedSkeletonAnimation>()!.Skeleton!.Skin); // The last stage of growth.
        Pass(31);
        Player.storageMaxCapacity = Player.storage.sum + 2; // The leaves exactly fill the warehouse.
        // C# evaluates a tuple from left to right, so the state is read before Collect changes it.
        // Collect returns the amount, here 2. Swapping the two elements would read the state after
        // the harvest and break the assertion.
        Assert.Equal((FactoryProduct.State.ready, 2), (field.workingState, field.Collect(0)));
        Assert.Equal((FactoryProduct.State.wait, leaves + 2), (field.workingState, Player.storage.Count(Resource.Type.leaves)));
        Pass(1);
        // The two messages name different places: the start refers to the slot of the production
        // line, the collection to the slot of the shelf.
        var (line, shelf) = (field.data!.ProductLine[0].Id, field.data.StorageLine[0].Id);
        Assert.Equal(
        [
            $"OnCreateProductStarted buildingId={field.id} product=leaves queueId={line} gems=0",
            $"OnCollect buildingId={field.id} product=leaves queueId={shelf}",
        ], SentEvents);
    }

    [Fact]
    public void Additional_slots_cost_the_same_in_the_queue_and_on_the_shelf_and_each_costs_more()
    {
        var lab = Factory(MapElement.Type.sense);
        // The elements are evaluated in order and each call really buys a slot. The second element
        // is therefore the price of the next slot, not the same offer asked twice.
        int[] queue = [PriceOf(lab.IncreaseQueue), PriceOf(lab.IncreaseQueue)];
        int[] shelf = [PriceOf(lab.IncreaseStorage), PriceOf(lab.IncreaseStorage)];
        Assert.Equal(queue, shelf);
        Assert.True(queue[0] < queue[1]);

        // Learns the price from the gems that disappear during the purchase, so it measures what
        // is charged and not what a label says.
        int PriceOf(Action offer)
        {
            var gems = Player.pearl;
            Buy(offer);
            return gems - Player.pearl;
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_click_on_the_plus_of_the_queue_or_the_shelf_buys_another_slot(bool isOnShelf)
    {
        OpenPage(Factory(MapElement.Type.sense));
        // The type test binds more tightly than the comparison, so this reads as (row is a shelf
        // row) == isOnShelf. The search also returns shelf rows, because their type derives from
        // the one searched for. With false, the condition leaves the rows of the queue.
        Buy(() => Click(App.Scenes.FindAll<FactorySlotItemRenderer>().First(row => row.slot is { state: FactorySlot.State.locked }
            && row is FactorySlotStorageItemRenderer == isOnShelf).SceneObject));
        Assert.StartsWith(isOnShelf ? "OnIncreaseStorage" : "OnIncreaseQueue", SentEvents[^1]);
    }

    [Fact]
    public void A_full_shelf_stops_the_queue_until_a_product_is_collected()
    {
        var lab = Factory(MapElement.Type.sense);
        Assert.Equal([FactorySlot.State.free, FactorySlot.State.locked], lab.productLine.Select(slot => slot.state));
        // The line in data grows by one with each purchase, and Buy waits long enough for that, so
        // the loop ends when the maximum is reached. The property productLine also lists a locked
        // slot as long as another one can be bought, which is why none may be left afterwards.
        while (lab.data!.ProductLine.Count < lab.maxQueues)
            Buy(lab.IncreaseQueue);
        Assert.Equal("OnIncreaseQueue", SentEvents[^1].Split(' ')[0]);
        Assert.DoesNotContain(lab.productLine, slot => slot.state == FactorySlot.State.locked);
        Buy(lab.IncreaseStorage);
        var shelfRoom = lab.data.StorageLine.Count - 1; // One slot is occupied from the start.
        StartGame(); // The slots that the player has bought must remain usable.
        // The restart has built the city anew, so the old object no longer belongs to the running
        // game. The ingredients are also added after the restart, because the server would not
        // return them.
        lab = Factory(MapElement.Type.sense);
        Player.storage.Increase(Resource.Type.rabbitDNA, 20);
        for (var i = 0; i < lab.maxQueues; i++)
            Assert.True(lab.Produce(new("strongEars")));

        // One product takes 300 seconds, so 310 for each leaves some reserve. The shelf takes
        // shelfRoom products and one more is finished without finding a place. With room for one
        // product, that makes 620 seconds.
        Pass(310 * (shelfRoom + 1), 1);
        // The remaining time can fall below zero while a finished product waits for a place, so it
        // is cut off at zero before the comparison.
        Assert.Equal((FactoryProduct.State.ready, 0), (lab.workingState, Math.Max(0, lab.producer!.remainingTime)));
        // Of all the orders, shelfRoom lie on the shelf and one is finished but stuck. The others
        // must still be waiting in the queue.
        Assert.Equal(lab.maxQueues - shelfRoom - 1, lab.productLine.Count(slot => slot.state == FactorySlot.State.full));
        TapAt(lab);
        var bar = Screen<FactoryQueuedScreen>().SceneObject.GetInChildren<CustomSlider>()!;
        // The bar is full and has no label, because there is no remaining time to show.
        Assert.Equal((bar.Max, false), (bar.value, bar.label!.IsActive));
        // Taking one product frees a place, the stuck product moves there and the next order
        // begins. Its full 300 seconds are left, so the time spent blocked does not count for it.
        Assert.Equal(1, lab.Collect(0));
        Assert.True(bar.label.IsActive);
        Assert.Equal((FactoryProduct.State.busy, 300), (lab.workingState, lab.producer.remainingTime));

        var (gems, priceAtStart) = (Player.pearl, lab.producer.GetGemForFinish());
        Pass(200, 1);
        // About 100 of the 300 seconds are left here. The price is read before finishing, because
        // the message below must report exactly this amount.
        var price = lab.producer.GetGemForFinish();
        Assert.InRange(price, 1, priceAtStart - 1); // The less time remains, the less it costs to finish the product early.
        lab.FinishProduction(sendEvent: true);
        Pass(1);
        Assert.Matches($"^OnCreateProductFinished buildingId={lab.id} product=strongEars queueId=-?[0-9]+ gems={price}$", SentEvents[^1]);
        Assert.Equal(gems, Player.pearl); // FinishProduction takes no gems. Its caller has already taken them.
        StartGame();
        Assert.True(Factory(MapElement.Type.sense).producer!.remainingTime <= 0); // The server also knows that the product is finished.
    }

    [Fact]
    public void A_laboratory_shows_the_product_that_it_is_making()
    {
        var lab = Factory(MapElement.Type.sense);
        Player.storage.Increase(Resource.Type.rabbitDNA, 20);
        // The picture while nothing is being made. It serves as the reference for the state after
        // the work has ended.
        var emblem = InGlass();
        Assert.True(lab.Produce(new("strongEars")));
        Assert.Equal("strongEars", InGlass());
        // One second more than the 300 that the product needs.
        Pass(301, 1);
        Assert.Equal((FactoryProduct.State.ready, emblem), (lab.workingState, InGlass()));

        // Reads the name of the picture that is currently attached to the slot of the animation,
        // so the test sees what is drawn and not what the laboratory has stored.
        string InGlass() => lab.Get<FixedSkeletonAnimation>()!.Skeleton!.FindSlot("emblem")!.Picture!.Name;
    }

    [Fact]
    public void The_first_press_on_a_price_says_that_the_shelf_is_full_and_the_second_pays_without_an_alert()
    {
        var lab = Factory(MapElement.Type.sense);
        Player.storage.Increase(Resource.Type.rabbitDNA, 20);
        // Makes one product after another until no place on the shelf is free. Each round waits
        // until its product is finished, as the state of the shelf changes only then.
        while (lab.storage.Exists(slot => slot.state == FactorySlot.State.free))
        {
            Assert.True(lab.Produce(new("strongEars")));
            Pass(301, 1);
        }
        // The queue still accepts this order although the shelf is full. Its product is the one
        // that would have no place if it were finished now.
        Assert.True(lab.Produce(new("strongEars")));
        OpenPage(lab);
        var (finish, gems) = (App.Scenes.Find<SkipButton>()!.SceneObject.Get<Button>()!, Player.pearl);
        finish.Click();
        Pass(1);
        // The first press raises the alert and leaves the gems untouched.
        Assert.Equal(("factory_free_storage_not_found", gems), (Alert, Player.pearl));
        // Replaces the first alert with a known text. If the second press raised the warning
        // again, the last assertion would find that text instead of this one.
        LogManager.Alert("another alert");
        finish.Click();
        Pass(1);
        Assert.True(Player.pearl < gems);
        Assert.Equal("another alert", Alert);
    }

    /// <summary>
    /// The upgrade selects the rabbit, and selecting an animal collects its finished product. This must not happen a second time.
    /// </summary>
    [Fact]
    public void The_tenth_collection_upgrades_the_rabbit_and_pays_only_once()
    {
        // Food for ten rounds, and a warehouse large enough that no collection is refused for lack
        // of space.
        Player.storage.Increase(Resource.Type.carrot, 20);
        Player.storageMaxCapacity = 1000;
        var rabbit = (Factory2)Build(MapElement.Type.rabbit)!;
        // Waits one second longer than the construction takes, because an unfinished building
        // could not take orders.
        Pass(rabbit.constructionRemainingTime + 1, 1);
        Tap(rabbit);
        for (var i = 1; i <= 10; i++)
        {
            // Checked at the start of each round, so the level must still be 1 after nine
            // collections.
            Assert.Equal((1, true), (rabbit.level, rabbit.isAnimal));
            Assert.True(rabbit.Produce(new("rabbitDNA")));
            Pass(121, 1);
            var had = Player.storage.Count(Resource.Type.rabbitDNA);
            Assert.Equal(1, rabbit.Collect(0));
            // The stock must grow by exactly one. In the tenth round the upgrade selects the
            // rabbit, and a repeated collection would make it had + 2 or raise the counter beyond
            // 10.
            Assert.Equal((had + 1, i), (Player.storage.Count(Resource.Type.rabbitDNA), rabbit.interactCount));
            // A bar shows how close the rabbit is to its next level, except when the rabbit reaches that level.
            Assert.Equal(i < 10, App.Scenes.Find<InteractCountProgressbar>() != null);
        }
        Pass(1);
        Assert.Equal((2, Building.State.normal), (rabbit.level, rabbit.state));
        // A second collection caused by the upgrade would add another OnCollect and so break this
        // order.
        Assert.Equal(["OnCollect", "OnUpgrade", "OnOpen"], SentEvents.TakeLast(3).Select(told => told.Split(' ')[0]));
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)] // The player collects before the game has noticed that time has passed.
    public void A_queue_continues_while_the_game_is_closed_or_the_computer_sleeps(bool isClosed, bool collectsAtOnce)
    {
        var lab = Factory(MapElement.Type.sense);
        // One place on the shelf is taken from the start. Without a second one, the first product
        // would block the queue and the second would not begin while time passes.
        Buy(lab.IncreaseStorage);
        Player.storage.Increase(Resource.Type.rabbitDNA, 20);
        Assert.True(lab.Produce(new("strongEars")));
        Assert.True(lab.Produce(new("strongEars")));
        Pass(1);
        // The server does not know the items that the test has added, so they are missing after a restart.
        var (money, items) = (Player.money, Player.storage.Count(Resource.Type.rabbitDNA) - 20);
        // Advances the clock without running the game in between, as when a computer sleeps.
        Clock.Advance(TimeSpan.FromSeconds(400));
        if (isClosed)
            StartGame();
        // No time has been passed to the game since the jump, so Collect itself must take the
        // elapsed time into account.
        if (collectsAtOnce)
            lab.Collect(0);
        Pass(2);
        lab = Factory(MapElement.Type.sense);
        // The shelf holds the product from the start and the first of the two orders. If one was
        // collected, one is left.
        Assert.Equal(collectsAtOnce ? 1 : 2, lab.storage.Count(slot => slot.state == FactorySlot.State.full));
        // The first order uses 300 of the 400 seconds, so the second has run for 100 and has 200
        // left. The few seconds that the test itself takes reduce this, hence the range.
        Assert.InRange(lab.producer!.remainingTime, 170, 200);
        if (isClosed)
            Assert.Equal((money, Math.Max(0, items)), (Player.money, Player.storage.Count(Resource.Type.rabbitDNA)));
    }

    [Fact]
    public void The_popup_for_missing_materials_counts_the_time_for_earlier_orders()
    {
        Localization.instance!.locale = Localization.Locales.en_US;
        var (lab, ears) = (Factory(MapElement.Type.sense), new Product("strongEars"));
        Buy(lab.IncreaseQueue);
        Player.storage.Increase(Resource.Type.rabbitDNA, 20);
        Assert.True(lab.Produce(ears) && lab.Produce(ears));
        Pass(60);
        // Removes whatever is in stock, so the third order fails for want of material and opens
        // the popup.
        Player.storage.Reduce(Resource.Type.rabbitDNA, Player.storage.Count(Resource.Type.rabbitDNA));
        Assert.False(lab.Produce(ears));
        // The new product has to wait for the rest of the current one and for the whole second
        // one, and then takes its own time. With 300 seconds each and 60 gone, that is about 240 +
        // 2 * 300 = 840 seconds.
        var time = Toolbox.ConvertToTimeFormat(lab.producer!.remainingTime + 2 * ears.productionTime);
        Assert.Contains(PopupManager.instance!.openPopups[0].SceneObject.GetAllInChildren<Label>(), label => label.Text.Contains(time));
    }

    [Fact]
    public void One_drag_harvests_fields_and_animals_and_the_next_sows_only_fields()
    {
        Player.storageMaxCapacity = 1000;
        var fields = SceneManager.instance!.mapElements.OfType<Factory2>()
            .Where(factory => factory.type == MapElement.Type.plantProducer).ToList();
        var rabbit = Factory(MapElement.Type.rabbit);
        TapAt(fields[0]);
        // The same gesture that sows empty fields collects from buildings whose products are
        // ready. Each of them must send one message, the rabbit included.
        DragProductOver<FactoryAvailabledSingleItemRenderer>([.. fields, rabbit]);
        Assert.All([.. fields, rabbit], factory => Assert.Equal(FactoryProduct.State.wait, factory.workingState));
        Assert.Equal(fields.Count + 1, SentEvents.Count(told => told.StartsWith("OnCollect")));

        SentEvents.Clear();
        TapAt(fields[0]);
        Screen<FactorySingleScreen>();
        // The rabbit comes first and the first field is visited twice. As many messages as fields,
        // and no others, show that the rabbit was left out and that no field was sown twice.
        DragProductOver<FactoryAvailabledSingleItemRenderer>([rabbit, .. fields, fields[0]]);
        Assert.Equal(fields.Count, SentEvents.Count(told => told.Contains("product=carrot")));
        Assert.Equal(fields.Count, SentEvents.Count);
        Assert.False(Navigator.instance!.IsAnyScreenOpen());
        TapAt(fields[0]);
        Assert.False(Navigator.instance.IsAnyScreenOpen()); // A growing field has a progress bar instead of a screen.
        PressBack(); // Asks whether to quit, although a field is selected.
        Assert.Equal("exit_desc", ((BaseConfirmPopup)Assert.Single(PopupManager.instance!.openPopups)).bundle!["message"]);
        // The second press closes the question about quitting, so the button of the selected field
        // can be reached again.
        PressBack();
        Pass(1);
        Click("skip_free"); // During the last half minute, finishing at once is free.
        Pass(1);
        Assert.StartsWith($"OnCreateProductFinished buildingId={fields[0].id} product=carrot", SentEvents[^1]);
        Assert.EndsWith("gems=0", SentEvents[^1]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_harvest_drag_that_misses_the_selected_field_shows_where_to_start(bool comesThereLater)
    {
        var fields = SceneManager.instance!.mapElements.OfType<Factory2>()
            .Where(factory => factory.type == MapElement.Type.plantProducer).ToList();
        // The two fields with the largest and the smallest Z. They are different fields, which the
        // test needs, because it reaches the one without first touching the other.
        var (chosen, other) = (fields.MaxBy(field => field.Transform.Position.Z)!, fields.MinBy(field => field.Transform.Position.Z)!);
        TapAt(chosen);
        DragProductOver<FactoryAvailabledSingleItemRenderer>(comesThereLater ? [other, chosen] : [other]);
        // Passing over another field first harvests nothing by itself. The harvest happens only if
        // the pointer also reaches the selected field, and the alert appears only if it does not.
        Assert.Equal(comesThereLater, SentEvents.Exists(told => told.StartsWith("OnCollect")));
        Assert.Equal(!comesThereLater, Alert == "begin_there_alert");
    }

    [Theory]
    [InlineData(0.5)]
    [InlineData(0.1)] // So soon after a tap at the same position, a press counts only once the pointer moves.
    public void A_quick_drag_harvests_every_field_even_in_one_long_frame(double afterTap)
    {
        // Sorted by position, so the drag runs through the city in one direction, beginning at the
        // field that is tapped.
        var fields = SceneManager.instance!.mapElements.OfType<Factory2>().Where(factory => factory.type == MapElement.Type.plantProducer)
            .OrderByDescending(field => field.Transform.Position.Z).ToArray();
        TapAt(fields[0]);
        // Up to 100 pointer positions go into one frame. A drag has 5 positions at the product and
        // 5 for each field, so 19 fields would still fit (5 + 19 * 5 = 100). The game must
        // consider the positions between two frames, not just the last.
        DragProductOver<FactoryAvailabledSingleItemRenderer>(fields, inFrame: 100, afterTap);
        Assert.Equal(fields.Length, SentEvents.Count(told => told.StartsWith("OnCollect")));
    }

    /// <summary>
    /// The camera must not move to the upgraded animal during the drag, because it would shift the city below the pointer.
    /// </summary>
    [Fact]
    public void A_harvest_drag_continues_when_it_upgrades_an_animal()
    {
        Player.storageMaxCapacity = 1000;
        var rabbit = Factory(MapElement.Type.rabbit);
        (rabbit.level, rabbit.interactCount) = (1, 9);
        var fields = SceneManager.instance!.mapElements.OfType<Factory2>()
            .Where(factory => factory.type == MapElement.Type.plantProducer).ToList();
        TapAt(fields[0]);
        // The screen positions of all buildings are calculated before the drag starts. The fields
        // after the rabbit are therefore hit only if the camera stays where it is during the
        // upgrade.
        DragProductOver<FactoryAvailabledSingleItemRenderer>([fields[0], rabbit, .. fields]);
        Assert.Equal(2, rabbit.level);
        Assert.All(fields, field => Assert.Equal(FactoryProduct.State.wait, field.workingState));
    }

    /// <summary>The growing time has ended, but the game updates the state of the field only once a second.</summary>
    [Fact]
    public void A_field_that_has_just_ripened_can_be_harvested_at_once()
    {
        var field = Factory(MapElement.Type.plantProducer);
        Empty(field);
        field.Produce(new("carrot"));
        Clock.Advance(TimeSpan.FromSeconds(field.producer!.remainingTime));
        // The state is neither busy, because the time is over, nor ready, because the game has not
        // yet put the crop on the shelf. A harvest that relied on ready alone would miss this
        // second.
        Assert.Equal(FactoryProduct.State.wait, field.workingState);
        Tap(field);
        DragProductOver<FactoryAvailabledSingleItemRenderer>([field]);
        Assert.StartsWith("OnCollect", SentEvents[^1]);
    }

    /// <summary>Computers correct their clocks by themselves, also while the player is playing.</summary>
    [Fact]
    public void No_harvest_is_lost_if_the_clock_is_set_back_after_a_field_has_ripened()
    {
        var field = Factory(MapElement.Type.plantProducer);
        Empty(field);
        Assert.True(field.Produce(new("carrot")));
        Pass(31);
        // The date goes back after the crop is ripe. A remaining time calculated anew from the
        // start of growth would make the field unripe again.
        Clock.MoveDate(-4);
        Assert.Equal(2, field.Collect(0));
        // This crop is sown and ripens entirely on the corrected clock, so the setback must not
        // delay it either.
        Assert.True(field.Produce(new("leaves")));
        Pass(50);
        Assert.Equal(2, field.Collect(0));
        Pass(1);
        // The restart loads the stock from the server. Equal numbers show that the server accepted
        // both harvests despite the jump.
        var goods = (Player.storage.Count(Resource.Type.carrot), Player.storage.Count(Resource.Type.leaves));
        StartGame();
        Assert.Equal(goods, (Player.storage.Count(Resource.Type.carrot), Player.storage.Count(Resource.Type.leaves)));
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(720, 1280)]
    public void Dragging_over_the_shelf_collects_each_product_once(int width, int height)
    {
        // Set before the page opens, so that the page is laid out for a wide window in one case
        // and a tall one in the other.
        WindowSize = (width, height);
        var lab = Factory(MapElement.Type.ecosystem);
        Player.storage.Increase(Resource.Type.leaves, 20);
        Pass(1);
        OpenPage(lab);
        Screen<FactoryQueuedScreen>();
        // Dropping the product on the building itself places an order, just as dropping it on a
        // slot does further below.
        DragProductOver<FactoryAvailabledQueueItemRenderer>([lab]);
        Assert.StartsWith($"OnCreateProductStarted buildingId={lab.id} product=grassland", Assert.Single(SentEvents));
        DragProduct<FactoryAvailabledQueueItemRenderer>(to: App.Scenes.FindAll<FactoryAvailabledQueueItemRenderer>());
        Assert.Single(SentEvents); // The product was dropped on the list from which it was taken, so nothing was ordered.
        DragProduct<FactoryAvailabledQueueItemRenderer>(to: App.Scenes.FindAll<FactorySlotItemRenderer>());
        Assert.Equal(2, SentEvents.Count);
        Pass(601, 1);
        Assert.Contains(App.Scenes.Find<MoneyIndicator>()!.SceneObject.GetAllInChildren<Label>(),
            label => label.Text == Kit.Number(Player.money));
        SentEvents.Clear();
        Screen<FactoryQueuedScreen>();
        // The middles are stored before anything is collected, so the path stays the same even if
        // the rows change during the drag. Rows without a placeholder are not on display and are
        // left out.
        var shelf = App.Scenes.FindAll<FactorySlotStorageItemRenderer>().Where(row => row.placeHolder != null).OrderBy(row => row.index)
            .Select(row => row.SceneObject.Box.WorldRectangle.Middle).ToArray();
        // Rests on the first place, goes to the second and visits both again. Two messages are
        // expected, so the repeated visits must collect nothing.
        Touch([.. Enumerable.Repeat(shelf[0], 5), shelf[1], shelf[1], shelf[0], shelf[1]]);
        Pass(1);
        Assert.Equal(["OnCollect", "OnCollect"], SentEvents.Select(told => told.Split(' ')[0]));
        Assert.All(lab.storage, place => Assert.NotEqual(FactorySlot.State.full, place.state));
    }

    [Fact]
    public void A_laboratory_explains_once_how_to_produce_and_once_how_to_collect()
    {
        var lab = Factory(MapElement.Type.ecosystem);
        // With a finished product on the shelf, the first visit would not be about producing.
        Empty(lab);
        // The calls run from left to right: the first visit shows the explanation and the second
        // finds none.
        Assert.Equal(("factoryTraining2_produce", null), (Visit(), Visit()));
        Player.storage.Increase(Resource.Type.leaves, 20);
        Assert.True(lab.Produce(new("grassland")));
        Pass(601, 1);
        Assert.Equal(("factoryTraining2_collect", null), (Visit(), Visit()));
        Pass(10);
        // After a restart the explanations must still count as seen.
        StartGame();
        lab = Factory(MapElement.Type.ecosystem);
        Assert.Null(Visit());

        // Taps the laboratory and returns the key of the explanation, or null if no such popup is
        // open. It closes everything afterwards, so that the next visit starts from the city
        // again.
        string? Visit()
        {
            Tap(lab);
            var text = App.Scenes.Find<TrainingAnimationPopup>()?.SceneObject.GetInChildren<TextLocalization>()!.localizationKey;
            CloseAll();
            return text;
        }
    }

    /// <summary>The mouse pointer stays over the same slot, in which the next product appears.</summary>
    [Fact]
    public void Each_press_on_a_shelf_slot_collects_the_product_that_is_there_now()
    {
        var lab = Factory(MapElement.Type.ecosystem);
        Player.storage.Increase(Resource.Type.leaves, 20);
        OpenPage(lab);
        // Measured once, outside the loop. Both presses happen at the same position, so the slot
        // must notice its new product without any movement of the pointer.
        var place = MiddleOfFirst(App.Scenes.FindAll<FactorySlotStorageItemRenderer>());
        for (var taken = 1; taken <= 2; taken++)
        {
            Assert.True(lab.Produce(new("grassland")));
            Pass(601, 1);
            Touch(place);
            Pass(1);
            Assert.Equal(taken, SentEvents.Count(told => told.StartsWith("OnCollect ")));
        }
    }

    [Fact]
    public void The_page_of_the_next_laboratory_does_not_show_the_products_of_the_previous_one()
    {
        var (lab, next) = (Factory(MapElement.Type.ecosystem), Factory(MapElement.Type.sense));
        Player.storage.Increase(Resource.Type.leaves, 20);
        Assert.True(lab.Produce(new("grassland")));
        OpenPage(lab);
        // Leaves the page while the laboratory is still working, so its product is finished when
        // the page already belongs to the next one.
        Screen<FactoryQueuedScreen>().nextButton!.Click();
        Pass(601, 1);
        Assert.Equal((next, FactoryProduct.State.ready), (Screen<FactoryQueuedScreen>().building, lab.workingState));
        // Compares the slots behind the visible rows with those of the next laboratory, in the
        // same order. A row that was still bound to the previous laboratory would differ.
        Assert.Equal(next.storage, App.Scenes.FindAll<FactorySlotStorageItemRenderer>().OrderBy(row => row.index).Select(row => row.slot));
    }

    [Fact]
    public void Two_products_of_the_same_type_can_be_ordered_in_quick_succession()
    {
        var lab = Factory(MapElement.Type.ecosystem);
        Player.storage.Increase(Resource.Type.leaves, 20);
        Pass(1);
        OpenPage(lab);
        // Moves the pointer directly instead of using DragProduct, which first taps the product
        // and then waits more than two seconds in total. That would no longer be quick succession.
        for (var i = 0; i < 2; i++)
        {
            var row = App.Scenes.FindAll<FactoryAvailabledQueueItemRenderer>().First(row => row.product is { locked: false });
            var (from, to) = (row.SceneObject.Box.WorldRectangle.Middle, OnScreen(lab.Transform.Position));
            // The steps 0 to 20 give fractions from 0 to 1, so the path contains both the product
            // and the building.
            Touch([.. Enumerable.Range(0, 21).Select(step => Vector2.Lerp(from, to, step / 20f))]);
        }
        Pass(1);
        Assert.Equal(2, SentEvents.Count(told => told.StartsWith("OnCreateProductStarted")));
    }

    /// <summary>The player presses the key while the mouse button is still down.</summary>
    [Theory]
    [InlineData(MapElement.Type.ecosystem, 0.4)] // The product is still over the page, and its tooltip is open.
    [InlineData(MapElement.Type.ecosystem, 1.4)]
    [InlineData(MapElement.Type.plantProducer, 0.4)]
    public void The_Escape_key_cancels_the_drag_of_a_product(MapElement.Type type, double after)
    {
        var factory = Factory(type);
        Empty(factory);
        Player.storage.Increase(Resource.Type.leaves, 20);
        OpenPage(factory);
        // Locked products are left out: they could not be ordered anyway, and the test would pass
        // without the key having any effect. Two row types are accepted because laboratories and
        // fields list their products differently.
        var from = MiddleOfFirst(App.Scenes.FindAll<BaseItemRenderer>()
            .Where(row => row is FactoryAvailabledQueueItemRenderer { product.locked: false }
                or FactoryAvailabledSingleItemRenderer { product.locked: false }));
        var beside = from + new Vector2(60, 0);
        // Started before the drag and deliberately not awaited. It waits on the clock of the game,
        // which advances while Touch runs the frames, so the key goes down in the middle of the
        // drag.
        Escape().LogFailure(this);
        // The first 31 positions move slowly beside the product, the next 61 lead to the building.
        // At 60 frames a second with one position each, 0.4 seconds would fall into the first part
        // and 1.4 seconds near the end of the second.
        Touch([
            .. Enumerable.Range(0, 31).Select(step => Vector2.Lerp(from, beside, step / 30f)),
            .. Enumerable.Range(0, 61).Select(step => Vector2.Lerp(beside, OnScreen(factory.Transform.Position), step / 60f)),
        ]);
        Pass(1);
        Assert.DoesNotContain(SentEvents, told => told.StartsWith("OnCreateProductStarted"));

        async Task Escape()
        {
            await Task.Delay(TimeSpan.FromSeconds(after), App.Clock);
            App.Input.KeysDown.Add(Key.Back);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_tooltip_of_a_product_shows_its_materials_or_the_level_that_unlocks_it(bool isLocked)
    {
        OpenPage(Factory(MapElement.Type.ecosystem));
        var row = App.Scenes.FindAll<FactoryAvailabledQueueItemRenderer>().First(row => row.product!.locked == isLocked);
        Touch(row.SceneObject.Box.WorldRectangle.Middle);
        Pass(0.5);
        var card = Assert.IsType<SingleFactoryResourceTooltip>(ToolTipManager.instance!.toolTip).SceneObject;
        Assert.Equal(!isLocked, card.GetInChildren<RequirementItemRenderer>() != null);
        Assert.Equal(isLocked, card.GetAllInChildren<Label>().Any(label =>
            label.Text.Contains(Localization.instance!.GetNumbers(row.product!.unlockLevel, extended: false))));
        // All is also true for an empty list, so the case of an unlocked product needs at least
        // one text with another key.
        Assert.Equal(isLocked, card.GetAllInChildren<TextLocalization>().All(text => text.localizationKey == "locked_building"));
    }

    /// <summary>A camel eats turnips and leaves.</summary>
    [Fact]
    public void A_click_on_an_animals_second_food_leads_to_the_recipe_and_from_there_to_the_field()
    {
        var camel = Factory(MapElement.Type.camel);
        Empty(camel);
        OpenPage(camel);
        // The amount of a food can appear elsewhere too, so the search is limited to the one
        // inside a row of the page. Single fails if there is more than one.
        Touch(App.Scenes.FindAll<ItemAmount>().Single(food => food.SceneObject.GetInParents<FactoryAvailabledSingleItemRenderer>() != null)
            .SceneObject.Box.WorldRectangle.Middle);
        Pass(0.5);
        var recipe = Assert.IsType<SingleFactoryResourceTooltip>(ToolTipManager.instance!.toolTip).SceneObject;
        Touch(recipe.GetAllInChildren<RequirementItemRenderer>().Single(food => food.requirement!.name == "leaves")
            .SceneObject.Box.WorldRectangle.Middle);
        Pass(0.5);
        var card = Assert.IsType<ResourceTooltip>(ToolTipManager.instance.toolTip).SceneObject;
        Assert.Equal(MapElement.Type.plantProducer, card.GetInChildren<LevelupBuildingItemRenderer>()!.dataInfo!.type);
        Click("pin-map");
        Assert.Null(Navigator.instance!.Peek());
        Pass(1);
        var place = WorldCamera.Main!.View.ToScreen(Factory(MapElement.Type.plantProducer).Transform.Position);
        // The map must have centred the field: at most 100 pixels from (640, 360), the middle of
        // the window.
        Assert.True(Vector2.Distance(place, new Vector2(1280, 720) / 2) < 100, $"{place}");
        Assert.False(camel.selected);
    }

    /// <summary>
    /// The tooltip of a clicked product stays open, so it must not cover the products above, which the player may want next. The one that
    /// the mouse opens is closer, because its arrow would otherwise point to another product.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_tooltip_of_a_product_in_the_second_row_is_about_this_product_and_leaves_the_others_free(bool isClicked)
    {
        OpenPage(Factory(MapElement.Type.ecosystem));
        var rows = App.Scenes.FindAll<FactoryAvailabledQueueItemRenderer>().OrderBy(row => row.index)
            .Select(row => row.SceneObject.Box).ToList();
        // The fourth product, which lies in the second row below the first three.
        App.Input.Pointer = rows[3].WorldRectangle.Middle;
        Pass(1); // The tooltip opens because the mouse rests on the product.
        if (isClicked)
            Touch(App.Input.Pointer);
        Pass(1);
        var arrow = ToolTipManager.instance!.toolTip!.SceneObject.Find("Arrow")!;
        Assert.Equal(!isClicked, arrow.Active);
        // Asks for the topmost object at the middle of each product above. If the tooltip covered
        // one, the object found would not lie inside a product row.
        if (isClicked)
            Assert.All(rows[..3], row => Assert.NotNull(
                App.Ui.ObjectAt(row.WorldRectangle.Middle)!.GetInParents<FactoryAvailabledQueueItemRenderer>()));
        else
            Assert.True(rows[3].Contains(new(arrow.Box.WorldRectangle.Middle.X, arrow.Box.WorldRectangle.Bottom)));
    }

    /// <summary>The catalog does not contain the caravansary, from which building materials come.</summary>
    [Fact]
    public void A_click_on_the_source_of_a_building_material_shows_it_in_the_city()
    {
        // Looks for a home whose last upgrade requirement is a building material. A home without
        // requirements yields null, for which IsMaterial returns false.
        Tap(SceneManager.instance!.mapElements.OfType<Residency>().First(home => IsMaterial(home.upgradeRequirements.LastOrDefault())));
        Pass(1);
        Click(App.Scenes.FindAll<RequirementItemRenderer>().First(cost => IsMaterial(cost.requirement)).SceneObject);
        var card = Assert.IsType<ResourceTooltip>(ToolTipManager.instance!.toolTip);
        Click(card.SceneObject.GetInChildren<LevelupBuildingItemRenderer>()!.SceneObject);
        Pass(1);
        Assert.Null(Navigator.instance!.Peek());
        var place = OnScreen(SceneManager.instance.mapElements.Get<Caravansary>(MapElement.Type.caravansary)!.Transform.Position);
        Assert.InRange(Vector2.Distance(place, new(WindowSize.Width / 2, WindowSize.Height / 2)), 0, 100);

        static bool IsMaterial(Requirement? cost) => cost?.product.isRandomItem == true;
    }

    /// <summary>
    /// The game can close a page by itself, for example when the player's tribe has chosen a ship. It can also open a popup by itself. The
    /// tooltip would cover this popup.
    /// </summary>
    /// <param name="readsFor">The time in seconds between the touch that requests the tooltip and the change.</param>
    [Theory]
    [InlineData(1, false)]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void A_tooltip_closes_when_its_page_closes_or_a_popup_opens(double readsFor, bool opensPopup)
    {
        // Chooses an idle field: with a crop that is ripe, or one that is growing, the tap would
        // not lead to the page from which a product can be picked.
        TapAt(SceneManager.instance!.mapElements.OfType<Factory2>()
            .First(field => field is
            {
                maxQueues: 1, isAnimal: false, state: Building.State.normal,
                workingState: FactoryProduct.State.wait
            }));
        Pass(0.5);
        Touch(App.Scenes.FindAll<FactoryAvailabledSingleItemRenderer>().First().SceneObject.Box.WorldRectangle.Middle);
        Pass(readsFor);
        // With zero seconds, the tooltip has been requested but is not open yet. The last
        // assertion then also covers a request that is still pending when the page closes: it must
        // not open a tooltip afterwards.
        Assert.Equal(readsFor > 0, ToolTipManager.instance!.toolTip != null);
        if (opensPopup)
            PopupManager.instance!.AddNotice("", "city_saved_again_message", "ok_button");
        else
            Navigator.instance!.Pop(quick: false);
        Pass(1);
        Assert.Null(ToolTipManager.instance.toolTip);
    }

    /// <summary>The next animal has a finished product, which would be collected first.</summary>
    [Fact]
    public void A_full_warehouse_keeps_the_next_button_from_leaving_the_current_animal()
    {
        // A capacity of one leaves no room for the product of the next animal.
        Player.storageMaxCapacity = 1;
        var camel = Factory(MapElement.Type.camel);
        Tap(camel);
        Screen<FactorySingleScreen>().nextButton!.Click();
        Pass(1);
        Assert.Equal((camel, "warehouse_full"), (Screen<FactorySingleScreen>().building, Alert));
        // One visible row means that the page still shows the products of one animal and has not
        // been half filled with those of the next.
        Assert.Single(App.Scenes.FindAll<FactoryAvailabledSingleItemRenderer>(), row => row.placeHolder != null);
    }

    [Fact]
    public void The_hint_to_keep_building_materials_fits_into_the_popup_of_the_trader()
    {
        TapAt(SceneManager.instance!.mapElements.OfType<Storage>().Single());
        Click("brick");
        Pass(1);
        var hint = PopupManager.instance!.openPopups[0].SceneObject.GetAllInChildren<TextLocalization>()
            .Single(text => text.localizationKey == "system_sell_material_desc").SceneObject;
        // The lower limit of 1 excludes a text that has collapsed to nothing, which would fit as
        // well.
        Assert.InRange(hint.Box.Height, 1, hint.Parent!.Box.Height);
    }

    [Fact]
    public void The_trader_offers_to_buy_half_of_the_stock_by_default()
    {
        var storage = SceneManager.instance!.mapElements.OfType<Storage>().Single();
        var (carrots, money) = (Player.storage.Count(Resource.Type.carrot), Player.money);
        TapAt(storage);
        var item = App.Scenes.FindAll<StorageItemRenderer>().Single(row => row._data?.product.type == Resource.Type.carrot);
        // Holds the press for 60 frames, long enough to count as a long press and not as the click
        // that opens the sale.
        Touch(item.SceneObject.Box.WorldRectangle.Middle, frames: 60);
        Assert.NotNull(ToolTipManager.instance!.toolTip); // A long press opens the tooltip of the item.
        Assert.Empty(PopupManager.instance!.openPopups);
        Click("carrot");
        var dealer = Assert.IsType<SystemSellPopup>(Assert.Single(PopupManager.instance!.openPopups));
        Assert.Null(ToolTipManager.instance.toolTip); // The tooltip would cover the popup.
        dealer.Decrease();
        // Read after the amount was reduced and before the sale, so it belongs to the amount that
        // is actually sold.
        var price = dealer.GetSellPrice();
        Click("system_sell_button");
        // Half of the stock is rounded up, and Decrease has taken one away. From 7 carrots the
        // offer is 4 and 3 are sold.
        var sold = (carrots + 1) / 2 - 1;
        Assert.Equal((carrots - sold, money + price), (Player.storage.Count(Resource.Type.carrot), Player.money));
        Assert.Equal([$"OnSystemSell product=carrot buildingId={storage.id} amount={sold}"], SentEvents);

        Click("carrot");
        // The carrots are gone before the player confirms the sale.
        Player.storage.Reduce(Resource.Type.carrot, Player.storage.Count(Resource.Type.carrot));
        Click("system_sell_button");
        // Still the one message of the first sale: the second confirmation must not sell goods
        // that no longer exist.
        Assert.Single(SentEvents);
        Assert.Single(PopupManager.instance.openPopups);
    }

    [Fact]
    public void The_bubble_of_a_finished_product_disappears_in_edit_mode_and_after_collecting()
    {
        var lab = Factory(MapElement.Type.sense);
        var balloon = lab.SceneObject.GetInChildren<ProductBalloonRenderer>()!;
        Assert.True(balloon.SceneObject.Active);
        Building.EDIT_MODE = true;
        // The bubble follows the mode in the next updates, not at the moment when the flag
        // changes.
        Pass(1);
        Assert.False(balloon.SceneObject.Active);
        Building.EDIT_MODE = false;
        Pass(1);
        // A scale of 1 shows that the bubble is back at its full size and not merely active.
        Assert.Equal((true, 1), (balloon.SceneObject.Active, balloon.Transform.LocalScale.X));
        lab.Collect(0);
        // No time passes after collecting, so Collect itself must hide the bubble.
        Assert.False(balloon.SceneObject.Active);
    }

    [Fact]
    public void The_bubbles_of_two_products_are_side_by_side()
    {
        var balloon = Factory(MapElement.Type.sense).SceneObject.GetInChildren<ProductBalloonRenderer>()!;
        balloon.SetData([Resource.Type.strongEars, Resource.Type.carrot]);
        var places = balloon.SceneObject.GetAllInChildren<ProductItemRenderer3D>()
            .Select(bubble => OnScreen(bubble.Transform.Position)).ToList();
        // Dividing by the scale of the view turns pixels into units of the world, so the limits do
        // not depend on the zoom.
        var between = (places[0] - places[1]) / WorldCamera.Main!.View.Scale;
        Assert.InRange(between.X, 0.2f, 0.4f);
        Assert.Equal(0, between.Y, 0.01f);
    }

    /// <summary>The game reuses bubbles, but a reload destroys the unused ones.</summary>
    [Fact]
    public void All_balloons_have_their_bubbles_after_a_reload()
    {
        var balloon = Factory(MapElement.Type.sense).SceneObject.GetInChildren<ProductBalloonRenderer>()!;
        balloon.SetData([Resource.Type.strongEars, Resource.Type.carrot]);
        // Empties the balloon, which returns its two bubbles to the unused ones that the reload
        // then destroys.
        balloon.SetData([]);
        Reload();
        Assert.All(App.Scenes.FindAll<ProductBalloonRenderer>(),
            balloon => Assert.NotEmpty(balloon.SceneObject.GetAllInChildren<ProductItemRenderer3D>()));
    }

    /// <summary>
    /// The popup opens with a missing item right below the mouse pointer. The tooltip of this item would cover the question.
    /// </summary>
    [Fact]
    public void No_tooltip_covers_the_popup_that_offers_the_missing_food()
    {
        var camel = Factory(MapElement.Type.camel);
        // Without turnips the camel cannot be fed, so the drop opens the offer to buy them.
        Player.storage.Reduce(Resource.Type.turnip, Player.storage.Count(Resource.Type.turnip));
        TapAt(camel);
        DragProductOver<FactoryAvailabledSingleItemRenderer>([camel]);
        Assert.IsType<BuyRequirementsPopup>(Assert.Single(PopupManager.instance!.openPopups));
        Assert.Null(ToolTipManager.instance!.toolTip);
        App.Input.Pointer += new Vector2(20, 0);
        Pass(1);
        Assert.NotNull(ToolTipManager.instance.toolTip); // Moving the mouse requests the tooltip.
    }

    [Fact]
    public void A_visitor_does_not_see_the_bubbles_of_finished_products()
    {
        Server.Register().Player.Name = "Neighbour";
        VisitCity("Neighbour");
        Pass(1);
        // Makes sure that the visited city has a finished product at all. Otherwise the absence of
        // bubbles would prove nothing.
        Assert.Contains(App.Scenes.FindAll<Factory2>(), factory => factory is { isAnimal: true, workingState: FactoryProduct.State.ready });
        Assert.Empty(App.Scenes.FindAll<ProductBalloonRenderer>());
    }

    [Fact]
    public void A_notification_is_shown_just_above_the_sheet_of_a_field()
    {
        ToastManager.instance!.AddToQueue(new(ToastManager.Type.simple, null,
            new Dictionary<string, object> { ["text"] = "tradeCenter_dealer_arrived_message" }));
        Pass(1);
        Tap(Factory(MapElement.Type.plantProducer));
        Pass(1);
        var (notice, sheet) =
            (ToastManager.instance.liveToast!.SceneObject.Box, Screen<FactorySingleScreen>().SceneObject.Find("Sheet")!.Box);
        // Vertical positions grow upwards here. The lower edge of the notification may not lie
        // below the top of the sheet, and the gap between them may be no larger than the
        // notification is high.
        Assert.InRange(notice.WorldRectangle.Bottom, sheet.WorldRectangle.Top, sheet.WorldRectangle.Top + notice.Height);
    }

    [Fact]
    public void A_notification_stays_for_four_seconds_even_over_a_page()
    {
        ToastManager.instance!.AddToQueue(new(ToastManager.Type.simple, null,
            new Dictionary<string, object> { ["text"] = "tradeCenter_dealer_arrived_message" }));
        Navigator.instance!.Push(Navigator.ScreenType.inbox);
        Pass(3);
        Assert.InRange(ToastManager.instance.liveToast!.SceneObject.Box.WorldRectangle.Bottom, 0, 40);
        // Five seconds have passed in total, one more than the notification lasts.
        Pass(2);
        Assert.Null(ToastManager.instance.liveToast);
    }

    /// <summary>Drags the first product of the open screen over the given buildings.</summary>
    void DragProductOver<TRow>(Factory2[] over, int inFrame = 1, double afterTap = 0.5) where TRow : BaseItemRenderer
    {
        Pass(1); // Waits until the camera has stopped.
        // The positions are converted to screen coordinates once, before the drag. If the camera
        // moves during it, the pointer no longer meets the buildings.
        DragProduct<TRow>([.. over.Select(factory => OnScreen(factory.Transform.Position))], inFrame, afterTap);
    }

    void DragProduct<TRow>(IEnumerable<BaseItemRenderer> to) where TRow : BaseItemRenderer => DragProduct<TRow>([MiddleOfFirst(to)]);

    /// <summary>
    /// Taps the first product, then drags it along the given positions. The page must already be
    /// open, because the row is looked up at once. A higher inFrame packs more positions into a
    /// frame, and afterTap is the pause in seconds between the tap and the drag.
    /// </summary>
    void DragProduct<TRow>(Vector2[] way, int inFrame = 1, double afterTap = 0.5) where TRow : BaseItemRenderer
    {
        var row = MiddleOfFirst(App.Scenes.FindAll<TRow>());
        App.Input.Pointer = row; // The mouse pointer stays at the product after the tap.
        Touch(row); // A tap only opens the tooltip.
        Pass(afterTap);
        Vector2[] stations = [row, .. way];
        // Five positions rest on the product, then each leg adds five at 20, 40, 60, 80 and 100
        // percent. The start of a leg is left out because the previous one ended there. Two
        // destinations give 5 + 2 * 5 = 15 positions.
        Touch([.. Enumerable.Repeat(stations[0], 5), .. stations.Zip(stations.Skip(1)).SelectMany(leg =>
            Enumerable.Range(1, 5).Select(step => Vector2.Lerp(leg.First, leg.Second, step / 5f)))], inFrame);
        Pass(2);
        Assert.False(CameraPan.instance!.locked, "The player cannot move the city after the drag.");
    }

    /// <summary>Opens the page of a laboratory or animal, and closes the popup that explains the page at the first visit.</summary>
    void OpenPage(Factory2 factory)
    {
        TapAt(factory);
        PopupManager.instance!.RemoveAll();
        Pass(1);
    }

    /// <summary>
    /// The placeholder tells where a row is displayed, so the result does not depend on the order
    /// of the search. Rows without one do not match the pattern, and First throws if nothing is
    /// displayed.
    /// </summary>
    static Vector2 MiddleOfFirst(IEnumerable<BaseItemRenderer> rows) =>
        rows.First(row => row.placeHolder is { index: 0 }).SceneObject.Box.WorldRectangle.Middle;

    /// <summary>
    /// Returns the first building of this type, so repeated calls give the same one while the city
    /// stays loaded. It throws if the city has none.
    /// </summary>
    static Factory2 Factory(MapElement.Type type) =>
        SceneManager.instance!.mapElements.OfType<Factory2>().First(factory => factory.type == type);

    /// <summary>
    /// Collects the product in the first place if one is ready. A building that is waiting or still
    /// working is left as it is.
    /// </summary>
    static void Empty(Factory2 factory)
    {
        if (factory.workingState == FactoryProduct.State.ready)
            factory.Collect(0);
    }

    /// <summary>
    /// Runs an action that asks for gems and confirms it. It fails unless exactly one popup is open
    /// and this is the question about spending gems, so other popups must be closed beforehand. The
    /// second at the end lets the purchase take effect before the caller checks it.
    /// </summary>
    void Buy(Action offer)
    {
        offer();
        Pass(0.1); // The buttons of a new popup work from the next frame on.
        Assert.IsType<ConsumeGemPopup>(Assert.Single(PopupManager.instance!.openPopups)).acceptButton!.Click();
        Pass(1);
    }
}
