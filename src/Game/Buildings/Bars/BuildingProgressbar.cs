namespace Pellorin.Buildings;

/// <summary>
/// A bar above the selected building that shows when its construction or production finishes, with a button that finishes the work at once
/// for gems.
/// </summary>
/// <remarks>All buildings share one instance of each type of bar.</remarks>
public abstract class BuildingProgressbar : DravelObject, ILateFrameHook
{
    protected readonly CustomSlider slider = new() { format = CustomSlider.labelFormat.Time, reverseMode = true };
    protected readonly SkipButton gemButton = new();

    /// <summary>Whether this bar has locked the camera, so that the map does not move while the tutorial points at the bar.</summary>
    bool hasLockedCamera;

    protected Building building { get; private set; } = null!;

    /// <summary>Shows this bar above the given building instead of the building that it was shown for before.</summary>
    public virtual void Init(Building building)
    {
        SceneObject.Active = false; // Deactivating the bar first removes its event handlers from the previous building.
        this.building = building;
        GUIUtils.canvas!.SceneObject.Add(SceneObject);
        SceneObject.Active = true;
        building.Selected += Building_SelectHandler;
        building.Move += Building_MoveHandler;
        _navigator.OnPush += Navigator_PushHandler;
        SetPosition();
        if (TrainingManager.IsLocked)
            hasLockedCamera = _cameraPan.lockForTutorial = true;
    }

    public bool IsOver(Building building) => SceneObject.Active && this.building == building;

    public void OnLateFrame() => SetPosition();

    /// <summary>Keeps the bar above its building when the camera moves.</summary>
    /// <remarks>As long as a part of the building is visible, the whole bar stays in the window and covers no counter.</remarks>
    protected virtual void SetPosition()
    {
        var (view, screen) = (_mainCamera.View, App.Platform.Graphics.ScreenSize);
        var middle = view.ToScreen(building.Transform.Position);
        var above = view.ToScreen(building.Transform.Position + new Vector3(0, building.size.x * 0.25f, 0)) - middle;
        var shape = SceneObject.Box.WorldRectangle;
        var half = new Vector2(shape.Right - shape.Left, shape.Top - shape.Bottom) / 2;
        var size = new Vector2(screen.Width, screen.Height);
        var lowest = half + new Vector2(0, SkipButton.SpaceBelow * SceneObject.Box.Scale.Y);
        // The bar floats above the building's center as high as the building extends to each side. The clamped point differs from the
        // center only if no part of the building is visible.
        var reach = new Vector2(above.Y, above.Y * WorldView.Slant);
        var seen = Vector2.Clamp(middle, -reach, size + reach);
        if (building.isLand)
            above = Vector2.Zero; // Land is flat, so the bar stays in the middle. Otherwise, it would float over the land behind.
        var place = Counters.AvoidCounters(Vector2.Clamp(seen + above, lowest, size - half), half);
        // Once the building is out of view, the bar leaves the window with it instead of staying at the edge.
        Transform.Position = new(place + middle - seen, 0);
    }

    protected virtual void Building_SelectHandler(MapElement sender, BuildingEvent.SelectEventArgs args)
    {
        if (!args.isSelected || AppController.MAP_VISIT)
            SceneObject.Active = false;
    }

    protected override void OnDeactivated()
    {
        if (building == null)
            return;
        building.Selected -= Building_SelectHandler;
        building.Move -= Building_MoveHandler;
        if (Navigator.instance is { } navigator)
            navigator.OnPush -= Navigator_PushHandler;
        gemButton.buttonActivation = false;
        // The tutorial may have ended since the bar locked the camera, so the bar remembers the lock itself. Otherwise the camera would
        // stay locked.
        if (hasLockedCamera)
            hasLockedCamera = _cameraPan.lockForTutorial = false;
    }

    /// <summary>
    /// Creates the visible parts of the bar: an optional image of the work, the remaining time, and the button that finishes the work for
    /// gems.
    /// </summary>
    /// <param name="work">Shows what is being produced, in front of the remaining time. Null for none.</param>
    protected SceneObject Build(SceneObject? work = null)
    {
        var skip = gemButton.Build(136);
        skip.Add(new GemButtonTrainingListener
        {
            key =
            {
                "point_skip_for_free_first", "point_skip_for_free_second", "point_skip_for_free_third",
                "point_skip_for_free_fourth", "point_skip_for_free_fifth", "point_skip_for_free_sixth",
            },
        });
        var view = new SceneObject(GetType().Name, new Box())
        {
            new Canvas { Order = CanvasOrder.SelectedBar }, this, new Row { Spacing = 8, Align = Anchor.Center },
        };
        if (work != null)
            view.Add(work);
        view.Add(Kit.Bar(slider, 190));
        view.Add(skip);
        return view;
    }

    void Building_MoveHandler(MapElement sender, BuildingEvent.MoveEventArgs args) => SceneObject.Active = false;

    void Navigator_PushHandler(Navigator sender, ScreenEvent.Args args)
    {
        if (args.type != Navigator.ScreenType.construction)
            SceneObject.Active = false;
    }
}
