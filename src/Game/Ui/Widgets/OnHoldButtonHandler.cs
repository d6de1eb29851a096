namespace Pellorin.Ui;

/// <summary>Repeats an action, faster and faster, while the player holds a button. Nothing in the game uses it.</summary>
public sealed class OnHoldButtonHandler(Action message) : Component
{
    /// <summary>The time in seconds since the repetition last became faster.</summary>
    float timer;

    float interval;

    public float delay { get; init; } = 0.75f;
    public float maxInterval { get; init; } = 0.1f;
    public float minInterval { get; init; } = 0.02f;

    /// <summary>The time in seconds after which the repetition becomes faster.</summary>
    public float reductionTime { get; init; } = 0.3f;

    /// <summary>The number of times that the repetition becomes faster until it reaches its highest speed.</summary>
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
