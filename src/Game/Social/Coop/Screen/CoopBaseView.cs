namespace Pellorin.Social;

/// <summary>The base class for the views of the ship race, with a countdown to the start or end of the race.</summary>
public abstract class CoopBaseView : DravelObject
{
    protected TextLocalization timeText { get; } = new();

    /// <summary>The countdown to the start or end of the ship race, with a ticking clock beside it.</summary>
    protected SceneObject time { get; private set; } = null!;

    public virtual void SetData() => SetCounter();

    protected SceneObject BuildTime() => time = new("Time", new Box(230, 56))
    {
        Kit.Picture("counter"),
        new Row { Padding = new(8, 4, 18, 6), Spacing = 8, Align = Anchor.Center },
        TribeClock.Build(44),
        new SceneObject("Text", Box.Fill()) { Kit.Caption(25), timeText },
    };

    protected void SetCounter()
    {
        StopCountdown();
        if (_coopManager.GetRemainingTimeOfState() is var left and >= 0)
            StartCountdown(left, CountdownWaitingCallback, autoStop: true);
    }

    protected override void OnDeactivated() => StopCountdown();

    void CountdownWaitingCallback(int remaining, int elapsed, int total) =>
        timeText.SetText(false, Toolbox.ConvertToTimeFormat(Math.Max(0, remaining)));
}
