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
        App.Tweens.Value(SceneObject, 0, 1, UpdateYFromValue, entranceDuration);
    }

    void GoOut()
    {
        goingIn = false;
        App.Tweens.Value(SceneObject, 1, 0, UpdateYFromValue, exitDuration, Ease.InExpo);
    }

    /// <summary>Places the counter between its hidden position (input 0) and its visible position (input 1).</summary>
    /// <remarks>Both positions move if the size of the window changes, so they are read in every frame.</remarks>
    void UpdateYFromValue(float input) =>
        Transform.Position = Vector3.Lerp(initialPositionRect.Position, visiblePositionRect.Position, input);
}
