namespace Pellorin.Map;

/// <summary>Displays the spaceship in which the first settlers arrived.</summary>
public sealed class SpaceshipBodyDecorator : BodyDecorator
{
    public void StartLandingAnimation()
    {
        if (skeletonAnimation?.State is not { } state)
            return;
        state.Set(0, "landing", loop: false);
        state.Queue(0, "idle", loop: true);
    }
}
