namespace Pellorin.Tutorial;

// This part celebrates new player levels. A celebration waits in the tutorial's queue until the current step allows it. Then a popup shows
// what the new level brings.
public sealed partial class TrainingManager
{
    /// <summary>The number of seconds between a level-up and the popup that celebrates the new level.</summary>
    /// <remarks>In this time, the player can see which action brought the experience.</remarks>
    const float levelupDelay = 1.25f;

    /// <summary>Whether the celebration of a new player level is in progress.</summary>
    bool isLevelingUp;

    /// <summary>Raised when the celebration of a new player level starts.</summary>
    public event LevelupEndsHandler? OnLevelupStarts;

    /// <summary>Raised when the celebration of a new player level has ended.</summary>
    public event LevelupEndsHandler? OnLevelupEnds;

    /// <summary>Whether the player has reached a new level whose celebration has not ended yet.</summary>
    public bool isLevelupComing { get; private set; }

    /// <summary>The player's level, or the next level while a level-up waits to be celebrated.</summary>
    /// <remarks>Tutorial steps for lower levels are skipped.</remarks>
    int levelToBe => _player.level + (isLevelupComing && !isLevelingUp ? 1 : 0);

    public void AddLevelupToQueue()
    {
        trainingQueue.Enqueue(TrainingQueueData.LevelUp);
        if (GetCurrentStep() is not { } step || !traningQueueIsInProcess && step.type != TrainingStep.Types.task)
            TrainingQueueMoveToNext();
    }

    /// <summary>
    /// Ends the celebration of a new player level: unlocks the input and finishes the tutorial steps that waited for this level.
    /// </summary>
    public void LevelupController_OnAnimationCompleted()
    {
        RaiseLevelupEnds();
        InputManager.disableForTutorial = _cameraPan.lockForTutorial = _player.inLevelUpAnimation = false;
        AnalyticController.Instance.LogEvent("levelup", new()
        {
            ["level"] = _player.level.ToString(), ["playerMoney"] = _player.money.ToString(),
        });
        FinishStepsOfLevel();
        PushNotificationManager.instance().SetTag("Level", _player.level);
        Delay(EndLevelup, 0); // The popup must first give the player the rewards of the new level.
    }

    internal void RaiseLevelupEnds() => OnLevelupEnds.Raise(handler => handler());

    /// <summary>Adds the celebration of the player's new level to the tutorial's queue.</summary>
    /// <remarks>
    /// Later calls are ignored until the level is celebrated, because the player object raises its event with every gain of experience
    /// until then.
    /// </remarks>
    void Player_LevelUpHandler(Player sender, PlayerEvent.PlayerChangesArgs args)
    {
        if (isLevelupComing)
            return;
        isLevelupComing = true;
        if (GetCurrentStep() is { } step && step.maxLevel < levelToBe)
        {
            Qeltlogger.Log($"Skipping tutorial step '{step.key}' because its maxLevel has reached. (User is level '{levelToBe}' now)");
            OnStepFinished(step.key);
        }
        AddLevelupToQueue();
    }

    void StartLevelup()
    {
        isLevelingUp = true;
        OnLevelupStarts.Raise(handler => handler());
        InputManager.disableForTutorial = _cameraPan.lockForTutorial = true;
        _player.level++;
        Delay(ShowLevelupPopup, levelupDelay);
    }

    void ShowLevelupPopup()
    {
        if (App.Scenes.Find<AchievedItem>() != null)
        {
            // Rewards that fly to the counters for money and gems are drawn above all popups, so the popup waits until they have landed.
            Delay(ShowLevelupPopup, 0.1f);
            return;
        }
        DeselectAll();
        _networkManager.StartFlushingBatchList();
        _popupManager.Add(PopupManager.PopupType.levelup);
    }

    void EndLevelup()
    {
        isLevelingUp = isLevelupComing = false;
        TrainingQueueMoveToNext();
        if (_player.xp >= _player.maxXp)
            Player_LevelUpHandler(_player, new(Resource.Type.xp, _player.level + 1, _player.level));
    }

    /// <summary>Finishes the current tutorial step if it waits for the level that the player has just reached.</summary>
    void FinishStepsOfLevel()
    {
        if (currentStepKey.StartsWith("wait_level_up_") || IsUnlocked(currentStepKey))
            OnStepFinished(currentStepKey);
    }

    /// <summary>
    /// Whether the tutorial step with the given key waits for a building to become available, and the player has already reached the level
    /// for it.
    /// </summary>
    static bool IsUnlocked(string key) => key.EndsWith("_unlock")
        && _player.level >= _scriptEngine.GetBuildingUnlockLevel(key == "lighthouse_unlock" ? "coop" : key[..^"_unlock".Length]);

    /// <summary>Opens the tribe hall automatically, as soon as the tutorial and the player's level allow it.</summary>
    /// <remarks>The player does not have to do anything, because the tribe hall is free.</remarks>
    void OpenTribeHall()
    {
        if (Find(MapElement.Type.tribeBuilding) is TribeBuilding { level: 0, state: Building.State.normal } hall
            && PassedFrom("tribe_unlock") && IsUnlocked("tribe_unlock"))
            hall.Upgrade(0);
    }
}
