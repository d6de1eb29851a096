namespace Pellorin.Buildings;

/// <summary>Stands beside every harbor, and leads to the race of the tribes. It is in nobody's record.</summary>
public sealed class LightHouse : MapElement
{
    /// <summary>Its corner tile. The tiles below it are taken, also when the land there is bought.</summary>
    const int X = 54, Z = 50;

    int unlockLevel;

    /// <summary>Without a race it is only pretty.</summary>
    public bool coopIsActive { get; init; }

    public Collider? collider { get; init; }

    static Harbor? harbor => _sceneManager.mapElements.Get<Harbor>(Type.harbor);

    public override bool Select(bool holdSelect)
    {
        if (!AppController.MAP_VISIT && IsLockedForTraining())
            return false;
        DispatchSelectEvent(selected: true, isStationary: false);
        if (AppController.MAP_VISIT || !coopIsActive)
            return false;
        if (_player.level < unlockLevel)
        {
            LogManager.Alert("locked_building_with_name", alertPosiotion: LogManager.AlertPosition.middle,
                param: [_localization.GetString("lighthouse"), unlockLevel.ToString()]);
            return false;
        }
        if (harbor is not { state: Building.State.normal, level: > 0 })
        {
            LogManager.Alert("need_harbor", alertPosiotion: LogManager.AlertPosition.middle);
            return false;
        }
        _coopManager.SetCoopState();
        _coopManager.OpenProperView();
        return true;
    }

    protected override Task OnCreated()
    {
        Building.OnEditModeChange += Building_EditModeChangeHandler;
        return base.OnCreated();
    }

    protected override Task OnSceneLoaded()
    {
        unlockLevel = Coop.GetUnlockLevel();
        Init(new BuildingData { Type = (int)Type.lighthouse, X = X, Y = Z });
        Transform.Position = _tileManager2.Place(this);
        return base.OnSceneLoaded();
    }

    protected override void OnDestroyed() => Building.OnEditModeChange -= Building_EditModeChangeHandler;

    void Building_EditModeChangeHandler(BuildingEvent.EditModeEventArgs args) => collider?.Enabled = !Building.EDIT_MODE;
}
