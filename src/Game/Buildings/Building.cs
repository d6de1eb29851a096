namespace Pellorin.Buildings;

/// <summary>
/// What stands in the player's city, also its land, roads and trees. The rules read and write its public properties by name, as
/// they do the player's.
/// </summary>
public partial class Building : MapElement, IContext
{
    public enum State { none = -1, normal = 0, underConstruction = 1, opening = 2, preview = 4 }

    /// <summary>The next building that the server does not know yet gets this id.</summary>
    public static int ID_COUNTER { get; set; } = -1;

    readonly Context context;

    public Building() => context = new(this);

    public event BuildingEvent.StateEvent? StateChanged;

    /// <summary>Another second of the construction has passed.</summary>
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

    /// <summary>The state as the rules can read it.</summary>
    public int status => (int)state;

    /// <summary>0 for what was never built.</summary>
    public int level { get; set; }

    /// <summary>How often something was collected here.</summary>
    public int interactCount { get; set; }

    /// <summary>Binds it to its record and puts it on the map. A kind that the game does not know becomes an unknown building.</summary>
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

    // Buildings come when the session is up: they need none of its hooks.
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
        ForgetEarthTouch();
        if (Navigator.instance is { } navigator)
            navigator.OnPop -= Navigator_PopHandler;
    }

    protected virtual void StateChangeHandler(Building sender, BuildingEvent.StateArgs args)
    {
        if (args.newState == State.underConstruction && WithoutCountingThis(() => constructionTime) is > 0 and var total)
        {
            var rest = buildingData!.FinishTime - TimeManagerCore.UtcNowTimestamp;
            StartCountdown(total, CountdownCallback, autoStop: true, offset: total - rest);
        }
        else
            StopCountdown();
        if (args is { oldState: State.opening, newState: State.normal })
            BeOpened();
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
