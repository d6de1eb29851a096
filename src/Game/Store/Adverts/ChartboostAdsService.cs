namespace Pellorin.Store;

/// <summary>
/// Shows videos from the advert network Chartboost, which reports only those videos that the player has watched to their end.
/// </summary>
sealed class ChartboostAdsService : IAdsService
{
    const string DefaultLocation = "Default";

    /// <summary>
    /// The client of the advert network. It can be created only once until the game is closed, so it is kept when the game reloads.
    /// </summary>
    static IVideoNetwork? network;

    static ChartboostAdsService() => App.Starting += () => network = null;

    public void Initialize()
    {
        if (network != null)
            return;
        var config = AppController.instance!.appConfig;
        network = IVideoNetwork.Open();
        network?.Initialize($"{config.chartboost_app_id}:{config.chartboost_app_signature}",
            () => Qeltlogger.Log("Chartboost didInitialize"));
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
