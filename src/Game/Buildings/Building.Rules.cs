namespace Pellorin.Buildings;

// Values that the game rules define for this building: its costs, times and limits.
public partial class Building
{
    /// <summary>The unlock level by which the game rules can mark buildings that the player can never obtain.</summary>
    /// <remarks>The rules of the local server give such buildings the level <see cref="NeverLocked"/> instead.</remarks>
    const int Unreachable = 500;

    /// <summary>If the game rules give a building this unlock level or a higher one, the building is never locked.</summary>
    const int NeverLocked = 1000;

    /// <summary>
    /// How long the current construction or upgrade takes, in seconds. If there is none, how long the next upgrade will take.
    /// </summary>
    public int constructionTime => GetVariable("constructionTime",
        ("level", Math.Max(0, state is State.underConstruction or State.opening ? level - 1 : level))).AsInt;

    /// <summary>The remaining construction time in seconds, or a negative number when the time is over.</summary>
    public int constructionRemainingTime => countdownRemaining;

    public Requirements constructionRequirements => GetRequirements("constructionRequirements");

    /// <summary>What the upgrade to the next level costs, such as money, materials or gems.</summary>
    /// <remarks>Money that the game rules define separately, as "upgradeCost", is the last entry.</remarks>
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

    public int xpGain => GetVariable("xpGain", ("level", level)).AsInt;

    /// <summary>The number of buildings of this type that the player may have at the current player level, or -1 for no limit.</summary>
    public int constructionLimit => GetVariable("constructionLimit").AsInt;

    /// <summary>The population that the city needs for its first building of this type.</summary>
    public int firstRequiredPopulation => GetVariable("firstRequiredPopulation").AsInt;

    /// <summary>The population that the city needs for each further building of this type.</summary>
    public int requiredPopulation => GetVariable("requiredPopulation").AsInt;

    /// <summary>The part of the building's price, from 0 to 1, that the player gets back when selling the building.</summary>
    public float refundRate => GetVariable("refundRate").AsFloat;

    public bool upgradable => GetVariable("upgradable").AsBool;

    public int unlockLevel => _scriptEngine.GetBuildingUnlockLevel(typeString);

    /// <summary>Whether the player's level is too low to build or unlock this building.</summary>
    public bool locked => _player.level < unlockLevel && unlockLevel < NeverLocked;

    public bool isMaxedLevel => assetRules is { } rules && level >= rules.numLevels;

    /// <summary>
    /// The player level that unlocks this building, as text. For the level <see cref="Unreachable"/>, the text says that the building
    /// cannot be obtained.
    /// </summary>
    public string unlockLevelText => unlockLevel == Unreachable
        ? _localization.GetString("unreachable_buildings_unlock_level")
        : unlockLevel.ToString();

    /// <summary>
    /// Returns the named value that the game rules calculate for this building, such as "constructionTime", from the given variables.
    /// </summary>
    public Variant GetVariable(string varName, params ReadOnlySpan<(string Name, Variant Value)> variables) =>
        _scriptEngine.GetVariable("@" + varName, new(typeString, this, arguments: variables));

    /// <summary>
    /// Returns how many times in total the player must collect from this animal to bring it to its next level, or 0 if the animal is fully
    /// grown.
    /// </summary>
    public int GetNextInteractCountCheckpoint() => GetCheckpoint("@nextInteractCheckpoint", interactCount);

    /// <summary>Returns how many times in total the player had to collect from this animal to bring it to its current level.</summary>
    public int GetPreviousInteractCountCheckpoint() => GetCheckpoint("@previousInteractCheckpoint", interactCount);

    /// <summary>Whether this animal has reached a new level because the player has just collected from it.</summary>
    public bool CheckIfAtInteractCountCheckpoint() => GetCheckpoint("@nextInteractCheckpoint", interactCount - 1) == interactCount;

    /// <summary>Calls the given function as if the player did not have this building yet, and returns its result.</summary>
    /// <remarks>In the game rules, prices and times may rise with the number of buildings of a type.</remarks>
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

    /// <summary>
    /// Creates the context that the game rules need to check or execute the named event of this building, such as "OnUpgrade".
    /// </summary>
    protected ExecutionContext About(string eventName, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        new(typeString, this, eventName, arguments);

    Requirements GetRequirements(string name) => GetVariable(name).AsMap is { } map ? new(map) : [];

    int GetCheckpoint(string name, int count) =>
        _scriptEngine.GetVariable(name, new(typeString, arguments: [("interactCount", count)])).AsInt;
}
