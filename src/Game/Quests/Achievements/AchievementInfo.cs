namespace Pellorin.Quests;

/// <summary>One step of an achievement.</summary>
public sealed class AchievementInfo(string subAchievementKey, string id, int stepCount, Outcomes? rewards)
{
    /// <summary>The achievement's name and the step's number, such as "achievement_oxygen_2".</summary>
    public string subAchievementKey { get; } = subAchievementKey;

    /// <summary>What the platform's games service calls it.</summary>
    public string id { get; } = id;

    /// <summary>The progress that it takes.</summary>
    public int stepCount { get; set; } = stepCount;

    /// <summary>Absent until the rules have told them.</summary>
    public Outcomes? rewards { get; set; } = rewards;

    public int index => subAchievementKey[^1] is >= '0' and <= '9' and var digit ? digit - '0' : 1;
}
