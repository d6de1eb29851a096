namespace Pellorin.Map;

/// <summary>The ship with which the first settlers came.</summary>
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
