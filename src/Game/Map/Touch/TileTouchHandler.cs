using static Pellorin.Map.InputEvent;

namespace Pellorin.Map;

/// <summary>Selects, lifts and moves buildings when the player touches the city's ground.</summary>
/// <remarks>
/// A tap selects a building, and a long press lifts it. A drag moves the lifted building, and the next tap puts it down.
/// </remarks>
public class TileTouchHandler : LoadingStateHandler
{
    /// <summary>The distance in world units that the ground must move under the pointer before a touch counts as a drag.</summary>
    const float moveThreshold = 0.01f;

    /// <summary>The time in seconds until the camera has come to rest after a drag.</summary>
    const float SecondsOfFling = 0.5f;

    int reservedTouchId;

    /// <summary>The point on the ground at which the touch started.</summary>
    Vector3 reservedPosition;

    /// <summary>The position from which the player has lifted the map element that is being moved.</summary>
    Vector3 reservedElementPosition;

    /// <summary>The new building that the player is currently placing, or null if there is none.</summary>
    public static MapElement? PREVIEWED_ELEMENT { get; set; }

    /// <summary>The building or other map element that the player has lifted in order to move it, or null if there is none.</summary>
    public static MapElement? DISPLACED_ELEMENT { get; private set; }

    /// <summary>The tile on which the touch started, or null if the touch can no longer become a tap.</summary>
    protected TileData? tileTouchBegan { get; set; }

    /// <summary>The map element on which the touch started.</summary>
    MapElement? elementTouchBegan;

    /// <summary>
    /// The camera's view when the player aimed the current touch. The camera may have moved since then. Null stands for the current view.
    /// </summary>
    WorldView? touchedView;

    /// <summary>The offset in tiles from the pointer to the center tile of the building that the player is dragging.</summary>
    /// <remarks>
    /// The offset is zero if the player drags the building by the tiles below it instead of its sprite: the center then moves to the
    /// pointer.
    /// </remarks>
    IntVector2 dragOffset;

    /// <summary>Whether the camera moves to the lifted building if the building is out of view.</summary>
    /// <remarks>False if the player has moved the camera away from the building. A new building then moves into view instead.</remarks>
    bool followsBuilding;

    static TileData? TileUnderFinger => _tileManager2.GetTile(CameraPan.instance!.raycastHit.Point);

    public static void ClearDisplacedElement() => DISPLACED_ELEMENT = null;

    /// <summary>Shows a message if the lifted building cannot stand at its current position.</summary>
    /// <remarks>The message explains why the building returns to its old position.</remarks>
    public static void WarnIfBlocked()
    {
        if (DISPLACED_ELEMENT is { } lifted && GetGrid(lifted, _tileManager2.GetTiles(lifted)).Contains(false))
            LogManager.Alert("cant_build_on_this", alertPosiotion: LogManager.AlertPosition.middle);
    }

    protected override Task OnLoaderKilled()
    {
        _inputManager.Began += InputManager_BeganHandler;
        _inputManager.Stationary += InputManager_StationaryHandler;
        _inputManager.MoveBegan += InputManager_MoveBeganHandler;
        _inputManager.Moved += InputManager_MovedHandler;
        _inputManager.Ended += InputManager_EndedHandler;
        _inputManager.Zoom += InputManager_ZoomHandler;
        Building.OnEditModeChange += Building_EditModeChangeHandler;
        Building.OnEditModeFloorChange += Building_EditModeFloorChangeHandler;
        Building.OnPreviewModeChange += Building_PreviewModeChangeHandler;
        return base.OnLoaderKilled();
    }

    protected override void OnDestroyed()
    {
        Building.OnEditModeChange -= Building_EditModeChangeHandler;
        Building.OnEditModeFloorChange -= Building_EditModeFloorChangeHandler;
        Building.OnPreviewModeChange -= Building_PreviewModeChangeHandler;
        if (InputManager.instance is not { } input)
            return;
        input.Began -= InputManager_BeganHandler;
        input.Stationary -= InputManager_StationaryHandler;
        input.MoveBegan -= InputManager_MoveBeganHandler;
        input.Moved -= InputManager_MovedHandler;
        input.Ended -= InputManager_EndedHandler;
        input.Zoom -= InputManager_ZoomHandler;
    }

    /// <summary>Whether the given touch started on the scene object of this touch handler and is still there.</summary>
    protected bool IsOfThisTouch(TouchEventArgs touch) => HasTouchedMap(touch) && touch.id == reservedTouchId;

    /// <summary>Whether the pointer is over the scene object of this touch handler, with nothing else in between.</summary>
    bool HasTouchedMap(TouchEventArgs touch) =>
        !touch.hitRaycastOnGUI && _cameraPan.HasRaycastHit(GetScreenPosition(touch)) && _cameraPan.raycastHit.SceneObject == SceneObject;

    Vector2 GetScreenPosition(TouchEventArgs touch) =>
        touchedView is { } seen ? _mainCamera.View.ToScreen(seen.ToGround(touch.inputPosition)) : touch.inputPosition;

    bool IsCameraMoved() => Vector3.Distance(reservedPosition, _cameraPan.raycastHit.Point) > moveThreshold;

    void InputManager_BeganHandler(InputManager sender, TouchEventArgs touch)
    {
        touchedView = PREVIEWED_ELEMENT == null && DISPLACED_ELEMENT == null ? _cameraPan.previousView ?? _mainCamera.View : null;
        if (touchedView != null && (!IsReady(GetScreenPosition(touch)) || IsReady(touch.inputPosition)))
            // A touch normally refers to what the player sees now. Only a player who collects products one after another may still aim at
            // the previous view.
            touchedView = _mainCamera.View;
        if (!HasTouchedMap(touch))
            return;
        (reservedPosition, reservedTouchId) = (_cameraPan.raycastHit.Point, touch.id);
        (tileTouchBegan, elementTouchBegan) = (TileUnderFinger, Touched.At(GetScreenPosition(touch)));
        if (PREVIEWED_ELEMENT != null && DISPLACED_ELEMENT == null)
            Lift(PREVIEWED_ELEMENT);
    }

    /// <summary>Whether a tap at a point of the screen would immediately collect a finished product.</summary>
    static bool IsReady(Vector2 place) =>
        Touched.At(place) is Factory2 { workingState: FactoryProduct.State.ready } home && home.GetVariable("single").AsBool;

    protected virtual void InputManager_StationaryHandler(InputManager sender, TouchEventArgs touch)
    {
        if (AppController.MAP_VISIT || !IsOfThisTouch(touch) || _trainingManager.locked || Building.EDIT_MODE
            || FindTapped(touch) is not { } pressed)
            return;
        DisplaceMapElement(pressed);
        if (DISPLACED_ELEMENT == pressed && Building.EDIT_MODE)
            // The element must stay lifted when the pointer is released, so this touch must not become a tap.
            (tileTouchBegan, touchedView) = (null, null);
    }

    /// <summary>Starts to move the lifted building if the player's drag starts on the building.</summary>
    /// <remarks>Otherwise the drag moves the camera.</remarks>
    protected virtual void InputManager_MoveBeganHandler(InputManager sender, TouchEventArgs touch)
    {
        touchedView = null; // The player sees the view that moves under the pointer, so the touch refers to the current view.
        followsBuilding = false;
        if (!HasTouchedMap(touch))
            return;
        if (IsCameraMoved())
            tileTouchBegan = null;
        if (DISPLACED_ELEMENT is not { } lifted || TileUnderFinger is not { } tile)
            return;
        var isTakenByGround = Covers(lifted, tile);
        _cameraPan.lockForBuildingManipulation = isTakenByGround || Touched.At(touch.inputPosition) == lifted;
        if (!_cameraPan.lockForBuildingManipulation)
            return;
        followsBuilding = true;
        dragOffset = isTakenByGround || _tileManager2.GetCenterTile(lifted) is not { } middle ? default : middle.position - tile.position;
        Move(lifted, _tileManager2.GetPlace(lifted), _tileManager2.GetTiles(lifted));
    }

    void InputManager_MovedHandler(InputManager sender, TouchEventArgs touch)
    {
        if (!HasTouchedMap(touch))
            return;
        if (IsCameraMoved())
            tileTouchBegan = null;
        if (DISPLACED_ELEMENT is { } lifted && _cameraPan.lockForBuildingManipulation && TileUnderFinger is { position: var (x, z) }
            && _tileManager2.GetTile(x + dragOffset.x, z + dragOffset.z) is { } tile)
            Move(lifted, _tileManager2.GetCenterPosition(tile.globalPosition, lifted.size), _tileManager2.GetTiles(tile, lifted.size));
    }

    protected virtual void InputManager_EndedHandler(InputManager sender, TouchEventArgs touch)
    {
        _cameraPan.lockForBuildingManipulation = false; // Unlock the camera even if the pointer is no longer over the city.
        CancelDelay(BringIntoView);
        Delay(BringIntoView, SecondsOfFling);
        if (!Building.EDIT_MODE && PREVIEWED_ELEMENT == null)
        {
            // Without edit mode, the player can only lift a building that is not unlocked yet. The end of the touch puts it down. After a
            // slow click, its page then opens.
            WarnIfBlocked();
            PutDown();
        }
        if (PREVIEWED_ELEMENT != null || !IsOfThisTouch(touch))
            return;
        var tapped = FindTapped(touch);
        if (DISPLACED_ELEMENT is { } lifted)
        {
            if (tileTouchBegan == null)
                return;
            WarnIfBlocked();
            PutDown();
            if (tapped == lifted)
                return;
        }
        if (Building.EDIT_MODE)
            DisplaceMapElement(tapped);
        else
            DoTouchUp(tapped);
    }

    protected virtual void InputManager_ZoomHandler(InputManager sender, TouchEventArgs touch)
    {
        tileTouchBegan = null; // A touch that has become a pinch does not count as a tap.
        if (PREVIEWED_ELEMENT is not { } placed || touch.hitRaycastOnGUI)
            return;
        if (DISPLACED_ELEMENT == null)
            Lift(placed); // BringIntoView only looks after the lifted building.
        // The middle of the view stays in place, so a new building beside it may leave the view. The camera then follows the building.
        followsBuilding |= IsInView(_mainCamera.View.ToScreen(placed.Transform.Position));
        CancelDelay(BringIntoView);
        Delay(BringIntoView, SecondsOfFling);
    }

    protected virtual void Building_EditModeChangeHandler(BuildingEvent.EditModeEventArgs args)
    {
        if (!args.editMode)
            PutDown();
    }

    protected virtual void Building_EditModeFloorChangeHandler(BuildingEvent.EditModeFloorEventArgs args)
    {
        if (DISPLACED_ELEMENT is not Building { state: Building.State.preview })
            PutDown();
    }

    /// <summary>Puts down the lifted building when the player starts to place a new one.</summary>
    /// <remarks>The search for free space then takes the lifted building into account.</remarks>
    protected virtual void Building_PreviewModeChangeHandler(BuildingEvent.PreviewModeEventArgs args)
    {
        if (args.previewMode)
            PutDown();
    }

    /// <summary>Makes sure that the player can see the building that is being placed or moved.</summary>
    /// <remarks>
    /// Moves a new building into view if the player has moved the camera away from it. If the player has moved the building to the edge of
    /// the window, or buttons cover it, moves the camera instead.
    /// </remarks>
    void BringIntoView()
    {
        if (DISPLACED_ELEMENT is not { } lifted || _cameraPan.isPlayerDragging)
            return; // The end of the drag calls this method again.
        var view = _mainCamera.View;
        var at = view.ToScreen(lifted.Transform.Position);
        if (IsInView(at))
        {
            if (App.Ui.IsOver(at))
                _cameraPan.Moveto(lifted.Transform.Position, new(at.X - view.Width / 2f, -view.Height / 4f));
        }
        else if (followsBuilding)
        {
            _cameraPan.Moveto(lifted.Transform.Position, Vector2.Zero);
            // The camera does not follow far beyond the land. A new building that is still out of view then moves back.
            Delay(BringIntoView, 2 * SecondsOfFling);
        }
        else if (lifted == PREVIEWED_ELEMENT)
        {
            MoveToFreeSpaceNear(lifted, _tileManager2.GetTilePosition(view.Center));
            _cameraPan.Moveto(lifted.Transform.Position, Vector2.Zero); // The nearest free space may be out of view, too.
        }
        followsBuilding = false; // If the building leaves the view later, the player has moved the camera.
    }

    public static bool IsInView(Vector2 at)
    {
        var view = WorldCamera.Main!.View;
        var edge = view.Scale / 4; // Closer to the edge of the window, too little of the building would be visible.
        return at.X >= edge && at.Y >= edge && at.X <= view.Width - edge && at.Y <= view.Height - edge;
    }

    /// <summary>Moves a new building to the free space that is nearest to the given tile.</summary>
    public static void MoveToFreeSpaceNear(MapElement placed, IntVector2 position)
    {
        if (_tileManager2.FindFreeSpaceNear(placed, position) is { } place)
            Move(placed, place, []);
    }

    /// <summary>Returns the map element that the player has tapped, or null if the touch was no tap.</summary>
    /// <remarks>The pointer must still be over the element on which the touch started.</remarks>
    MapElement? FindTapped(TouchEventArgs touch) =>
        tileTouchBegan != null && Touched.At(GetScreenPosition(touch)) is { } touched && touched == elementTouchBegan ? touched : null;

    static void DoTouchUp(MapElement? tapped)
    {
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        tapped?.Select(false);
    }

    /// <summary>Lifts the touched map element so that the player can move it, if the element is movable.</summary>
    void DisplaceMapElement(MapElement? touched)
    {
        if (PREVIEWED_ELEMENT != null || touched == null)
            return;
        PutDown();
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        if (!touched.CanStationarySelect() || touched.IsLockedForTraining())
            return;
        var opensEditMode = touched.CanChangeModeToEditMode();
        touched.Select(true);
        if (touched is Building { selected: false })
            return; // The player's level is too low to unlock the building, so the building cannot be moved either.
        Lift(touched);
        _tileManager2.ClearTiles(touched);
        if (!opensEditMode || Building.EDIT_MODE)
            return;
        Building.EDIT_MODE = true;
        _navigator.Push(Navigator.ScreenType.editmode, new(touched, null));
    }

    void Lift(MapElement element)
    {
        (DISPLACED_ELEMENT, reservedElementPosition) = (element, _tileManager2.GetPlace(element));
        followsBuilding = element == PREVIEWED_ELEMENT; // The camera may still be moving to a new building.
    }

    /// <summary>Puts the lifted building down at its current position, or at its original position if something is in the way.</summary>
    void PutDown()
    {
        if (DISPLACED_ELEMENT is not { } lifted)
            return;
        var grid = GetGrid(lifted, _tileManager2.GetTiles(lifted));
        lifted.DispatchMoveEvent(new(grid.TrueForAll(isFree => isFree) ? _tileManager2.GetPlace(lifted) : reservedElementPosition,
            isBegin: false, isEnd: true, grid));
        if (lifted != PREVIEWED_ELEMENT) // A new building takes its tiles only when the player has paid for it.
            _tileManager2.PlaceByTransformPosition(lifted);
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        ClearDisplacedElement();
    }

    static void Move(MapElement element, Vector3 position, List<TileData?> tiles) =>
        element.DispatchMoveEvent(new(position, isBegin: false, isEnd: false, GetGrid(element, tiles)));

    static bool Covers(MapElement element, TileData tile) =>
        _tileManager2.GetTiles(element).Exists(covered => covered is { } other && other.position == tile.position);

    /// <summary>Returns for each of the given tiles whether the map element can stand there.</summary>
    static List<bool> GetGrid(MapElement element, List<TileData?> tiles) => [.. tiles.Select(tile =>
        _tileManager2.IsTileAvailable(tile, element.assetRules?.floatable == true, element.assetRules?.isFloor == true))];
}
