namespace Pellorin.Quests;

/// <summary>A step of an achievement, with the progress that it requires and its rewards.</summary>
public sealed class AchievementInfo(string subAchievementKey, string id, int stepCount, Outcomes? rewards)
{
    /// <summary>The key of the step: the name of the achievement and the number of the step, such as "achievement_oxygen_2".</summary>
    public string subAchievementKey { get; } = subAchievementKey;

    /// <summary>The id of this achievement step at the player's gaming platform, such as Game Center.</summary>
    /// <remarks>At present always an empty string.</remarks>
    public string id { get; } = id;

    /// <summary>The progress that the player needs to reach this step.</summary>
    public int stepCount { get; set; } = stepCount;

    /// <summary>The rewards for completing this step. Null if the game rules provide none.</summary>
    public Outcomes? rewards { get; set; } = rewards;

    public int index => subAchievementKey[^1] is >= '0' and <= '9' and var digit ? digit - '0' : 1;
}
