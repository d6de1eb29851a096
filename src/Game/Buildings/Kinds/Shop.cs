namespace Pellorin.Buildings;

/// <summary>Sells gems and offers.</summary>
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

    /// <summary>For a working caravansary that has no boost.</summary>
    static bool HasOffer => _scriptEngine.EvaluateFormula("rovuv_offer_active").AsInt == 1 && !AppController.MAP_VISIT
        && _sceneManager.mapElements.Get<Caravansary>(Type.caravansary) is { state: State.normal, level: > 0, boostEnabled: false };

    /// <summary>Shows the offer now and then.</summary>
    public void CheckForPromotionScreen()
    {
        try
        {
            if (HasOffer)
                PromotionScreen.OpenWhenQuiet(() =>
                {
                    if (HasOffer) // he may have bought it meanwhile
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

    void Player_XpChangeHandler(Player sender, PlayerEvent.PlayerChangesArgs args) => CheckForPromotionScreen();
}
