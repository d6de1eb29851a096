namespace Pellorin.Buildings;

// What the player is doing to the map. These modes live as long as the process.
public partial class Building
{
    static bool _EDIT_MODE, _EDIT_MODE_FLOOR, _PREVIEW_MODE;

    public static event BuildingEvent.EditModeChangeHandler? OnEditModeChange;

    public static event BuildingEvent.EditModeFloorChangeHandler? OnEditModeFloorChange;

    public static event BuildingEvent.PreviewModeChangeHandler? OnPreviewModeChange;

    /// <summary>Buildings are being moved about.</summary>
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

    /// <summary>Floors are being laid: touches mean the ground, not what stands on it.</summary>
    public static bool EDIT_MODE_FLOOR
    {
        get => _EDIT_MODE_FLOOR;
        set
        {
            if (_EDIT_MODE_FLOOR == value)
                return;
            OnEditModeFloorChange.Raise(handler => handler(new(value))); // who asks now gets the old mode
            _EDIT_MODE_FLOOR = value;
        }
    }

    /// <summary>A new building waits for its place to be confirmed.</summary>
    public static bool PREVIEW_MODE => _PREVIEW_MODE;

    /// <summary>No mode and nothing that was being placed is left of the last session.</summary>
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
