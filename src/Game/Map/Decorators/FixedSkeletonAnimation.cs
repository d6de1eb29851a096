namespace Pellorin.Map;

/// <summary>An animated drawing on the city's map, which moves only while it is visible.</summary>
/// <remarks>The drawing can also skip frames. This keeps hundreds of such drawings fast.</remarks>
public sealed class FixedSkeletonAnimation : SkeletonAnimation
{
    int animationFrameCounter;

    /// <summary>Whether the drawing has not been updated yet.</summary>
    /// <remarks>The first update takes place even while the drawing is out of view, to set its pose.</remarks>
    bool isFirstFrame = true;

    /// <summary>Whether the drawing was visible in the last frame.</summary>
    /// <remarks>The first frame always counts as visible.</remarks>
    public bool visibled { get; private set; }

    /// <summary>Whether the animation that was set last plays in an endless loop.</summary>
    public bool hasLoopAnimation { get; private set; }

    public bool animationPaused { get; set; }

    /// <summary>
    /// Calculates how many frames pass from one update of the animation to the next, or null to update it in every frame.
    /// </summary>
    public Func<int>? AnimationFrameSkipRatioCalculator { get; set; }

    public int AnimationFrameSkipRatio => AnimationFrameSkipRatioCalculator?.Invoke() ?? 1;

    bool IsStepFrame => visibled && animationFrameCounter % AnimationFrameSkipRatio == 0;

    public TrackEntry? SetAnimation(string animationName, bool hasLoopAnimation, int trackIndex = 0)
    {
        this.hasLoopAnimation = hasLoopAnimation;
        Skeleton?.SetToSetupPose();
        var entry = State?.Set(trackIndex, animationName, hasLoopAnimation);
        if (entry != null && hasLoopAnimation)
            // Start at a random time. Otherwise all buildings of a type would move in unison.
            entry.TrackTime = Random.Shared.NextSingle() * entry.Duration;
        // The drawing may be visible before its next update. In its original pose, it shows all parts, also those that the animation hides,
        // such as the gift box on a construction site.
        Step(0);
        Skeleton?.Arrange();
        return entry;
    }

    /// <summary>
    /// Jumps to a position in the current animation, from 0 (start) to 1 (end). The animation stops there unless <paramref name="resume"/>
    /// is true.
    /// </summary>
    public void Goto(float percent, bool resume, int trackIndex = 0)
    {
        if (State == null)
            return;
        State.TimeScale = 0;
        if (State.Current(trackIndex) is not { } entry)
        {
            Log.Error($"{this} does nothing on track {trackIndex}.");
            return;
        }
        entry.TrackTime = percent * entry.Duration;
        if (resume)
            State.TimeScale = 1;
    }

    /// <summary>Sets whether the drawing counts as visible, so that its animation is updated.</summary>
    /// <remarks>
    /// A new drawing that must move immediately needs this call, because visibility is otherwise only checked in the next frame.
    /// </remarks>
    public void SetVisibled(bool value)
    {
        if (value && !visibled)
            (isFirstFrame, animationFrameCounter) = (false, 0);
        visibled = value;
    }

    public override void OnFrame()
    {
        animationFrameCounter++;
        SetVisibled(IsVisible || isFirstFrame);
        if (!visibled)
            return;
        TimeScale = AnimationFrameSkipRatio;
        if (IsStepFrame)
            base.OnFrame();
    }

    public override void OnLateFrame()
    {
        if (IsStepFrame && !animationPaused)
            base.OnLateFrame();
    }
}
