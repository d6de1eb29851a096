/*
 * Plays the game like a beginner, one action per call of Act. Act lets time pass, checks that the
 * current task can be read, and then tries possible actions in a fixed order until one returns
 * true. Whatever covers the city comes first: stories, popups, arrows and open screens. Most
 * actions in the city only visit a building, and the next call continues in the screen that this
 * opened. The class keeps no state between calls, so every decision is made from the state of the
 * game.
 */
namespace Pellorin.EndToEnd;

/// <summary>The base class of tests with a simulated new player, who starts in a new city and follows the tutorial.</summary>
/// <remarks>
/// The player reads messages, follows arrows and does tasks. If there are none, the player takes care of the fields, animals and customers.
/// </remarks>
public abstract class NewPlayerTest() : GameplayTest(isNew: true)
{
    /// <summary>The time in seconds that the player needs before each action.</summary>
    const double ThinkingTime = 2;

    protected static TrainingManager Tutorial => TrainingManager.instance!;

    static IEnumerable<Building> Buildings =>
        SceneManager.instance!.mapElements.OfType<Building>().Where(thing => thing is not Map.Platform);

    /// <summary>
    /// Buildings that are under construction or not yet opened are left out, because they can
    /// neither produce nor be harvested. The query runs again at each use, so it reflects the
    /// current state.
    /// </summary>
    static IEnumerable<Factory2> Factories =>
        Buildings.OfType<Factory2>().Where(factory => factory is { state: Building.State.normal, level: > 0 });

    static BaseScreen? OpenScreen => Navigator.instance!.Peek();

    /// <summary>Lets the player think for a moment and then perform one action.</summary>
    /// <returns>Whether there was something to do.</returns>
    protected bool Act()
    {
        // The longer frame of a quarter second keeps long simulated games quick.
        Pass(ThinkingTime, frame: 0.25);
        if (!CanReadTask)
            Pass(1); // The text of the task may still be appearing.
        // A hidden text is accepted only while something covers the city. Otherwise the test stops
        // here and names the tutorial step.
        Assert.True(CanReadTask || IsCityCovered, $"The text of {Tutorial.currentStepKey} is not visible.");
        return ActAtOnce();
    }

    /// <summary>
    /// These are the situations in which the text of the task may be out of sight.
    /// </summary>
    static bool IsCityCovered =>
        Building.PREVIEW_MODE || Building.EDIT_MODE || OpenScreen != null || PopupManager.instance!.openPopups.Count > 0;

    /// <summary>
    /// Without an active overlay or a current task there is nothing to read, so the answer is true.
    /// Otherwise a text with the task's key must be shown at more than half its size. One that is
    /// still growing, at a scale of 0.3 for instance, does not count.
    /// </summary>
    static bool CanReadTask =>
        TaskOverlay.instance is not { isActive: true } || Tutorial.GetCurrentStep() is not { type: TrainingStep.Types.task } task
        || App.Scenes.FindAll<TextLocalization>().Any(text => text.localizationKey == task.key && text.SceneObject.Box.Scale.X > 0.5f);

    /// <summary>
    /// The first action that returns true ends the search, so the order is the player's priority.
    /// The first four are possible even while the tutorial locks the game, and the others are not.
    /// FreeStorageSpace stands before Harvest because a harvest needs room, and SkipForFree is the
    /// last resort.
    /// </summary>
    bool ActAtOnce() => HearStory() || Answer() || FollowArrow() || UseScreen()
        || !TrainingManager.IsLocked
        && (OpenSomething() || DoTask() || Serve() || FreeStorageSpace() || Harvest() || LoadCaravan() || Produce() || Grow()
            || SkipForFree());

    bool HearStory()
    {
        if (App.Scenes.Find<FullScreenStoryContainer>() == null)
            return false;
        Touch(new Vector2(640, 360));
        return true;
    }

    /// <summary>
    /// Deals with the topmost popup and returns true whenever there is one, even if its button
    /// could not be clicked yet. The player then tries again in the next round and does not reach
    /// for the city behind the popup.
    /// </summary>
    bool Answer()
    {
        switch (PopupManager.instance!.openPopups.LastOrDefault())
        {
            case null:
                return false;
            case MentorPopup:
                Touch(new Vector2(640, 500));
                break;
            case LevelupPopup or TrainingAnimationPopup:
                var ok = PopupManager.instance.openPopups[^1].SceneObject.GetAllInChildren<Button>().Last();
                // The button grows when it appears. Below half its size it is left alone until the
                // next round.
                if (ok.Transform.LocalScale.X > 0.5f)
                    Click(ok.SceneObject);
                break;
            case UserPassPopup popup:
                popup.cancelButton!.Click();
                break;
            case ConfirmRequirementsPopup popup:
                popup.acceptButton!.Click();
                break;
            default:
                // Other popups are closed without an answer.
                PopupManager.instance.RemoveLast();
                break;
        }
        Pass(1);
        return true;
    }

    bool FollowArrow()
    {
        if (App.Scenes.FindAll<TrainingFocusListener>().FirstOrDefault(listener => listener.arrowExists) is not { } pointer)
            return false;
        Pass(1); // Waits until the camera has stopped.
        // A building stands in the world and is tapped there, whereas other targets are objects
        // that can be clicked directly.
        if (pointer is BuildingTrainingListener { building: { } building })
            TapAt(building);
        else
            Click(pointer.SceneObject);
        return true;
    }

    /// <summary>
    /// Performs one step in the open screen or closes it. Where a case has a condition that fails,
    /// the default case applies, so a laboratory that is busy or has nothing useful to make is
    /// simply closed.
    /// </summary>
    bool UseScreen()
    {
        switch (OpenScreen)
        {
            case null:
                return false;
            case ConstructionScreen:
                Click("accept");
                break;
            case FactorySingleScreen { factory: { } factory }:
                // Work returns false if the field or animal is busy or nothing is worth making.
                // Closing the screen then keeps the player from being stuck in it.
                if (!Work(factory))
                    Navigator.instance!.Pop(quick: false);
                break;
            case FactoryQueuedScreen { factory: { } laboratory } when laboratory.workingState == FactoryProduct.State.wait
                && Choose(laboratory) is { } item:
                laboratory.Produce(item);
                break;
            case OrderScreen board when OrderProvider.Instance!.CurrentOrderCharacters.Any(customer =>
                customer.Order is { feasible: true, orderDeliveryState: Order.OrderDeliveryState.ready }):
                var bubbles = board.SceneObject.GetAllInChildren<OrderRequestBubble>().ToList();
                // The bubbles are in the same order as the customers, so a customer's index also
                // finds the bubble. If the third customer is the first who can be served, the
                // index is 2.
                var served = OrderProvider.Instance.CurrentOrderCharacters.ToList()
                    .FindIndex(customer => customer.Order is { feasible: true, orderDeliveryState: Order.OrderDeliveryState.ready });
                Click(bubbles[served].SceneObject);
                Pass(1);
                // The click on the bubble may already have closed the screen. The second button is
                // needed only if the board is still open.
                if (OpenScreen == board)
                    Click(board.SceneObject.GetAllInChildren<MaskableGraphicButton>()
                        .Single(one => one.SceneObject.Name == "Fill").SceneObject);
                break;
            case ObstacleScreen { building: { locked: false } asleep } when asleep.upgradeRequirements.enough:
                // Obstacles are removed and other sleeping buildings are unlocked, and the button
                // has a different label in each case.
                Click(asleep is Obstacle ? "remove_popup_button_label" : "unlock_popup_button_label");
                break;
            default:
                Navigator.instance!.Pop(quick: false);
                break;
        }
        Pass(1);
        return true;
    }

    /// <summary>
    /// Finished buildings wait for a tap in this state. If there is none, Visit receives null and
    /// returns false.
    /// </summary>
    bool OpenSomething() => Visit(Buildings.FirstOrDefault(building => building.state == Building.State.opening));

    bool Harvest()
    {
        // Laboratories have several slots and are emptied directly, one slot per action. The first
        // one with a full slot decides the result.
        foreach (var laboratory in Factories.Where(factory => factory.maxQueues > 1 && HasRoom))
            if (laboratory.storage.FindIndex(place => place.state == FactorySlot.State.full) is >= 0 and var place)
                return laboratory.Collect(place) > 0;
        // A field or animal is only visited here. Its screen opens, and Work harvests it in the
        // next round.
        return Visit(Factories.FirstOrDefault(factory => factory.maxQueues == 1 && factory.workingState == FactoryProduct.State.ready
            && HasRoom));
    }

    /// <summary>If the warehouse is almost full, sells half of the product that the player has most of.</summary>
    bool FreeStorageSpace()
    {
        if (HasRoom)
            return false;
        var most = Player.storage.allKeis.MaxBy(item => Player.storage.Count(item));
        var popup = (SystemSellPopup)PopupManager.instance!.Add(PopupManager.PopupType.systemSell, new Dictionary<string, object>
        {
            ["storage"] = Buildings.OfType<Storage>().First(),
            ["requirment"] = new Requirement(most.ToString(), Player.storage.Count(most)),
        });
        popup.acceptButton!.Click();
        Pass(1);
        return true;
    }

    /// <summary>
    /// Eight places are kept in reserve. With a capacity of 50, a stock of 41 still counts as room
    /// and 42 does not. Harvest and FreeStorageSpace use the same limit, so one begins where the
    /// other stops.
    /// </summary>
    static bool HasRoom => Player.storage.sum + 8 < Player.storageMaxCapacity;

    /// <summary>
    /// Opens the order board if a customer can be served, and UseScreen then hands over the goods.
    /// A city without an order board would make First throw.
    /// </summary>
    bool Serve() => OrderProvider.Instance!.CurrentOrderCharacters.Any(customer =>
        customer.Order is { feasible: true, orderDeliveryState: Order.OrderDeliveryState.ready })
        && Visit(Buildings.First(building => building.type == MapElement.Type.order));

    bool LoadCaravan()
    {
        // Looks at the first line of the caravan only, and gives up if the house is missing or
        // closed, the line is waiting, or no wagon can be filled. One wagon is loaded per call.
        if (SceneManager.instance!.mapElements.Get<Caravansary>(MapElement.Type.caravansary) is not { } house || !house.IsOpened()
            || house.lines.FirstOrDefault() is not { waiting: false } line
            || line.orders?.Find(wagon => wagon is { feasible: true, accomplished: false }) is not { } wagon)
            return false;
        wagon.RequestChangeState(PortOrder.State.loaded, null);
        Pass(1);
        return true;
    }

    bool DoTask()
    {
        // The key of the step tells what to do. For example, task_build_smallHut becomes the parts
        // task, build and smallHut, and further parts are ignored.
        switch (Tutorial.currentStepKey.Split('_'))
        {
            case ["task", "produce", "carrot"]:
                return Visit(Factories.FirstOrDefault(factory => factory.type == MapElement.Type.plantProducer
                    && factory.workingState != FactoryProduct.State.busy));
            case ["task", "build", var kind, ..]:
                return TryBuild(kind);
            // This case must come before the next one. A building that already exists is opened,
            // provided that it is still at level 0 and its requirements are met, and a missing one
            // is built first.
            case ["task", "open", var kind, ..] when Buildings.FirstOrDefault(building => building.typeString == kind) is { } there:
                return there is { level: 0, state: Building.State.normal } && there.upgradeRequirements.enough && Visit(there);
            case ["task", "open", var kind, ..]:
                return TryBuild(kind);
            case ["task", "fill", ..]:
                return LoadCaravan();
            default:
                return false;
        }
    }

    /// <summary>Opens a field, animal or laboratory that is idle and can make something useful.</summary>
    bool Produce()
    {
        // The choice serves only as a test here. The product is chosen again when the screen is
        // used, because time passes in between.
        foreach (var factory in Factories.Where(factory => factory.workingState == FactoryProduct.State.wait))
            if (Choose(factory) != null)
                return Visit(factory);
        return false;
    }

    /// <summary>Finishes a product for free, which is possible during its last half minute.</summary>
    bool SkipForFree()
    {
        // A price of zero gems means that finishing is free. The visit opens the screen with the
        // button, which is used within the same action.
        if (!Visit(Factories.FirstOrDefault(factory => factory is { maxQueues: 1, workingState: FactoryProduct.State.busy }
            && factory.producer!.GetGemForFinish() == 0)))
            return false;
        if (!App.Scenes.FindAll<TextLocalization>().Any(text => text.localizationKey == "skip_free"))
            return false; // The product has been finished in the meantime.
        Click("skip_free");
        return true;
    }

    /// <summary>Builds another field or home if the player has enough money.</summary>
    bool Grow() => Player.level > 1 && (Player.money > 100 && TryBuild("plantProducer") || Player.money > 250 && TryBuild("smallHut"));

    bool TryBuild(string name)
    {
        // The name must be that of a building type, or else Parse throws.
        var type = Enum.Parse<MapElement.Type>(name);
        var kind = MenuData.instance.Values.SelectMany(category => category).FirstOrDefault(kind => kind.rules.type == type);
        if (kind is not { available: true })
            return false;
        // If people are missing, a home is built in place of the wanted building, which gets its
        // turn in a later action. The small hut is excluded because it would call itself again for
        // the same reason.
        if (!SceneManager.instance!.PlayerHasEnoughPopulationForBuildingConstruction(kind))
            return name != "smallHut" && (TryBuild("smallHut") || TryBuild("smallHouse"));
        if (!kind.constructionRequirements.enough)
            return false;
        Build(type);
        return true;
    }

    bool Visit(Building? building)
    {
        // Accepting null lets callers pass the result of a search without a check of their own.
        if (building == null)
            return false;
        SceneManager.instance!.DispatchEarthTouch(passTrainingLock: false);
        // The camera jumps to the building first, since a tap can only reach what is in view.
        CameraPan.instance!.MovetoImmediate(building.Transform.Position, Vector2.Zero);
        Pass(0.5);
        TapAt(building);
        return true;
    }

    /// <summary>Drags over all buildings of the same type that can be sown, fed or harvested together with the given one.</summary>
    protected bool Work(Factory2 factory)
    {
        // The state is kept from before the drag, so that the other buildings are compared with
        // what the given one was then.
        var state = factory.workingState;
        var product = state == FactoryProduct.State.wait ? Choose(factory) : null;
        if (state is FactoryProduct.State.busy || state == FactoryProduct.State.wait && product == null)
            return false;
        Pass(1);
        var rows = App.Scenes.FindAll<FactoryAvailabledSingleItemRenderer>().Where(row => row.placeHolder != null).ToList();
        // No product means that there is something to harvest, and the first row is dragged.
        // Otherwise it is the row of the chosen product.
        var row = product == null ? rows[0] : rows.First(row => row.product!.type == product.type);
        var start = row.SceneObject.Box.WorldRectangle.Middle;
        // The path starts at the row and leads to the given building first, because false sorts
        // before true. At most 3 buildings are sown or fed, but up to 12 are harvested in one
        // drag.
        List<Vector2> stations = [start, .. Factories.Where(other => other.type == factory.type && other.workingState == state)
            .OrderBy(other => other != factory).Take(state == FactoryProduct.State.wait ? 3 : 12)
            .Select(other => WorldCamera.Main!.View.ToScreen(other.Transform.Position))];
        // The pointer rests on the row for five points and then moves to each station in eight
        // steps, so that no building is jumped over. With three buildings there are three legs,
        // which makes 5 + 24 = 29 points.
        Touch([.. Enumerable.Repeat(start, 5), .. stations.Zip(stations.Skip(1)).SelectMany(leg =>
            Enumerable.Range(1, 8).Select(step => Vector2.Lerp(leg.First, leg.Second, step / 8f)))]);
        return true;
    }

    /// <summary>
    /// Decides what a building should make, or returns null if it should stay idle. Products that
    /// customers lack come first, then the missing ingredients for those, and finally whatever is
    /// scarce.
    /// </summary>
    static Product? Choose(Factory2 factory)
    {
        var wishes = OrderProvider.Instance!.CurrentOrderCharacters.Select(customer => customer.Order)
            .Where(order => order.orderDeliveryState == Order.OrderDeliveryState.ready).SelectMany(order => order.requirements)
            .Where(wish => !wish.enough).Select(wish => wish.product.type).ToHashSet();
        var possible = factory.availableProducts.Where(product => !product.locked && product.requirements.enough).ToList();
        // This looks one step ahead. If a customer wants a product and one of its ingredients is
        // missing, the building that makes the ingredient gets the job.
        var needed = Factories.SelectMany(other => other.availableProducts).Where(product => wishes.Contains(product.type))
            .SelectMany(product => product.requirements).Where(part => !part.enough).Select(part => part.product.type).ToHashSet();
        // The tutorial waits for carrots in this step, so they take precedence over the customers'
        // wishes.
        if (Tutorial.currentStepKey == "task_produce_carrot"
            && possible.Find(product => product.type == Resource.Type.carrot) is { } carrot)
            return carrot;
        // The product with the smallest stock wins in both groups. If no customer needs anything,
        // stocks of 15 and 4 lead to the second product, and with 12 or more of everything the
        // result is null. This limit keeps the warehouse from filling up with unwanted goods.
        return possible.Where(product => wishes.Contains(product.type) || needed.Contains(product.type))
            .MinBy(product => Player.storage.Count(product.type))
            ?? possible.OrderBy(product => Player.storage.Count(product.type))
            .FirstOrDefault(product => Player.storage.Count(product.type) < 12);
    }

    /// <summary>Returns a description of the game's state, which helps to find out why the player had nothing to do.</summary>
    protected static string Describe() => string.Join("; ",
        $"locked {TrainingManager.IsLocked}, input {InputManager.disableForTutorial}, screen {OpenScreen?.GetType().Name}",
        $"money {Player.money}, people {Player.population}, stored {Player.storage.sum} of {Player.storageMaxCapacity}: "
            + string.Join(", ", Player.storage.allKeis.Where(item => Player.storage.Count(item) > 0)
                .Select(item => $"{Player.storage.Count(item)} {item}")),
        "board: " + string.Join(", ", OrderProvider.Instance!.CurrentOrderCharacters.Select(customer =>
            $"{customer.Order.orderDeliveryState} "
                + string.Join("+", customer.Order.requirements.Select(wish => $"{wish.count} {wish.name}")))),
        "city: " + string.Join(", ",
            Buildings.Where(building => building is Factory2 or Residency or { level: 0, locked: false } && building is not Obstacle)
            .Select(building => $"{building.typeString} {building.state} {(building as Factory2)?.workingState}")));
}
