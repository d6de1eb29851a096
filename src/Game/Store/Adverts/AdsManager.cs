using System.Net;

namespace Pellorin.Store;

/// <summary>Shows adverts: videos that the player can watch instead of paying a few gems, and banners in the player's inbox.</summary>
/// <remarks>The number of videos per day is limited. The game rules define the advert networks.</remarks>
public sealed class AdsManager : LoadingStateHandler
{
    /// <summary>The enabled networks for advert videos, in order of priority. Null if advert videos are turned off.</summary>
    /// <remarks>
    /// Also null until the loading page has closed. Advert videos are off if the game rules have no list of networks for them.
    /// </remarks>
    List<IAdsService>? rewardVideoAdProviders;

    /// <summary>The enabled networks for advert banners, in order of priority. Null if advert banners are turned off.</summary>
    /// <remarks>
    /// Also null until the loading page has closed. Advert banners are off if the game rules have no list of networks for them.
    /// </remarks>
    List<IAdsService>? nativeBannerAdProviders;

    /// <summary>The day for which the game counts the watched advert videos, or an empty string if the player has watched none.</summary>
    string lastDateWithARewardVideoAdImpresssion = "";

    int numberOfRewardVideosDisplayedToday, rewardVideoDailyLimit;

    /// <summary>Raised when an advert video may have become available.</summary>
    /// <remarks>At present it is never raised, because nothing calls <see cref="RewardVideoBecameAvailable"/>.</remarks>
    public event EventHandler? OnRewardVideoBecomeAvailable;

    public static AdsManager? Instance => Single<AdsManager>.Instance;

    /// <summary>The current date as text, in the time zone of the player's device.</summary>
    /// <remarks>The server may use another time zone.</remarks>
    static string Today => App.Clock.GetLocalNow().ToString("d");

    /// <summary>Returns an event parameter that tells the server how many gems the player has saved by watching an advert video.</summary>
    /// <remarks>The value is null if there was no video.</remarks>
    public static (string, object?) VideoGemsParameter(int? gems) => (AppConfig.DEF_WATCHED_TAPSELL_VIDEO, gems > 0 ? gems : null);

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        var question = new ExecutionContext("adsController");
        rewardVideoDailyLimit = _scriptEngine.GetVariable("@numberOfShow", question).AsInt;
        question.Arguments["market"] = new(_appController.market.ToString());

        nativeBannerAdProviders = ReadProviders("@nativeBannerAdProviders", "Native banner ad", question, _ => new TapsellService());
        nativeBannerAdProviders?.ForEach(provider => provider.Initialize());
        RequestForNativeBannerAds();

        LoadRewardVideoAdData();
        Qeltlogger.Log($"Daily limit for Reward Videos is : {rewardVideoDailyLimit}");
        rewardVideoAdProviders = ReadProviders("@adsVariablesPriortyByOS", "reward video ad", question, MakeVideoService);
        Qeltlogger.Log("Initializing all reward video ad services");
        rewardVideoAdProviders?.ForEach(provider => provider.Initialize());
        RequestForRewardVideoAds();
    }

    /// <summary>Whether the player can watch an advert video instead of paying the given number of gems.</summary>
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

    /// <summary>Whether the player may watch another advert video today, according to the server.</summary>
    /// <remarks>
    /// The local server always agrees. Another server may also count the videos on the player's other devices. If the server refuses, the
    /// game offers no more videos until tomorrow.
    /// </remarks>
    public async Task<bool> CanWatchAnyMoreRewardVideosToday()
    {
        var answer = await SendRequestWrapper.SendAsync(_appController.baseURL + "ads/canWatchAnyMoreVideoAdsToday", "",
            Request.RequestType.POST, reloadOnServerFailure: true);
        if (IsDestroyed)
            // The session has ended while the server was answering.
            return false;
        if (answer.response == HttpStatusCode.OK)
            return true;
        LogManager.Refuse("cant_see_any_more_videos_today");
        StopShowingRewardVideosForToday();
        return false;
    }

    /// <summary>Shows an advert video, and passes to the callback whether the player has watched it to its end.</summary>
    /// <remarks>The video comes from the first advert network that has loaded one.</remarks>
    /// <param name="callback">Some networks do not call it if the player has not watched the video to its end.</param>
    public void ShowRewardVideo(Action<bool> callback) =>
        rewardVideoAdProviders?.Find(provider => provider.IsRewardVideoAvailable())?.ShowRewardVideo(callback);

    /// <summary>Increases the number of advert videos that the player has watched today.</summary>
    public void RewardVideoAdDisplayComplete()
    {
        Qeltlogger.Log("Reward Video Ad display is complete.");
        // This call resets the count if midnight has passed during the video.
        RewardVideoAdDailyLimitPassed();
        Keep(numberOfRewardVideosDisplayedToday + 1, Today);
    }

    /// <summary>Whether the player has reached the daily limit of advert videos.</summary>
    /// <remarks>Resets the number of watched videos when a new day has begun.</remarks>
    public bool RewardVideoAdDailyLimitPassed()
    {
        if (lastDateWithARewardVideoAdImpresssion == Today)
            return numberOfRewardVideosDisplayedToday >= rewardVideoDailyLimit;
        if (lastDateWithARewardVideoAdImpresssion != "")
            Keep(0, "");
        return false;
    }

    public void StopShowingRewardVideosForToday() => Keep(rewardVideoDailyLimit, Today);

    /// <summary>Whether an advert network has loaded a video that the player can watch.</summary>
    /// <remarks>If not, all networks are asked to load one.</remarks>
    public bool IsARewardVideoAvailable()
    {
        if (rewardVideoAdProviders?.Exists(provider => provider.IsRewardVideoAvailable()) == true)
            return true;
        RequestForRewardVideoAds();
        return false;
    }

    /// <summary>Whether an advert network has loaded a banner that the game can show.</summary>
    /// <remarks>If not, all networks are asked to load one.</remarks>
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

    /// <summary>
    /// Creates the advert networks that are enabled in the given list of the game rules, such as the list for videos, in order of priority.
    /// Returns null if the rules have no such list, which turns off this type of advert.
    /// </summary>
    /// <param name="kind">What the log calls this type of advert.</param>
    static List<IAdsService>? ReadProviders(string list, string kind, ExecutionContext question, Func<string, IAdsService?> make)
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
        providers.ForEach(provider => Qeltlogger.Log($"Loading {provider.GetType().Name} as a {kind} provider"));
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
