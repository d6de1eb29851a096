namespace Pellorin.LocalServer;

/// <summary>Updates the player's account on the server when the player produces, collects or sells goods.</summary>
/// <remarks>The game does not report production that finishes by itself, so the server calculates it.</remarks>
static class Production
{
    /// <summary>The largest change of the clock, in seconds, after which a player can continue without reloading the game.</summary>
    const int LargestClockChange = 10;

    public static void AddTo(GameServer server)
    {
        server.On("OnCreateProductStarted", Order);
        server.On("OnCreateProductFinished", Finish);
        server.On("OnCollect", Collect);
        server.On("OnIncreaseQueue", action => Factory(action).ProductLine.Add(NewSlot(action, FactoryProduct.State.free)));
        server.On("OnIncreaseStorage", action => Factory(action).StorageLine.Add(NewSlot(action, FactoryProduct.State.storageFree)));
        server.On("OnSystemSell", action => action.Account.Fire(
            "OnSystemSell", "storage", ("product", action["product"]), ("amount", action.Number("amount"))));
        server.LoggingIn += account => account.Player.Factories.ForEach(factory => CatchUp(account, factory));
    }

    static void Order(PlayerAction action)
    {
        var (factory, product) = (Factory(action), action["product"]);
        Take("money", action.Account.Ask("cost", product).AsInt);
        foreach (var need in action.Account.Ask("requirements", product).AsMap!.Values)
            Take(need.AsMap!["name"].AsString, need.AsMap["value"].AsInt);
        var slot = FindSlot(factory, action, FactoryProduct.State.free);
        slot.Set(FactoryProduct.State.wait, (int)Resource.GetType(product), finishTime: 0, action.Time);
        Advance(action, factory);

        // The player has bought missing ingredients in the game, so the server takes only what is in the warehouse.
        void Take(string item, int count) => action.Account.Give(Resource.GetType(item), -count);
    }

    static void Finish(PlayerAction action)
    {
        var factory = Factory(action);
        FindSlot(factory, action, FactoryProduct.State.busy).FinishTime = action.Time;
        Advance(action, factory);
    }

    static void Collect(PlayerAction action)
    {
        var factory = Factory(action);
        var slot = FindSlot(factory, action, FactoryProduct.State.storageReady);
        action.Account.Fire("OnCollect", factory.BaseData, ("product", action["product"]));
        factory.BaseData.InteractCount++;
        slot.Clear(FactoryProduct.State.storageFree);
        Advance(action, factory);
    }

    /// <summary>
    /// Returns the slot of a factory that an event is about, for example the slot from which the player collects a product. The slot must
    /// have the given state.
    /// </summary>
    /// <remarks>
    /// The game notices the end of a production up to a second late, so the products may be in other slots there. If the slot is in another
    /// state on the server, the method returns another slot with the given state and the same product.
    /// </remarks>
    static QueueData FindSlot(FactoryData factory, PlayerAction action, FactoryProduct.State state)
    {
        var (id, item) = (action.Number("queueId"), state == FactoryProduct.State.free ? 0 : (int)Resource.GetType(action["product"]));
        if (Find() is { } found)
            return found;
        // The computer's clock may have been set back a few seconds after the game has finished a product.
        factory.CatchUp(action.Time + LargestClockChange, TimeOf(action.Account));
        return Find() ?? throw new InvalidOperationException($"no slot is {state} for {action["product"]}");

        QueueData? Find() => (state == FactoryProduct.State.storageReady ? factory.StorageLine : factory.ProductLine)
            .Where(slot => slot.Status == (int)state && (item == 0 || slot.Product == item))
            .OrderBy(slot => slot.Id == id ? 0 : 1).FirstOrDefault();
    }

    static QueueData NewSlot(PlayerAction action, FactoryProduct.State state) =>
        new() { Id = action.Number("tempId"), Status = (int)state };

    /// <summary>Returns the factory in which an event has happened, updated to the time of the event.</summary>
    static FactoryData Factory(PlayerAction action)
    {
        var building = action.Building;
        var factory = action.Player.Factories.Find(factory => factory.BaseData == building)
            ?? throw new InvalidOperationException($"{action["buildingId"]} is no factory");
        CatchUp(action.Account, factory);
        return factory;
    }

    static void CatchUp(Account account, FactoryData factory) => factory.CatchUp(account.Now, TimeOf(account));

    static void Advance(PlayerAction action, FactoryData factory) => factory.Advance(action.Time, TimeOf(action.Account));

    static Func<int, int> TimeOf(Account account) => product => account.Ask("productionTime", Resource.GetType(product)).AsInt;
}
