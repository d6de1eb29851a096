namespace Pellorin.Map;

/// <summary>An element on the city's map: a building, a ship, a creature or a piece of land.</summary>
/// <remarks>Decorators on the same object display the element.</remarks>
public abstract partial class MapElement : LoadingStateHandler
{
    // Walking creatures take one tile, and the rules define no size for them.
    const Type FirstCharacter = (Type)1001, LastCharacter = (Type)1099;

    BuildingEvent.SelectEvent? selected;
    IntVector2 _size;

    public event BuildingEvent.MoveEvent? Move;

    public event BuildingEvent.VariationChangeEvent? VariationChange;

    public event BuildingEvent.SelectEvent? Selected
    {
        add => Subscribers.AddOnce(ref selected, value);
        remove => Subscribers.Remove(ref selected, value);
    }

    /// <summary>The number by which the server identifies the element.</summary>
    /// <remarks>
    /// It is negative for a building that was created in this session, because the server gives the building a permanent number only at the
    /// next log-in. It is 0 for all land that belongs to the player.
    /// </remarks>
    public int id { get; set; }

    public Type type { get; set; } = Type.none;

    /// <summary>The name of the element's type.</summary>
    /// <remarks>The element's scene object and its instance in the game rules have the same name.</remarks>
    public string typeString { get; set; } = nameof(Type.none);

    /// <summary>The number of the element's appearance, which ends with 1 if the element is mirrored.</summary>
    public int variation { get; set; } = 30;

    /// <summary>Whether the player has lifted the element in order to move it, or is placing it as a new building.</summary>
    /// <remarks>The name refers to the long press (a touch that stays stationary) that lifts elements.</remarks>
    public bool isStationary { get; set; }

    /// <summary>The server's record of the element, including its position on the map.</summary>
    /// <remarks>X and Y are the covered tile with the smallest x and z.</remarks>
    public BuildingData? buildingData { get; protected set; }

    /// <summary>The width and depth of the element's footprint, in tiles.</summary>
    public IntVector2 size
    {
        get
        {
            if (type is Type.none or >= FirstCharacter and <= LastCharacter)
                return new(1, 1);
            if (_size.x == 0 || _size.z == 0)
                _size = new(GetRule("@tileX"), GetRule("@tileY"));
            return _size;
        }
    }

    /// <summary>Half of the width and depth of the element's footprint, in world units.</summary>
    public Vector3 halfSize => new Vector3(size.x, 0, size.z) * (_tileManager2.tilesData.tileSize / 2);

    /// <summary>The presentation settings for the element's type, such as its sounds, or null if the type has none.</summary>
    /// <remarks>
    /// The settings also contain the element's place in the build menu. Ships, the lighthouse, and elements without a type have no
    /// settings.
    /// </remarks>
    public BuildingsRules? assetRules => field ??= type is Type.none or >= Type.harborShip and <= Type.lighthouse ? null
        : AppController.instance?.assetsData.GetBuilding(type);

    /// <summary>Whether the element is a piece of land that the player can buy.</summary>
    public bool isExtension => type is >= Type.extension and <= Type.impossibleExtension;

    /// <summary>Whether the element is a piece of land, on which other elements can stand.</summary>
    internal bool isLand => type == Type.platform || isExtension;

    /// <summary>Returns the element type with the given name, and throws an exception if there is none.</summary>
    public static Type GetType(string name) => Enum.Parse<Type>(name);

    public static Type[] GetAllTypes() => Enum.GetValues<Type>();

    /// <summary>Connects the element to its record from the server.</summary>
    /// <remarks>The element takes over the record's id, type and appearance.</remarks>
    public virtual void Init(BuildingData? buildingData)
    {
        this.buildingData = buildingData;
        if (buildingData == null)
            return;
        id = buildingData.Id;
        type = (Type)buildingData.Type;
        typeString = SceneObject.Name = type.ToString();
        variation = buildingData.Variant;
    }

    /// <summary>Selects the element, for example after a tap or a long press.</summary>
    /// <remarks>
    /// The game also calls this method without a touch, for example for a new building. So an override that gives the player something, or
    /// takes something away, must first check whether that is due.
    /// </remarks>
    /// <param name="holdSelect">Whether it was a long press, which lifts the element in order to move it.</param>
    public virtual bool Select(bool holdSelect) => false;

    public virtual bool DeSelect()
    {
        if (this is not Building { state: Building.State.preview })
            DispatchVariantChange();
        return false;
    }

    /// <summary>Whether a long press (a touch that stays stationary) can lift the element, so that the player can move it.</summary>
    public virtual bool CanStationarySelect() => false;

    public virtual bool CanChangeModeToEditMode() => false;

    public virtual void DispatchMoveEvent(BuildingEvent.MoveEventArgs moveArgs)
    {
        if (buildingData != null)
            (buildingData.X, buildingData.Y) = _tileManager2.GetCornerTile(Transform.Position, size);
        Move.Raise(handler => handler(this, moveArgs));
    }

    public void DispatchSelectEvent(bool selected, bool isStationary)
    {
        if (selected)
            AnalyticController.Instance.LogEvent("MapElementSelected", new() { ["type"] = typeString });
        this.selected.Raise(handler => handler(this, new(selected, isStationary)));
    }

    /// <summary>Sends an event about this element to the server.</summary>
    /// <remarks>The element's id is the first detail of the event. Sends nothing while the player visits another city.</remarks>
    public void Tell(string eventName, params ReadOnlySpan<(string Name, object? Value)> details)
    {
        // While the player visits another city, send nothing: an element of the player's own city may have the same id.
        if (!AppController.MAP_VISIT)
            _networkManager.Tell(eventName, [("buildingId", id), .. details]);
    }

    /// <summary>Sends the element's appearance to the server if it has changed.</summary>
    public void DispatchVariantChange()
    {
        if (buildingData == null || variation == buildingData.Variant)
            return;
        Tell("OnUpdateVariation", ("variation", variation));
        buildingData.Variant = variation;
    }

    /// <summary>Mirrors the element on the map.</summary>
    /// <remarks>The server receives the new appearance when the element is deselected.</remarks>
    public void DispatchRotateEvent()
    {
        variation = variation / 10 * 10 + (variation % 10 == 0 ? 1 : 0);
        VariationChangeEventFire();
    }

    public void VariationChangeEventFire() => VariationChange.Raise(handler => handler(this, new(variation)));

    /// <summary>Whether the tutorial currently prevents the player from selecting this element.</summary>
    /// <remarks>The tutorial blocks all elements that it does not point at.</remarks>
    public bool IsLockedForTraining() => TrainingManager.IsLocked && Get<TrainingFocusListener>() is not { arrowExists: true };

    int GetRule(string name) => _scriptEngine.GetVariable(name, new(typeString)).AsInt;
}
