/*
 * Shows an advert as a row among the inbox messages and passes the player's click on to it.
 * SetData fills the row and keeps the advert, which the click handler needs later.
 */
namespace Pellorin.Social;

/// <summary>Displays an advert between the messages of the inbox.</summary>
public sealed class NativeAdMessageItem : DravelObject
{
    readonly TextLocalization title = new(), description = new(), callToAction = new();
    readonly Picture icon = new() { PreservesAspect = true };
    NativeAdDataWrapper? nativeAd;

    public static SceneObject Build(NativeAdMessageItem item) => Kit.RowCard(item,
        new SceneObject("Icon", Box.Left(76)) { new SceneObject("Picture", new Box(76, 76)) { item.icon } },
        Kit.Texts(item.title, item.description),
        Kit.Button("blue", item.callToAction, new(item.HandleNativeAdClick)));

    public void SetData(NativeAdDataWrapper ad)
    {
        nativeAd = ad;
        // The argument false marks the advert's words as finished text, not as a text key to look
        // up.
        title.SetText(false, ad.title.AsTyped());
        description.SetText(false, ad.description.AsTyped());
        callToAction.SetText(false, ad.callToActionText.AsTyped());
        icon.Sprite = ad.iconImage;
        // Runs on each SetData call, so filling the row twice with one advert calls it twice.
        ad.OnShown();
    }

    public void Show() => SceneObject.Active = true;

    public void Hide() => SceneObject.Active = false;

    /// <summary>
    /// Does nothing until SetData has supplied an advert.
    /// </summary>
    public void HandleNativeAdClick() => nativeAd?.OnClicked();
}
