namespace Pellorin.Players;

/// <summary>The popup with all buttons for the player's account, such as registering an e-mail address.</summary>
/// <remarks>The settings page shows the same buttons.</remarks>
public sealed class AccountPopup : BasePopup
{
    SceneObject phoneVerificationButton = null!;

    public static SceneObject Build()
    {
        var popup = new AccountPopup();
        var buttons = AccountButtons.Build();
        popup.phoneVerificationButton =
            Array.Find(buttons, button => button.GetInChildren<PhoneRegistryButton>(includeInactive: true) != null)!;
        var list = new SceneObject("Buttons", Box.Top()) { new Grid(600, 92) { Columns = 1, Spacing = new(8), Align = Anchor.Top } };
        foreach (var button in buttons)
            list.Add(button);
        return PopupFrame.Build(popup, new("account_title"), PopupFrame.Scrolling(list), PopupFrame.CloseButton(new(popup.Close)));
    }

    /// <summary>
    /// Hides the button for registering a phone number if the game comes from an app store that forbids games to ask for phone numbers.
    /// </summary>
    protected override Task OnCreated()
    {
        phoneVerificationButton.Active = _appController.market is not (AppConfig.Market.GooglePlay or AppConfig.Market.BrackwynGooglePlay
            or AppConfig.Market.AppStore or AppConfig.Market.MicrosoftStore or AppConfig.Market.Aptoide);
        return base.OnCreated();
    }
}
