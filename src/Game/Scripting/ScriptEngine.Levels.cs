namespace Pellorin.Scripting;

// What a player's level allows.
public partial class ScriptEngine
{
    const int LevelsAhead = 5;

    readonly Dictionary<string, int> buildingUnlockLevelsCache = [];

    /// <summary>How many buildings of a kind the player may own now; -1 for any number.</summary>
    public int GetNumberOfAvailables(string buildingName) => GetAttribute(buildingName, "@constructionLimit");

    public int GetNumberOfAvailablesUntilLevel(MapElement.Type type, int level) =>
        AtLevel(level, () => GetNumberOfAvailables(type.ToString()));

    /// <summary>1 for a building without such a level, 0 for one that the rules do not know.</summary>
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

    /// <summary>How many more of each kind a level allows than the player may have now.</summary>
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

    /// <summary>How many more of each kind a level allows than the one before it.</summary>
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

    /// <summary>The first level, from the current one on, that allows one more of a kind; 0 when none soon does.</summary>
    public int GetBuildingAvailabilityLevel(MapElement.Type type)
    {
        var owned = Player.instance!.buildingCount.Count(type);
        var current = Player.instance.level;
        for (var level = current; level <= current + LevelsAhead; level++)
            if (GetNumberOfAvailablesUntilLevel(type, level) is var limit && (owned < limit || limit == -1))
                return level;
        return 0;
    }

    /// <summary>The experience with which the player's current level starts.</summary>
    public int GetMinXpForPlayerLevel(int level) => level == 1 ? 0 : AtLevel(level - 1, () => GetAttribute("player", "@maxXp"));

    /// <summary>All experience with which a level ends. After the last level it does not grow any more.</summary>
    public int GetMaxXpByLevel(int level) => EvaluateFormula("get_max_xp_by_level", ("l", new(level))).AsInt;

    int GetAttribute(string instance, string name) => GetVariable(name, new ExecutionContext(instance)).AsInt;

    // The rules read the level from the player.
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
