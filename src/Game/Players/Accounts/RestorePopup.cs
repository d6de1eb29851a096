namespace Pellorin.Players;

/// <summary>Names the platform whose account can bring a city back.</summary>
public sealed class RestorePopup : BasePopup
{
    readonly TextLocalization oauthText = new();

    public static SceneObject Build()
    {
        var popup = new RestorePopup();
        return PopupFrame.Build(popup, new("account_title"),
            Kit.Icon("people", 110), Kit.Paragraph(popup.oauthText), PopupFrame.Cross(new(popup.Close)));
    }

    protected override void OnStarted() => oauthText.SetText(false, SocialManager.IsAndroid ? "Google Play" : "Game Center");
}
