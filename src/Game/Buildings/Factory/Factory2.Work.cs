namespace Pellorin.Buildings;

// What is ordered, made and taken away.
public partial class Factory2
{
    bool isCollecting;

    /// <summary>Orders an item. What is missing for it is offered for gems; then it is ordered again.</summary>
    /// <param name="product">Must be one that this factory makes.</param>
    /// <param name="args">The answer of that offer.</param>
    /// <returns>Whether it has been ordered.</returns>
    public bool Produce(Product product, BaseConfirmPopup.BasePopupArgs? args = null)
    {
        if (data!.FreePlace is not { } place)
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
        Tell("OnCreateProductStarted", ("product", product.name), ("queueId", place.Id), ("gems", args?.Gems ?? 0), ("cgem", _player.pearl),
            AdsManager.Paid(args?.VideoGems));
        ChangeQueue(() => place.Set(FactoryProduct.State.wait, (int)product.type, finishTime: 0, TimeManagerCore.UtcNowTimestamp));
        _player.UpdateMoneyGUI(true);
        return true;
    }

    /// <summary>Takes a finished item to the warehouse.</summary>
    /// <param name="storageIndex">Its place in <see cref="storage"/>.</param>
    /// <returns>How many came; 0 when there is no room for them.</returns>
    public int Collect(int storageIndex)
    {
        // who collects the last item of a level grows, and is selected then, which collects, too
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
            var question = About("OnCollect");
            question.Arguments["product"] = new(product.name);
            _scriptEngine.FireEvent(question);
            interactCount++;
            Qeltlogger.LogInfoFormat("Collected {0} {1}, new interactCount = {2}", collectableCount, product.name, interactCount);
            Tell("OnCollect", ("product", product.name), ("queueId", product.id));
            GrowUp(product);
            ChangeQueue(() => data!.StorageLine.Find(place => place.Id == product.id)!.Clear(FactoryProduct.State.storageFree));
            return collectableCount;
        }
        finally
        {
            isCollecting = false;
        }
    }

    /// <summary>Ends the running item now.</summary>
    /// <param name="sendEvent">It was paid for. What ends by itself the server knows.</param>
    public void FinishProduction(bool sendEvent)
    {
        if (producer is not { } ended)
        {
            Qeltlogger.LogError($"Producer for factory {this} not found. ");
            return;
        }
        ended.Close();
        if (sendEvent)
        {
            var question = About("OnCreateProductFinished");
            question.Arguments["product"] = new(typeString);
            if (_scriptEngine.FireEvent(question))
                Tell("OnCreateProductFinished", ("product", ended.name), ("queueId", ended.id),
                    ("gems", ended.GetGemForFinish()), ("cgem", _player.pearl));
        }
        if (data!.FreeShelf == null)
            StorageIsFull.Raise(handler => handler(this));
        ChangeQueue(() =>
        {
            if (sendEvent)
                data!.ProductLine.Find(place => place.Id == ended.id)!.FinishTime = TimeManagerCore.UtcNowTimestamp;
        });
        if (maxQueues == 1 && selected)
            Select(false);
    }

    /// <summary>What has ripened since the last pulse is ripe for a finger, too, which does not wait for the next one.</summary>
    internal void FinishIfDue()
    {
        if (producer is { remainingTime: <= 0 } && data!.FreeShelf != null)
            FinishProduction(sendEvent: false);
    }

    /// <summary>After so many collects an animal is worth another level.</summary>
    void GrowUp(Product product)
    {
        var newLevel = GetVariable("levelForInteractCount", ("interactCount", new(interactCount))).AsInt;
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

    void OfferMissing(Product product) =>
        BuyRequirementsPopup.Offer(product.requirements).OnAccept += (_, args) => Produce(product, args);

    /// <summary>Changes a place, lets the work go on, and tells everybody.</summary>
    void ChangeQueue(Action change)
    {
        var old = producer == null ? workingState : FactoryProduct.State.busy; // also beside goods on the shelf
        data!.CatchUp(TimeManagerCore.UtcNowTimestamp, TimeOf); // the machine may have slept for hours
        change();
        RefreshLists();
        var now = workingState;
        if (now != old || now == FactoryProduct.State.busy)
            workingStateChange.Raise(handler => handler(this, new(old, now)));
    }

    /// <summary>Only this moves the work on, and makes all views anew.</summary>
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

        // the bar shows the running item, and an idle factory keeps a place for it
        var line = data!.ProductLine.Take(data.ProductLine.Count - (producer == null ? 1 : 0))
            .Where(place => place.Id != producer?.id).Select(SlotOf).OfType<FactorySlot>().ToList();
        if (line.Count < maxQueues - 1)
            line.Add(new(FactorySlot.State.locked));
        productLine = [.. line.OrderBy(slot => slot.startTime)]; // keeps the order of equals

        storage = [.. data.StorageLine.Select(SlotOf).OfType<FactorySlot>()];
        if (data.StorageLine.Count < maxStorage)
            storage.Add(new(FactorySlot.State.locked));
        DataUpdate.Raise(handler => handler(this));
    }

    static int TimeOf(int product) => new Product(product).productionTime;

    static FactorySlot? SlotOf(QueueData place) => (FactoryProduct.State)place.Status switch
    {
        FactoryProduct.State.free or FactoryProduct.State.storageFree => new(FactorySlot.State.free),
        FactoryProduct.State.wait or FactoryProduct.State.busy or FactoryProduct.State.storageReady => new(FactorySlot.State.full, new(place)),
        _ => null,
    };

    void Producer_TimeChangeHandler(Producer sender)
    {
        if (sender.remainingTime <= 0)
            FinishProduction(sendEvent: false);
    }
}
