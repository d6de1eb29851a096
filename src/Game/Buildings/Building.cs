namespace Pellorin.Buildings;

/// <summary>An element of the player's city: a building, but also land, a road or a tree.</summary>
/// <remarks>The game rules read and write the public properties by name, so the properties must not be renamed.</remarks>
public partial class Building : MapElement, IContext
{
    public enum State { none = -1, normal = 0, underConstruction = 1, opening = 2, preview = 4 }

    /// <summary>The id for the next building that the player creates, a negative number that counts down.</summary>
    /// <remarks>Negative ids are for buildings that the server does not know yet.</remarks>
    public static int ID_COUNTER { get; set; } = -1;

    readonly Context context;

    public Building() => context = new(this);

    public event BuildingEvent.StateEvent? StateChanged;

    /// <summary>Raised once a second while the building is under construction or being upgraded.</summary>
    public event BuildingEvent.TimeEvent? TimeChanged;

    public State state
    {
        get;
        protected set
        {
            if (field == value)
                return;
            var old = field;
            field = value;
            StateChanged.Raise(handler => handler(this, new(value, old)));
        }
    } = State.none;

    /// <summary>The building's state as a number, which the game rules can read.</summary>
    public int status => (int)state;

    /// <summary>The building's level, or 0 if the player has not built or unlocked the building yet.</summary>
    public int level { get; set; }

    /// <summary>The number of times that the player has collected products from this building.</summary>
    public int interactCount { get; set; }

    /// <summary>The name of the building's scene object, which the game rules can change.</summary>
    /// <remarks>In the rules, "@name" reads the name of the building type instead.</remarks>
    public string name { get => SceneObject.Name; set => SceneObject.Name = value; }

    /// <summary>The tag of the building's scene object, which the game rules can read and change.</summary>
    public string tag { get => SceneObject.Tag; set => SceneObject.Tag = value; }

    /// <summary>Connects the building to its saved data and places it on the map.</summary>
    /// <remarks>A building type that this version of the game does not know becomes an "unknown building".</remarks>
    public override void Init(BuildingData? buildingData)
    {
        if (buildingData != null && !_player.buildingCount.Contains((Type)buildingData.Type))
            buildingData.Type = (int)Type.unknownBuilding;
        base.Init(buildingData);
        if (buildingData == null)
            return;
        level = buildingData.Level;
        state = (State)buildingData.Status;
        Transform.Position = _tileManager2.Place(this);
        interactCount = buildingData.InteractCount;
    }

    public Variant getVariable(string varName) => context.getVariable(varName);

    public void setVariable(string varName, Variant value) => context.setVariable(varName, value);

    // This override does not call the base method, which only provides hooks for the steps in which a session starts. Buildings need no
    // such hooks.
    protected override Task OnCreated()
    {
        StateChanged += StateChangeHandler;
        if (TrainingManager.instance is { } training)
            StateChanged += training.BuildingStateChangeHandler;
        return Task.CompletedTask;
    }

    protected override void OnDestroyed()
    {
        StopCountdown();
        UnsubscribeFromEarthTouch();
        if (Navigator.instance is { } navigator)
            navigator.OnPop -= Navigator_PopHandler;
    }

    protected virtual void StateChangeHandler(Building sender, BuildingEvent.StateArgs args)
    {
        if (args.newState == State.underConstruction && EvaluateWithoutThis(() => constructionTime) is > 0 and var total)
        {
            var rest = buildingData!.FinishTime - TimeManagerCore.UtcNowTimestamp;
            StartCountdown(total, CountdownCallback, autoStop: true, offset: total - rest);
        }
        else
            StopCountdown();
        if (args is { oldState: State.opening, newState: State.normal })
            FinishOpening();
    }

    void CountdownCallback(int remaining, int elapsed, int total)
    {
        if (state != State.underConstruction)
            return;
        if (remaining <= 0)
            FinishCreate(0, setToOpening: true);
        TimeChanged.Raise(handler => handler(this, new(elapsed, remaining, total)));
    }
}
