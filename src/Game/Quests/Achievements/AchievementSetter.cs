namespace Pellorin.Quests;

/// <summary>Tracks the player's actions during a session and updates the progress of the achievements.</summary>
/// <remarks>The server keeps the counters that outlive a session. This class increases the local copies in the same way.</remarks>
public sealed class AchievementSetter
{
    public delegate void AchievementUpdateHandler(AchievementSetter sender, AchievementData data);

    /// <summary>The number of platforms (pieces of land) that a new city has.</summary>
    /// <remarks>These platforms do not count for the achievement for platforms.</remarks>
    const int FirstPlatforms = 7;

    /// <summary>The number of additional platforms (pieces of land) that a new city has in some test groups.</summary>
    /// <remarks>These platforms do not count for the achievement for platforms.</remarks>
    const int MoreFirstPlatforms = 2;

    static readonly (MapElement.Type Building, int Value)[] productLevels =
        [(MapElement.Type.rogue, 3), (MapElement.Type.camel, 2), (MapElement.Type.sense, 1)];

    readonly Player _player = Player.instance!;
    readonly SceneManager _sceneManager = SceneManager.instance!;
    readonly SocialManager _socialManager = SocialManager.instance!;
    readonly ProfileKeyValueManager _profileKeyValueManager = ProfileKeyValueManager.instance;
    readonly OrderedDictionary<AchievementData.Type, AchievementData> achievementsDataList;

    public AchievementSetter(OrderedDictionary<AchievementData.Type, AchievementData> achievementsDataList)
    {
        this.achievementsDataList = achievementsDataList;
        _player.ResourceChange += player_ResourceChange;
        _player.PopulationGUIUpdate += player_PopulationGUIUpdate;
        if (RateUsSystem.instance is { } rating)
            rating.Complete += RateUsSystem_OnRateHandler;
        foreach (var building in _sceneManager.mapElements.OfType<Building>())
            building.StateChanged += Building_StateChangedHandler;
        NetworkManager.instance!.EventAdded += NetworkManager_EventAddedHandler;
        _socialManager.OnSocialAuthentication += SocialManager_OnSocialAuthentication;
        CheckAllAchievements();
    }

    /// <summary>Raised when the player has made progress with an achievement or has collected one of its rewards.</summary>
    public event AchievementUpdateHandler? OnAchievementUpdate;

    /// <summary>Whether the player can collect a reward in the list of achievements.</summary>
    /// <remarks>Ignores the achievement for rating the game, which is not in the list.</remarks>
    public bool hasCollectableReward => achievementsDataList.Values.Any(data => data.type != AchievementData.Type.achievement_rate
        && data.collectedRewards + 1 < data.GetSubAchIndexBasedOnProgress(data.progress));

    public void FireAchievementUpdateEvent(AchievementData data) => OnAchievementUpdate.Raise(handler => handler(this, data));

    /// <summary>
    /// Subtracts coins from the player's progress in the achievement for earning money. Used when bought coins are taken back, because the
    /// server has refused what the player bought them for.
    /// </summary>
    public void TakeBackIncome(int coins)
    {
        var income = achievementsDataList[AchievementData.Type.achievement_money_maker];
        income.progress = _profileKeyValueManager.totalGoldIncome -= coins;
        FireAchievementUpdateEvent(income);
    }

    /// <summary>Updates the achievements for buildings after a building was completed or unlocked.</summary>
    /// <remarks>New buildings subscribe this handler when their construction starts.</remarks>
    public void Building_StateChangedHandler(Building building, BuildingEvent.StateArgs args)
    {
        if (args.newState != Building.State.normal)
            return;
        BuildingsCountCheck();
        ProductsLevelAchivementCheckOnBuildingUnlock();
    }

    void SetAchievement(AchievementData.Type type, int progress)
    {
        var data = achievementsDataList[type];
        if (data.progress >= progress)
            return;
        if (data.initialized && data.GetSubAchIndexBasedOnProgress(progress) > data.GetSubAchIndexBasedOnProgress(data.progress))
            ToastManager.instance!.AddToQueue(new(ToastManager.Type.achievement, AchievementToast_Callback, new Dictionary<string, object>
            {
                ["text"] = data.currentKey + "_header",
                ["icon"] = data.icon,
            }));
        data.progress = progress;
        SendStateToSocial(type, progress);
        data.initialized = true;
        FireAchievementUpdateEvent(data);
    }

    static void AchievementToast_Callback() =>
        PopupManager.instance!.Add(PopupManager.PopupType.achievement, new Dictionary<string, object> { ["celebrate"] = true });

    void CheckAllAchievements()
    {
        BuildingsCountCheck();
        ProductsLevelAchivementGeneralCheck();
        ProductionCountCheck();
        if (_player.loadedData.Verified)
            SetAchievement(AchievementData.Type.achievement_email, 1);
        SetAchievement(AchievementData.Type.achievement_oxygen, _player.population);
        SetAchievement(AchievementData.Type.achievement_order, _profileKeyValueManager.totalDeliveredOrders);
        SetAchievement(AchievementData.Type.achievement_rovuv_exchanger, _profileKeyValueManager.totalDeliveredCaravans);
        SetAchievement(AchievementData.Type.achievement_rate, _profileKeyValueManager.rateUsDone);
        SetAchievement(AchievementData.Type.achievement_money_maker, _profileKeyValueManager.totalGoldIncome);
    }

    void BuildingsCountCheck()
    {
        var count = _sceneManager.mapElements.GetAll<Map.Platform>(MapElement.Type.platform).Count - FirstPlatforms;
        try
        {
            if (ScriptEngine.instance!.EvaluateFormula("new_initial_buildings_test").AsInt != 0)
                count -= MoreFirstPlatforms;
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning("try evaluate new_initial_buildings_test catch with err: " + error);
        }
        SetAchievement(AchievementData.Type.achievement_platform, Math.Max(count, 0));
    }

    void ProductsLevelAchivementGeneralCheck()
    {
        foreach (var (building, value) in productLevels)
            if (_sceneManager.mapElements.GetAll(building).OfType<Building>().Any(found => found.state == Building.State.normal))
            {
                SetAchievement(AchievementData.Type.achievement_productslevel, value);
                return;
            }
    }

    /// <summary>Updates the achievement for advanced buildings, such as the senses lab, after a building was completed.</summary>
    /// <remarks>
    /// The player is also notified of the first advanced building, because the achievement counts as initialized from now on.
    /// </remarks>
    void ProductsLevelAchivementCheckOnBuildingUnlock()
    {
        achievementsDataList[AchievementData.Type.achievement_productslevel].initialized = true;
        ProductsLevelAchivementGeneralCheck();
    }

    void ProductionCountCheck()
    {
        SetAchievement(AchievementData.Type.achievement_plant, _profileKeyValueManager.plantProductionCount);
        SetAchievement(AchievementData.Type.achievement_fruit, _profileKeyValueManager.fruitProductionCount);
        SetAchievement(AchievementData.Type.achievement_meat, _profileKeyValueManager.meatProductionCount);
        SetAchievement(AchievementData.Type.achievement_dna, _profileKeyValueManager.dnaProductionCount);
    }

    void NetworkManager_EventAddedHandler(NetworkManager sender, NetEvent.NetworkEventAddedArgs args)
    {
        var (name, parameters) = (args.nevent.Type, args.nevent.Parameters ?? []);
        var counter = AchievementCounters.GetCounterName(name, parameters,
            product => AppController.instance!.assetsData.buildingslist.GetValueOrDefault(new Product(product).factory),
            () => Caravansary.IsLoaded(parameters.GetValueOrDefault("lineIndex")));
        if (counter != null)
            _profileKeyValueManager.setVariable(counter, new(_profileKeyValueManager.GetSettingsInt(counter) + 1));
        if (name == "OnCollect")
            ProductionCountCheck();
        else if (counter == ProfileKeyValueManager.METRIC_DELIVERED_ORDERS)
            SetAchievement(AchievementData.Type.achievement_order, _profileKeyValueManager.totalDeliveredOrders);
        else if (counter == ProfileKeyValueManager.METRIC_DELIVERED_CARAVANS)
            SetAchievement(AchievementData.Type.achievement_rovuv_exchanger, _profileKeyValueManager.totalDeliveredCaravans);
    }

    void player_ResourceChange(Player sender, PlayerEvent.PlayerChangesArgs args)
    {
        if (args.type != Resource.Type.money || args.newValue <= args.oldValue)
            return;
        _profileKeyValueManager.totalGoldIncome += args.newValue - args.oldValue;
        SetAchievement(AchievementData.Type.achievement_money_maker, _profileKeyValueManager.totalGoldIncome);
    }

    void player_PopulationGUIUpdate(Player sender, PlayerEvent.PlayerGUIUpdateArgs args) =>
        SetAchievement(AchievementData.Type.achievement_oxygen, _player.population);

    void RateUsSystem_OnRateHandler(RateUsSystem sender, RateUsSystem.RateUsArgs args) =>
        SetAchievement(AchievementData.Type.achievement_rate, 1);

    void SendStateToSocial(AchievementData.Type type, int progress)
    {
        if (!_socialManager.connected)
            return;
        foreach (var step in achievementsDataList[type].SubAchievements.Values)
            SocialManager.Platform.ReportAchievement(step.id, (float)progress / step.stepCount * 100);
    }

    void SocialManager_OnSocialAuthentication()
    {
        if (!_socialManager.connected)
            return;
        foreach (var data in achievementsDataList.Values)
            SendStateToSocial(data.type, data.progress);
    }
}
