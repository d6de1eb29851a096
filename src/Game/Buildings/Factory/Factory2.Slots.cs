namespace Pellorin.Buildings;

// The slots of the factory, and the sale of additional ones.
public partial class Factory2
{
    // New slots get temporary ids, because the server does not know these slots yet. The ids count down.
    int queueID;
    int storageID = -100;

    public void IncreaseQueue() =>
        OfferSlot("Queue", "queue_add_message", data!.ProductLine.Count - GetVariable("queueLimit").AsInt, AddQueueSlot);

    public void IncreaseStorage() =>
        OfferSlot("Storage", "storage_add_message", data!.StorageLine.Count - GetVariable("storageLimit").AsInt, AddStorageSlot);

    /// <summary>Asks whether the player wants to pay gems for another slot in the factory's queue or on its shelf.</summary>
    /// <remarks>Each additional slot costs more than the one before.</remarks>
    /// <param name="kind">The type of slot, as it is named in events: "Queue" or "Storage".</param>
    /// <param name="title">The text key of the offer.</param>
    /// <param name="bought">How many additional slots the player has bought before.</param>
    void OfferSlot(string kind, string title, int bought, Func<QueueData> add)
    {
        var price = _scriptEngine.EvaluateFormula("queue_pearl_req", ("u", unlockLevel), ("q", bought + 1)).AsInt;
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.consumeGem, new Dictionary<string, object>
        {
            ["gemCount"] = price,
            ["title"] = title,
            ["reasonEvent"] = Player.ResourceUpdateEvent.OnUpgrade,
            ["reasonDetails"] = "increase" + kind,
        });
        popup.OnAccept += (_, args) =>
        {
            var slot = add();
            RefreshLists();
            Tell("OnIncrease" + kind, ("tempId", slot.Id), ("gems", args.data!), ("cgem", _player.pearl));
        };
    }

    QueueData AddQueueSlot() => Add(data!.ProductLine, --queueID, FactoryProduct.State.free);

    QueueData AddStorageSlot() => Add(data!.StorageLine, --storageID, FactoryProduct.State.storageFree);

    static QueueData Add(List<QueueData> slots, long id, FactoryProduct.State state)
    {
        var slot = new QueueData { Id = id, Status = (int)state };
        slots.Add(slot);
        return slot;
    }
}
