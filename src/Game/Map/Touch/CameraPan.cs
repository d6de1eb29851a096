namespace Pellorin.Map;

/// <summary>Moves and zooms the camera over the city.</summary>
/// <remarks>
/// The player's drags and the game's commands set a target, which the camera approaches smoothly. The camera is a child of this component's
/// object, whose position is the point that the camera looks at.
/// </remarks>
public sealed partial class CameraPan : LoadingStateHandler, ILateFrameHook
{
    /// <summary>The distance from its target at which the camera or the zoom counts as having arrived.</summary>
    const float ep = 0.001f;

    /// <summary>The longest time in seconds for which the camera moves in one frame, even if the frame took longer.</summary>
    const float LongestStep = 0.05f;

    /// <summary>The zoom that the camera approaches at the start of the game, for a player at level 0.</summary>
    /// <remarks>It increases with the player's level, up to the zoom of the scene's camera, at which the game starts.</remarks>
    const float initialZoom = 1.4f;

    /// <summary>
    /// Below this player level, the camera zooms in on the city at the start of the game. The lower the level, the closer the camera.
    /// </summary>
    const float cameraZoomLevelThreshold = 50;

    /// <summary>
    /// The time in seconds that the camera needs to move to a new view, plus the time that the player needs to react to it.
    /// </summary>
    /// <remarks>During this time, a touch may still refer to the previous view.</remarks>
    const float SecondsToSeeNewView = 0.3f + UserInterface.ReactionSeconds;

    /// <summary>How much further the camera can zoom out while the player rearranges the city.</summary>
    const float EditModeZoom = 4;

    /// <summary>The key of the tutorial step after which the camera zooms in on the city for the first time.</summary>
    const string zoomDialogue = "first_welcome_player_dialog";

    /// <summary>The share of the remaining difference to the target zoom that the camera covers in a 60th of a second.</summary>
    float zoomInertia = 0.045f;

    /// <summary>The share of the remaining distance to the target position that the camera covers in a 60th of a second.</summary>
    float currentReleaseInertia = 0.03f;

    /// <summary>Whether the camera has not yet finished its first zoom towards the city.</summary>
    /// <remarks>Until then, the player's first drag only stops this zoom, and the mouse wheel and pinches have no effect.</remarks>
    bool isInIntro = true;

    /// <summary>The point on the ground to which the camera is moving.</summary>
    /// <remarks>X points right and Y points up on the screen.</remarks>
    Vector2 dumpPosition;

    /// <summary>The top left corner of the area that the camera may show.</summary>
    /// <remarks>X points right and Y points up on the screen.</remarks>
    Vector2 topLeftPosition;

    /// <summary>The bottom right corner of the area that the camera may show.</summary>
    /// <remarks>X points right and Y points up on the screen.</remarks>
    Vector2 bottomRightPosition;

    /// <summary>The view of the city before the camera started its last movement.</summary>
    /// <remarks>Touches can refer to this view until <see cref="lastViewUntil"/>.</remarks>
    WorldView lastView;
    double lastViewUntil;

    float defaultZoom, minZoom, scriptMaxZoom;

    public bool lockForTutorial, lockForProductDrag, lockForBuildingManipulation;

    /// <summary>Raised when the camera has moved over the city. The argument is always true.</summary>
    public event Action<bool>? Pan;

    /// <summary>Raised when the zoom starts to change (true) or has reached its target (false).</summary>
    public event Action<bool>? IsZoom;

    public event Action<float>? Zoom;

    public static CameraPan? instance => Single<CameraPan>.Instance;

    public bool locked => lockForTutorial || lockForProductDrag || lockForBuildingManipulation;

    /// <summary>Whether the player is dragging the camera, a product or a building.</summary>
    public bool isPlayerDragging => isDragging || lockForProductDrag || lockForBuildingManipulation;

    /// <summary>The point and the object that the last call of <see cref="HasRaycastHit"/> has found.</summary>
    public RayHit raycastHit { get; private set; }

    public bool isMoving { get; private set; }

    public bool isZooming { get; private set; }

    /// <summary>Half of the visible height of the city, in world units.</summary>
    /// <remarks>A smaller value means that the camera is closer.</remarks>
    public float zoom
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = _mainCamera.OrthographicSize = value;
            Zoom.Raise(handler => handler(value));
        }
    } = 3;

    /// <summary>The zoom that the camera is approaching.</summary>
    public float myZoom { get; private set; } = 3;

    public float maxZoom => scriptMaxZoom + (Building.EDIT_MODE ? EditModeZoom : 0);

    /// <summary>The point on the ground that is currently in the middle of the screen.</summary>
    public Vector3 pan
    {
        get;
        private set
        {
            value.Y = 0;
            if (field == value)
                return;
            Transform.Position = field = value;
            Pan.Raise(handler => handler(true));
        }
    }

    /// <summary>The view of the city before the camera started to move, or null if the player has already seen the new view.</summary>
    /// <remarks>A new touch may still refer to the previous view.</remarks>
    public WorldView? previousView => App.Time < lastViewUntil ? lastView : null;

    /// <summary>The point on the ground that will be in the middle of the screen when the camera stops.</summary>
    public Vector3 target => ToWorld(dumpPosition);

    /// <summary>
    /// Moves the camera smoothly until a point on the ground appears at the given offset from the middle of the screen, in pixels.
    /// </summary>
    public void Moveto(Vector3 destination, Vector2 screenOffset)
    {
        if (previousView == null)
            lastView = _mainCamera.View;
        lastViewUntil = App.Time + SecondsToSeeNewView;
        Aim(destination, screenOffset);
        CheckBoundary(force: true);
    }

    /// <summary>
    /// Moves the camera immediately, even beyond the limits of the map, so that a point on the ground appears at the given offset from the
    /// middle of the screen, in pixels.
    /// </summary>
    public void MovetoImmediate(Vector3 destination, Vector2 screenOffset)
    {
        lastViewUntil = 0;
        Aim(destination, screenOffset);
        pan = ToWorld(dumpPosition);
    }

    /// <summary>Changes the zoom smoothly to the given value, as far as the camera's limits allow.</summary>
    /// <remarks><c>float.MinValue</c> zooms in as far as possible.</remarks>
    public void Zoomto(float z) => myZoom = Math.Clamp(z, minZoom, maxZoom);

    /// <summary>Slowly zooms far out from the city before another city is loaded.</summary>
    public void ZoomOutLoadAnimation()
    {
        zoomInertia /= 6;
        myZoom = 4 * maxZoom;
    }

    /// <summary>Whether the ground, a creature or a ship is at the given point of the screen.</summary>
    /// <remarks>Stores the result in <see cref="raycastHit"/>. Ignores creatures and ships that are hidden by a building.</remarks>
    public bool HasRaycastHit(Vector2 screenPoint)
    {
        var ray = _mainCamera.View.RayAt(screenPoint);
        var hit = App.World.Cast(ray);
        if (hit?.SceneObject.Get<MapElement>() is { } creature && !Touched.IsInSight(creature, screenPoint))
            hit = App.World.Cast(ray, static body => body.Get<MapElement>() == null);
        raycastHit = hit ?? default;
        return hit != null;
    }

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        myZoom = zoom = _mainCamera.OrthographicSize;
        pan = Transform.Position;
        dumpPosition = ToMap(pan);
        SetCameraView();
        _player.LevelUp += (_, _) => SetCameraView();
        defaultZoom = CalculateDefaultZoom();

        while (!FullScreenStoryContainer.isInitialized)
            await Task.Delay(TimeSpan.FromMilliseconds(10), App.Clock);
        if (IsDestroyed)
            return;
        if (FullScreenStoryContainer.isFinished && (_appController.skipTraining || _trainingManager.PassedFrom(zoomDialogue)))
            ZoomIn();
        else
            _trainingManager.StepChanged += TrainingManager_StepChangedHandler;
        ListenToGestures();
        Building.OnEditModeChange += Building_EditModeChangeHandler;
    }

    protected override void OnDestroyed() => Building.OnEditModeChange -= Building_EditModeChangeHandler;

    /// <summary>Zooms in to the normal limit when the player has finished rearranging the city.</summary>
    /// <remarks>Only edit mode allows the camera to be further away.</remarks>
    void Building_EditModeChangeHandler(BuildingEvent.EditModeEventArgs args)
    {
        if (!args.editMode && myZoom > maxZoom)
            Zoomto(maxZoom);
    }

    void TrainingManager_StepChangedHandler(object sender, Events.TrainingEventArgs args)
    {
        if (args.oldStep.key != zoomDialogue)
            return;
        _trainingManager.StepChanged -= TrainingManager_StepChangedHandler;
        ZoomIn();
    }

    void ZoomIn()
    {
        myZoom = defaultZoom;
        if (MathF.Abs(zoom - myZoom) <= ep)
            EndIntro();
    }

    void EndIntro()
    {
        isInIntro = false;
        zoomInertia = 0.18f;
        myZoom = zoom;
    }

    /// <summary>Returns the zoom that the camera approaches at the start of the game or of a visit to another city.</summary>
    /// <remarks>
    /// It depends on the player's level. Must be called before the first zoom, because the current zoom counts as the maximum.
    /// </remarks>
    float CalculateDefaultZoom()
    {
        var level = Math.Min(_player.level, cameraZoomLevelThreshold);
        var usual = initialZoom + level / cameraZoomLevelThreshold * (_mainCamera.OrthographicSize - initialZoom);
        // If the window is narrower than 16:9, visitors see the city from farther away, so that they see as much of its width as usual.
        return AppController.MAP_VISIT && _mainCamera.View is { } view
            ? Math.Min(maxZoom, usual * Math.Max(1, 16f / 9 * view.Height / view.Width)) : usual;
    }

    /// <summary>Reads the limits of the camera's zoom and position from the game rules.</summary>
    /// <remarks>The more the camera can show, the smaller is the area in which it can move.</remarks>
    void SetCameraView()
    {
        minZoom = Ask("player", "minimumZoomSize");
        var additionalZoom = Ask("player", "additionalZoomSize");
        scriptMaxZoom = Ask("player", "maximumZoomSize") + additionalZoom;
        var narrower = Ask("map", "boundariesMultiplier") * additionalZoom;
        topLeftPosition = new(Ask("map", "boundaryTopLeftX") + narrower, Ask("map", "boundaryTopLeftY") - narrower);
        bottomRightPosition = new(Ask("map", "boundaryBottomRightX") - narrower, Ask("map", "boundaryBottomRightY") + narrower);
    }

    /// <summary>Returns the point nearest to the given one from which the camera still shows land.</summary>
    /// <remarks>This is a point over land, or at most a quarter of a land square beside it.</remarks>
    static Vector2 KeepOverLand(Vector2 point)
    {
        var (wanted, nearest, farthest) = (ToWorld(point), new Vector3(float.MaxValue), 0f);
        foreach (var square in _sceneManager.land)
        {
            var half = square.halfSize;
            var there = Vector3.Clamp(wanted, square.Transform.Position - half, square.Transform.Position + half);
            if (Vector3.DistanceSquared(wanted, there) < Vector3.DistanceSquared(wanted, nearest))
                (nearest, farthest) = (there, half.X / 2);
        }
        var distance = Vector3.Distance(wanted, nearest);
        return farthest == 0 || distance <= farthest ? point : ToMap(nearest + (wanted - nearest) * (farthest / distance));
    }

    static float Ask(string instance, string attribute) => _scriptEngine.GetVariable("@" + attribute, new(instance)).AsFloat;

    public void OnLateFrame()
    {
        MeasureFinger();
        ApplyPendingDrag();
        ChangeZoom();
        var way = ToWorld(dumpPosition) - pan;
        isMoving = MathF.Abs(way.X) > ep || MathF.Abs(way.Z) > ep;
        if (isMoving)
            pan += way * ScaleToFrame(currentReleaseInertia);
    }

    void ChangeZoom()
    {
        var isOnItsWay = MathF.Abs(zoom - myZoom) > ep;
        if (isZooming != isOnItsWay)
        {
            isZooming = isOnItsWay;
            IsZoom.Raise(handler => handler(isOnItsWay));
            if (!isOnItsWay && isInIntro)
                EndIntro();
        }
        if (isZooming)
            zoom += (myZoom - zoom) * ScaleToFrame(zoomInertia);
    }

    void Aim(Vector3 destination, Vector2 screenOffset)
    {
        var view = _mainCamera.View;
        dumpPosition = ToMap(pan + destination - view.ToGround(new Vector2(view.Width, view.Height) / 2 + screenOffset));
    }

    /// <summary>
    /// Moves the camera's target back into the camera's limits: completely if force is true, otherwise only in part, so that the limit
    /// feels elastic.
    /// </summary>
    /// <remarks>The player then sees only little of what is outside the map.</remarks>
    void CheckBoundary(bool force)
    {
        var view = _mainCamera.View;
        var padding = new Vector2(zoom * view.Width / view.Height, zoom);
        // A very wide window shows the whole map. The camera then stays in the middle.
        var middle = (topLeftPosition + bottomRightPosition) / 2;
        var lowest = Vector2.Min(new Vector2(topLeftPosition.X, bottomRightPosition.Y) + padding, middle);
        var highest = Vector2.Max(new Vector2(bottomRightPosition.X, topLeftPosition.Y) - padding, middle);
        var way = KeepOverLand(Vector2.Clamp(dumpPosition, lowest, highest)) - dumpPosition;
        dumpPosition += force ? way : way * ScaleToFrame(spring);
    }

    /// <summary>Converts the share of a distance that is covered in a 60th of a second to the share for the current frame.</summary>
    /// <remarks>A frame that took very long counts as a shorter one, so that the camera does not jump.</remarks>
    static float ScaleToFrame(float part) => 1 - MathF.Pow(1 - part, Math.Min(App.DeltaTime, LongestStep) * 60);

    static Vector3 ToWorld(Vector2 point) => WorldView.Right * point.X + WorldView.GroundUp * point.Y;

    static Vector2 ToMap(Vector3 point) => new(Vector3.Dot(point, WorldView.Right), Vector3.Dot(point, WorldView.GroundUp));
}
