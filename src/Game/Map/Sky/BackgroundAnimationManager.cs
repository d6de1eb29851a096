namespace Pellorin.Map;

/// <summary>Shows the light or dark sky behind the city, and regularly plays an animation of something that passes in the sky.</summary>
public sealed class BackgroundAnimationManager : LoadingStateHandler
{
    /// <summary>The time between two animations in the sky, in seconds.</summary>
    const float animationFrequency = 15;

    /// <summary>The drawing of everything that can pass in the sky behind the city.</summary>
    /// <remarks>Its animations are named "1", "2" and so on.</remarks>
    public required FixedSkeletonAnimation skeletonAnimation { get; init; }

    public required Sky background { get; init; }

    int GetAnimationsCount =>
        skeletonAnimation.Data is { } data
            ? Enumerable.Range(1, 1000).TakeWhile(number => data.HasAnimation(number.ToString())).Count() : 0;

    protected override Task OnSceneLoaded()
    {
        Repeat(PlayRandomAnimation, animationFrequency, animationFrequency);
        SetBackgroundImage();
        BackgroundManager.OnChangeValueBackground += SetBackgroundImage;
        return base.OnSceneLoaded();
    }

    protected override void OnDestroyed() => BackgroundManager.OnChangeValueBackground -= SetBackgroundImage;

    void SetBackgroundImage() =>
        background.Show(BackgroundManager.instance is { darkLightState: 1 } ? "background2" : "background3").LogFailure(this);

    /// <summary>Plays a random animation in the sky, unless the chosen animation is still running.</summary>
    /// <remarks>Different animations can run at the same time, because each has its own track.</remarks>
    void PlayRandomAnimation()
    {
        if (GetAnimationsCount is not (> 0 and var count) || skeletonAnimation.State is not { } state)
            return;
        var track = Random.Shared.Next(count);
        if (state.Current(track) is not { } current || current.TrackTime >= current.Duration)
            state.Set(track, (track + 1).ToString(), loop: false).MixDuration = 0;
    }
}
