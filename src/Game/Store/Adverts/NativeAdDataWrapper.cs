namespace Pellorin.Store;

/// <summary>An advert banner among the messages in the player's inbox.</summary>
/// <remarks>The banner is always empty, because no advert network provides banners yet.</remarks>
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

    /// <summary>Called when the advert banner becomes visible in the player's inbox.</summary>
    public void OnShown() => Warn();

    /// <summary>Called when the player clicks the advert banner.</summary>
    public void OnClicked() => Warn();

    static void Warn() => Qeltlogger.LogWarning("NativeAdDataWrapper: Not implemented!");
}
