namespace Pellorin.Buildings;

/// <summary>Shows the progress bar of a building while the building is selected.</summary>
/// <remarks>Deselects the building when the player moves or zooms the map.</remarks>
public class BuildingProgressbarFactory : DravelObject
{
    /// <summary>How far the player must move the map before the progress bar of the selected building is hidden, in world units.</summary>
    const float moveThreshold = 0.01f;

    UnderConstructionProgressBar? underConstructionProgressBar;
    Vector3 StartingTouchPosition;

    public Building building { get; init; } = null!;

    protected override void OnStarted() => SetListeners();

    protected override void OnDestroyed()
    {
        building.Selected -= Building_SelectHandler;
        StopFollowing();
    }

    protected virtual void SetListeners() => building.Selected += Building_SelectHandler;

    protected virtual void Building_SelectHandler(MapElement sender, BuildingEvent.SelectEventArgs args)
    {
        StopFollowing();
        if (!args.isSelected || AppController.MAP_VISIT)
            return;
        _inputManager.MoveBegan += InputManager_MoveBeganHandler;
        _inputManager.Moved += InputManager_MovedHandler;
        _inputManager.ZoomBegan += InputManager_ZoomBeganHandler;
        if (building.state != Building.State.underConstruction)
            return;
        underConstructionProgressBar = Take<UnderConstructionProgressBar>();
        underConstructionProgressBar?.Init(building);
    }

    protected virtual void RemoveProgressbar()
    {
        Qeltlogger.Log("removing the pb");
        if (underConstructionProgressBar.Alive() is { } bar && bar.IsOver(building))
            bar.SceneObject.Active = false;
    }

    /// <summary>
    /// Returns the progress bar of type T that all buildings share, or null if there is no template to create the bar from.
    /// </summary>
    /// <remarks>The bar is created at the first call.</remarks>
    protected static T? Take<T>() where T : BuildingProgressbar =>
        ResourceManager.InstantiatePrefab(typeof(T).Name, ResourceManager.PrefabType.progressbars, poolable: true)?.Get<T>();

    void StopFollowing()
    {
        if (InputManager.instance is not { } input)
            return;
        input.MoveBegan -= InputManager_MoveBeganHandler;
        input.Moved -= InputManager_MovedHandler;
        input.ZoomBegan -= InputManager_ZoomBeganHandler;
    }

    void InputManager_MoveBeganHandler(InputManager sender, InputEvent.TouchEventArgs touch) =>
        StartingTouchPosition = _cameraPan.raycastHit.Point;

    void InputManager_MovedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        if (Vector3.Distance(_cameraPan.raycastHit.Point, StartingTouchPosition) <= moveThreshold
            || TrainingManager.IsLocked || !building.selected || !_cameraPan.isMoving || _cameraPan.lockForProductDrag)
            return;
        if (building.isStationary)
            RemoveProgressbar();
        else
            building.DeSelect();
    }

    void InputManager_ZoomBeganHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        if (building is { selected: true, isStationary: false } && !TrainingManager.IsLocked && !touch.hitRaycastOnGUI)
            building.DeSelect();
    }
}
