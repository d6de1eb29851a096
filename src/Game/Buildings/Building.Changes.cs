namespace Pellorin.Buildings;

// Upgrading, moving and removing an existing building.
public partial class Building
{
    /// <summary>Raised when an upgrade of the building has started and the building's level has been increased.</summary>
    public event BuildingEvent.LevelEvent? ChangeLevel;

    /// <summary>
    /// Deducts the price of the building's next level, and starts the upgrade. Returns false if the building cannot be upgraded now.
    /// </summary>
    /// <param name="gemCount">
    /// The number of gems to report to the server: the price, if it is in gems, or what the player has already paid for missing resources.
    /// </param>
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
        // Bought land that takes no time to build is open already. A new platform has then replaced it on the map, so it can no longer be
        // selected.
        if (!isRemoved)
            Select(false);
        return true;
    }

    /// <summary>
    /// Deducts the costs of an upgrade, raises the building's level and stores when the upgrade will be finished. Returns false if the
    /// building cannot be upgraded now.
    /// </summary>
    /// <remarks>The costs and the level are changed by the rules' event "OnUpgrade".</remarks>
    protected bool BeginUpgrade()
    {
        if (state != State.normal)
            return false;
        var upgrade = About("OnUpgrade");
        // The time must be calculated before the event raises the level, because the construction time depends on the level.
        var finishTime = TimeManagerCore.UtcNowTimestamp + constructionTime;
        if (!_scriptEngine.FireCheck(upgrade) || !_scriptEngine.FireEvent(upgrade))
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
    /// Removes the building from the city, for example when the player sells a decoration. Returns whether the building was removed.
    /// </summary>
    /// <remarks>Buildings above level 1 cannot be removed.</remarks>
    public virtual bool DestroyBuilding()
    {
        if (!CanBeRemoved() || !_scriptEngine.FireEvent(About("OnDestroy")))
            return false;
        Tell("OnDestroy", ("upgrade", "false"));
        DestroyBuildingManually();
        _player.buildings.Remove(id);
        return true;
    }

    /// <summary>Removes the building from the map without informing the game rules or the server.</summary>
    /// <remarks>Buildings above level 1 cannot be removed.</remarks>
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
