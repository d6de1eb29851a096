namespace Pellorin.Map;

/// <summary>Builds the city from the player's data and manages the buildings and the land on its map.</summary>
public sealed partial class SceneManager : LoadingStateHandler
{
    public delegate void EarthTouchHandler();

    public delegate void MapElementInitilizedHandler(MapElement.Type type);

    public delegate void BuildingConstructionHandler(MapElement sender);

    /// <summary>The parent object of all buildings in the city.</summary>
    readonly SceneObject supportsLayer = new("Supports");

    public static SceneManager? instance => Single<SceneManager>.Instance;

    /// <summary>Raised when a selected building must deselect itself, for example because the player taps the ground.</summary>
    public static event EarthTouchHandler? OnEarthTouch;

    /// <summary>Raised when the caravansary or the harbor was built while the city loads, and when the player's land was updated.</summary>
    /// <remarks>The argument is the type of the building or of the land.</remarks>
    public event MapElementInitilizedHandler? OnMapElementInitilized;

    public event BuildingConstructionHandler? OnBuildingConstructionStart;

    /// <summary>Raised when a new building is canceled before its construction has started.</summary>
    public event BuildingConstructionHandler? OnBuildingConstructionCancel;

    public MapElementsCollection mapElements { get; } = [];

    public void DispatchEarthTouch(bool passTrainingLock)
    {
        if (passTrainingLock || TrainingManager.instance is { locked: false })
            OnEarthTouch.Raise(handler => handler());
    }

    public void DispatchMapElementInitilizedEvent(MapElement.Type type) => OnMapElementInitilized.Raise(handler => handler(type));

    public void DispatchBuildingConstructionStartEvent(MapElement sender) => OnBuildingConstructionStart.Raise(handler => handler(sender));

    public void DispatchBuildingConstructionCancelEvent(MapElement sender) =>
        OnBuildingConstructionCancel.Raise(handler => handler(sender));

    /// <summary>Adds a building to the map and to the player's buildings.</summary>
    /// <remarks>Also increases the number of buildings of its type.</remarks>
    public void AddBuilding(Building building)
    {
        _player.buildings[building.id] = building;
        _player.buildingCount.Increase(building.type, 1);
        mapElements.Add(building);
        SetRelativeParent(building);
    }

    public void SetRelativeParent(Building building) => building.SceneObject.SetParent(supportsLayer);

    protected override Task OnCreated()
    {
        SceneObject.Add(supportsLayer);
        return base.OnCreated();
    }

    protected override async Task OnSceneLoaded()
    {
        try
        {
            await PrepareDrawings();
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error); // The game can continue: each drawing is then created when it first becomes visible.
        }
        if (IsDestroyed)
            return;
        (_player.population, _player.storageMaxCapacity) = (0, 0);
        Building.BeginSession();
        OnBuildingConstructionCancel += SceneManager_BuildingConstructionCancelHandler;
        _appController.LogTime("scene loaded");
        var data = _player.loadedData;
        BuildAll("Decorations", data.Decorations, record =>
            AddTrainingListener(Build<Building>(BuildingTemplates.ForDecoration(record.Type), building => building.Init(record))));
        BuildAll("Obstacles", data.Obstacles, record => Build<Obstacle>("ExtensionPrefab", obstacle => obstacle.Init(record)));
        BuildAll("Supports", data.Supports, record => AddTrainingListener(BuildSupport(record)));
        BuildAll("Factories", data.Factories, record =>
            AddTrainingListener(Build<Factory2>(BuildingTemplates.ForFactory(record.BaseData.Type), factory => factory.Init(record))));
        BuildAll("Ports", data.Ports, BuildPort);
        BuildAll("Residencies", data.Residents, record =>
        {
            var residency = Build<Residency>(BuildingTemplates.ForResidency(record.Type), residency => residency.Init(record));
            AddTrainingListener(residency);
            _player.population += residency.population;
        });
        AnalyticController.Instance.LogEvent("SceneLoaded", new()
        {
            ["clientVersion"] = _appController.bundleVersion,
            ["connection"] = _appController.connection.ToString(),
            ["market"] = _appController.market.ToString(),
            ["group"] = data.Group,
            ["storage"] = data.Storage.Count.ToString(),
            ["level"] = data.Level.ToString(),
        });
        Try(SetPlatforms, "The city's land");
        _appController.ChangeState(AppController.LoadingStates.loaded);
    }

    /// <summary>Draws the images of everything in the city in advance, while the loading page still covers the city.</summary>
    async Task PrepareDrawings()
    {
        var data = _player.loadedData;
        IEnumerable<BuildingData> records =
        [
            .. data.Decorations ?? [], .. data.Supports ?? [], .. data.Residents ?? [],
            .. (data.Factories ?? []).Select(factory => factory.BaseData), .. (data.Ports ?? []).Select(port => port.BaseData),
        ];
        var kinds = records.Select(record => (MapElement.Type)record.Type).Append(MapElement.Type.platform);
        var names = kinds.Select(kind => kind.ToString()).Concat(Sky.Drawings);
        var scale = (WorldCamera.Main?.View.Scale ?? 0) / WorldView.DrawingUnits;
        await ResourceManager.PrepareSkeletons(names, ResourceManager.SkeletonType.map, scale);
        _appController.LogTime("drawings");
    }

    void BuildAll<T>(string name, IEnumerable<T>? records, Action<T> build)
    {
        foreach (var record in records ?? [])
            Try(() => build(record), $"{record} of the {name}");
        _appController.LogTime(name);
    }

    /// <summary>Runs one step of building the city, and logs the error if the step fails.</summary>
    /// <remarks>The city then opens without the element concerned.</remarks>
    static void Try(Action build, string what)
    {
        try
        {
            build();
        }
        catch (Exception error)
        {
            Qeltlogger.LogError($"{what} cannot be built: {error.Message}");
        }
    }

    T Build<T>(string template, Action<T> init) where T : Building
    {
        var made = ResourceManager.InstantiatePrefab(template, ResourceManager.PrefabType.buildings) ??
            throw new InvalidDataException($"there is no template {template}");
        try
        {
            // The object must be active before init runs. Otherwise it would miss the event for its own first state.
            supportsLayer.Add(made);
            var building = made.Get<T>() ?? throw new InvalidDataException($"{template} is no {typeof(T).Name}");
            init(building);
            AddBuilding(building);
            return building;
        }
        catch
        {
            // Deactivate the object first. Destroy takes effect only at the end of the frame, and until then the object could still start.
            made.Active = false;
            made.Destroy();
            throw;
        }
    }

    Building BuildSupport(BuildingData record)
    {
        var support = Build<Building>(BuildingTemplates.ForSupport(record.Type), building => building.Init(record));
        if (support is Storage storage)
            _player.storageMaxCapacity += storage.capacity;
        return support;
    }

    void BuildPort(PortData record)
    {
        var type = (MapElement.Type)record.BaseData.Type;
        if (type == MapElement.Type.caravansary)
            AddTrainingListener(Build<Caravansary>("CaravansaryPrefab", caravansary => caravansary.Init(record)));
        else if (type == MapElement.Type.harbor)
            AddTrainingListener(Build<Harbor>("HarborPrefab", harbor => harbor.Init(record)));
        else
            return;
        DispatchMapElementInitilizedEvent(type);
    }
}
