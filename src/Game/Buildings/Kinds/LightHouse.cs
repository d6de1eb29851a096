namespace Pellorin.Buildings;

/// <summary>The lighthouse near the pier where ships arrive, which opens the ship race between tribes.</summary>
/// <remarks>
/// Every city has a lighthouse, so it is not part of the player's saved data. The tiles below the lighthouse stay occupied even after the
/// player has bought the land there.
/// </remarks>
public sealed class LightHouse : MapElement
{
    /// <summary>The x coordinate on the map of the tile at the lighthouse's corner.</summary>
    public const int X = 54;

    /// <summary>The z coordinate on the map of the tile at the lighthouse's corner.</summary>
    public const int Z = 50;

    int unlockLevel;

    /// <summary>Whether the lighthouse opens the ship race between tribes. If not, it is only a decoration.</summary>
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
