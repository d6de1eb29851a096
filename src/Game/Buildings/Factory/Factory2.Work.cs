namespace Pellorin.Buildings;

// Ordering, producing and collecting items.
public partial class Factory2
{
    bool isCollecting;

    /// <summary>
    /// Orders the production of an item, and returns whether the item was ordered. If materials are missing, offers them for gems, and runs
    /// again after the purchase.
    /// </summary>
    /// <param name="product">Must be a product that this factory makes.</param>
    /// <param name="args">How the player has paid for missing materials. Null at the first attempt.</param>
    public bool Produce(Product product, BaseConfirmPopup.BasePopupArgs? args = null)
    {
        if (data!.FreeQueueSlot is not { } slot)
        {
            LogManager.Alert("factory_free_queue_not_found");
            return false;
        }
        if (!allProducts.Exists(made => made.type == product.type))
        {
            Qeltlogger.LogError("Producing wrong product! --> " + product.name);
            return false;
        }
        if (!product.requirements.enough)
        {
            OfferMissing(product);
            return false;
        }
        ConsumeRequirements(product);
        Tell("OnCreateProductStarted", ("product", product.name), ("queueId", slot.Id), ("gems", args?.Gems ?? 0), ("cgem", _player.pearl),
            AdsManager.VideoGemsParameter(args?.VideoGems));
        ChangeQueue(() => slot.Set(FactoryProduct.State.wait, (int)product.type, finishTime: 0, TimeManagerCore.UtcNowTimestamp));
        _player.UpdateMoneyGUI(true);
        return true;
    }

    /// <summary>Moves the finished item in the given slot from the factory to the player's warehouse.</summary>
    /// <param name="storageIndex">The index of the item's slot in <see cref="storage"/>.</param>
    /// <returns>The number of collected items, or 0 if the warehouse has no space for them.</returns>
    public int Collect(int storageIndex)
    {
        // When a collection brings an animal to a new level, the upgrade selects the animal, and selecting it would collect the same item a
        // second time.
        if (isCollecting || storage[storageIndex].product is not { } product)
            return 0;
        if (!product.isToken && _player.storageMaxCapacity < _player.storageCurrentCapacity + collectableCount)
        {
            LogManager.Alert("warehouse_full");
            _player.FireAchieveHappen(false);
            return 0;
        }
        isCollecting = true;
        try
        {
            _scriptEngine.FireEvent(About("OnCollect", ("product", product.name)));
            interactCount++;
            Qeltlogger.LogInfoFormat("Collected {0} {1}, new interactCount = {2}", collectableCount, product.name, interactCount);
            Tell("OnCollect", ("product", product.name), ("queueId", product.id));
            UpgradeIfGrown(product);
            ChangeQueue(() => data!.StorageLine.Find(slot => slot.Id == product.id)!.Clear(FactoryProduct.State.storageFree));
            return collectableCount;
        }
        finally
        {
            isCollecting = false;
        }
    }

    /// <summary>Finishes the item that the factory is producing now.</summary>
    /// <param name="sendEvent">
    /// Whether to report it to the server. Only needed if the player has finished the item early, for gems or for free, because the server
    /// knows by itself when an item is finished in time.
    /// </param>
    public void FinishProduction(bool sendEvent)
    {
        if (producer is not { } ended)
        {
            Qeltlogger.LogError($"Producer for factory {this} not found. ");
            return;
        }
        ended.Close();
        if (sendEvent && _scriptEngine.FireEvent(About("OnCreateProductFinished", ("product", typeString))))
            Tell("OnCreateProductFinished", ("product", ended.name), ("queueId", ended.id),
                ("gems", ended.GetGemForFinish()), ("cgem", _player.pearl));
        if (data!.FreeShelfSlot == null)
            StorageIsFull.Raise(handler => handler(this));
        ChangeQueue(() =>
        {
            if (sendEvent)
                data!.ProductLine.Find(slot => slot.Id == ended.id)!.FinishTime = TimeManagerCore.UtcNowTimestamp;
        });
        if (maxQueues == 1 && selected)
            Select(false);
    }

    /// <summary>Finishes the current item if its production time is over.</summary>
    /// <remarks>Called when the player touches the factory, because the game otherwise checks the time only once a second.</remarks>
    internal void FinishIfDue()
    {
        if (producer is { remainingTime: <= 0 } && data!.FreeShelfSlot != null)
            FinishProduction(sendEvent: false);
    }

    /// <summary>Upgrades this animal to its next level if the player has collected from it often enough.</summary>
    void UpgradeIfGrown(Product product)
    {
        var newLevel = GetVariable("levelForInteractCount", ("interactCount", interactCount)).AsInt;
        if (level >= newLevel || !upgradable)
            return;
        Qeltlogger.LogInfoFormat("{0}: id = {1}, newLevel = {2} > {3} = currentLevel, Will upgrade.", product.name, id, newLevel, level);
        if (Upgrade(0))
            Qeltlogger.LogInfo(product.name + " upgraded.");
    }

    void ConsumeRequirements(Product product)
    {
        foreach (var need in product.requirements)
            if (need.product.type is Resource.Type.gem or Resource.Type.money)
                _player.RemoveResource(need, Player.ResourceUpdateEvent.OnCreateProductStarted, product.name);
            else
                _player.storage.Reduce(need.product.type, need.count);
    }

    void OfferMissing(Product product)
    {
        // The factory first makes the items that the player has ordered before.
        var seconds = Math.Max(0, producer?.remainingTime ?? 0) + product.productionTime
            + data!.ProductLine.Where(slot => slot.Status == (int)FactoryProduct.State.wait).Sum(slot => TimeOf(slot.Product));
        _purchaseManager.OfferMissing(product.requirements, seconds).OnAccept += (_, args) => Produce(product, args);
    }

    /// <summary>
    /// Runs an action that changes the factory's queue or shelf, then continues the production and raises the factory's events.
    /// </summary>
    void ChangeQueue(Action change)
    {
        // An item whose time has just ended no longer counts as busy in workingState, but the factory was busy with that item until this
        // change.
        var old = producer == null ? workingState : FactoryProduct.State.busy;
        // The computer may have slept for hours. Items that would have been finished in that time must be finished before the change.
        data!.CatchUp(TimeManagerCore.UtcNowTimestamp, TimeOf);
        change();
        RefreshLists();
        var now = workingState;
        if (now != old || now == FactoryProduct.State.busy)
            workingStateChange.Raise(handler => handler(this, new(old, now)));
    }

    /// <summary>Starts the next item if possible, and recreates the lists of slots that the factory's screen shows.</summary>
    void RefreshLists()
    {
        collectableCount = GetVariable("collectItemCount").AsInt;
        producer?.Close();
        producer = null;
        if (data!.Advance(TimeManagerCore.UtcNowTimestamp, TimeOf) is { } running)
        {
            producer = new(running);
            producer.TimeChange += Producer_TimeChangeHandler;
        }

        // The list omits one slot. The progress bar shows the running item instead, or keeps the slot free for the next item while the
        // factory is idle.
        var line = data!.ProductLine.Take(data.ProductLine.Count - (producer == null ? 1 : 0))
            .Where(slot => slot.Id != producer?.id).Select(CreateSlot).OfType<FactorySlot>().ToList();
        if (line.Count < maxQueues - 1)
            line.Add(new(FactorySlot.State.locked));
        productLine = [.. line.OrderBy(slot => slot.startTime)]; // A stable sort: slots with the same start time keep their order.

        storage = [.. data.StorageLine.Select(CreateSlot).OfType<FactorySlot>()];
        if (data.StorageLine.Count < maxStorage)
            storage.Add(new(FactorySlot.State.locked));
        DataUpdate.Raise(handler => handler(this));
    }

    static int TimeOf(int product) => new Product(product).productionTime;

    static FactorySlot? CreateSlot(QueueData slot) => (FactoryProduct.State)slot.Status switch
    {
        FactoryProduct.State.free or FactoryProduct.State.storageFree => new(FactorySlot.State.free),
        FactoryProduct.State.wait or FactoryProduct.State.busy or FactoryProduct.State.storageReady =>
            new(FactorySlot.State.full, new(slot)),
        _ => null,
    };

    void Producer_TimeChangeHandler(Producer sender)
    {
        if (sender.remainingTime <= 0)
            FinishProduction(sendEvent: false);
    }
}
