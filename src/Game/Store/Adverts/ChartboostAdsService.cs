namespace Pellorin.Store;

/// <summary>Shows advert videos from the network Chartboost.</summary>
/// <remarks>The game is notified only of videos that the player has watched to their end.</remarks>
sealed class ChartboostAdsService : IAdsService
{
    const string DefaultLocation = "Default";

    /// <summary>The client of the advert network Chartboost, which is created only once and kept when the game reloads.</summary>
    /// <remarks>The network does not allow a second client until the game is closed.</remarks>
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
