namespace Pellorin.Store;

/// <summary>Chartboost. It tells only of videos that were watched to their end.</summary>
sealed class ChartboostAdsService : IAdsService
{
    const string DefaultLocation = "Default";

    /// <summary>It can be made only once in a process, and so outlives the session.</summary>
    static IVideoNetwork? network;

    static ChartboostAdsService() => App.Starting += () => network = null;

    public void Initialize()
    {
        if (network != null)
            return;
        var config = AppController.instance!.appConfig;
        network = IVideoNetwork.Open();
        network?.Initialize($"{config.chartboost_app_id}:{config.chartboost_app_signature}", () => Qeltlogger.Log("Chartboost didInitialize"));
    }

    public void RequestForRewardVideoAd()
    {
        if (!IsRewardVideoAvailable())
            network?.Load(DefaultLocation);
    }

    public bool IsRewardVideoAvailable() => network?.IsReady == true;

    public void ShowRewardVideo(Action<bool> onFinishedResultAction)
    {
        Qeltlogger.Log("Chartboost ShowRewardVideo ");
        if (IsRewardVideoAvailable())
            network!.Show(rewarded: () => onFinishedResultAction(true));
    }
}
