using Pellorin.Engine;
using Pellorin.Players;

namespace Pellorin.Hud;

/// <summary>A counter that waits outside the screen, and slides in for a while when the player wins something.</summary>
public abstract class AnimatedIndicator : Indicator
{
    /// <summary>Seconds after the last gain.</summary>
    protected const float visibilityDuration = 3;

    protected const float entranceDuration = 1;
    const float exitDuration = 1;

    bool goingIn;

    /// <summary>Where it stands while it shows. Items fly there.</summary>
    public Box visiblePositionRect { get; init; } = new(0, 0);

    public Box initialPositionRect { get; init; } = new(0, 0);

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
