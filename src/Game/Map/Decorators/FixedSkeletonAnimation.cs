namespace Pellorin.Map;

/// <summary>
/// A skeleton of the city. It moves only while somebody can see it, and then only in every so many frames, by as many
/// frames' time: that keeps hundreds of them cheap.
/// </summary>
public sealed class FixedSkeletonAnimation : SkeletonAnimation
{
    int animationFrameCounter;

    /// <summary>Poses it once, even where nobody looks.</summary>
    bool isFirstFrame = true;

    /// <summary>It counted as seen in the last frame.</summary>
    public bool visibled { get; private set; }

    /// <summary>The last animation goes round and round.</summary>
    public bool hasLoopAnimation { get; private set; }

    public bool animationPaused { get; set; }

    /// <summary>Tells how many frames one step is for; without it, each frame has its own.</summary>
    public Func<int>? AnimationFrameSkipRatioCalculator { get; set; }

    public int AnimationFrameSkipRatio => AnimationFrameSkipRatioCalculator?.Invoke() ?? 1;

    bool IsStepFrame => visibled && animationFrameCounter % AnimationFrameSkipRatio == 0;

    public TrackEntry? SetAnimation(string animationName, bool hasLoopAnimation, int trackIndex = 0)
    {
        this.hasLoopAnimation = hasLoopAnimation;
        Skeleton?.SetToSetupPose();
        var entry = State?.Set(trackIndex, animationName, hasLoopAnimation);
        if (entry != null && hasLoopAnimation)
            entry.TrackTime = Random.Shared.NextSingle() * entry.Duration; // or all of a kind would move in step
        return entry;
    }

    /// <summary>Jumps to a part of what the track does, and stops there unless it shall go on.</summary>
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

    /// <summary>For a skeleton that comes late and shall move at once.</summary>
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
