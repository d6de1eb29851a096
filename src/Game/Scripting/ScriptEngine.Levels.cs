namespace Pellorin.Scripting;

// This part of the class returns what each level of the player unlocks.
public partial class ScriptEngine
{
    const int LevelsAhead = 5;

    readonly Dictionary<string, int> buildingUnlockLevelsCache = [];

    /// <summary>Returns how many buildings of the given type the player may have at the current level, or -1 for no limit.</summary>
    public int GetNumberOfAvailables(string buildingName) => GetAttribute(buildingName, "@constructionLimit");

    public int GetNumberOfAvailablesUntilLevel(MapElement.Type type, int level) =>
        AtLevel(level, () => GetNumberOfAvailables(type.ToString()));

    /// <summary>Returns the player's level from which the given type of building can be built.</summary>
    /// <remarks>Returns 1 if the type needs no level, and 0 if the game rules do not contain the type.</remarks>
    public int GetBuildingUnlockLevel(string buildingName)
    {
        if (buildingUnlockLevelsCache.TryGetValue(buildingName, out var level))
            return level;
        if (interpreter.FindInstance(buildingName) is not { } building)
        {
            Qeltlogger.LogWarning($"Could not find unlock level for building : {buildingName}");
            return 0;
        }
        level = building.Attributes.ContainsKey("unlockLevel") ? GetAttribute(buildingName, "@unlockLevel") : 1;
        return buildingUnlockLevelsCache[buildingName] = level;
    }

    /// <summary>Returns how many more buildings of each type the player may have at the given level than at the current one.</summary>
    public Dictionary<MapElement.Type, int> GetUnlockBuildingsInLevel(int level)
    {
        var unlocked = new Dictionary<MapElement.Type, int>();
        foreach (var building in AppController.instance!.assetsData.buildings)
        {
            var more = GetNumberOfAvailablesUntilLevel(building.type, level) - GetNumberOfAvailables(building.name);
            if (more > 0)
                unlocked[building.type] = more;
        }
        return unlocked;
    }

    /// <summary>Returns how many more buildings of each type the player may have at the given level than at the level before it.</summary>
    public Dictionary<MapElement.Type, int> GetAvailableBuildingsInLevel(int level)
    {
        var available = new Dictionary<MapElement.Type, int>();
        foreach (var type in AppController.instance!.assetsData.buildings.Select(building => building.type))
        {
            if (level < GetBuildingUnlockLevel(type.ToString()))
                continue;
            var more = GetNumberOfAvailablesUntilLevel(type, level) - GetNumberOfAvailablesUntilLevel(type, level - 1);
            if (more > 0)
                available[type] = more;
        }
        return available;
    }

    public List<string> GetUnlockProductsInLevel(int level) =>
    [
        .. GetAllInstancesOfModel("product").Where(product =>
            GetAttribute(product, "@unlockLevel") == level & GetAttribute(product, "@isAvailableForFactories") != 0)
    ];

    /// <summary>
    /// Returns the next level at which the player may build another building of the given type, which can be the current level.
    /// </summary>
    /// <remarks>Returns 0 if neither the current level nor the next few levels allow it.</remarks>
    public int GetBuildingAvailabilityLevel(MapElement.Type type)
    {
        var owned = Player.instance!.buildingCount.Count(type);
        var current = Player.instance.level;
        for (var level = current; level <= current + LevelsAhead; level++)
            if (GetNumberOfAvailablesUntilLevel(type, level) is var limit && (owned < limit || limit == -1))
                return level;
        return 0;
    }

    /// <summary>Returns the total experience at which the given level starts.</summary>
    public int GetMinXpForPlayerLevel(int level) => level == 1 ? 0 : AtLevel(level - 1, () => GetAttribute("player", "@maxXp"));

    /// <summary>Returns the total experience at which the given level ends.</summary>
    /// <remarks>After the last level, the value does not increase any more.</remarks>
    public int GetMaxXpByLevel(int level) => EvaluateFormula("get_max_xp_by_level", ("l", level)).AsInt;

    int GetAttribute(string instance, string name) => GetVariable(name, new ExecutionContext(instance)).AsInt;

    // The game rules read the level from the player. To evaluate them for another level, this method changes the player's level
    // temporarily.
    static int AtLevel(int level, Func<int> ask)
    {
        var player = Player.instance!;
        var current = player.level;
        player.level = level;
        try
        {
            return ask();
        }
        finally
        {
            player.level = current;
        }
    }
}
