namespace Pellorin.Buildings;

/// <summary>An item that was ordered from a factory and waits in the queue, is being produced or is finished.</summary>
public class FactoryProduct(QueueData slot) : Product(slot.Product)
{
    public enum State
    {
        free = 0,
        wait = 1,
        busy = 2, // The item is in production, or finished but not yet on the shelf.
        ready = 3,
        storageReady = 4, // Like storageFree, this value is only used in the saved data of a factory.
        storageFree = 5,
    }

    /// <summary>The id of the factory slot that holds this item.</summary>
    public long id { get; } = slot.Id;

    public State state { get; } = (State)slot.Status switch
    {
        State.storageFree => State.free,
        State.storageReady => State.ready,
        var other => other,
    };

    /// <summary>The time at which the player ordered the item, in seconds since 1970.</summary>
    public int startTime { get; } = slot.StartTime;

    /// <summary>The time at which the item is finished, in seconds since 1970, or 0 while the item waits in the queue.</summary>
    public int finishTime { get; } = slot.FinishTime;
}
