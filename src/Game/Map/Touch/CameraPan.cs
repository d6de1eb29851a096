namespace Pellorin.Map;

/// <summary>
/// Moves and zooms the camera over the city. Drags and commands move the dump, a point on the ground, and the view follows
/// it softly; so does the zoom its target. Its parent is the camera's, and its position what the camera looks at.
/// </summary>
public sealed partial class CameraPan : LoadingStateHandler, ILateFrameHook
{
    /// <summary>What is so near has arrived.</summary>
    const float ep = 0.001f;

    /// <summary>In seconds.</summary>
    const float LongestStep = 0.05f;

    /// <summary>The zoom of a player without a level; it grows to the scene's own until the level after which nothing changes.</summary>
    const float initialZoom = 1.4f;
    const float cameraZoomLevelThreshold = 50;

    /// <summary>Until the view has glided elsewhere, and been seen there.</summary>
    const float SecondsToFollow = 0.3f + UserInterface.SecondsToSee;

    /// <summary>Edit mode shows more of the city.</summary>
    const float EditModeZoom = 4;

    /// <summary>The step of the tutorial after which the camera comes near.</summary>
    const string zoomDialogue = "first_welcome_player_dialog";

    /// <summary>Parts of the way to their targets that zoom and view go in a 60th of a second.</summary>
    float zoomInertia = 0.045f, currentReleaseInertia = 0.03f;

    /// <summary>Until the camera has come near: the player's first gesture only stops that.</summary>
    bool isInIntro = true;

    /// <summary>To the right and up on the ground, as are the bounds.</summary>
    Vector2 dumpPosition;
    Vector2 topLeftPosition, bottomRightPosition;

    /// <summary>What was seen before the view began to glide, and until when people go by that.</summary>
    WorldView lastView;
    double lastViewUntil;

    float defaultZoom, minZoom, scriptMaxZoom;

    public bool lockForTutorial, lockForProductDrag, lockForBuildingManipulation;

    /// <summary>The view has moved.</summary>
    public event Action<bool>? Pan;

    /// <summary>The zoom begins to change (true) or has arrived.</summary>
    public event Action<bool>? IsZoom;

    public event Action<float>? Zoom;

    public static CameraPan? instance => Single<CameraPan>.Instance;

    public bool locked => lockForTutorial || lockForProductDrag || lockForBuildingManipulation;

    /// <summary>A finger drags the view, or something over it.</summary>
    public bool isHeld => isDragging || lockForProductDrag || lockForBuildingManipulation;

    /// <summary>What the last <see cref="HasRaycastHit"/> met.</summary>
    public RayHit raycastHit { get; private set; }

    public bool isMoving { get; private set; }

    public bool isZooming { get; private set; }

    /// <summary>Half the height of the view, in the world's units.</summary>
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

    /// <summary>What the zoom is going to be.</summary>
    public float myZoom { get; private set; } = 3;

    public float maxZoom => scriptMaxZoom + (Building.EDIT_MODE ? EditModeZoom : 0);

    /// <summary>The point of the ground in the middle of the screen.</summary>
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

    /// <summary>What a touch that begins now may still go by, if the view has just begun to glide: what was seen before.</summary>
    public WorldView? seenView => App.Time < lastViewUntil ? lastView : null;

    /// <summary>What is going to be in the middle of the screen.</summary>
    public Vector3 target => ToWorld(dumpPosition);

    /// <summary>Glides to where the destination shows in the middle of the screen, or so many pixels beside it.</summary>
    public void Moveto(Vector3 destination, Vector2 screenOffset)
    {
        if (seenView == null)
            lastView = _mainCamera.View;
        lastViewUntil = App.Time + SecondsToFollow;
        Aim(destination, screenOffset);
        CheckBoundary(force: true);
    }

    /// <summary>The same at once, and beyond the bounds of the map, too.</summary>
    public void MovetoImmediate(Vector3 destination, Vector2 screenOffset)
    {
        lastViewUntil = 0;
        Aim(destination, screenOffset);
        pan = ToWorld(dumpPosition);
    }

    /// <summary>Float.MinValue goes as near as may be.</summary>
    public void Zoomto(float z)
    {
        zoomFocus = null;
        myZoom = Math.Clamp(z, minZoom, maxZoom);
    }

    /// <summary>Rises from the city before a journey to another one.</summary>
    public void ZoomOutLoadAnimation()
    {
        zoomFocus = null;
        zoomInertia /= 6;
        myZoom = 4 * maxZoom;
    }

    /// <summary>Looks whether a creature or only the ground is at a point of the screen, and keeps it.</summary>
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
            ComeNear();
        else
            _trainingManager.StepChanged += TrainingManager_StepChangedHandler;
        ListenToGestures();
        Building.OnEditModeChange += Building_EditModeChangeHandler;
    }

    protected override void OnDestroyed() => Building.OnEditModeChange -= Building_EditModeChangeHandler;

    /// <summary>Comes back from as far away as only that mode allows.</summary>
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
        ComeNear();
    }

    void ComeNear()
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

    /// <summary>Right only before the first zoom: it takes what the camera sees now for the farthest view.</summary>
    float CalculateDefaultZoom()
    {
        var level = Math.Min(_player.level, cameraZoomLevelThreshold);
        return initialZoom + level / cameraZoomLevelThreshold * (_mainCamera.OrthographicSize - initialZoom);
    }

    /// <summary>The rules say how near the camera goes and how far. The more it sees, the less its middle may wander.</summary>
    void SetCameraView()
    {
        minZoom = Ask("player", "minimumZoomSize");
        var additionalZoom = Ask("player", "additionalZoomSize");
        scriptMaxZoom = Ask("player", "maximumZoomSize") + additionalZoom;
        var narrower = Ask("map", "boundariesMultiplier") * additionalZoom;
        topLeftPosition = new(Ask("map", "boundaryTopLeftX") + narrower, Ask("map", "boundaryTopLeftY") - narrower);
        bottomRightPosition = new(Ask("map", "boundaryBottomRightX") - narrower, Ask("map", "boundaryBottomRightY") + narrower);
    }

    /// <summary>The nearest point from which land shows: over it, or at most a quarter of a square beside it.</summary>
    static Vector2 KeepOverLand(Vector2 point)
    {
        var (wanted, nearest, farthest) = (ToWorld(point), new Vector3(float.MaxValue), 0f);
        foreach (var square in _sceneManager.land)
        {
            var half = new Vector3(square.size.x, 0, square.size.z) * (_tileManager2.tilesData.tileSize / 2);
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
        CatchUp();
        ChangeZoom();
        var way = ToWorld(dumpPosition) - pan;
        isMoving = MathF.Abs(way.X) > ep || MathF.Abs(way.Z) > ep;
        if (isMoving)
            pan += way * InThisFrame(currentReleaseInertia);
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
        if (!isZooming)
            return;
        var old = zoom;
        zoom += (myZoom - zoom) * InThisFrame(zoomInertia);
        if (zoomFocus is { } focus)
            HoldUnder(focus, old);
    }

    void Aim(Vector3 destination, Vector2 screenOffset)
    {
        zoomFocus = null;
        var view = _mainCamera.View;
        dumpPosition = ToMap(pan + destination - view.ToGround(new Vector2(view.Width, view.Height) / 2 + screenOffset));
    }

    /// <summary>Brings the dump back into the bounds, so far from them that little of what lies outside is seen.</summary>
    /// <param name="force">At once; else it gives way a little.</param>
    void CheckBoundary(bool force)
    {
        var view = _mainCamera.View;
        var padding = new Vector2(zoom * view.Width / view.Height, zoom);
        // a very wide window sees all of the map: it stands in the middle
        var middle = (topLeftPosition + bottomRightPosition) / 2;
        var lowest = Vector2.Min(new Vector2(topLeftPosition.X, bottomRightPosition.Y) + padding, middle);
        var highest = Vector2.Max(new Vector2(bottomRightPosition.X, topLeftPosition.Y) - padding, middle);
        var way = KeepOverLand(Vector2.Clamp(dumpPosition, lowest, highest)) - dumpPosition;
        dumpPosition += force ? way : way * InThisFrame(spring);
    }

    /// <summary>All parts of ways are meant for 60 frames a second. After a frame that was held up the view does not jump.</summary>
    static float InThisFrame(float part) => 1 - MathF.Pow(1 - part, Math.Min(App.DeltaTime, LongestStep) * 60);

    static Vector3 ToWorld(Vector2 point) => WorldView.Right * point.X + WorldView.GroundUp * point.Y;

    static Vector2 ToMap(Vector3 point) => new(Vector3.Dot(point, WorldView.Right), Vector3.Dot(point, WorldView.GroundUp));
}
