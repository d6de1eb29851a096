namespace Pellorin.Ui;

/// <summary>Repeats an action, faster and faster, while the player holds a button.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public sealed class OnHoldButtonHandler(Action message) : Component
{
    /// <summary>The time in seconds since the interval between two repetitions was last shortened.</summary>
    float timer;

    float interval;

    public float delay { get; init; } = 0.75f;
    public float maxInterval { get; init; } = 0.1f;
    public float minInterval { get; init; } = 0.02f;

    /// <summary>The time in seconds after which the interval between two repetitions is shortened.</summary>
    public float reductionTime { get; init; } = 0.3f;

    /// <summary>The number of times that the interval between two repetitions is shortened until it reaches its minimum.</summary>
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
