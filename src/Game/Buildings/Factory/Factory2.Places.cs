namespace Pellorin.Buildings;

// Its places, and those that the player buys.
public partial class Factory2
{
    // Ids of places that the server does not know yet.
    int queueID;
    int storageID = -100;

    public void IncreaseQueue() =>
        OfferPlace("Queue", "queue_add_message", data!.ProductLine.Count - GetVariable("queueLimit").AsInt, AddQueuePlace);

    public void IncreaseStorage() =>
        OfferPlace("Storage", "storage_add_message", data!.StorageLine.Count - GetVariable("storageLimit").AsInt, AddStoragePlace);

    /// <param name="kind">In the names of events.</param>
    /// <param name="message">The text of the offer.</param>
    /// <param name="bought">How many were bought before. Each costs more than the last.</param>
    /// <param name="add">Adds the place.</param>
    void OfferPlace(string kind, string message, int bought, Func<QueueData> add)
    {
        var price = _scriptEngine.EvaluateFormula("queue_pearl_req", ("u", new(unlockLevel)), ("q", new(bought + 1))).AsInt;
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.consumeGem, new Dictionary<string, object>
        {
            ["gemCount"] = price,
            ["message"] = message,
            ["reasonEvent"] = Player.ResourceUpdateEvent.OnUpgrade,
            ["reasonDetails"] = "increase" + kind,
        });
        popup.OnAccept += (_, args) =>
        {
            var place = add();
            RefreshLists();
            Tell("OnIncrease" + kind, ("tempId", place.Id), ("gems", args.data!), ("cgem", _player.pearl));
        };
    }

    QueueData AddQueuePlace() => Add(data!.ProductLine, --queueID, FactoryProduct.State.free);

    QueueData AddStoragePlace() => Add(data!.StorageLine, --storageID, FactoryProduct.State.storageFree);

    static QueueData Add(List<QueueData> places, long id, FactoryProduct.State state)
    {
        var place = new QueueData { Id = id, Status = (int)state };
        places.Add(place);
        return place;
    }
}
