namespace Pellorin.Buildings;

/// <summary>The item that a factory is working on, with its countdown.</summary>
public sealed class Producer : FactoryProduct
{
    public delegate void TimeChangeHandler(Producer sender);

    TimeChangeHandler? timeChange;

    /// <summary>What is finished already never ticks.</summary>
    public Producer(QueueData place) : base(place)
    {
        if (remainingTime > 0)
            TimeManager.instance!.SecondPulse += TimeManager_SecondPulseHandler;
    }

    /// <summary>Another second has passed. The last time it comes, none remains.</summary>
    public event TimeChangeHandler? TimeChange
    {
        add => Subscribers.AddOnce(ref timeChange, value);
        remove => Subscribers.Remove(ref timeChange, value);
    }

    /// <summary>Seconds; below 0 once it is finished.</summary>
    public int remainingTime => finishTime - TimeManagerCore.UtcNowTimestamp;

    public int elapsedTime => productionTime - remainingTime;

    /// <summary>The gems that finish it now.</summary>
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
