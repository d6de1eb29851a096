namespace Pellorin.Quests;

/// <summary>An achievement with its steps, the player's progress, and the number of steps whose reward the player has collected.</summary>
public sealed class AchievementData(AchievementData.Type type)
{
    /// <summary>The types of achievements. Their names are also keys in the player's settings.</summary>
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

    /// <summary>
    /// The player's progress, in the unit of the achievement, such as orders or people. It decreases only when bought coins are taken back.
    /// </summary>
    public int progress { get; set; }

    /// <summary>The number of steps whose reward the player has collected.</summary>
    public int collectedRewards { get; set; }

    /// <summary>
    /// Whether the progress from earlier sessions is loaded. Only steps that the player reaches afterwards are announced.
    /// </summary>
    public bool initialized { get; set; }

    /// <summary>The steps of the achievement by their key, in ascending order.</summary>
    public OrderedDictionary<string, AchievementInfo> SubAchievements { get; set; } = [];

    /// <summary>The name of the achievement's icon.</summary>
    public string icon => type.ToString().Replace('_', '-');

    /// <summary>
    /// The key of the first step that the player has not reached. After the last step it is an empty string, until all rewards are
    /// collected. Then it is the last step.
    /// </summary>
    public string currentKey => KeyWhere(step => step.index == GetSubAchIndexBasedOnProgress(progress));

    /// <summary>The key of the step whose reward the player collects next. When all rewards are collected, it is the last step.</summary>
    public string collectableCurrentKey => KeyWhere(step => IsNextAchievement(step.index) || IsLastAchievement(step.index));

    /// <summary>Whether the player has reached a step of the achievement whose reward is not collected yet.</summary>
    public bool isCollectable => SubAchievements.Values.Any(step => IsNextAchievement(step.index) && progress >= step.stepCount);

    public bool IsNextAchievement(int index) => index == collectedRewards + 1;

    /// <summary>Whether the given step, counted from 1, is the last one of the achievement and its reward is collected.</summary>
    public bool IsLastAchievement(int index) => index == SubAchievements.Count && collectedRewards >= index;

    /// <summary>
    /// Returns the number of the first step that is not reached with the given progress, counted from 1. After the last step, the result is
    /// the number of steps + 1, until all rewards are collected.
    /// </summary>
    public int GetSubAchIndexBasedOnProgress(int progress) => SubAchievements.Values.Where(step => step.stepCount <= progress)
        .Select(step => IsLastAchievement(step.index) ? step.index : step.index + 1).Append(1).Max();

    /// <summary>Returns the type of the achievement that a step belongs to. Throws an exception if the key is unknown.</summary>
    public static Type GetTypeByKey(string key) => Enum.Parse<Type>(char.IsAsciiDigit(key[^1]) ? key[..^2] : key);

    string KeyWhere(Func<AchievementInfo, bool> condition) => SubAchievements.Values.LastOrDefault(condition)?.subAchievementKey ?? "";
}
