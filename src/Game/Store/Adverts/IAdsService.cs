namespace Pellorin.Store;

/// <summary>An advert network from which the game shows videos and banners to the player.</summary>
public interface IAdsService
{
    void Initialize();

    /// <summary>Asks the advert network to load a video.</summary>
    void RequestForRewardVideoAd();

    bool IsRewardVideoAvailable();

    /// <summary>Shows the loaded advert video, and passes to the callback whether the player has watched it to its end.</summary>
    /// <param name="onFinishedResultAction">Called at most once.</param>
    void ShowRewardVideo(Action<bool> onFinishedResultAction);

    /// <summary>
    /// Asks the advert network to load a banner. The component <paramref name="adHost"/> must exist until the network has answered.
    /// </summary>
    void RequestForNativeBannerAd(Component adHost)
    {
    }

    bool IsNativeBannerAdAvailable() => false;

    /// <summary>Returns the loaded advert banner as an object of the network's own type, or null if there is none.</summary>
    object? GetNativeBannerAd() => null;
}
