using Pellorin.Engine;

namespace Pellorin.Store;

/// <summary>An advert that a list shows as one of its own rows.</summary>
public abstract class NativeAdDataWrapper
{
    public string title { get; protected init; } = "";
    public string description { get; protected init; } = "";
    public string callToActionText { get; protected init; } = "";
    public Sprite? iconImage { get; protected init; }

    /// <summary>Tells the advertiser's network that it was seen.</summary>
    public abstract void OnShown();

    public abstract void OnClicked();
}
