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

    /// <summary>The player's progress, in the unit of the achievement, such as delivered orders or people in the city.</summary>
    /// <remarks>The progress decreases only when bought coins are taken back.</remarks>
    public int progress { get; set; }

    /// <summary>The number of steps whose reward the player has collected.</summary>
    public int collectedRewards { get; set; }

    /// <summary>Whether the game notifies the player of the next step that is reached.</summary>
    /// <remarks>
    /// False until the first progress in a session is set, which is usually the progress from earlier sessions. The player is not notified
    /// of that.
    /// </remarks>
    public bool initialized { get; set; }

    /// <summary>The steps of the achievement by their key, in ascending order.</summary>
    public OrderedDictionary<string, AchievementInfo> SubAchievements { get; set; } = [];

    public string icon => type.ToString().Replace('_', '-');

    /// <summary>The key of the first step of the achievement that the player has not reached.</summary>
    /// <remarks>After the last step it is an empty string, until all rewards are collected. Then it is the key of the last step.</remarks>
    public string currentKey => KeyWhere(step => step.index == GetSubAchIndexBasedOnProgress(progress));

    /// <summary>The key of the step whose reward the player collects next, or of the last step if all rewards are collected.</summary>
    public string collectableCurrentKey => KeyWhere(step => IsNextAchievement(step.index) || IsLastAchievement(step.index));

    /// <summary>Whether the player has reached a step of the achievement whose reward is not collected yet.</summary>
    public bool isCollectable => SubAchievements.Values.Any(step => IsNextAchievement(step.index) && progress >= step.stepCount);

    public bool IsNextAchievement(int index) => index == collectedRewards + 1;

    /// <summary>
    /// Whether the step with the given number is the last one of the achievement and the player has collected its reward.
    /// </summary>
    /// <remarks>The first step has the number 1.</remarks>
    public bool IsLastAchievement(int index) => index == SubAchievements.Count && collectedRewards >= index;

    /// <summary>Returns the number of the first step that is not reached with the given progress.</summary>
    /// <remarks>
    /// The first step has the number 1. After the last step, the result is the number of steps + 1, until all rewards are collected.
    /// </remarks>
    public int GetSubAchIndexBasedOnProgress(int progress) => SubAchievements.Values.Where(step => step.stepCount <= progress)
        .Select(step => IsLastAchievement(step.index) ? step.index : step.index + 1).Append(1).Max();

    /// <summary>Returns the type of the achievement to which the step with the given key belongs.</summary>
    /// <remarks>Throws an exception if the key is unknown.</remarks>
    public static Type GetTypeByKey(string key) => Enum.Parse<Type>(char.IsAsciiDigit(key[^1]) ? key[..^2] : key);

    string KeyWhere(Func<AchievementInfo, bool> condition) => SubAchievements.Values.LastOrDefault(condition)?.subAchievementKey ?? "";
}
