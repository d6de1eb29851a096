namespace Pellorin.Buildings;

// Selecting the building with a tap or a long press.
public partial class Building
{
    public bool selected { get; private set; }

    /// <summary>Selects the building, for example after a tap or a long press.</summary>
    /// <remarks>
    /// The game also calls this method without a touch, for example when a construction starts. So an override that gives the player
    /// something, or takes something away, must first check whether that is due.
    /// </remarks>
    /// <returns>
    /// Whether a subclass may now open its own screen: the building is selected and finished, the game is not in edit mode, and no other
    /// screen was opened.
    /// </returns>
    public override bool Select(bool holdSelect)
    {
        if (AppController.MAP_VISIT)
        {
            DispatchSelectEvent(true, false);
            return false;
        }
        isStationary = holdSelect &= !_trainingManager.locked;
        // A building that is already selected cannot be selected again. For a building that the tutorial blocks, it is the other way round:
        // it must already be selected, for example when its product was finished early and the game selects it again.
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
            // The tap has opened the finished building. If the player taps again at once, the second tap was not meant for the screen or
            // popup that appears now.
            App.Ui.IgnoreLatePresses();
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
            return true;
        if (!isStationary) // The page would move the camera while the player drags the building.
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
        UnsubscribeFromEarthTouch();
        DispatchSelectEvent(false, false);
        if (_navigator.OpenScreensCount == 0)
            return true;
        if (EDIT_MODE)
            _navigator.Push(Navigator.ScreenType.editmode);
        else if (_navigator.Peek() is MapElementScreen screen && screen.building == this)
            _navigator.Pop(quick: false);
        return true;
    }

    /// <summary>Closes all screens and popups, and moves the camera close to this building.</summary>
    public void ShowInCity()
    {
        // Otherwise the building whose screen is open would stay selected.
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        TrainingManager2.instance!.closeAllPopupsAndScreens();
        _cameraPan.Moveto(Transform.Position, Vector2.Zero);
        _cameraPan.Zoomto(float.MinValue);
    }

    public override bool CanStationarySelect() =>
        !selected && assetRules is { movable: true } && state is not (State.opening or State.preview or State.none);

    public override bool CanChangeModeToEditMode() => CanStationarySelect() && !(locked && level == 0) && (level > 0 || !upgradable);

    /// <summary>Shows the player a message that names the level at which this building is unlocked.</summary>
    protected void AlertLocked() => LogManager.Alert(
        assetRules?.notifType == "character" ? "locked_building_with_character" : "locked_building_with_name",
        alertPosiotion: LogManager.AlertPosition.middle, param: [_localization.GetString(typeString), unlockLevelText]);

    void SceneManager_EarthTouchHandler() => DeSelect();

    void UnsubscribeFromEarthTouch() => SceneManager.OnEarthTouch -= SceneManager_EarthTouchHandler;
}
