namespace Pellorin.Map;

/// <summary>A thing on the city's map. Decorators on its object show it.</summary>
public abstract partial class MapElement : LoadingStateHandler
{
    // characters walk about: one tile is all they take, and the rules know nothing of it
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

    /// <summary>The server's; below 0 for what the server does not know yet, 0 for all platforms.</summary>
    public int id { get; set; }

    public Type type { get; set; } = Type.none;

    /// <summary>The kind's name: the one of its instance in the rules, and of its object.</summary>
    public string typeString { get; set; } = nameof(Type.none);

    /// <summary>The look. With the last digit 1 it is mirrored.</summary>
    public int variation { get; set; } = 30;

    /// <summary>A long press holds it, to be moved.</summary>
    public bool isStationary { get; set; }

    /// <summary>The server's record. X and Y are the corner: the tile with the smallest x and z.</summary>
    public BuildingData? buildingData { get; protected set; }

    /// <summary>The footprint.</summary>
    public IntVector2 size
    {
        get
        {
            if (type is Type.none or >= FirstCharacter and <= LastCharacter)
                return new(1, 1);
            if (_size.x == 0 || _size.z == 0)
                _size = new(AskRules("@tileX"), AskRules("@tileY"));
            return _size;
        }
    }

    /// <summary>Ships and the lighthouse have none, and neither has what is of no kind yet.</summary>
    public BuildingsRules? assetRules => field ??= type is Type.none or >= Type.harborShip and <= Type.lighthouse ? null
        : AppController.instance?.assetsData.GetBuilding(type);

    /// <summary>Land that can be bought.</summary>
    public bool isExtension => type is >= Type.extension and <= Type.impossibleExtension;

    /// <summary>What others stand on.</summary>
    internal bool isLand => type == Type.platform || isExtension;

    /// <summary>An unknown name is an error.</summary>
    public static Type GetType(string name) => Enum.Parse<Type>(name);

    public static Type[] GetAllTypes() => Enum.GetValues<Type>();

    /// <summary>Binds it to its record.</summary>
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

    /// <param name="holdSelect">By a long press.</param>
    public virtual bool Select(bool holdSelect) => false;

    public virtual bool DeSelect()
    {
        if (this is not Building { state: Building.State.preview })
            DispatchVariantChange();
        return false;
    }

    /// <summary>Whether a long press may lift it.</summary>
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

    /// <summary>Reports what the player does with it to the server, its id first.</summary>
    public void Tell(string eventName, params ReadOnlySpan<(string Name, object? Value)> details)
    {
        if (!AppController.MAP_VISIT) // the player's own may have the same id
            _networkManager.Tell(eventName, [("buildingId", id), .. details]);
    }

    /// <summary>Tells the server of a new look.</summary>
    public void DispatchVariantChange()
    {
        if (buildingData == null || variation == buildingData.Variant)
            return;
        Tell("OnUpdateVariation", ("variation", variation));
        buildingData.Variant = variation;
    }

    /// <summary>Mirrors it; the server hears of that when it is deselected.</summary>
    public void DispatchRotateEvent()
    {
        variation = variation / 10 * 10 + (variation % 10 == 0 ? 1 : 0);
        VariationChangeEventFire();
    }

    public void VariationChangeEventFire() => VariationChange.Raise(handler => handler(this, new(variation)));

    /// <summary>The tutorial holds back all that it does not point at.</summary>
    public bool IsLockedForTraining() => TrainingManager.IsLocked && Get<TrainingFocusListener>() is not { arrowExists: true };

    int AskRules(string name) => _scriptEngine.GetVariable(name, new(typeString)).AsInt;
}
