using System.Reflection;

namespace Pellorin.Quests;

/// <summary>Loads the player's achievements at the start of a session.</summary>
/// <remarks>The steps come from the game, the rewards from the game rules, and the collected steps from the player's settings.</remarks>
public sealed class AchievementLoader : LoadingStateHandler
{
    public delegate void AchievementSetterStartHandler(AchievementLoader sender, AchievementSetter setter);

    static readonly FieldInfo[] stepCounts = typeof(GPGSAchievementsStepCounts).GetFields();

    /// <summary>The keys of the steps of all achievements, such as "achievement_oxygen_2".</summary>
    readonly string[] achievementIds = [.. stepCounts.Select(step => step.Name)];

    /// <summary>Raised when the achievements are loaded and the game starts to track the player's progress.</summary>
    public event AchievementSetterStartHandler? OnAchievementSetterStart;

    public static AchievementLoader? instance => Single<AchievementLoader>.Instance;

    /// <summary>Updates the progress of the player's achievements. Null until the loading page has closed.</summary>
    public AchievementSetter? achievementSetter { get; private set; }

    /// <summary>The player's achievements by type, in the order in which the types are declared.</summary>
    public OrderedDictionary<AchievementData.Type, AchievementData> achievementsDataList { get; private set; } = [];

    protected override Task OnLoaderKilled()
    {
        LoadAchievementData();
        return Task.CompletedTask;
    }

    void LoadAchievementData()
    {
        achievementsDataList = [];
        foreach (var type in Enum.GetValues<AchievementData.Type>())
            achievementsDataList[type] = new(type);
        try
        {
            foreach (var key in achievementIds)
                StepsOf(key)[key] = new(key, "", 0, null);
            foreach (var step in stepCounts)
                StepsOf(step.Name)[step.Name].stepCount = (int)step.GetRawConstantValue()!;
            foreach (var entry in _scriptEngine.GetVariable("@achievements", new("achievement")).AsMap!.Values)
            {
                var key = entry.AsMap!["type"].AsString;
                StepsOf(key)[key].rewards = new Outcomes(entry.AsMap["reward"].AsMap!);
            }
        }
        catch (Exception error)
        {
            Qeltlogger.LogErrorFormat("Could not fill achievements data list: {0}", error.Message);
        }
        FetchAchievements();
    }

    void FetchAchievements()
    {
        foreach (var (type, data) in achievementsDataList)
            if (_profileKeyValueManager.AchievementExists(type.ToString()))
                data.collectedRewards = _profileKeyValueManager.GetAchievementState(type.ToString());
        achievementSetter = new(achievementsDataList);
        OnAchievementSetterStart.Raise(handler => handler(this, achievementSetter));
    }

    OrderedDictionary<string, AchievementInfo> StepsOf(string key) =>
        achievementsDataList[AchievementData.GetTypeByKey(key)].SubAchievements;
}
