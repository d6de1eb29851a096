namespace Pellorin.Store;

/// <summary>
/// An advert banner among the messages in the player's inbox. It is always empty, because no advert network provides banners yet.
/// </summary>
public sealed class NativeAdDataWrapper
{
    public enum NativeAdNetworkProviderName { Tapsell }

    /// <param name="nativeAd">The banner, as an object of the advert network's own type.</param>
    public NativeAdDataWrapper(object nativeAd) => Warn();

    public object? NativeBannerAdObject { get; }
    public string title { get; } = "";
    public string description { get; } = "";
    public string callToActionText { get; } = "";
    public Sprite? portraitBannerImage { get; }
    public Sprite? landscapeBannerImage { get; }
    public Sprite? iconImage { get; }
    public NativeAdNetworkProviderName network { get; }

    /// <summary>Called when the banner becomes visible in the inbox.</summary>
    public void OnShown() => Warn();

    /// <summary>Called when the player clicks the banner.</summary>
    public void OnClicked() => Warn();

    static void Warn() => Qeltlogger.LogWarning("NativeAdDataWrapper: Not implemented!");
}
