namespace Pellorin.Hud;

/// <summary>A counter that waits beyond the screen's edge, and slides in for a while when the player wins something.</summary>
public abstract class AnimatedIndicator : Indicator
{
    /// <summary>Seconds after the last gain.</summary>
    const float visibilityDuration = 3;

    const float entranceDuration = 1;
    const float exitDuration = 1;

    bool goingIn;

    /// <summary>Its height is where the counter shows; items fly to it.</summary>
    public Box visiblePositionRect { get; protected init; } = new(0, 0);

    protected Box initialPositionRect { get; init; } = new(0, 0);

    protected void Player_AchieveHappen(Player sender, PlayerEvent.PlayerAchieveHappenArgs args)
    {
        GoIn();
        CancelDelay(GoOut);
        Delay(GoOut, visibilityDuration);
    }

    void GoIn()
    {
        if (goingIn)
            return;
        goingIn = true;
        App.Tweens.Stop(SceneObject);
        App.Tweens.Value(SceneObject, initialPositionRect.Position.Y, visiblePositionRect.Position.Y, UpdateYFromValue, entranceDuration);
    }

    void GoOut()
    {
        goingIn = false;
        App.Tweens.Value(SceneObject, Transform.Position.Y, initialPositionRect.Position.Y, UpdateYFromValue, exitDuration, Ease.InExpo);
    }

    void UpdateYFromValue(float input) => Transform.Position = initialPositionRect.Position with { Y = input };
}
