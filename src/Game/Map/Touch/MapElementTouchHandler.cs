namespace Pellorin.Map;

/// <summary>Selects a map element that has its own collider, such as a ship or a creature, when the player taps it.</summary>
public class MapElementTouchHandler : TileTouchHandler
{
    public MapElement? mapElement { get; init; }

    protected override void InputManager_MoveBeganHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        base.InputManager_MoveBeganHandler(sender, touch);
        tileTouchBegan = null; // The touch is a drag, so its end must not select the element.
    }

    protected override void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        if (PREVIEWED_ELEMENT != null || Building.EDIT_MODE || tileTouchBegan == null || !IsOfThisTouch(touch))
            return;
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        mapElement?.Select(false);
    }

    // Only the touch handler of the ground keeps a new building in view.
    protected override void InputManager_ZoomHandler(InputManager sender, InputEvent.TouchEventArgs touch) => tileTouchBegan = null;

    // Only the touch handler of the ground reacts to long presses and puts down lifted elements, so the following methods do nothing.

    protected override void InputManager_StationaryHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
    }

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
