using System.Reflection;

namespace Pellorin.Quests;

/// <summary>Knows the session's achievements: their steps from the game, the rewards from the rules, what is collected from the settings.</summary>
public sealed class AchievementLoader : LoadingStateHandler
{
    public delegate void AchievementSetterStartHandler(AchievementLoader sender, AchievementSetter setter);

    static readonly FieldInfo[] stepCounts = typeof(GPGSAchievementsStepCounts).GetFields();

    /// <summary>The steps' keys, achievement by achievement.</summary>
    readonly string[] achievementIds = [.. stepCounts.Select(step => step.Name)];

    /// <summary>Progress is followed from now on.</summary>
    public event AchievementSetterStartHandler? OnAchievementSetterStart;

    public static AchievementLoader? instance => Single<AchievementLoader>.Instance;

    /// <summary>Absent until the game begins.</summary>
    public AchievementSetter? achievementSetter { get; private set; }

    /// <summary>In the order of the types.</summary>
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

    OrderedDictionary<string, AchievementInfo> StepsOf(string key) => achievementsDataList[AchievementData.GetTypeByKey(key)].SubAchievements;
}
