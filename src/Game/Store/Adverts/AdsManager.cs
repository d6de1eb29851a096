using System.Net;

namespace Pellorin.Store;

/// <summary>
/// Adverts: videos that pay a small price in gems, some each day, and banners among the letters. The rules tell which networks
/// bring them.
/// </summary>
public sealed class AdsManager : LoadingStateHandler
{
    /// <summary>By priority. Null until the game begins, and where the rules have no such list.</summary>
    List<IAdsService>? rewardVideoAdProviders, nativeBannerAdProviders;

    /// <summary>The day to which the count belongs; "" if none was watched since it began.</summary>
    string lastDateWithARewardVideoAdImpresssion = "";

    int numberOfRewardVideosDisplayedToday, rewardVideoDailyLimit;

    /// <summary>A video may have become ready.</summary>
    public event EventHandler? OnRewardVideoBecomeAvailable;

    public static AdsManager? Instance => Single<AdsManager>.Instance;

    /// <summary>The player's day, not the server's.</summary>
    static string Today => App.Clock.GetLocalNow().ToString("d");

    /// <summary>For the server, with what the player got: the gems that a video paid in his place, if one did.</summary>
    public static (string, object?) Paid(int? gems) => (AppConfig.DEF_WATCHED_TAPSELL_VIDEO, gems > 0 ? gems : null);

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        var question = new ExecutionContext("adsController");
        rewardVideoDailyLimit = _scriptEngine.GetVariable("@numberOfShow", question).AsInt;
        question.Arguments["market"] = new(_appController.market.ToString());

        nativeBannerAdProviders = ReadProviders("@nativeBannerAdProviders", question, _ => new TapsellService());
        nativeBannerAdProviders?.ForEach(provider => provider.Initialize());
        RequestForNativeBannerAds();

        LoadRewardVideoAdData();
        Qeltlogger.Log($"Daily limit for Reward Videos is : {rewardVideoDailyLimit}");
        rewardVideoAdProviders = ReadProviders("@adsVariablesPriortyByOS", question, MakeVideoService);
        rewardVideoAdProviders?.ForEach(provider => provider.Initialize());
        RequestForRewardVideoAds();
    }

    /// <summary>Whether a video can be watched in place of so many gems.</summary>
    public bool CanShowRewardVideoAd(int gemCount)
    {
        if (RewardVideoAdDailyLimitPassed())
        {
            Qeltlogger.Log("Can't show Reward Video, passed the daily limit");
            return false;
        }
        if (!IsARewardVideoAvailable())
        {
            Qeltlogger.Log("No Reward Video is available from any network");
            return false;
        }
        return _player.gemsToReplaceByVideo >= gemCount;
    }

    /// <summary>Asks the server, which may know of videos on other devices. If it refuses, there are none until tomorrow.</summary>
    public async Task<bool> CanWatchAnyMoreRewardVideosToday()
    {
        var answer = await SendRequestWrapper.SendAsync(_appController.baseURL + "ads/canWatchAnyMoreVideoAdsToday", "",
            Request.RequestType.POST, reloadOnServerFailure: true);
        if (IsDestroyed)
            return false; // the session has ended meanwhile
        if (answer.response == HttpStatusCode.OK)
            return true;
        LogManager.Refuse("cant_see_any_more_videos_today");
        StopShowingRewardVideosForToday();
        return false;
    }

    /// <param name="callback">Hears whether the video was watched to its end. Some networks never call it if it was not.</param>
    public void ShowRewardVideo(Action<bool> callback) =>
        rewardVideoAdProviders?.Find(provider => provider.IsRewardVideoAvailable())?.ShowRewardVideo(callback);

    /// <summary>Counts a video that was watched to its end.</summary>
    public void RewardVideoAdDisplayComplete()
    {
        Qeltlogger.Log("Reward Video Ad display is complete.");
        RewardVideoAdDailyLimitPassed(); // midnight may have passed while it ran
        Keep(numberOfRewardVideosDisplayedToday + 1, Today);
    }

    /// <summary>Each day begins with none.</summary>
    public bool RewardVideoAdDailyLimitPassed()
    {
        if (lastDateWithARewardVideoAdImpresssion == Today)
            return numberOfRewardVideosDisplayedToday >= rewardVideoDailyLimit;
        if (lastDateWithARewardVideoAdImpresssion != "")
            Keep(0, "");
        return false;
    }

    public void StopShowingRewardVideosForToday() => Keep(rewardVideoDailyLimit, Today);

    /// <summary>If none is ready, all networks are asked for one.</summary>
    public bool IsARewardVideoAvailable()
    {
        if (rewardVideoAdProviders?.Exists(provider => provider.IsRewardVideoAvailable()) == true)
            return true;
        RequestForRewardVideoAds();
        return false;
    }

    /// <inheritdoc cref="IsARewardVideoAvailable"/>
    public bool IsNativeBannerAdAvailable()
    {
        if (nativeBannerAdProviders?.Exists(provider => provider.IsNativeBannerAdAvailable()) == true)
            return true;
        RequestForNativeBannerAds();
        return false;
    }

    public NativeAdDataWrapper? GetNativeBannerAd()
    {
        if (nativeBannerAdProviders?.Find(provider => provider.IsNativeBannerAdAvailable())?.GetNativeBannerAd() is { } advert)
            return new(advert);
        Qeltlogger.Log("Native Ads: No native ad was available");
        return null;
    }

    public void RewardVideoBecameAvailable(object? sender, EventArgs args) =>
        OnRewardVideoBecomeAvailable.Raise(handler => handler(sender, args));

    /// <summary>Those that are switched on, by priority. Rules without the list switch this kind of adverts off.</summary>
    static List<IAdsService>? ReadProviders(string list, ExecutionContext question, Func<string, IAdsService?> make)
    {
        OrderedDictionary<string, Variant>? entries = null;
        try
        {
            entries = _scriptEngine.GetVariable(list, question).AsMap;
        }
        catch (ArgumentException error)
        {
            Qeltlogger.LogWarning(error.Message);
        }
        if (entries == null)
            return null;
        List<IAdsService> providers = [.. entries.Values.Select(entry => entry.AsMap!)
            .Where(entry => entry["activation"].AsInt == 1)
            .OrderBy(entry => entry["priority"].AsInt)
            .Select(entry => make(entry["type"].AsString)).OfType<IAdsService>()];
        Qeltlogger.Log($"{list}: {string.Join(", ", providers.Select(provider => provider.GetType().Name))}");
        return providers;
    }

    static IAdsService? MakeVideoService(string type)
    {
        if (type == nameof(TapsellService))
        {
            Qeltlogger.LogWarning("TapsellService is not working on this version (2.2.0+). Will not initialize it.");
            return null;
        }
        if (_appController.isBrackwynBuild || type == nameof(GoogleAdMobAdsService))
            return _appController.isBrackwynBuild && type == nameof(GoogleAdMobAdsService) ? new GoogleAdMobAdsService() : null;
        return type switch
        {
            nameof(VungleAdsService) => new VungleAdsService(),
            nameof(EngineAdsService) => new EngineAdsService(),
            _ => new ChartboostAdsService(),
        };
    }

    void RequestForRewardVideoAds()
    {
        Qeltlogger.Log("Reward Video Ads: Requesting for Reward Video Ads in AdsManager");
        rewardVideoAdProviders?.ForEach(provider => provider.RequestForRewardVideoAd());
    }

    void RequestForNativeBannerAds()
    {
        Qeltlogger.Log("Native Ads: Requesting for Native Banner Ads in AdsManager");
        nativeBannerAdProviders?.ForEach(provider => provider.RequestForNativeBannerAd(this));
    }

    void Keep(int count, string date)
    {
        (numberOfRewardVideosDisplayedToday, lastDateWithARewardVideoAdImpresssion) = (count, date);
        SaveRewardVideoAdsData();
    }

    void SaveRewardVideoAdsData()
    {
        UserPrefs.SetInt(UserPrefs.prefKey.todays_displayed_ads_count, numberOfRewardVideosDisplayedToday);
        UserPrefs.SetString(UserPrefs.prefKey.last_date_with_a_reward_video_ad_impresssion, lastDateWithARewardVideoAdImpresssion);
    }

    void LoadRewardVideoAdData()
    {
        numberOfRewardVideosDisplayedToday = UserPrefs.GetInt(UserPrefs.prefKey.todays_displayed_ads_count, 0);
        lastDateWithARewardVideoAdImpresssion = UserPrefs.GetString(UserPrefs.prefKey.last_date_with_a_reward_video_ad_impresssion);
    }
}
