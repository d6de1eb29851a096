namespace Pellorin.Quests;

/// <summary>An achievement: how far the player has come, and which of its steps he has collected.</summary>
public sealed class AchievementData(AchievementData.Type type)
{
    /// <summary>The names are keys of the player's settings, too.</summary>
    public enum Type
    {
        achievement_plant,
        achievement_fruit,
        achievement_meat,
        achievement_dna,
        achievement_productslevel,
        achievement_platform,
        achievement_oxygen,
        achievement_rovuv_exchanger,
        achievement_order,
        achievement_money_maker,
        achievement_rate,
        achievement_email,
    }

    public Type type { get; } = type;

    /// <summary>Falls only when bought coins go back.</summary>
    public int progress { get; set; }

    /// <summary>How many steps are collected.</summary>
    public int collectedRewards { get; set; }

    /// <summary>This session knows where the player stood: whatever he reaches now is news.</summary>
    public bool initialized { get; set; }

    /// <summary>The steps by key, from the first to the last.</summary>
    public OrderedDictionary<string, AchievementInfo> SubAchievements { get; set; } = [];

    /// <summary>The picture of the kind.</summary>
    public string icon => type.ToString().Replace('_', '-');

    /// <summary>The step that the progress works towards; "" when all are reached and one is not collected.</summary>
    public string currentKey => KeyWhere(step => step.index == GetSubAchIndexBasedOnProgress(progress));

    /// <summary>The step to collect next; in the end the last one.</summary>
    public string collectableCurrentKey => KeyWhere(step => IsNextAchievement(step.index) || IsLastAchievement(step.index));

    /// <summary>A step is reached and not collected.</summary>
    public bool isCollectable => SubAchievements.Values.Any(step => IsNextAchievement(step.index) && progress >= step.stepCount);

    public bool IsNextAchievement(int index) => index == collectedRewards + 1;

    /// <summary>It is the last step, and collected.</summary>
    public bool IsLastAchievement(int index) => index == SubAchievements.Count && collectedRewards >= index;

    /// <summary>The number of the step that some progress works towards: one more than there are until all are collected.</summary>
    public int GetSubAchIndexBasedOnProgress(int progress) => SubAchievements.Values.Where(step => step.stepCount <= progress)
        .Select(step => IsLastAchievement(step.index) ? step.index : step.index + 1).Append(1).Max();

    /// <summary>The achievement that a step belongs to. An unknown one is an error.</summary>
    public static Type GetTypeByKey(string key) => Enum.Parse<Type>(char.IsAsciiDigit(key[^1]) ? key[..^2] : key);

    string KeyWhere(Func<AchievementInfo, bool> condition) => SubAchievements.Values.LastOrDefault(condition)?.subAchievementKey ?? "";
}
