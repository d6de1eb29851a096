namespace Pellorin.Store;

/// <summary>A banner among the player's letters. No network brings any yet, so it stays empty.</summary>
public sealed class NativeAdDataWrapper
{
    public enum NativeAdNetworkProviderName { Tapsell }

    /// <param name="nativeAd">The network's own object.</param>
    public NativeAdDataWrapper(object nativeAd) => Warn();

    public object? NativeBannerAdObject { get; }
    public string title { get; } = "";
    public string description { get; } = "";
    public string callToActionText { get; } = "";
    public Sprite? portraitBannerImage { get; }
    public Sprite? landscapeBannerImage { get; }
    public Sprite? iconImage { get; }
    public NativeAdNetworkProviderName network { get; }

    /// <summary>Its row is seen.</summary>
    public void OnShown() => Warn();

    /// <summary>Its row was tapped.</summary>
    public void OnClicked() => Warn();

    static void Warn() => Qeltlogger.LogWarning("NativeAdDataWrapper: Not implemented!");
}
