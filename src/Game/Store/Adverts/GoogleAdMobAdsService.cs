namespace Pellorin.Store;

/// <summary>Google AdMob. Each of its videos is an object of its own, and tells of the reward and of its end separately.</summary>
sealed class GoogleAdMobAdsService : IAdsService
{
    /// <summary>The reward may come as long after the end.</summary>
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

    /// <param name="force">Also if there is a video, which has been shown.</param>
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
