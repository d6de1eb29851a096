namespace Pellorin.Store;

/// <summary>An advert network, as the game uses it.</summary>
public interface IAdsService
{
    void Initialize();

    /// <summary>Asks the network to load a video.</summary>
    void RequestForRewardVideoAd();

    bool IsRewardVideoAvailable();

    /// <param name="onFinishedResultAction">Hears whether the video was watched to its end, at most once.</param>
    void ShowRewardVideo(Action<bool> onFinishedResultAction);

    /// <param name="adHost">Lives as long as the request.</param>
    void RequestForNativeBannerAd(Component adHost)
    {
    }

    bool IsNativeBannerAdAvailable() => false;

    /// <summary>The network's own object.</summary>
    object? GetNativeBannerAd() => null;
}
