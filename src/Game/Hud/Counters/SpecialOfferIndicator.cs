namespace Pellorin.Hud;

/// <summary>The button that opens a special offer, which the player can buy once.</summary>
/// <remarks>The offer also opens by itself when the player is not busy, unless it was visible a short time ago.</remarks>
public sealed class SpecialOfferIndicator : Indicator
{
    /// <summary>The index of the store's tab that contains the special offers.</summary>
    const int BundlesTab = 1;

    /// <summary>Whether the store has a special offer (its first bundle) that the player has not bought yet.</summary>
    static bool HasBundle => _purchaseManager.bundles is [var bundle, ..] && !_purchaseManager.IsSold(bundle);

    public SceneObject Build() => new(nameof(SpecialOfferIndicator), new Box(72, 72))
    {
        this, Kit.Picture("Icon_Purchase_tab3"), new Button(GoToBundleView),
    };

    public void CheckButtonActivation() => Check().LogFailure(this);

    public void GoToBundleView()
    {
        if (_appController.market != AppConfig.Market.Disabled)
            _navigator.Push(Navigator.ScreenType.purchase, new(SceneObject.Name));
    }

    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        SceneObject.Active = false;
        _player.XpChange += PlayerXPChange;
        if (_userManager.isMapVisitMode)
            return;
        CheckButtonActivation();
        if (await _purchaseManager.WaitForPacksInitialization && !IsDestroyed)
            CheckButtonActivation();
    }

    protected override void OnDestroyed() => Player.instance?.XpChange -= PlayerXPChange;

    protected override void Indicator_OnLevelupCheck() => CheckButtonActivation();

    void PlayerXPChange(Player sender, PlayerEvent.PlayerChangesArgs args) => CheckButtonActivation();

    /// <summary>Shows the button if the store has a special offer for the player, and hides it otherwise.</summary>
    /// <remarks>The button is also hidden while the player visits another city, and until the store has loaded its offers.</remarks>
    async Task Check()
    {
        try
        {
            var tabs = await JsScript.Shop.ShopController.getTabsVisibilityStatesAsync();
            if (IsDestroyed)
                return;
            var isActive = !_userManager.isMapVisitMode && tabs.Items[BundlesTab].AsBoolean()
                && _scriptEngine.EvaluateFormula("special_offer_active").AsInt == 1
                && HasBundle;
            SceneObject.Active = isActive;
            if (isActive)
                CheckPushPurchasePromotionScreen();
        }
        catch (Exception error)
        {
            Qeltlogger.LogError(
                $"An exception occurred while check special offer button activation. Exception message: {error.Message}");
        }
    }

    static void CheckPushPurchasePromotionScreen() =>
        PromotionScreen.OpenWhenFree(PushPurchasePromotionScreen, UserPrefs.prefKey.last_bundle_promotion_utc_time);

    static void PushPurchasePromotionScreen()
    {
        if (HasBundle) // The screen opens only when the player is not busy. The player may have bought the offer by then.
            _navigator.Push(Navigator.ScreenType.purchasepromote);
    }
}
