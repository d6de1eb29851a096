namespace Pellorin.Buildings;

/// <summary>A building type in the build menu, with its costs, times and limits from the game rules.</summary>
/// <remarks>The values are cached, because each of them needs an evaluation of the rules.</remarks>
public sealed class MenuBuildingData
{

    readonly ExecutionContext question;
    int? _unlockLevel, _nextAvailabled, _totalAvailablesInMyLevel, _constructionLimit, _startPopulationValue;
    DateTime lastTimeDataCached;

    // These values depend on the player's level and are read from the rules together.
    int _xpGain, _constructionTime, _requiredPopulation, _firstRequiredPopulation;
    Requirements _constructionRequirements = [];

    public MenuBuildingData(BuildingsRules rules)
    {
        this.rules = rules;
        question = new(rules.name);
        _player.buildingCount.CountChanged += new WeakEventHandler<EventArgs>(BuildingCount_CountChanged).Handler;
    }

    public BuildingsRules rules { get; }

    /// <summary>The number of buildings of this type that the player has.</summary>
    public int numExists => _player.buildingCount.Count(rules.type);

    public int unlockLevel => _unlockLevel ??= _scriptEngine.GetBuildingUnlockLevel(rules.name);

    /// <summary>The next player level that allows one more building of this type, which can be the current level.</summary>
    /// <remarks>0 if neither the current level nor the next few levels do.</remarks>
    public int nextAvailable => _nextAvailabled ??= _scriptEngine.GetBuildingAvailabilityLevel(rules.type);

    /// <summary>
    /// The number of buildings of this type that the player may have at the current player level. If there is no limit, always one more
    /// than the player has.
    /// </summary>
    public int totalAvailablesInMyLevel =>
        (_totalAvailablesInMyLevel ??= _scriptEngine.GetNumberOfAvailables(rules.name)) is var limit and not -1 ? limit : numExists + 1;

    public bool available => numAvailables > 0;
    public bool unlockedButNotAvailable => totalAvailablesInMyLevel > 0 && !available;
    public int numAvailables => totalAvailablesInMyLevel - numExists;

    /// <summary>The number of buildings of this type that the player may have at the current player level, or -1 for no limit.</summary>
    public int constructionLimit => _constructionLimit ??= Ask("@constructionLimit").AsInt;

    /// <summary>The number of people that a new home of this type adds to the city, or -1 if the building type is not a home.</summary>
    public int startPopulationValue =>
        _startPopulationValue ??= rules.menuType == MenuTabs.Homes ? Ask("@startPopulationValue").AsInt : -1;

    public int xpGain => Fresh(ref _xpGain);

    /// <summary>The resources that a new building of this type costs.</summary>
    /// <remarks>The list can be empty while the player's level does not allow another building of this type.</remarks>
    public Requirements constructionRequirements => Fresh(ref _constructionRequirements);

    /// <summary>The time that it takes to construct a new building of this type, in seconds.</summary>
    public int constructionTime => Fresh(ref _constructionTime);

    public int requiredPopulation => Fresh(ref _requiredPopulation);
    public int firstRequiredPopulation => Fresh(ref _firstRequiredPopulation);

    static Player _player => Player.instance!;
    static ScriptEngine _scriptEngine => ScriptEngine.instance!;

    public override string ToString() => $"name: {rules.name}, count: {numExists}, unlockLevel: {unlockLevel}, " +
        $"constructionTime: {constructionTime}, firstRequiredPopulation: {firstRequiredPopulation}, " +
        $"requiredPopulation: {requiredPopulation}, startPopulationValue: {startPopulationValue}";

    T Fresh<T>(ref T value)
    {
        if (TimeManagerCore.UtcNow - lastTimeDataCached > TimeSpan.FromSeconds(1) && nextAvailable <= _player.level)
            RefreshPlayerLevelDependentDataCaches();
        return value;
    }

    void RefreshPlayerLevelDependentDataCaches()
    {
        question.Arguments["level"] = new(0); // Level 0 stands for a building that does not exist yet.
        _xpGain = Ask("@xpGain").AsInt;
        _constructionRequirements = Ask("@constructionRequirements").AsMap is { } map ? new(map) : [];
        _constructionTime = Ask("@constructionTime").AsInt;
        _requiredPopulation = Ask("@requiredPopulation").AsInt;
        _firstRequiredPopulation = Ask("@firstRequiredPopulation").AsInt;
        lastTimeDataCached = TimeManagerCore.UtcNow;
    }

    void BuildingCount_CountChanged(object? sender, EventArgs args) => _nextAvailabled = null;

    Variant Ask(string name) => _scriptEngine.GetVariable(name, question);
}
