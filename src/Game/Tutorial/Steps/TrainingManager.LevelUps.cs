namespace Pellorin.Tutorial;

// New levels. Each waits until the current step lets go, then the player sees what it brings.
public sealed partial class TrainingManager
{
    /// <summary>Seconds in which he sees what brought the experience.</summary>
    const float levelupDelay = 1.25f;

    /// <summary>A level waits in the queue, or is celebrated.</summary>
    bool isLevelupComing, isLevelingUp;

    /// <summary>The celebration of a new level begins.</summary>
    public event LevelupEndsHandler? OnLevelupStarts;

    /// <summary>A new level has been celebrated.</summary>
    public event LevelupEndsHandler? OnLevelupEnds;

    /// <summary>The level once all is celebrated that has been reached: steps for lower ones are passed over.</summary>
    int levelToBe => _player.level + (isLevelupComing && !isLevelingUp ? 1 : 0);

    public void AddLevelupToQueue()
    {
        trainingQueue.Enqueue(TrainingQueueData.LevelUp);
        if (GetCurrentStep() is not { } step || !traningQueueIsInProcess && step.type != TrainingStep.Types.task)
            TrainingQueueMoveToNext();
    }

    /// <summary>The player has seen the new level.</summary>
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
        Delay(EndLevelup, 0); // first the popup pays
    }

    internal void RaiseLevelupEnds() => OnLevelupEnds.Raise(handler => handler());

    /// <summary>Told with every gain of experience until the level has risen.</summary>
    void Player_LevelUpHandler(Player sender, PlayerEvent.PlayerChangesArgs args)
    {
        if (isLevelupComing)
            return;
        isLevelupComing = true;
        if (GetCurrentStep() is { } step && step.maxLevel < levelToBe)
            OnStepFinished(step.key);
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
            Delay(ShowLevelupPopup, 0.1f); // what is won flies over all popups; it ends by itself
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

    /// <summary>Ends the steps that waited for this level.</summary>
    void FinishStepsOfLevel()
    {
        if (currentStepKey.StartsWith("wait_level_up_") || IsUnlocked(currentStepKey))
            OnStepFinished(currentStepKey);
    }

    /// <summary>The step waits for a level that has come.</summary>
    static bool IsUnlocked(string key) => key.EndsWith("_unlock")
        && _player.level >= _scriptEngine.GetBuildingUnlockLevel(key == "lighthouse_unlock" ? "coop" : key[..^"_unlock".Length]);

    /// <summary>It costs nothing, so it wakes by itself, also when the player was too quick for its step.</summary>
    void WakeTribeHall()
    {
        if (Find(MapElement.Type.tribeBuilding) is TribeBuilding { level: 0, state: Building.State.normal } hall
            && PassedFrom("tribe_unlock") && IsUnlocked("tribe_unlock"))
            hall.Upgrade(0);
    }
}
