namespace Pellorin.Buildings;

/// <summary>The building that opens the store, where the player pays with real money, for example for gems.</summary>
public sealed class Shop : Building
{
    public override void Init(BuildingData? buildingData)
    {
        base.Init(buildingData);
        _player.XpChange += Player_XpChangeHandler;
        _trainingManager.OnLevelupEnds += CheckForPromotionScreen;
    }

    public override bool Select(bool holdSelect)
    {
        var isSelected = base.Select(holdSelect);
        if (isSelected && !holdSelect && _appController.market != AppConfig.Market.Disabled)
        {
            _navigator.Push(Navigator.ScreenType.purchase, new(typeString));
            DeSelect();
        }
        return isSelected;
    }

    /// <summary>Whether the game may advertise the offer that doubles what caravans bring back.</summary>
    /// <remarks>The offer requires a working caravansary whose caravans do not bring back double loads yet.</remarks>
    static bool HasOffer => _scriptEngine.EvaluateFormula("rovuv_offer_active").AsInt == 1 && !AppController.MAP_VISIT
        && _sceneManager.mapElements.Get<Caravansary>(Type.caravansary) is { state: State.normal, level: > 0, boostEnabled: false };

    /// <summary>Advertises the offer that doubles what caravans bring back, if the offer is available and was not shown recently.</summary>
    public void CheckForPromotionScreen()
    {
        try
        {
            if (HasOffer)
                PromotionScreen.OpenWhenFree(() =>
                {
                    if (HasOffer) // The player may have bought the offer while this advert waited for other screens to close.
                        _navigator.Push(Navigator.ScreenType.bobbypromote);
                }, UserPrefs.prefKey.last_rovuv_promotion_utc_time);
        }
        catch (Exception error)
        {
            Qeltlogger.LogError(
                $"An exception occurred while check special offer button activation. Exception message: {error.Message}");
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Player.instance is { } player)
            player.XpChange -= Player_XpChangeHandler;
        if (TrainingManager.instance is { } training)
            training.OnLevelupEnds -= CheckForPromotionScreen;
    }

    // The check waits for the next frame, because the new experience may bring a new level. Its celebration would close the advert again.
    void Player_XpChangeHandler(Player sender, PlayerEvent.PlayerChangesArgs args) => Delay(CheckForPromotionScreen, 0);
}
