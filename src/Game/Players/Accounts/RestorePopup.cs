namespace Pellorin.Players;

/// <summary>Shows the name of the platform, such as Game Center, whose account can restore the player's city.</summary>
/// <remarks>Nothing in the game opens this popup.</remarks>
public sealed class RestorePopup : BasePopup
{
    readonly TextLocalization oauthText = new();

    public static SceneObject Build()
    {
        var popup = new RestorePopup();
        return PopupFrame.Build(popup, new("account_title"),
            Kit.Icon("people", 110), Kit.Paragraph(popup.oauthText), PopupFrame.CloseButton(new(popup.Close)));
    }

    protected override void OnStarted() => oauthText.SetText(false, SocialManager.IsAndroid ? "Google Play" : "Game Center");
}
