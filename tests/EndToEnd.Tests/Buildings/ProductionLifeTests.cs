/*
 * Follows goods from the order to the warehouse in fields, laboratories and animal pens, all of
 * them Factory2, and checks working states, stocks and the log Told. Some tests call Produce and
 * Collect directly; others carry a row of the open sheet over the city, where Sweep turns
 * factories into screen points and hands them to Carry, which builds the path of the finger. Pass
 * lets the game run, while Clock.Advance moves only the time, which leaves a gap before the next
 * pulse that several tests are about. Factory finds the first element of a kind in the present
 * city, so it has to be asked again after StartGame.
 */
namespace Pellorin.EndToEnd;

/// <summary>What is sown, harvested, fed and brewed.</summary>
public sealed class ProductionLifeTests : LifeTest
{
    /// <summary>
    /// A field goes from wait to busy, ready and back to wait. Sowing leaves costs no money, a busy
    /// field refuses a second order, and one seed brings two leaves.
    /// </summary>
    [Fact]
    public void AFieldIsSownRipeAndHarvested()
    {
        var field = Factory(MapElement.Type.plantProducer);
        Empty(field);
        // The field may just have been emptied. A second passes before the log is cleared, so that
        // the collect of the old harvest does not stand in the list compared below.
        Pass(1);
        Told.Clear();
        var (money, leaves) = (Player.money, Player.storage.Count(Resource.Type.leaves));
        Assert.True(field.Produce(new("leaves")));
        Assert.False(field.Produce(new("leaves")));
        Assert.Equal((FactoryProduct.State.busy, money), (field.workingState, Player.money));
        Pass(61);
        // The values of a tuple are worked out from left to right: the state is read while the
        // field is still ready, and only then does Collect take the harvest.
        Assert.Equal((FactoryProduct.State.ready, 2), (field.workingState, field.Collect(0)));
        Assert.Equal((FactoryProduct.State.wait, leaves + 2), (field.workingState, Player.storage.Count(Resource.Type.leaves)));
        Pass(1);
        // The two events name different ids: the start names the place in the production line, the
        // collect the place on the shelf.
        var (line, shelf) = (field.data!.ProductLine[0].Id, field.data.StorageLine[0].Id);
        Assert.Equal(
        [
            $"OnCreateProductStarted buildingId={field.id} product=leaves queueId={line} gems=0",
            $"OnCollect buildingId={field.id} product=leaves queueId={shelf}",
        ], Told);
    }

    [Fact]
    public void AQueueGoesOnOnceThereIsRoomOnItsShelf()
    {
        var lab = Factory(MapElement.Type.sense);
        Assert.Equal([FactorySlot.State.free, FactorySlot.State.locked], lab.productLine.Select(slot => slot.state));
        // Buys one place after another until none is locked. Each purchase must lengthen
        // ProductLine, or the loop would not end.
        while (lab.data!.ProductLine.Count < lab.maxQueues)
            Buy(lab.IncreaseQueue);
        Assert.Equal("OnIncreaseQueue", Told[^1].Split(' ')[0]);
        Assert.DoesNotContain(lab.productLine, slot => slot.state == FactorySlot.State.locked);
        Player.storage.Increase(Resource.Type.rabbitDNA, 20);
        var shelfRoom = lab.data.StorageLine.Count - 1; // one is there from the start
        for (var i = 0; i < lab.maxQueues; i++)
            Assert.True(lab.Produce(new("strongEars")));

        // One piece takes 300 seconds, and 310 leaves some room for each. With one free place on
        // the shelf that makes 620 seconds: the first piece goes to the shelf, the second is
        // finished and finds no room.
        Pass(310 * (shelfRoom + 1), 1);
        // The remaining time may have run below zero while the finished piece waits, so it is cut
        // off at 0 for the comparison.
        Assert.Equal((FactoryProduct.State.ready, 0), (lab.workingState, Math.Max(0, lab.producer!.remainingTime)));
        // Of all orders, shelfRoom lie on the shelf and one is finished but stuck. With four
        // queues and one free place, two are left in the line.
        Assert.Equal(lab.maxQueues - shelfRoom - 1, lab.productLine.Count(slot => slot.state == FactorySlot.State.full));
        TapAt(lab);
        var bar = Screen<FactoryQueuedScreen>().SceneObject.GetInChildren<CustomSlider>()!;
        Assert.Equal((bar.Max, false), (bar.value, bar.label!.IsActive)); // full, and there is nothing to wait for
        // Taking one piece makes room, so the stuck one moves on and the next starts with its full
        // 300 seconds, not with the time lost in waiting.
        Assert.Equal(1, lab.Collect(0));
        Assert.True(bar.label.IsActive);
        Assert.Equal((FactoryProduct.State.busy, 300), (lab.workingState, lab.producer.remainingTime));

        Pass(100, 1);
        var gems = Player.pearl;
        // The price is asked before finishing, because afterwards there is no time left from which
        // it could be worked out. The event must carry this same number.
        var price = lab.producer.GetGemForFinish();
        Assert.True(price > 0);
        lab.FinishProduction(sendEvent: true);
        Pass(1);
        // The id of the queue may be negative, hence the optional minus sign.
        Assert.Matches($"^OnCreateProductFinished buildingId={lab.id} product=strongEars queueId=-?[0-9]+ gems={price}$", Told[^1]);
        Assert.Equal(gems, Player.pearl); // whoever asked has paid
    }

    /// <summary>Its growing up selects it, and a selected animal gives what it has.</summary>
    [Fact]
    public void TheTenthCollectPaysOnceAndTheRabbitGrows()
    {
        Player.storage.Increase(Resource.Type.carrot, 20);
        // Ten collects must not fail because the warehouse is full.
        Player.storageMaxCapacity = 1000;
        var rabbit = (Factory2)Build(MapElement.Type.rabbit)!;
        Pass(rabbit.constructionRemainingTime + 1, 1);
        Tap(rabbit);
        for (var i = 1; i <= 10; i++)
        {
            // Holds at the start of all ten rounds, also of the tenth: the rabbit grows by the
            // tenth collect and not before.
            Assert.Equal((1, true), (rabbit.level, rabbit.isAnimal));
            Assert.True(rabbit.Produce(new("rabbitDNA")));
            Pass(121, 1);
            // Counted right before the collect, so that a second payment, caused by the selecting
            // that comes with growing up, would show as two instead of one.
            var had = Player.storage.Count(Resource.Type.rabbitDNA);
            Assert.Equal(1, rabbit.Collect(0));
            Assert.Equal((had + 1, i), (Player.storage.Count(Resource.Type.rabbitDNA), rabbit.interactCount));
        }
        Pass(1);
        // The new level is reached without a time of construction to wait for: the state is normal
        // again a second later.
        Assert.Equal((2, Building.State.normal), (rabbit.level, rabbit.state));
        Assert.Equal(["OnCollect", "OnUpgrade", "OnOpen"], Told.TakeLast(3).Select(told => told.Split(' ')[0]));
    }

    /// <summary>
    /// Two orders of 300 seconds are given and 400 seconds go by at once, with the game closed,
    /// with it running, or with a collect before the next tick. In all cases the second order must
    /// have begun when the first ended, not when somebody looked.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)] // the clock has not ticked yet
    public void AQueueGoesOnWhileTheGameIsClosedOrTheMachineSleeps(bool isClosed, bool collectsAtOnce)
    {
        var lab = Factory(MapElement.Type.sense);
        // Something lies on the shelf from the start, so a further place is bought for what gets
        // finished meanwhile.
        Buy(lab.IncreaseStorage);
        Player.storage.Increase(Resource.Type.rabbitDNA, 20);
        Assert.True(lab.Produce(new("strongEars")));
        Assert.True(lab.Produce(new("strongEars")));
        Pass(1);
        // The stock without the gift of 20. It falls below zero if the orders used more than the
        // player really owned: 18 left would give -2, and Math.Max turns that into the 0 expected
        // after the restart.
        var (money, items) = (Player.money, Player.storage.Count(Resource.Type.rabbitDNA) - 20); // the server knows of no gift
        Clock.Advance(TimeSpan.FromSeconds(400));
        if (isClosed)
            StartGame();
        if (collectsAtOnce)
            lab.Collect(0);
        Pass(2);
        // Fetched again, because after a restart the old object no longer belongs to the city.
        lab = Factory(MapElement.Type.sense);
        // The piece from the start and the new one make two. A collect right after the leap takes
        // one of them.
        Assert.Equal(collectsAtOnce ? 1 : 2, lab.storage.Count(slot => slot.state == FactorySlot.State.full));
        // After 1 + 400 + 2 seconds, 300 belong to the first order and 103 to the second, which
        // leaves about 197. The lower limit leaves room for the time that a start takes.
        Assert.InRange(lab.producer!.remainingTime, 170, 200);
        if (isClosed)
            Assert.Equal((money, Math.Max(0, items)), (Player.money, Player.storage.Count(Resource.Type.rabbitDNA)));
    }

    /// <summary>
    /// The first sweep collects from all that is ready, whatever its kind. The second carries a
    /// seed, which fits fields only and each field once.
    /// </summary>
    [Fact]
    public void OneSweepHarvestsFieldsAndAnimalsAndAnotherSowsOnlyFields()
    {
        Player.storageMaxCapacity = 1000;
        var fields = SceneManager.instance!.mapElements.OfType<Factory2>().Where(factory => factory.type == MapElement.Type.plantProducer).ToList();
        var rabbit = Factory(MapElement.Type.rabbit);
        TapAt(fields[0]);
        Sweep<FactoryAvailabledSingleItemRenderer>([.. fields, rabbit]);
        Assert.All([.. fields, rabbit], factory => Assert.Equal(FactoryProduct.State.wait, factory.workingState));
        // One event for each field and one for the rabbit.
        Assert.Equal(fields.Count + 1, Told.Count(told => told.StartsWith("OnCollect")));

        Told.Clear();
        while (Navigator.instance!.IsAnyScreenOpen()) // experience brings offers of the store
            PressBack();
        TapAt(fields[0]);
        Screen<FactorySingleScreen>();
        // The rabbit lies at the beginning of the path, and the first field is touched twice.
        // Neither may lead to a further event.
        Sweep<FactoryAvailabledSingleItemRenderer>([rabbit, .. fields, fields[0]]);
        Assert.Equal(fields.Count, Told.Count(told => told.Contains("product=carrot")));
        // Together with the line before: as many events as fields, and all of them about carrots,
        // so nothing else was told.
        Assert.Equal(fields.Count, Told.Count);
        Assert.IsNotType<FactorySingleScreen>(Navigator.instance.Peek());
        while (Navigator.instance.IsAnyScreenOpen())
            PressBack();
        // The field is busy now, so the same tap that opened the sheet before must show the
        // progress bar and no page.
        TapAt(fields[0]);
        Assert.False(Navigator.instance.IsAnyScreenOpen()); // it has a bar instead
        PressBack();
        Assert.Equal((null, 0), (App.Scenes.Find<BuildingProgressbar>(), PopupManager.instance!.openPopups.Count));
        TapAt(fields[0]);
        Pass(1);
        Click("skip_free"); // the last half minute
        Pass(1);
        Assert.StartsWith($"OnCreateProductFinished buildingId={fields[0].id} product=carrot", Told[^1]);
        Assert.EndsWith("gems=0", Told[^1]);
    }

    /// <summary>
    /// A sweep takes effect only once it has reached the field that was tapped. If it gets there
    /// later it still counts; if it never does, nothing is collected and a message tells where to
    /// begin.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ASweepThatLeavesOutTheChosenFieldSaysWhereToBegin(bool comesThereLater)
    {
        var fields = SceneManager.instance!.mapElements.OfType<Factory2>().Where(factory => factory.type == MapElement.Type.plantProducer).ToList();
        // The two ends along z, so that a way to the other field does not lead over the chosen one
        // by chance.
        var (chosen, other) = (fields.MaxBy(field => field.Transform.Position.Z)!, fields.MinBy(field => field.Transform.Position.Z)!);
        TapAt(chosen);
        Sweep<FactoryAvailabledSingleItemRenderer>(comesThereLater ? [other, chosen] : [other]);
        Assert.Equal(comesThereLater, Told.Exists(told => told.StartsWith("OnCollect")));
        Assert.Equal(!comesThereLater, Alert == "begin_there_alert");
    }

    [Theory]
    [InlineData(0.5)]
    [InlineData(0.1)] // so soon after a tap there, a press only counts once it drags
    public void AQuickSweepLeavesNoneOutInALongFrame(double afterTap)
    {
        // Sorted along z, so that the path goes through the fields in one direction, beginning
        // with the tapped one.
        var fields = SceneManager.instance!.mapElements.OfType<Factory2>().Where(factory => factory.type == MapElement.Type.plantProducer)
            .OrderByDescending(field => field.Transform.Position.Z).ToArray();
        TapAt(fields[0]);
        // Up to 100 points of the path are handed over within one frame. Whoever looks only at
        // where the finger is at the end of a frame would miss the fields in between.
        Sweep<FactoryAvailabledSingleItemRenderer>(fields, inFrame: 100, afterTap);
        Assert.Equal(fields.Length, Told.Count(told => told.StartsWith("OnCollect")));
    }

    /// <summary>The view would fly there, and tear the city away below the finger.</summary>
    [Fact]
    public void ASweepGoesOnWhenAnAnimalInItGrows()
    {
        Player.storageMaxCapacity = 1000;
        // With nine collects behind it, the rabbit grows by the next one, which is to happen in
        // the middle of the sweep.
        var rabbit = Factory(MapElement.Type.rabbit);
        (rabbit.level, rabbit.interactCount) = (1, 9);
        var fields = SceneManager.instance!.mapElements.OfType<Factory2>().Where(factory => factory.type == MapElement.Type.plantProducer).ToList();
        TapAt(fields[0]);
        // After the rabbit the path goes through all the fields, so there is still something to
        // harvest when it grows. If the view moved then, these points would no longer lie over the
        // fields.
        Sweep<FactoryAvailabledSingleItemRenderer>([fields[0], rabbit, .. fields]);
        Assert.Equal(2, rabbit.level);
        Assert.All(fields, field => Assert.Equal(FactoryProduct.State.wait, field.workingState));
    }

    /// <summary>Between the end of its time and the next pulse.</summary>
    [Fact]
    public void AFieldThatRipensInThisSecondIsHarvested()
    {
        var field = Factory(MapElement.Type.plantProducer);
        Empty(field);
        field.Produce(new("carrot"));
        // Only the clock moves and no frame is run, so the time is over while the field has not
        // noticed it.
        Clock.Advance(TimeSpan.FromSeconds(field.producer!.remainingTime));
        // In this gap the state reads wait, not ready. The test begins exactly here.
        Assert.Equal(FactoryProduct.State.wait, field.workingState);
        Tap(field);
        Sweep<FactoryAvailabledSingleItemRenderer>([field]);
        Assert.StartsWith("OnCollect", Told[^1]);
    }

    /// <summary>
    /// Orders are given by carrying and the shelf is emptied by sliding, once in a wide and once in
    /// an upright window, since the sheet has to work in both shapes.
    /// </summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(720, 1280)]
    public void AFingerThatSlidesOverTheShelfTakesEachThingOnce(int width, int height)
    {
        WindowSize = (width, height);
        var lab = Factory(MapElement.Type.ecosystem);
        Player.storage.Increase(Resource.Type.leaves, 20);
        Pass(1);
        TapAt(lab);
        Screen<FactoryQueuedScreen>();
        PopupManager.instance!.RemoveAll(); // it explains the first laboratory
        Sweep<FactoryAvailabledQueueItemRenderer>([lab]);
        Assert.StartsWith($"OnCreateProductStarted buildingId={lab.id} product=grassland", Assert.Single(Told));
        // The row is dropped on the place it came from, which must not count as an order.
        Carry<FactoryAvailabledQueueItemRenderer>(to: App.Scenes.FindAll<FactoryAvailabledQueueItemRenderer>());
        Assert.Single(Told); // back where it was
        // Dropping it on a place of the queue counts just like dropping it on the building.
        Carry<FactoryAvailabledQueueItemRenderer>(to: App.Scenes.FindAll<FactorySlotItemRenderer>());
        Assert.Equal(2, Told.Count);
        Pass(601, 1);
        Assert.Contains(App.Scenes.Find<MoneyIndicator>()!.SceneObject.GetAllInChildren<Label>(), label => label.Text == Kit.Number(Player.money));
        Told.Clear();
        Screen<FactoryQueuedScreen>();
        // Only rows in use have a placeHolder. They are sorted by index, and at least two are
        // needed, since shelf[1] is read below.
        var shelf = App.Scenes.FindAll<FactorySlotStorageItemRenderer>().Where(row => row.placeHolder != null).OrderBy(row => row.index)
            .Select(row => row.SceneObject.Box.WorldRectangle.Middle).ToArray();
        // The finger rests on the first, goes to the second, back to the first and to the second
        // again. Four visits, but only two collects: a place already emptied on this way gives
        // nothing more.
        Touch([.. Enumerable.Repeat(shelf[0], 5), shelf[1], shelf[1], shelf[0], shelf[1]]);
        Pass(1);
        Assert.Equal(["OnCollect", "OnCollect"], Told.Select(told => told.Split(' ')[0]));
        Assert.All(lab.storage, place => Assert.NotEqual(FactorySlot.State.full, place.state));
    }

    /// <summary>The mouse rests over the place, and the next thing comes there.</summary>
    [Fact]
    public void EachPressTakesWhatLiesOnTheShelfNow()
    {
        var lab = Factory(MapElement.Type.ecosystem);
        Player.storage.Increase(Resource.Type.leaves, 20);
        TapAt(lab);
        PopupManager.instance!.RemoveAll(); // it explains the first laboratory
        Pass(1);
        // Worked out once and used in both rounds, as a resting mouse would do, although another
        // thing lies there by the second press.
        var place = MiddleOfFirst(App.Scenes.FindAll<FactorySlotStorageItemRenderer>());
        for (var taken = 1; taken <= 2; taken++)
        {
            Assert.True(lab.Produce(new("grassland")));
            Pass(601, 1);
            Touch(place);
            Pass(1);
            // The total after each round is compared, so a press that takes nothing fails as well
            // as one that takes two.
            Assert.Equal(taken, Told.Count(told => told.StartsWith("OnCollect ")));
        }
    }

    /// <summary>
    /// The second order follows the first without a Pass in between, while the sheet may still be
    /// busy with the first. Both must be accepted.
    /// </summary>
    [Fact]
    public void TwoOfAKindCanBeOrderedInHaste()
    {
        var lab = Factory(MapElement.Type.ecosystem);
        Player.storage.Increase(Resource.Type.leaves, 20);
        Pass(1);
        TapAt(lab);
        PopupManager.instance!.RemoveAll(); // it explains the first laboratory
        Pass(1);
        for (var i = 0; i < 2; i++)
        {
            // Looked up again in each round, so that the second drag starts from the row as it is
            // after the first order.
            var row = App.Scenes.FindAll<FactoryAvailabledQueueItemRenderer>().First(row => row.product is { locked: false });
            var (from, to) = (row.SceneObject.Box.WorldRectangle.Middle, OnScreen(lab.Transform.Position));
            Touch([.. Enumerable.Range(0, 21).Select(step => Vector2.Lerp(from, to, step / 20f))]);
        }
        Pass(1);
        Assert.Equal(2, Told.Count(told => told.StartsWith("OnCreateProductStarted")));
    }

    /// <summary>With the button still down, which he may let go at once.</summary>
    [Theory]
    [InlineData(MapElement.Type.ecosystem, 0.4)] // it is still over the page, and its card explains it
    [InlineData(MapElement.Type.ecosystem, 1.4)]
    [InlineData(MapElement.Type.plantProducer, 0.4)]
    public void EscapeGivesUpWhatIsCarried(MapElement.Type type, double after)
    {
        var factory = Factory(type);
        // A field that is ready would offer its harvest, not the seeds that are to be carried
        // here.
        Empty(factory);
        Player.storage.Increase(Resource.Type.leaves, 20);
        TapAt(factory);
        PopupManager.instance!.RemoveAll(); // it explains the first laboratory
        Pass(1);
        // A laboratory and a field use different rows, and either will do as long as its product
        // is open to the player.
        var from = MiddleOfFirst(App.Scenes.FindAll<BaseItemRenderer>()
            .Where(row => row is FactoryAvailabledQueueItemRenderer { product.locked: false } or FactoryAvailabledSingleItemRenderer { product.locked: false }));
        var beside = from + new Vector2(60, 0);
        // Started but not awaited, because it has to wait while Touch below keeps the game
        // running. LogFailure takes care of an exception that nobody would await.
        Escape().LogFailure(this);
        // First 31 points close to the row, then 61 on the way to the building. At sixty points a
        // second, 0.4 seconds fall at point 24, in the first stretch, and 1.4 seconds at point 84,
        // in the second.
        Touch([
            .. Enumerable.Range(0, 31).Select(step => Vector2.Lerp(from, beside, step / 30f)),
            .. Enumerable.Range(0, 61).Select(step => Vector2.Lerp(beside, OnScreen(factory.Transform.Position), step / 60f)),
        ]);
        Pass(1);
        // The finger is lifted over the building, the very place where the order would have been
        // given without the key.
        Assert.DoesNotContain(Told, told => told.StartsWith("OnCreateProductStarted"));

        async Task Escape()
        {
            // Waits by the clock of the game, not by real time, so the key falls at the same point
            // of the path in each run.
            await Task.Delay(TimeSpan.FromSeconds(after), App.Clock);
            App.Input.KeysDown.Add(Key.Back);
        }
    }

    [Fact]
    public void TheCardOfALockedProductTellsWhenItOpens()
    {
        TapAt(Factory(MapElement.Type.ecosystem));
        PopupManager.instance!.RemoveAll(); // it explains the first laboratory
        Pass(0.5);
        // The property pattern also passes over rows without a product.
        var locked = App.Scenes.FindAll<FactoryAvailabledQueueItemRenderer>().First(row => row.product is { locked: true });
        Touch(locked.SceneObject.Box.WorldRectangle.Middle);
        Pass(0.5);
        var card = Assert.IsType<SingleFactoryResourceTooltip>(ToolTipManager.instance!.toolTip);
        // The same number may stand elsewhere on the page, so a label counts only if it belongs to
        // this card. The number is written by Localization, so that the comparison holds for its
        // digits too.
        Assert.Contains(App.Scenes.FindAll<Label>(), label => label.SceneObject.GetInParents<SingleFactoryResourceTooltip>() == card
            && label.Text.Contains(Localization.instance!.GetNumbers(locked.product!.unlockLevel, extended: false)));
    }

    /// <summary>As when his tribe has chosen a ship, while he reads or has just asked.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void APageTakesItsCardAlong(double readsFor)
    {
        TapAt(SceneManager.instance!.mapElements.OfType<Factory2>()
            .First(field => field is { maxQueues: 1, isAnimal: false, state: Building.State.normal, workingState: FactoryProduct.State.wait }));
        Pass(0.5);
        Touch(App.Scenes.FindAll<FactoryAvailabledSingleItemRenderer>().First().SceneObject.Box.WorldRectangle.Middle);
        Pass(readsFor);
        // After a second the card is open; without any wait it has been asked for but is not there
        // yet. Both cases are wanted.
        Assert.Equal(readsFor > 0, ToolTipManager.instance!.toolTip != null);
        Navigator.instance!.Pop(quick: false);
        Pass(1);
        // For the case without a wait this means that the card must not appear later either, when
        // its page has gone.
        Assert.Null(ToolTipManager.instance.toolTip);
    }

    /// <summary>The next animal would first give what it has.</summary>
    [Fact]
    public void WhoGoesOnToTheNextAnimalWithAFullWarehouseCanStillFeedThisOne()
    {
        // With room for a single thing the warehouse counts as full, so the next animal cannot
        // hand over what it has.
        Player.storageMaxCapacity = 1;
        var camel = Factory(MapElement.Type.camel);
        Tap(camel);
        Screen<FactorySingleScreen>().nextButton!.Click();
        Pass(1);
        // The step to the next one is refused with a message, and the page stays with the camel.
        Assert.Equal((camel, "warehouse_full"), (Screen<FactorySingleScreen>().building, Alert));
        // The page must also still offer its food: one row in use, not an empty sheet.
        Assert.Single(App.Scenes.FindAll<FactoryAvailabledSingleItemRenderer>(), row => row.placeHolder != null);
    }

    [Fact]
    public void TheDealerBuysHalfUnlessToldOtherwise()
    {
        var storage = SceneManager.instance!.mapElements.OfType<Storage>().Single();
        var (carrots, money) = (Player.storage.Count(Resource.Type.carrot), Player.money);
        TapAt(storage);
        var item = App.Scenes.FindAll<StorageItemRenderer>().Single(row => row._data?.product.type == Resource.Type.carrot);
        // Sixty frames make it a hold, which explains the item. The popup of the dealer comes only
        // with the short click further down.
        Touch(item.SceneObject.Box.WorldRectangle.Middle, frames: 60);
        Assert.NotNull(ToolTipManager.instance!.toolTip); // held, it is explained
        Assert.Empty(PopupManager.instance!.openPopups);
        Click("carrot");
        var dealer = Assert.IsType<SystemSellPopup>(Assert.Single(PopupManager.instance!.openPopups));
        Assert.Null(ToolTipManager.instance.toolTip); // it would cover the dealer
        // Goes one below the proposed half, to see that the changed amount is what gets sold, and
        // at the price shown for it.
        dealer.Decrease();
        var price = dealer.GetSellPrice();
        Click("system_sell_button");
        // Half is rounded up, then one is taken off. From 7 carrots, 8 / 2 = 4 are proposed and 3
        // sold; from 6, 7 / 2 = 3 are proposed and 2 sold.
        var sold = (carrots + 1) / 2 - 1;
        Assert.Equal((carrots - sold, money + price), (Player.storage.Count(Resource.Type.carrot), Player.money));
        Assert.Equal([$"OnSystemSell product=carrot buildingId={storage.id} amount={sold}"], Told);

        Click("carrot");
        Player.storage.Reduce(Resource.Type.carrot, Player.storage.Count(Resource.Type.carrot)); // gone meanwhile
        Click("system_sell_button");
        // There is nothing left to sell, so no second event may be told, and the popup stays open.
        Assert.Single(Told);
        Assert.Single(PopupManager.instance.openPopups);
    }

    /// <summary>
    /// The balloon disappears in edit mode and returns at its full size of 1. After a collect it is
    /// gone at once, without a Pass.
    /// </summary>
    [Fact]
    public void BalloonsTellWhatWaitsAndGoInEditMode()
    {
        var lab = Factory(MapElement.Type.sense);
        var balloon = lab.SceneObject.GetInChildren<ProductBalloonRenderer>()!;
        Assert.True(balloon.SceneObject.Active);
        Building.EDIT_MODE = true;
        Pass(1);
        Assert.False(balloon.SceneObject.Active);
        Building.EDIT_MODE = false;
        Pass(1);
        Assert.Equal((true, 1), (balloon.SceneObject.Active, balloon.Transform.LocalScale.X));
        lab.Collect(0);
        Assert.False(balloon.SceneObject.Active);
    }

    [Fact]
    public void TheBubblesOfTwoGoodsHangSideBySide()
    {
        var balloon = Factory(MapElement.Type.sense).SceneObject.GetInChildren<ProductBalloonRenderer>()!;
        balloon.SetData([Resource.Type.strongEars, Resource.Type.carrot]);
        var places = balloon.SceneObject.GetAllInChildren<ProductItemRenderer3D>().Select(bubble => OnScreen(bubble.Transform.Position)).ToList();
        // Divided by the scale of the view, so that the limits below hold at any zoom.
        var between = (places[0] - places[1]) / WorldCamera.Main!.View.Scale;
        Assert.InRange(between.X, 0.2f, 0.4f);
        // The same height but for 0.01: the bubbles hang side by side and not one above the other.
        Assert.Equal(0, between.Y, 0.01f);
    }

    /// <summary>What is missing comes below the mouse that drops the food, and its card would hide what is asked.</summary>
    [Fact]
    public void WhoLacksFoodCanReadWhatHeIsAsked()
    {
        var camel = Factory(MapElement.Type.camel);
        // The whole stock of turnips goes, so that feeding the camel must end in the popup that
        // asks for them.
        Player.storage.Reduce(Resource.Type.turnip, Player.storage.Count(Resource.Type.turnip));
        TapAt(camel);
        Sweep<FactoryAvailabledSingleItemRenderer>([camel]);
        Assert.IsType<BuyRequirementsPopup>(Assert.Single(PopupManager.instance!.openPopups));
        Assert.Null(ToolTipManager.instance!.toolTip);
        // The card is held back only as long as the mouse rests where it dropped the food. A move
        // of 20 units is enough to count as asking.
        App.Input.Pointer += new Vector2(20, 0);
        Pass(1);
        Assert.NotNull(ToolTipManager.instance.toolTip); // now he asks for it
    }

    [Fact]
    public void WhatWaitsForItsOwnerIsNotShownToAGuest()
    {
        GameManager.instance!.VisitMap("کیوان", flushEvents: true);
        PassUntil(() => AppController.MAP_VISIT && AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        Pass(1);
        // Without a ready animal in this city, the empty list of balloons below would prove
        // nothing.
        Assert.Contains(App.Scenes.FindAll<Factory2>(), factory => factory is { isAnimal: true, workingState: FactoryProduct.State.ready });
        Assert.Empty(App.Scenes.FindAll<ProductBalloonRenderer>());
    }

    [Fact]
    public void ANoticeRestsAboveWhatIsOfferedForAField()
    {
        ToastManager.instance!.AddToQueue(new(ToastManager.Type.simple, null,
            new Dictionary<string, object> { ["text"] = "tradeCenter_dealer_arrived_message" }));
        Pass(1);
        Tap(Factory(MapElement.Type.plantProducer));
        Pass(1);
        var (notice, sheet) = (ToastManager.instance.liveToast!.SceneObject.Box, Screen<FactorySingleScreen>().SceneObject.Find("Sheet")!.Box);
        // Heights grow upwards here: the lower edge of the notice must lie above the sheet, but by
        // no more than its own height, so that it neither covers the sheet nor floats far away.
        Assert.InRange(notice.WorldRectangle.Bottom, sheet.WorldRectangle.Top, sheet.WorldRectangle.Top + notice.Height);
    }

    /// <summary>
    /// The notice rests at the lower edge of the window, sinks below it while a popup or a page is
    /// open, and comes back afterwards.
    /// </summary>
    [Fact]
    public void ANoticeLeavesTheButtonsOfPopupsAndPagesFreeAndComesAfterThem()
    {
        ToastManager.instance!.AddToQueue(new(ToastManager.Type.simple, null,
            new Dictionary<string, object> { ["text"] = "tradeCenter_dealer_arrived_message" }));
        Pass(1);
        var notice = ToastManager.instance.liveToast!.SceneObject.Box;
        Assert.InRange(notice.WorldRectangle.Bottom, 0, 40);
        PopupManager.instance!.Add(PopupManager.PopupType.levelup);
        Pass(5);
        // Its upper edge lies below 0, so nothing of it is left in the window.
        Assert.True(notice.WorldRectangle.Top < 0);
        PopupManager.instance.RemoveAll();
        Navigator.instance!.Push(Navigator.ScreenType.inbox);
        Pass(5);
        Assert.True(notice.WorldRectangle.Top < 0);
        Navigator.instance.PopAll(quick: false);
        Pass(1);
        // It has been hidden for ten seconds and is still alive. That time is not taken from its
        // own, which runs out only during the four seconds that follow.
        Assert.InRange(notice.WorldRectangle.Bottom, 0, 40);
        Pass(4);
        Assert.Null(ToastManager.instance.liveToast);
    }

    /// <summary>Takes the first thing that a screen offers over the city.</summary>
    void Sweep<TRow>(Factory2[] over, int inFrame = 1, double afterTap = 0.5) where TRow : BaseItemRenderer
    {
        Pass(1); // the camera is on its way
        // The points are worked out after the wait, since the view would otherwise have moved on
        // from them.
        Carry<TRow>([.. over.Select(factory => OnScreen(factory.Transform.Position))], inFrame, afterTap);
    }

    /// <summary>
    /// Drops the first row of one kind on the first place of another, both of them on the page.
    /// </summary>
    void Carry<TRow>(IEnumerable<BaseItemRenderer> to) where TRow : BaseItemRenderer => Carry<TRow>([MiddleOfFirst(to)]);

    /// <summary>
    /// Taps the first row, lets afterTap seconds pass, then drags from there through all points of
    /// the way in a single touch, and gives the game two seconds to settle. Each test chooses by
    /// inFrame how many points fall into one frame.
    /// </summary>
    void Carry<TRow>(Vector2[] way, int inFrame = 1, double afterTap = 0.5) where TRow : BaseItemRenderer
    {
        var row = MiddleOfFirst(App.Scenes.FindAll<TRow>());
        App.Input.Pointer = row; // a mouse stays there
        Touch(row); // only explains it
        Pass(afterTap);
        Vector2[] stations = [row, .. way];
        // Five points on the row keep the finger there for a moment. Each leg then adds five, at
        // 1/5 to 5/5 of its length, so that it ends exactly on its station: a way with two
        // stations has 5 + 2 * 5 = 15 points.
        Touch([.. Enumerable.Repeat(stations[0], 5), .. stations.Zip(stations.Skip(1)).SelectMany(leg =>
            Enumerable.Range(1, 5).Select(step => Vector2.Lerp(leg.First, leg.Second, step / 5f)))], inFrame);
        Pass(2);
    }

    /// <summary>
    /// Rows that are not in use have no placeHolder and are skipped. If no row holds index 0, First
    /// throws, and the test fails here and not at a wrong place.
    /// </summary>
    static Vector2 MiddleOfFirst(IEnumerable<BaseItemRenderer> rows) =>
        rows.First(row => row.placeHolder is { index: 0 }).SceneObject.Box.WorldRectangle.Middle;

    /// <summary>
    /// Takes the first of its type in the order of the city, so that repeated calls within one
    /// session mean the same building. It throws if there is none.
    /// </summary>
    static Factory2 Factory(MapElement.Type type) => SceneManager.instance!.mapElements.OfType<Factory2>().First(factory => factory.type == type);

    /// <summary>
    /// Only a factory that is ready is touched; one that waits or works stays as it is.
    /// </summary>
    static void Empty(Factory2 factory)
    {
        if (factory.workingState == FactoryProduct.State.ready)
            factory.Collect(0);
    }

    /// <summary>
    /// Runs an offer such as IncreaseQueue or IncreaseStorage, which asks in a popup before it
    /// takes gems, and agrees to it. No other popup may be open, since Single wants exactly one.
    /// </summary>
    void Buy(Action offer)
    {
        offer();
        Assert.IsType<ConsumeGemPopup>(Assert.Single(PopupManager.instance!.openPopups)).acceptButton!.Click();
        Pass(1);
    }
}
