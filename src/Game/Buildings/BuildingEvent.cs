namespace Pellorin.Buildings;

/// <summary>The delegates and arguments of events about buildings and other map elements.</summary>
public static class BuildingEvent
{
    public delegate void StateEvent(Building sender, StateArgs args);

    public delegate void TimeEvent(Building sender, TimeEventArgs args);

    public delegate void LevelEvent(Building sender, LevelEventArgs args);

    public delegate void DestroyEvent(Building sender);

    public delegate void MoveEvent(MapElement sender, MoveEventArgs args);

    public delegate void SelectEvent(MapElement sender, SelectEventArgs args);

    public delegate void MapElementSelectHandler(MapElementsCollection sender, MapElementSelectEventArgs args);

    public delegate void VariationChangeEvent(MapElement sender, VariationChangeEventArgs args);

    public delegate void EditModeChangeHandler(EditModeEventArgs args);

    public delegate void EditModeFloorChangeHandler(EditModeFloorEventArgs args);

    public delegate void PreviewModeChangeHandler(PreviewModeEventArgs args);

    public delegate void InviteeDataUpdateHandler(Club sender);

    public sealed record StateArgs(Building.State newState, Building.State oldState);

    /// <summary>The progress of a building's construction. All times are in seconds.</summary>
    public sealed record TimeEventArgs(int elapsedTime, int remaining, int totalTime);

    public sealed record LevelEventArgs(int level);

    /// <summary>
    /// The new position of a map element that the player is moving, and whether the element may stand on each of the tiles below it.
    /// </summary>
    /// <param name="grids">Empty if the game has moved the element to free space.</param>
    public sealed record MoveEventArgs(Vector3 position, bool isBegin, bool isEnd, List<bool> grids);

    /// <summary>Describes whether a map element was selected or deselected.</summary>
    /// <param name="isLong">Whether a long press selected the map element, which lifts it so that the player can move it.</param>
    public sealed record SelectEventArgs(bool isSelected, bool isLong);

    public sealed record MapElementSelectEventArgs(SelectEventArgs selectionArgs, MapElement mapElement);

    public sealed record VariationChangeEventArgs(int variation);

    public sealed record CharStateArgs(Character.CharState newState, Character.CharState oldState);

    public sealed record CharMoveArgs(CharacterMover.MoveState movement, CharacterMover.Directions direction);

    public sealed record CharacterArrivalArgs(CharacterMover.ArrivalState state);

    public sealed record EditModeEventArgs(bool editMode);

    public sealed record EditModeFloorEventArgs(bool editModeFloor);

    public sealed record PreviewModeEventArgs(bool previewMode);
}
