namespace Pellorin.Buildings;

// The modes in which the player edits the map. They are static, so BeginSession has to reset them.
public partial class Building
{
    static bool _EDIT_MODE, _EDIT_MODE_FLOOR, _PREVIEW_MODE;

    public static event BuildingEvent.EditModeChangeHandler? OnEditModeChange;

    public static event BuildingEvent.EditModeFloorChangeHandler? OnEditModeFloorChange;

    public static event BuildingEvent.PreviewModeChangeHandler? OnPreviewModeChange;

    /// <summary>Whether the player is rearranging the buildings of the city.</summary>
    public static bool EDIT_MODE
    {
        get => _EDIT_MODE;
        set
        {
            if (_EDIT_MODE == value)
                return;
            _EDIT_MODE = value;
            if (!value)
                EDIT_MODE_FLOOR = false;
            OnEditModeChange.Raise(handler => handler(new(value)));
        }
    }

    /// <summary>Whether the player edits the floor tiles, such as roads, and not the buildings.</summary>
    /// <remarks>A touch then selects the floor of the touched tile, even if a building or its image covers the tile.</remarks>
    public static bool EDIT_MODE_FLOOR
    {
        get => _EDIT_MODE_FLOOR;
        set
        {
            if (_EDIT_MODE_FLOOR == value)
                return;
            // The event is raised before the value changes, so that handlers which read this property still get the old mode.
            OnEditModeFloorChange.Raise(handler => handler(new(value)));
            _EDIT_MODE_FLOOR = value;
        }
    }

    /// <summary>Whether a new building is shown on the map and waits for the player to confirm its position.</summary>
    public static bool PREVIEW_MODE => _PREVIEW_MODE;

    /// <summary>Resets the static properties of this class, such as the edit mode, before a new session loads its city.</summary>
    /// <remarks>Also resets the ids for new buildings, and the building that was being placed or moved.</remarks>
    public static void BeginSession()
    {
        ID_COUNTER = -1;
        EDIT_MODE = false;
        SetPreviewModeStatus(false);
        TileTouchHandler.PREVIEWED_ELEMENT = null;
        TileTouchHandler.ClearDisplacedElement();
    }

    protected static void SetPreviewModeStatus(bool value)
    {
        if (_PREVIEW_MODE == value)
            return;
        _PREVIEW_MODE = value;
        OnPreviewModeChange.Raise(handler => handler(new(value)));
    }
}
