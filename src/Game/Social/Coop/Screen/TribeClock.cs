/*
 * Runs a chain of ticks in which PlayAnimation animates the hand and the frame, then schedules
 * itself again through Delay. Activation starts the chain from a fixed pose and deactivation ends
 * it. A change of the ship race state stops the chain and starts it again if the clock is active.
 */
namespace Pellorin.Social;

/// <summary>An animated clock beside the countdown of the ship race, whose hand moves once a second.</summary>
/// <remarks>The clock restarts when the player's state in the ship race changes.</remarks>
public sealed class TribeClock : DravelObject
{
    const float tickAnimationLength = 0.3f, tickLength = 1, Step = 30;

    SceneObject hourHand = null!, frame = null!;

    public static SceneObject Build(float size)
    {
        var clock = new TribeClock();
        return new("Clock", new Box(size, size))
        {
            clock,
            (clock.frame = new("Frame", Box.Fill()) { Kit.Picture("clock-face") }),
            (clock.hourHand = new("Hand", Box.Fill()) { Kit.Picture("clock-hand") }),
        };
    }

    protected override Task OnCreated()
    {
        _coopManager.OnCoopStateChange += Restart;
        return base.OnCreated();
    }

    protected override void OnActivated() => StartAnimation();

    protected override void OnDeactivated() => StopAnimation();

    protected override void OnDestroyed() => CoopManager.instance?.OnCoopStateChange -= Restart;

    void Restart(CoopManager.CoopState state)
    {
        // Without this stop, the pending tick would continue beside the new one, and the hand
        // would move twice a second.
        StopAnimation();
        if (IsActive)
            StartAnimation();
    }

    void StartAnimation()
    {
        (hourHand.Transform.LocalRotation, frame.Transform.LocalScale) = (0, new(1, 1, 1));
        PlayAnimation();
    }

    void StopAnimation()
    {
        // Both calls are needed: the first cancels the next tick, the second ends the movement in
        // progress.
        CancelDelay(PlayAnimation);
        App.Tweens.Stop(SceneObject);
    }

    void PlayAnimation()
    {
        // Keeps the angle bounded: after twelve steps the hand is at -360, which becomes 0, so the
        // next tick turns it from 0 to -30.
        var angle = hourHand.Transform.LocalRotation % 360;
        App.Tweens.Value(SceneObject, angle, angle - Step, degree => hourHand.Transform.LocalRotation = degree, tickAnimationLength,
            Ease.OutBack);
        App.Tweens.Value(SceneObject, 0.95f, 1, SetFrameScale, tickAnimationLength / 3, Ease.InOutCubic);
        // The frame grows during the first 0.1 seconds and shrinks during the next 0.1, so it
        // rests at 0.95 between ticks.
        App.Tweens.Value(SceneObject, 1, 0.95f, SetFrameScale, tickAnimationLength / 3, Ease.InOutCubic, delay: tickAnimationLength / 3);
        Delay(PlayAnimation, tickLength);
    }

    void SetFrameScale(float scale) => frame.Transform.LocalScale = new(scale, scale, 1);
}
