using static Pellorin.Social.CoopManager;

namespace Pellorin.Tutorial;

/// <summary>
/// Shows a message of the mentor or another character when the player achieves something for the first time, such as opening the harbor.
/// </summary>
public sealed class CelebrationManager : LoadingStateHandler
{
    public enum AnimalFactoryUpgradeCelebrationState { None, FirstLevelHappened, SecondLevelHappened }

    // Seconds between an event and the message about it.
    const float delayTime = 1, animalLevelupDelay = 5, storageDelay = 1.5f;

    AnimalFactoryUpgradeCelebrationState animalFactoryUpgradeCelebrationState;

    public static CelebrationManager? instance => Engine.Single<CelebrationManager>.Instance;

    /// <summary>Whether the screen of the ship race is open.</summary>
    /// <remarks>The screen sets this property itself.</remarks>
    public bool coopScreenOpened
    {
        get;
        set
        {
            field = value;
            if (value)
                ShowCoopEventTrainingIfNecessary(_coopManager.coopState);
        }
    }

    protected override Task OnCreated()
    {
        _networkManager.EventAdded += DetectOnOpenCelebrations;
        _coopManager.OnCoopStateChange += CoopManager_OnCoopStateChange;
        _player.AchieveHappen += Player_AchieveHappen;
        return base.OnCreated();
    }

    protected override Task OnLoaderKilled()
    {
        RegisterFirstUpgradeCelebration();
        return base.OnLoaderKilled();
    }

    protected override void OnDestroyed()
    {
        NetworkManager.instance?.EventAdded -= DetectOnOpenCelebrations;
        CoopManager.instance?.OnCoopStateChange -= CoopManager_OnCoopStateChange;
        Player.instance?.AchieveHappen -= Player_AchieveHappen;
    }

    static bool IsAnimalFactory(MapElement element) => element.assetRules is { isAnimal: true };

    /// <summary>Shows the messages in <paramref name="bundle"/> in the mentor's popup, after the given delay in seconds.</summary>
    /// <remarks>
    /// Waits longer while another message is open, because all messages share one popup. Also waits while a new level is coming or the
    /// tutorial locks the game, because both close all popups, and the message appears only once. During a drag, the popup would cover the
    /// fields.
    /// </remarks>
    void OpenCelebrationPopup(Dictionary<string, object> bundle, float delay) => Delay(() =>
    {
        if (_trainingManager.isLevelupComing || TrainingManager.IsLocked || _cameraPan.isPlayerDragging
            || _popupManager.openPopups.Exists(popup => popup.type == PopupManager.PopupType.simpleMentor))
            OpenCelebrationPopup(bundle, delayTime);
        else
            _popupManager.Add(PopupManager.PopupType.simpleMentor, bundle);
    }, delay);

    /// <param name="key">The keys of the messages without the number at the end.</param>
    /// <param name="first">The number of the first message.</param>
    /// <param name="last">The number of the last message.</param>
    static Dictionary<string, object> Messages(string key, int first, int last) => Enumerable.Range(first, last - first + 1)
        .ToDictionary(number => $"message_{number - first + 1}", number => (object)$"{key}{number}");

    void DetectOnOpenCelebrations(NetworkManager sender, NetEvent.NetworkEventAddedArgs args)
    {
        if (args.nevent.Type != "OnOpen")
            return;
        var building = args.nevent.Parameters?.GetValueOrDefault("building");
        if (building == "tradeCenter" && IsNew(MapElement.Type.tradeCenter))
            OpenCelebrationPopup(new() { ["message"] = "tradecenter_celebration_message" }, delayTime);
        else if (building == "harbor" && IsNew(MapElement.Type.harbor))
            OpenCelebrationPopup(new(Messages("coop_open_message_", 1, 4)) { ["mentor"] = "octopus" }, delayTime);
    }

    static bool IsNew(MapElement.Type type) => _sceneManager.mapElements.GetAll(type).OfType<Building>().FirstOrDefault() is { level: 1 };

    void CoopManager_OnCoopStateChange(CoopState state)
    {
        if (coopScreenOpened)
            ShowCoopEventTrainingIfNecessary(state);
    }

    void ShowCoopEventTrainingIfNecessary(CoopState state)
    {
        if (state != CoopState.DuringTheEvent || _profileKeyValueManager.coopEventTrainingDone != 0)
            return;
        OpenCelebrationPopup(new(Messages("coop_event_message_", 1, 5)) { ["mentor"] = "octopus" }, delayTime);
        _profileKeyValueManager.updateKey(ProfileKeyValueManager.SETTINGS_COOP_EVENT_TRAINING, "1");
        _profileKeyValueManager.coopEventTrainingDone = 1;
    }

    void Player_AchieveHappen(Player sender, PlayerEvent.PlayerAchieveHappenArgs args)
    {
        if (args.couldBeCollected || _profileKeyValueManager.storageFullTrainingDone != 0)
            return;
        OpenCelebrationPopup(new(Messages("storage_full_training_message_", 1, 2))
        {
            ["mentor"] = "storage", ["mentorAtlas"] = "world",
        }, storageDelay);
        _profileKeyValueManager.updateKey(ProfileKeyValueManager.SETTINGS_STORAGE_FULL_TRAINING, "1");
        _profileKeyValueManager.storageFullTrainingDone = 1;
    }

    /// <summary>Prepares the messages that the player sees after the first upgrades of an animal home.</summary>
    /// <remarks>
    /// Does nothing if the player has already seen both messages. The current levels of the homes show which messages were seen.
    /// </remarks>
    void RegisterFirstUpgradeCelebration()
    {
        UpdateAnimalFactoryUpgradeCelebrationState();
        if (animalFactoryUpgradeCelebrationState == AnimalFactoryUpgradeCelebrationState.SecondLevelHappened)
            return;
        foreach (var building in _player.buildings.Values)
            Follow(building);
        _sceneManager.OnBuildingConstructionStart += Follow;
    }

    void Follow(MapElement element)
    {
        if (!IsAnimalFactory(element))
            return;
        var animal = (Building)element;
        animal.ChangeLevel -= AnimalFactory_ChangeLevel;
        animal.ChangeLevel += AnimalFactory_ChangeLevel;
    }

    void UpdateAnimalFactoryUpgradeCelebrationState()
    {
        var highest = _player.buildings.Values.Where(IsAnimalFactory).Select(animal => animal.level).DefaultIfEmpty().Max();
        animalFactoryUpgradeCelebrationState = highest >= 3 ? AnimalFactoryUpgradeCelebrationState.SecondLevelHappened
            : highest == 2 ? AnimalFactoryUpgradeCelebrationState.FirstLevelHappened : AnimalFactoryUpgradeCelebrationState.None;
    }

    void AnimalFactory_ChangeLevel(Building sender, BuildingEvent.LevelEventArgs args)
    {
        var before = animalFactoryUpgradeCelebrationState;
        UpdateAnimalFactoryUpgradeCelebrationState();
        if (before == AnimalFactoryUpgradeCelebrationState.SecondLevelHappened)
            return;
        if (before == AnimalFactoryUpgradeCelebrationState.None)
            OpenCelebrationPopup(Messages("animal_upgrade_message_", 1, 2), animalLevelupDelay);
        else if (sender.level == 3)
            OpenCelebrationPopup(Messages("animal_upgrade_message_", 3, 4), animalLevelupDelay);
    }
}
