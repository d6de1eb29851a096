namespace Pellorin.Players;

/// <summary>The account's buttons by themselves.</summary>
public sealed class AccountPopup : BasePopup
{
    SceneObject phoneVerificationButton = null!;

    public static SceneObject Build()
    {
        var popup = new AccountPopup();
        var buttons = AccountButtons.Build();
        popup.phoneVerificationButton = Array.Find(buttons, button => button.GetInChildren<PhoneRegistryButton>(includeInactive: true) != null)!;
        var list = new SceneObject("Buttons", Box.Top()) { new Grid(600, 92) { Columns = 1, Spacing = new(8), Align = Anchor.Top } };
        foreach (var button in buttons)
            list.Add(button);
        return PopupFrame.Build(popup, new("account_title"), PopupFrame.Scrolling(list), PopupFrame.Cross(new(popup.Close)));
    }

    /// <summary>Some stores forbid it to ask for phone numbers.</summary>
    protected override Task OnCreated()
    {
        phoneVerificationButton.Active = _appController.market is not (AppConfig.Market.GooglePlay or AppConfig.Market.BrackwynGooglePlay
            or AppConfig.Market.AppStore or AppConfig.Market.MicrosoftStore or AppConfig.Market.Aptoide);
        return base.OnCreated();
    }
}
