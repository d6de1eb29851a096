namespace Pellorin.Buildings;

// What a tap and a long press do.
public partial class Building
{
    public bool selected { get; private set; }

    /// <returns>
    /// Whether it was selected as it stands there, ready and outside of edit mode, and no screen was opened: a kind of building
    /// then opens its own.
    /// </returns>
    public override bool Select(bool holdSelect)
    {
        if (AppController.MAP_VISIT)
        {
            DispatchSelectEvent(true, false);
            return false;
        }
        isStationary = holdSelect &= !_trainingManager.locked;
        // the tutorial selects again what it holds back, and nobody else does
        if (selected != IsLockedForTraining() || holdSelect && !CanStationarySelect())
            return false;
        if (locked && holdSelect && level == 0)
        {
            AlertLocked();
            _sceneManager.DispatchEarthTouch(passTrainingLock: false);
            return false;
        }
        selected = true;
        DispatchSelectEvent(true, holdSelect);
        if (state == State.opening)
        {
            state = State.normal;
            selected = false;
            DispatchSelectEvent(false, holdSelect);
            App.Ui.IgnoreLatePresses(); // its present is open, and nobody has asked for more
            return false;
        }
        SceneManager.OnEarthTouch += SceneManager_EarthTouchHandler;
        if (state != State.normal && !EDIT_MODE)
            return false;
        if (EDIT_MODE)
        {
            if (level > 0)
                _navigator.Push(Navigator.ScreenType.editmode, new(this, null));
            return false;
        }
        if (level > 0 || !upgradable)
        {
            if (!isStationary && GetType() == typeof(Building))
                LogManager.Alert(typeString + "_info_tooltip"); // nothing opens
            return true;
        }
        _navigator.Push(Navigator.ScreenType.obstacle, new(this, null));
        return false;
    }

    public override bool DeSelect()
    {
        if (!selected)
            return false;
        base.DeSelect();
        if (state == State.preview)
            return false;
        isStationary = selected = false;
        ForgetEarthTouch();
        DispatchSelectEvent(false, false);
        if (_navigator.OpenScreensCount == 0)
            return true;
        if (EDIT_MODE)
            _navigator.Push(Navigator.ScreenType.editmode);
        else if (_navigator.Peek() is MapElementScreen screen && screen.building == this)
            _navigator.Pop(quick: false);
        return true;
    }

    public override bool CanStationarySelect() =>
        !selected && assetRules is { movable: true } && state is not (State.opening or State.preview or State.none);

    public override bool CanChangeModeToEditMode() => CanStationarySelect() && !(locked && level == 0) && (level > 0 || !upgradable);

    /// <summary>Tells which level unlocks it.</summary>
    protected void AlertLocked() => LogManager.Alert(
        assetRules?.notifType == "character" ? "locked_building_with_character" : "locked_building_with_name",
        alertPosiotion: LogManager.AlertPosition.middle, param: [_localization.GetString(typeString), unlockLevelText]);

    void SceneManager_EarthTouchHandler() => DeSelect();

    void ForgetEarthTouch() => SceneManager.OnEarthTouch -= SceneManager_EarthTouchHandler;
}
