namespace Pellorin.Buildings;

/// <summary>
/// A kind of building as the build menu shows it. Each fact is a question to the rules, so it is kept as long as it can hold.
/// </summary>
public sealed class MenuBuildingData
{

    readonly ExecutionContext question;
    int? _unlockLevel, _nextAvailabled, _totalAvailablesInMyLevel, _constructionLimit, _startPopulationValue;
    DateTime lastTimeDataCached;

    // What depends on the player's level is read together.
    int _xpGain, _constructionTime, _requiredPopulation, _firstRequiredPopulation;
    Requirements _constructionRequirements = [];

    public MenuBuildingData(BuildingsRules rules)
    {
        this.rules = rules;
        question = new(rules.name);
        _player.buildingCount.CountChanged += new WeakEventHandler<EventArgs>(BuildingCount_CountChanged).Handler;
    }

    public BuildingsRules rules { get; }

    /// <summary>How many the player has.</summary>
    public int numExists => _player.buildingCount.Count(rules.type);

    public int unlockLevel => _unlockLevel ??= _scriptEngine.GetBuildingUnlockLevel(rules.name);

    /// <summary>The level at which one more may be built, if it is near; else 0.</summary>
    public int nextAvailable => _nextAvailabled ??= _scriptEngine.GetBuildingAvailabilityLevel(rules.type);

    /// <summary>How many the player's level allows. Without a limit there is always one more.</summary>
    public int totalAvailablesInMyLevel =>
        (_totalAvailablesInMyLevel ??= _scriptEngine.GetNumberOfAvailables(rules.name)) is var limit and not -1 ? limit : numExists + 1;

    public bool available => numAvailables > 0;
    public bool unlockedButNotAvailable => totalAvailablesInMyLevel > 0 && !available;
    public int numAvailables => totalAvailablesInMyLevel - numExists;

    /// <summary>-1: any number.</summary>
    public int constructionLimit => _constructionLimit ??= Ask("@constructionLimit").AsInt;

    /// <summary>The people who come with a new home; -1 for all that is none.</summary>
    public int startPopulationValue =>
        _startPopulationValue ??= rules.menuType == MenuTabs.Homes ? Ask("@startPopulationValue").AsInt : -1;

    public int xpGain => Fresh(ref _xpGain);

    /// <summary>Empty while the next one is some levels away.</summary>
    public Requirements constructionRequirements => Fresh(ref _constructionRequirements);

    /// <summary>In seconds.</summary>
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
        question.Arguments["level"] = new(0); // of a new one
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
