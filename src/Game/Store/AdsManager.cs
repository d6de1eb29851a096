using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Store;

/// <summary>Adverts that pay a small price in gems. No network is connected yet.</summary>
public sealed class AdsManager : LoadingStateHandler
{
    /// <summary>A video has been loaded and can be shown.</summary>
    public event Action? OnRewardVideoBecomeAvailable
    {
        add { }
        remove { }
    }

    public static AdsManager? Instance => Single<AdsManager>.Instance;

    /// <summary>Whether a video can be watched in place of so many gems.</summary>
    public bool CanShowRewardVideoAd(int gemCount) => false;

    public Task<bool> CanWatchAnyMoreRewardVideosToday() => Task.FromResult(false);

    /// <param name="callback">Hears whether the video was watched to its end.</param>
    public void ShowRewardVideo(Action<bool> callback) => callback(false);

    /// <summary>Counts a video that was watched to its end.</summary>
    public void RewardVideoAdDisplayComplete()
    {
    }
}
