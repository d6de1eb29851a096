namespace Pellorin.Buildings;

// What happens to a building that stands: it grows, moves and goes.
public partial class Building
{
    /// <summary>Has begun to grow to a new level.</summary>
    public event BuildingEvent.LevelEvent? ChangeLevel;

    /// <summary>Begins to build the next level.</summary>
    /// <param name="gemCount">Paid for what was missing.</param>
    public virtual bool Upgrade(int gemCount)
    {
        if (!BeginUpgrade())
            return false;
        TellUpgrade(gemCount);
        ChangeLevel.Raise(handler => handler(this, new(level)));
        if (type == Type.extension)
        {
            _scriptEngine.FireEvent(About("OnUpgradeCompleted"));
            buildingData!.FinishTime = TimeManagerCore.UtcNowTimestamp + constructionTime;
        }
        state = State.underConstruction;
        OpenIfReady();
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        if (!isGone) // bought land makes room at once
            Select(false);
        return true;
    }

    /// <summary>Lets the rules take the costs and raise the level, and notes when the work will be done.</summary>
    protected bool BeginUpgrade()
    {
        if (state != State.normal)
            return false;
        var question = About("OnUpgrade");
        var finishTime = TimeManagerCore.UtcNowTimestamp + constructionTime; // of the level before
        if (!_scriptEngine.FireCheck(question) || !_scriptEngine.FireEvent(question))
            return false;
        buildingData!.FinishTime = finishTime;
        return true;
    }

    protected void TellUpgrade(int gemCount) =>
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

    /// <summary>Sells or clears it. What has grown stays.</summary>
    public virtual bool DestroyBuilding()
    {
        if (!CanGo() || !_scriptEngine.FireEvent(About("OnDestroy")))
            return false;
        Tell("OnDestroy", ("upgrade", "false"));
        DestroyBuildingManually();
        _player.buildings.Remove(id);
        return true;
    }

    /// <summary>Removes it without a word to rules and server.</summary>
    public virtual void DestroyBuildingManually()
    {
        ForgetEarthTouch();
        if (!CanGo())
            return;
        _tileManager2.ClearTiles(this);
        StateChanged -= StateChangeHandler;
        if (assetRules is { } rules)
            MenuData.instance.RemoveElement(rules.menuType);
        Leave();
        _sceneManager.RefillAllEmptyTilesWithPlatforms();
    }

    bool CanGo()
    {
        if (level <= 1)
            return true;
        Qeltlogger.LogError("You can not destroy this building.");
        return false;
    }
}
