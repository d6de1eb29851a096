namespace Pellorin.Buildings;

/// <summary>
/// A bar over the selected building: how far its work is, and what it costs in gems to end it now. There is one of each kind, which
/// goes from building to building.
/// </summary>
public abstract class BuildingProgressbar : DravelObject, ILateFrameHook
{
    protected readonly CustomSlider slider = new() { format = CustomSlider.labelFormat.Time, reverseMode = true };
    protected readonly SkipButton gemButton = new();

    /// <summary>It holds the view still, since the tutorial points at it.</summary>
    bool hasLockedCamera;

    protected Building building { get; private set; } = null!;

    /// <summary>Shows it over a building.</summary>
    public virtual void Init(Building building)
    {
        SceneObject.Active = false; // it leaves the last one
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

    /// <summary>Over the building, wherever the camera looks; whole and beside the counters as long as something of the building can be seen.</summary>
    protected virtual void SetPosition()
    {
        var (view, screen) = (_mainCamera.View, App.Platform.Graphics.ScreenSize);
        var middle = view.ToScreen(building.Transform.Position);
        var above = view.ToScreen(building.Transform.Position + new Vector3(0, building.size.x * 0.25f, 0)) - middle;
        var shape = SceneObject.Box.WorldRectangle;
        var half = new Vector2(shape.Right - shape.Left, shape.Top - shape.Bottom) / 2;
        var size = new Vector2(screen.Width, screen.Height);
        // from the building's middle to its corners it is as far as up to the bar
        var reach = new Vector2(above.Y, above.Y * WorldView.Slant);
        var seen = Vector2.Clamp(middle, -reach, size + reach);
        var place = Counters.KeepClear(Vector2.Clamp(seen + above, half, size - half), half);
        Transform.Position = new(place + middle - seen, 0); // it leaves with its building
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
        if (hasLockedCamera) // the step that did so may be over by now
            hasLockedCamera = _cameraPan.lockForTutorial = false;
    }

    /// <summary>The bar with the time, and the button beside it.</summary>
    /// <param name="work">Shows what is made; stands before them.</param>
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
        var view = new SceneObject(GetType().Name, new Box()) { new Canvas { Order = CanvasOrder.SelectedBar }, this, new Row { Spacing = 8, Align = Anchor.Center } };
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
