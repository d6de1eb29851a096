namespace Pellorin.Ui;

/// <summary>Does something again and again, ever faster, from the start of a hold to its end. Nothing in the game uses it.</summary>
public sealed class OnHoldButtonHandler(Action message) : Component
{
    /// <summary>Seconds at the present speed.</summary>
    float timer;

    float interval;

    public float delay { get; init; } = 0.75f;
    public float maxInterval { get; init; } = 0.1f;
    public float minInterval { get; init; } = 0.02f;

    /// <summary>Seconds until the next, higher speed.</summary>
    public float reductionTime { get; init; } = 0.3f;

    /// <summary>Speeds between the lowest and the highest.</summary>
    public float step { get; init; } = 3;

    public void OnHoldStart()
    {
        OnHoldEnd();
        (timer, interval) = (0, maxInterval);
        Delay(Hold, delay);
    }

    public void OnHoldEnd() => CancelDelay(Hold);

    void Hold()
    {
        Delay(Hold, interval);
        timer += interval;
        if (timer > reductionTime)
            (timer, interval) = (0, Math.Max(minInterval, interval - (maxInterval - minInterval) / step));
        message();
    }
}
