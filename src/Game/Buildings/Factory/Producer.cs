namespace Pellorin.Buildings;

/// <summary>The item that a factory is producing, with a countdown of the remaining time.</summary>
public sealed class Producer : FactoryProduct
{
    public delegate void TimeChangeHandler(Producer sender);

    TimeChangeHandler? timeChange;

    /// <summary>
    /// Creates the item that is produced in the given slot, and starts its countdown unless the item is already finished.
    /// </summary>
    public Producer(QueueData slot) : base(slot)
    {
        if (remainingTime > 0)
            TimeManager.instance!.SecondPulse += TimeManager_SecondPulseHandler;
    }

    /// <summary>Raised once a second while the item is being produced, and once more when the item is finished.</summary>
    public event TimeChangeHandler? TimeChange
    {
        add => Subscribers.AddOnce(ref timeChange, value);
        remove => Subscribers.Remove(ref timeChange, value);
    }

    /// <summary>The remaining production time in seconds, or 0 or less once the item is finished.</summary>
    public int remainingTime => finishTime - TimeManagerCore.UtcNowTimestamp;

    public int elapsedTime => productionTime - remainingTime;

    /// <summary>Returns the price in gems for finishing the item now.</summary>
    public int GetGemForFinish() => TimeManager.instance!.CalculateTimeToGem(productionTime, remainingTime, isConstruction: false);

    public void Close()
    {
        timeChange = null;
        TimeManager.instance?.SecondPulse -= TimeManager_SecondPulseHandler;
    }

    void TimeManager_SecondPulseHandler(TimeManager sender, Events.TimeChangeEventArgs args)
    {
        timeChange.Raise(handler => handler(this));
        if (args.utcNow >= finishTime)
            Close();
    }
}
