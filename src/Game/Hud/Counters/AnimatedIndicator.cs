namespace Pellorin.Hud;

/// <summary>
/// A counter that slides in from the edge of the window for a few seconds when the player receives something, or has no space for it.
/// </summary>
public abstract class AnimatedIndicator : Indicator
{
    /// <summary>The time in seconds that the counter stays visible after the player has last received something.</summary>
    const float visibilityDuration = 3;

    const float entranceDuration = 1;
    const float exitDuration = 1;

    bool goingIn;

    /// <summary>The position of the counter while it is visible.</summary>
    /// <remarks>Received items fly to this position.</remarks>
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
