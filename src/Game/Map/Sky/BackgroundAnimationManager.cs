namespace Pellorin.Map;

/// <summary>Shows the sky behind the city, and now and then something that passes there.</summary>
public sealed class BackgroundAnimationManager : LoadingStateHandler
{
    /// <summary>In seconds.</summary>
    const float animationFrequency = 15;

    /// <summary>What passes. Its motions are called "1", "2" and so on.</summary>
    public required FixedSkeletonAnimation skeletonAnimation { get; init; }

    public required Sky background { get; init; }

    int GetAnimationsCount =>
        skeletonAnimation.Data is { } data ? Enumerable.Range(1, 1000).TakeWhile(number => data.HasAnimation(number.ToString())).Count() : 0;

    protected override Task OnMapLoaded()
    {
        Repeat(PlayRandomAnimation, animationFrequency, animationFrequency);
        SetBackgroundImage();
        BackgroundManager.OnChangeValueBackground += SetBackgroundImage;
        return base.OnMapLoaded();
    }

    protected override void OnDestroyed() => BackgroundManager.OnChangeValueBackground -= SetBackgroundImage;

    void SetBackgroundImage() =>
        background.Show(BackgroundManager.instance is { darkLightState: 1 } ? "background2" : "background3").LogFailure(this);

    /// <summary>Each has a track of its own, and is never interrupted.</summary>
    void PlayRandomAnimation()
    {
        if (GetAnimationsCount is not (> 0 and var count) || skeletonAnimation.State is not { } state)
            return;
        var track = Random.Shared.Next(count);
        if (state.Current(track) is not { } current || current.TrackTime >= current.Duration)
            state.Set(track, (track + 1).ToString(), loop: false).MixDuration = 0;
    }
}
