using static Pellorin.Buildings.Building;

namespace Pellorin.Map;

/// <summary>Displays the trade center, where the player buys goods.</summary>
/// <remarks>The building alternates between two idle animations. During an upgrade, there is no trader and no ship.</remarks>
public sealed class TradecenterDecorator : BodyDecorator
{
    int animationCounter;
    bool isInLoop;

    protected override void UpdateSkelSkinWithLevel() => ResetAnimation();

    protected override void ResetAnimation()
    {
        if (skeletonAnimation?.State is not { } state)
            return;
        if (building!.level == 0 || building.state == State.underConstruction)
            state.Set(0, "sleeping", loop: true);
        else if (!isInLoop)
        {
            isInLoop = true;
            state.Set(0, $"idle{animationCounter % 2}", loop: false);
            state.Completed += AnimationState_Complete;
        }
    }

    void AnimationState_Complete(TrackEntry entry)
    {
        skeletonAnimation!.State!.Completed -= AnimationState_Complete;
        isInLoop = false;
        animationCounter++;
        ResetAnimation();
    }
}
