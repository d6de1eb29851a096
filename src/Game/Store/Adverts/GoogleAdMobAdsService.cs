namespace Pellorin.Store;

/// <summary>Shows advert videos from the network Google AdMob.</summary>
/// <remarks>Each video is an object of its own. The network reports the reward and the end of a video separately.</remarks>
sealed class GoogleAdMobAdsService : IAdsService
{
    /// <summary>How long the game waits for the player's reward after an advert video has closed.</summary>
    /// <remarks>The network may report the reward later than the end of the video.</remarks>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(1);

    readonly string rewardedAdUnitId = AppController.instance!.appConfig.admob_rewarded_ad_unit_id;
    IVideoNetwork? rewardedAd;
    TaskCompletionSource<bool> adTcs = new();
    bool adMobInitialized;

    public void Initialize() => IVideoNetwork.Open()?.Initialize("", () =>
    {
        Qeltlogger.Log("GoogleAdMobAdsService: initialize finished.");
        adMobInitialized = true;
        RequestForRewardVideoAd();
    });

    public void RequestForRewardVideoAd() => RequestForRewardVideoAd(force: false);

    public bool IsRewardVideoAvailable() => rewardedAd?.IsReady == true;

    public void ShowRewardVideo(Action<bool> onFinishedResultAction) => Show(onFinishedResultAction).LogFailure(this);

    /// <summary>Asks the advert network to load a video, unless this was done before and <paramref name="force"/> is false.</summary>
    /// <param name="force">Whether to ask even if there is a video, because that video has already been shown.</param>
    void RequestForRewardVideoAd(bool force)
    {
        if (!adMobInitialized || (rewardedAd != null && !force))
            return;
        Qeltlogger.Log("GoogleAdMobAdsService: RequestForRewardVideoAd()");
        rewardedAd = IVideoNetwork.Open();
        rewardedAd?.Load(rewardedAdUnitId);
    }

    async Task Show(Action<bool> callback)
    {
        if (!IsRewardVideoAvailable())
            return;
        adTcs = new();
        rewardedAd!.Show(RewardedAd_OnUserEarnedReward, _ => RewardedAd_OnAdClosed().LogFailure(this));
        callback(await adTcs.Task);
    }

    void RewardedAd_OnUserEarnedReward()
    {
        Qeltlogger.Log("GoogleAdMobAdsService: UserEarnedReward");
        adTcs.TrySetResult(true);
    }

    async Task RewardedAd_OnAdClosed()
    {
        Qeltlogger.Log("GoogleAdMobAdsService: AdClosed");
        await Task.Delay(patience, App.Clock);
        adTcs.TrySetResult(false);
        Qeltlogger.Log("GoogleAdMobAdsService: Will request for new reward video.");
        RequestForRewardVideoAd(force: true);
    }
}
