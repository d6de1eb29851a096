namespace Pellorin.Store;

/// <summary>Shows advert videos from the network of the game engine's vendor.</summary>
/// <remarks>Only two of the game's servers have an account there.</remarks>
sealed class EngineAdsService : IAdsService
{
    const string Placement = "rewardedVideo";

    IVideoNetwork? network;

    public void Initialize()
    {
        var config = AppController.instance!.appConfig;
        if (!config.engineAds_game_id.TryGetValue(config.connection, out var game))
            return;
        network = IVideoNetwork.Open();
        network?.Initialize(game, () => Qeltlogger.Log("The engine's network is ready."));
    }

    public void RequestForRewardVideoAd() => network?.Load(Placement);

    public bool IsRewardVideoAvailable() => network?.IsReady == true;

    public void ShowRewardVideo(Action<bool> onFinishedResultAction)
    {
        Qeltlogger.Log("Showing a video of the engine's network.");
        network?.Show(closed: isCompleted =>
        {
            if (isCompleted)
                onFinishedResultAction(true);
        });
    }
}
