namespace Pellorin.Store;

/// <summary>An advert network from which the game shows videos and banners to the player.</summary>
public interface IAdsService
{
    void Initialize();

    /// <summary>Asks the advert network to load a video.</summary>
    void RequestForRewardVideoAd();

    bool IsRewardVideoAvailable();

    /// <summary>Shows an advert video to the player.</summary>
    /// <param name="onFinishedResultAction">Receives whether the player has watched the video to its end. Called at most once.</param>
    void ShowRewardVideo(Action<bool> onFinishedResultAction);

    /// <summary>Asks the advert network to load a banner.</summary>
    /// <param name="adHost">A component that exists at least as long as the request.</param>
    void RequestForNativeBannerAd(Component adHost)
    {
    }

    bool IsNativeBannerAdAvailable() => false;

    /// <summary>Returns the loaded banner as an object of the advert network's own type, or null if there is none.</summary>
    object? GetNativeBannerAd() => null;
}
