namespace Pellorin.Buildings;

/// <summary>An item in a factory.</summary>
public class FactoryProduct(QueueData place) : Product(place.Product)
{
    public enum State
    {
        free = 0,
        wait = 1,
        busy = 2, // or finished, and not on the shelf yet
        ready = 3,
        storageReady = 4, // only in records, as the next one
        storageFree = 5,
    }

    /// <summary>Its place's id.</summary>
    public long id { get; } = place.Id;

    public State state { get; } = (State)place.Status switch
    {
        State.storageFree => State.free,
        State.storageReady => State.ready,
        var other => other,
    };

    /// <summary>When it was ordered, in seconds since 1970.</summary>
    public int startTime { get; } = place.StartTime;

    /// <summary>When it is done; 0 while it waits.</summary>
    public int finishTime { get; } = place.FinishTime;
}
