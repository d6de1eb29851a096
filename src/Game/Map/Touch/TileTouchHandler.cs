using static Pellorin.Map.InputEvent;

namespace Pellorin.Map;

/// <summary>
/// Decides what a touch on the ground means: a tap selects what stands there, a long press lifts it, a drag that begins on
/// what is lifted moves it from tile to tile, and a tap beside it puts it down.
/// </summary>
public class TileTouchHandler : LoadingStateHandler
{
    /// <summary>In the world's units: where the ground slides away under the finger by more, the touch is a drag.</summary>
    const float moveThreshold = 0.01f;

    /// <summary>By then a released view has come to rest.</summary>
    const float SecondsOfFling = 0.5f;

    int reservedTouchId;

    /// <summary>The point of the ground where the touch began, and where the lifted thing stood.</summary>
    Vector3 reservedPosition, reservedElementPosition;

    /// <summary>The new building that is being placed.</summary>
    public static MapElement? PREVIEWED_ELEMENT { get; set; }

    /// <summary>What is lifted, to be moved.</summary>
    public static MapElement? DISPLACED_ELEMENT { get; private set; }

    /// <summary>Where the touch began; null once it cannot be a tap any more.</summary>
    protected TileData? tileTouchBegan { get; private set; }

    /// <summary>What it began on.</summary>
    MapElement? elementTouchBegan;

    /// <summary>The view that it was meant for, while another one takes its place.</summary>
    WorldView? seenView;

    /// <summary>In tiles from the finger to the middle of what it drags by its picture. Taken by its ground, that comes below the finger.</summary>
    IntVector2 grip;

    static TileData? TileUnderFinger => _tileManager2.GetTile(CameraPan.instance!.raycastHit.Point);

    public static void ClearDisplacedElement() => DISPLACED_ELEMENT = null;

    /// <summary>Whoever puts down what cannot stand there hears why it goes back.</summary>
    public static void TellIfInTheWay()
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

    protected bool IsOfThisTouch(TouchEventArgs touch) => HasTouchedMap(touch) && touch.id == reservedTouchId;

    /// <summary>The finger is over this object, and nothing else lies between.</summary>
    bool HasTouchedMap(TouchEventArgs touch) =>
        !touch.hitRaycastOnGUI && _cameraPan.HasRaycastHit(PlaceOf(touch)) && _cameraPan.raycastHit.SceneObject == SceneObject;

    Vector2 PlaceOf(TouchEventArgs touch) =>
        seenView is { } seen ? _mainCamera.View.ToScreen(seen.ToGround(touch.inputPosition)) : touch.inputPosition;

    bool IsCameraMoved() => Vector3.Distance(reservedPosition, _cameraPan.raycastHit.Point) > moveThreshold;

    void InputManager_BeganHandler(InputManager sender, TouchEventArgs touch)
    {
        seenView = PREVIEWED_ELEMENT == null && DISPLACED_ELEMENT == null ? _cameraPan.seenView ?? _mainCamera.View : null;
        if (seenView != null && (!IsReady(PlaceOf(touch)) || IsReady(touch.inputPosition)))
            seenView = _mainCamera.View; // he goes by what he sees, unless he collects one after another
        if (!HasTouchedMap(touch))
            return;
        (reservedPosition, reservedTouchId) = (_cameraPan.raycastHit.Point, touch.id);
        (tileTouchBegan, elementTouchBegan) = (TileUnderFinger, Touched.At(PlaceOf(touch)));
        if (PREVIEWED_ELEMENT != null && DISPLACED_ELEMENT == null)
            Lift(PREVIEWED_ELEMENT);
    }

    /// <summary>A tap there collects at once.</summary>
    static bool IsReady(Vector2 place) =>
        Touched.At(place) is Factory2 { workingState: FactoryProduct.State.ready } home && home.GetVariable("single").AsBool;

    void InputManager_StationaryHandler(InputManager sender, TouchEventArgs touch)
    {
        if (AppController.MAP_VISIT || !HasTouchedMap(touch) || _trainingManager.locked || Building.EDIT_MODE || FindTapped(touch) is not { } pressed)
            return;
        DisplaceMapElement(pressed);
        if (DISPLACED_ELEMENT == pressed)
            (tileTouchBegan, seenView) = (null, null); // it stays lifted when the finger goes
    }

    /// <summary>A drag moves the lifted thing if it begins there, else the map.</summary>
    void InputManager_MoveBeganHandler(InputManager sender, TouchEventArgs touch)
    {
        seenView = null; // he goes by what he moves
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
        grip = isTakenByGround || _tileManager2.GetCenterTile(lifted) is not { } middle ? default : middle.position - tile.position;
        Move(lifted, _tileManager2.GetPlace(lifted), _tileManager2.GetTiles(lifted));
    }

    void InputManager_MovedHandler(InputManager sender, TouchEventArgs touch)
    {
        if (!HasTouchedMap(touch))
            return;
        if (IsCameraMoved())
            tileTouchBegan = null;
        if (DISPLACED_ELEMENT is { } lifted && _cameraPan.lockForBuildingManipulation && TileUnderFinger is { position: var (x, z) }
            && _tileManager2.GetTile(x + grip.x, z + grip.z) is { } tile)
            Move(lifted, _tileManager2.GetCenterPosition(tile.globalPosition, lifted.size), _tileManager2.GetTiles(tile, lifted.size));
    }

    protected virtual void InputManager_EndedHandler(InputManager sender, TouchEventArgs touch)
    {
        _cameraPan.lockForBuildingManipulation = false; // also when the finger has left the city by then
        CancelDelay(BringIntoView);
        Delay(BringIntoView, SecondsOfFling);
        if (!IsOfThisTouch(touch))
            return;
        var tapped = FindTapped(touch);
        if (PREVIEWED_ELEMENT is { } placed)
        {
            if (tileTouchBegan != null && TileUnderFinger is { } tile && tile.mapElement == tapped && IsFree(placed, tile))
                Bring(placed, tile.position);
            return;
        }
        if (DISPLACED_ELEMENT is { } lifted)
        {
            if (tileTouchBegan == null)
                return;
            TellIfInTheWay();
            PutDown();
            if (tapped == lifted)
                return;
        }
        if (Building.EDIT_MODE)
            DisplaceMapElement(tapped);
        else
            DoTouchUp(tapped);
    }

    /// <summary>A pinch is no tap.</summary>
    void InputManager_ZoomHandler(InputManager sender, TouchEventArgs touch) => tileTouchBegan = null;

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

    /// <summary>A new building has the finger to itself, and its place is looked for among what stands.</summary>
    protected virtual void Building_PreviewModeChangeHandler(BuildingEvent.PreviewModeEventArgs args)
    {
        if (args.previewMode)
            PutDown();
    }

    /// <summary>What is being placed comes along to where the player looks. The view makes room if buttons hide what is lifted.</summary>
    void BringIntoView()
    {
        if (DISPLACED_ELEMENT is not { } lifted || _cameraPan.lockForBuildingManipulation)
            return;
        var view = _mainCamera.View;
        var at = view.ToScreen(lifted.Transform.Position);
        var edge = view.Scale / 4; // so little of it would still be seen
        if (at.X >= edge && at.Y >= edge && at.X <= view.Width - edge && at.Y <= view.Height - edge)
        {
            if (App.Ui.IsOver(at))
                _cameraPan.Moveto(lifted.Transform.Position, new(at.X - view.Width / 2f, -view.Height / 4f));
        }
        else if (lifted == PREVIEWED_ELEMENT)
            Bring(lifted, _tileManager2.GetTilePosition(view.Center));
    }

    /// <summary>Puts what is being placed on the free ground nearest to a tile.</summary>
    public static void Bring(MapElement placed, IntVector2 position)
    {
        if (_tileManager2.FindRoomNear(placed, position) is { } place)
            Move(placed, place, []);
    }

    /// <summary>What is still under the finger that began there.</summary>
    MapElement? FindTapped(TouchEventArgs touch) =>
        tileTouchBegan != null && Touched.At(PlaceOf(touch)) is { } touched && touched == elementTouchBegan ? touched : null;

    static void DoTouchUp(MapElement? tapped)
    {
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        tapped?.Select(false);
    }

    /// <summary>Lifts it, if it can be moved.</summary>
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
        Lift(touched);
        _tileManager2.ClearTiles(touched);
        if (!opensEditMode || Building.EDIT_MODE)
            return;
        Building.EDIT_MODE = true;
        _navigator.Push(Navigator.ScreenType.editmode, new(touched, null));
    }

    void Lift(MapElement element) => (DISPLACED_ELEMENT, reservedElementPosition) = (element, _tileManager2.GetPlace(element));

    /// <summary>What is lifted stays where it is, or goes back to where it stood if it is in the way there.</summary>
    void PutDown()
    {
        if (DISPLACED_ELEMENT is not { } lifted)
            return;
        var grid = GetGrid(lifted, _tileManager2.GetTiles(lifted));
        var isFree = grid.TrueForAll(isFree => isFree);
        if (isFree)
            _tileManager2.OpenLandBelow(lifted);
        lifted.DispatchMoveEvent(new(isFree ? _tileManager2.GetPlace(lifted) : reservedElementPosition,
            isBegin: false, isEnd: true, grid));
        if (lifted != PREVIEWED_ELEMENT) // who cannot pay for it takes no place
            _tileManager2.PlaceByTransformPosition(lifted);
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        ClearDisplacedElement();
    }

    static void Move(MapElement element, Vector3 position, List<TileData?> tiles) =>
        element.DispatchMoveEvent(new(position, isBegin: false, isEnd: false, GetGrid(element, tiles)));

    static bool Covers(MapElement element, TileData tile) =>
        _tileManager2.GetTiles(element).Exists(covered => covered is { } other && other.position == tile.position);

    /// <summary>For each of the tiles, x running fastest, whether a thing may stand there.</summary>
    static List<bool> GetGrid(MapElement element, List<TileData?> tiles) => [.. tiles.Select(tile => IsFree(element, tile))];

    static bool IsFree(MapElement element, TileData? tile) =>
        _tileManager2.IsTileAvailable(tile, element.assetRules?.floatable == true, element.assetRules?.isFloor == true);
}
