namespace Pellorin.Buildings;

// Values that the game's rules define for this building: its costs, times and limits.
public partial class Building
{
    /// <summary>
    /// Special unlock levels. Buildings with the level <see cref="Unreachable"/> cannot be obtained. From the level <see
    /// cref="NeverLocked"/> on, buildings never count as locked.
    /// </summary>
    const int Unreachable = 500, NeverLocked = 1000;

    /// <summary>The duration of the construction in progress, or else of the next upgrade, in seconds.</summary>
    public int constructionTime => GetVariable("constructionTime",
        ("level", new(Math.Max(0, state is State.underConstruction or State.opening ? level - 1 : level)))).AsInt;

    /// <summary>The remaining construction time in seconds. Below 0 once the time is over.</summary>
    public int constructionRemainingTime => countdownRemaining;

    public Requirements constructionRequirements => GetRequirements("constructionRequirements");

    /// <summary>The resources that the upgrade to the next level costs. Money is the last entry.</summary>
    public Requirements upgradeRequirements
    {
        get
        {
            var requirements = GetRequirements("upgradeRequirements");
            if (GetVariable("upgradeCost").AsInt is > 0 and var money)
                requirements.Add(new("money", money));
            return requirements;
        }
    }

    /// <summary>The rewards that the player receives for opening the finished building.</summary>
    public Requirements openingReward => GetRequirements("openingReward");

    public int xpGain => GetVariable("xpGain", ("level", new(level))).AsInt;

    /// <summary>The number of buildings of this type that the player may have at the current level, or -1 for no limit.</summary>
    public int constructionLimit => GetVariable("constructionLimit").AsInt;

    /// <summary>The population that the city needs for its first building of this type.</summary>
    public int firstRequiredPopulation => GetVariable("firstRequiredPopulation").AsInt;

    /// <summary>The population that the city needs for each further building of this type.</summary>
    public int requiredPopulation => GetVariable("requiredPopulation").AsInt;

    /// <summary>The part of the building's price that the player gets back when selling it, from 0 to 1.</summary>
    public float refundRate => GetVariable("refundRate").AsFloat;

    public bool upgradable => GetVariable("upgradable").AsBool;

    public int unlockLevel => _scriptEngine.GetBuildingUnlockLevel(typeString);

    /// <summary>Whether the player's level is too low for this building.</summary>
    public bool locked => _player.level < unlockLevel && unlockLevel < NeverLocked;

    public bool isMaxedLevel => assetRules is { } rules && level >= rules.numLevels;

    /// <summary>
    /// The level that unlocks this building, as text for the player. For buildings that cannot be obtained, a phrase instead of a number.
    /// </summary>
    public string unlockLevelText => unlockLevel == Unreachable
        ? _localization.GetString("unreachable_buildings_unlock_level")
        : unlockLevel.ToString();

    /// <summary>Returns an attribute that the game's rules define for this building, such as a cost or a time.</summary>
    public Variant GetVariable(string varName, params ReadOnlySpan<(string Name, Variant Value)> variables)
    {
        var question = new ExecutionContext(typeString, this);
        foreach (var (name, value) in variables)
            question.Arguments[name] = value;
        return _scriptEngine.GetVariable("@" + varName, question);
    }


    /// <summary>Returns how many collections an animal needs in total to reach its next level. 0 if it is fully grown.</summary>
    public int GetNextInteractCountCheckpoint() => GetCheckpoint("@nextInteractCheckpoint", interactCount);

    /// <summary>Returns how many collections an animal needed in total to reach its current level.</summary>
    public int GetPreviousInteractCountCheckpoint() => GetCheckpoint("@previousInteractCheckpoint", interactCount);

    /// <summary>Whether the latest collection brought an animal to a new level.</summary>
    public bool CheckIfAtInteractCountCheckpoint() => GetCheckpoint("@nextInteractCheckpoint", interactCount - 1) == interactCount;

    /// <summary>
    /// Evaluates the rules as if the player did not have this building yet. Prices and times may rise with the number of buildings of a
    /// type.
    /// </summary>
    protected T EvaluateWithoutThis<T>(Func<T> ask)
    {
        var counts = _player.buildingCount;
        if (counts.Count(type) <= 0)
            return ask();
        counts.Reduce(type, 1);
        try
        {
            return ask();
        }
        finally
        {
            counts.Increase(type, 1);
        }
    }

    /// <summary>Creates the context in which the rules check or execute an event of this building, such as "OnUpgrade".</summary>
    protected ExecutionContext About(string eventName) => new(typeString, this, eventName);

    Requirements GetRequirements(string name) => GetVariable(name).AsMap is { } map ? new(map) : [];

    int GetCheckpoint(string name, int count)
    {
        var question = new ExecutionContext(typeString);
        question.Arguments["interactCount"] = new(count);
        return _scriptEngine.GetVariable(name, question).AsInt;
    }
}
