namespace Pellorin.Buildings;

// What the rules say of this building: its costs, times and limits.
public partial class Building
{
    /// <summary>The unlock level of what cannot be had at all, and the one from which a kind never counts as locked.</summary>
    const int Unreachable = 500, NeverLocked = 1000;

    /// <summary>Seconds for the step that is under way, or else for the next one.</summary>
    public int constructionTime => GetVariable("constructionTime",
        ("level", new(Math.Max(0, state is State.underConstruction or State.opening ? level - 1 : level)))).AsInt;

    /// <summary>Seconds; below 0 once the time is over.</summary>
    public int constructionRemainingTime => countdownRemaining;

    public Requirements constructionRequirements => AskRequirements("constructionRequirements");

    /// <summary>The money comes last.</summary>
    public Requirements upgradeRequirements
    {
        get
        {
            var requirements = AskRequirements("upgradeRequirements");
            if (GetVariable("upgradeCost").AsInt is > 0 and var money)
                requirements.Add(new("money", money));
            return requirements;
        }
    }

    /// <summary>What the player finds in it when he opens it.</summary>
    public Requirements openingReward => AskRequirements("openingReward");

    public int xpGain => GetVariable("xpGain", ("level", new(level))).AsInt;

    /// <summary>How many the player may have; -1: any number.</summary>
    public int constructionLimit => GetVariable("constructionLimit").AsInt;

    /// <summary>The people that the first one of its kind needs.</summary>
    public int firstRequiredPopulation => GetVariable("firstRequiredPopulation").AsInt;

    /// <summary>The people that each further one needs.</summary>
    public int requiredPopulation => GetVariable("requiredPopulation").AsInt;

    /// <summary>The part of its price that comes back when it is sold.</summary>
    public float refundRate => GetVariable("refundRate").AsFloat;

    public bool upgradable => GetVariable("upgradable").AsBool;

    public int unlockLevel => _scriptEngine.GetBuildingUnlockLevel(typeString);

    /// <summary>The player's level is too low for it.</summary>
    public bool locked => _player.level < unlockLevel && unlockLevel < NeverLocked;

    public bool isMaxedLevel => assetRules is { } rules && level >= rules.numLevels;

    /// <summary>For people: the level that unlocks it, in words where there is none.</summary>
    public string unlockLevelText => unlockLevel == Unreachable
        ? _localization.GetString("unreachable_buildings_unlock_level")
        : unlockLevel.ToString();

    /// <summary>Asks the rules for an attribute of this building.</summary>
    public Variant GetVariable(string varName, params ReadOnlySpan<(string Name, Variant Value)> variables)
    {
        var question = new ExecutionContext(typeString, this);
        foreach (var (name, value) in variables)
            question.Arguments[name] = value;
        return _scriptEngine.GetVariable("@" + varName, question);
    }

    // After so many collections an animal grows, or a bar is full.

    public int GetNextInteractCountCheckpoint() => AskCheckpoint("@nextInteractCheckpoint", interactCount);

    public int GetPreviousInteractCountCheckpoint() => AskCheckpoint("@previousInteractCheckpoint", interactCount);

    public bool CheckIfAtInteractCountCheckpoint() => AskCheckpoint("@nextInteractCheckpoint", interactCount - 1) == interactCount;

    /// <summary>Asks the rules as if the player did not have this building yet: prices and times may grow with the number.</summary>
    protected T WithoutCountingThis<T>(Func<T> ask)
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

    /// <summary>An event of the rules about this building, for a check and for what follows it.</summary>
    protected ExecutionContext About(string eventName) => new(typeString, this, eventName);

    Requirements AskRequirements(string name) => GetVariable(name).AsMap is { } map ? new(map) : [];

    int AskCheckpoint(string name, int count)
    {
        var question = new ExecutionContext(typeString);
        question.Arguments["interactCount"] = new(count);
        return _scriptEngine.GetVariable(name, question).AsInt;
    }
}
