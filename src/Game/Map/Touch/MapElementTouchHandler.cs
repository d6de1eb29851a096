namespace Pellorin.Map;

/// <summary>Selects a thing that has a collider of its own, when that is tapped.</summary>
public class MapElementTouchHandler : TileTouchHandler
{
    public MapElement? mapElement { get; init; }

    protected override void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        if (PREVIEWED_ELEMENT != null || Building.EDIT_MODE || !IsOfThisTouch(touch) || tileTouchBegan == null)
            return;
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        mapElement?.Select(false);
    }

    // What is lifted is the ground's to put down.

    protected override void Building_EditModeChangeHandler(BuildingEvent.EditModeEventArgs args)
    {
    }

    protected override void Building_EditModeFloorChangeHandler(BuildingEvent.EditModeFloorEventArgs args)
    {
    }

    protected override void Building_PreviewModeChangeHandler(BuildingEvent.PreviewModeEventArgs args)
    {
    }
}
