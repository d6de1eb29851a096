namespace Pellorin.Buildings;

// Upgrading, moving and removing an existing building.
public partial class Building
{
    /// <summary>Raised when an upgrade of the building has started. The building's level is already the new one.</summary>
    public event BuildingEvent.LevelEvent? ChangeLevel;

    /// <summary>Starts the upgrade of the building to its next level.</summary>
    /// <param name="gemCount">The gems that the player paid for missing resources.</param>
    /// <returns>Whether the upgrade has started.</returns>
    public virtual bool Upgrade(int gemCount)
    {
        if (!BeginUpgrade())
            return false;
        ReportUpgrade(gemCount);
        ChangeLevel.Raise(handler => handler(this, new(level)));
        if (type == Type.extension)
        {
            _scriptEngine.FireEvent(About("OnUpgradeCompleted"));
            buildingData!.FinishTime = TimeManagerCore.UtcNowTimestamp + constructionTime;
        }
        state = State.underConstruction;
        OpenIfInstant();
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        if (!isRemoved) // An upgrade buys land. A platform replaces the land at once, so it can no longer be selected.
            Select(false);
        return true;
    }

    /// <summary>
    /// Fires the rules' upgrade event, which deducts the costs and raises the level, and stores the time at which the upgrade will be
    /// finished.
    /// </summary>
    protected bool BeginUpgrade()
    {
        if (state != State.normal)
            return false;
        var question = About("OnUpgrade");
        // Calculated before the event raises the level, because the construction time depends on the level.
        var finishTime = TimeManagerCore.UtcNowTimestamp + constructionTime;
        if (!_scriptEngine.FireCheck(question) || !_scriptEngine.FireEvent(question))
            return false;
        buildingData!.FinishTime = finishTime;
        return true;
    }

    protected void ReportUpgrade(int gemCount) =>
        Tell("OnUpgrade", ("gems", gemCount), ("cgem", _player.pearl), ("building", typeString));

    public override void DispatchMoveEvent(BuildingEvent.MoveEventArgs moveArgs)
    {
        if (locked && level == 0 || assetRules is not { movable: true })
            return;
        Transform.Position = moveArgs.position;
        base.DispatchMoveEvent(moveArgs);
        if (!moveArgs.isEnd || state == State.preview)
            return;
        if (_scriptEngine.FireEvent(About("OnMove")))
            Tell("OnMove", ("x", buildingData!.X), ("y", buildingData.Y));
        _sceneManager.RefillAllEmptyTilesWithPlatforms();
    }

    /// <summary>
    /// Removes the building from the city, for example when the player sells a decoration. Buildings above level 1 cannot be removed.
    /// </summary>
    /// <returns>Whether the building was removed.</returns>
    public virtual bool DestroyBuilding()
    {
        if (!CanBeRemoved() || !_scriptEngine.FireEvent(About("OnDestroy")))
            return false;
        Tell("OnDestroy", ("upgrade", "false"));
        DestroyBuildingManually();
        _player.buildings.Remove(id);
        return true;
    }

    /// <summary>
    /// Removes the building from the map without informing the game's rules or the server. Buildings above level 1 cannot be removed.
    /// </summary>
    public virtual void DestroyBuildingManually()
    {
        UnsubscribeFromEarthTouch();
        if (!CanBeRemoved())
            return;
        _tileManager2.ClearTiles(this);
        StateChanged -= StateChangeHandler;
        if (assetRules is { } rules)
            MenuData.instance.RemoveElement(rules.menuType);
        Leave();
        _sceneManager.RefillAllEmptyTilesWithPlatforms();
    }

    bool CanBeRemoved()
    {
        if (level <= 1)
            return true;
        Qeltlogger.LogError("You can not destroy this building.");
        return false;
    }
}
