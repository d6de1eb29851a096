/*
 * Supplies AchievementLoader with the steps and their thresholds through reflection: field names
 * become keys and values become step counts. Each public field must therefore be an int constant,
 * with a name that AchievementData can map to a type. AchievementInfo reads the step number from
 * the last character, so numbers must stay within one digit.
 */
namespace Pellorin.Quests;

/// <summary>The progress that the player needs for each step of an achievement.</summary>
/// <remarks>The name of each constant is the key of the step.</remarks>
static class GPGSAchievementsStepCounts
{
    /// <summary>
    /// Thresholds are running totals, not increments: step 2 needs 450 more after step 1.
    /// </summary>
    public const int achievement_plant_1 = 50;
    public const int achievement_plant_2 = 500;
    public const int achievement_plant_3 = 5000;
    public const int achievement_plant_4 = 20000;
    public const int achievement_fruit_1 = 50;
    public const int achievement_fruit_2 = 500;
    public const int achievement_fruit_3 = 5000;
    public const int achievement_fruit_4 = 20000;
    public const int achievement_meat_1 = 50;
    public const int achievement_meat_2 = 500;
    public const int achievement_meat_3 = 5000;
    public const int achievement_meat_4 = 20000;
    public const int achievement_dna_1 = 100;
    public const int achievement_dna_2 = 1000;
    public const int achievement_dna_3 = 10000;
    public const int achievement_dna_4 = 20000;
    /// <summary>
    /// Levels rather than amounts: a finished sense building gives 1, camel 2 and rogue 3.
    /// </summary>
    public const int achievement_productslevel_1 = 1;
    public const int achievement_productslevel_2 = 2;
    public const int achievement_productslevel_3 = 3;
    /// <summary>
    /// Excludes the initial platforms, so 5 means 12 platforms in a city that began with 7.
    /// </summary>
    public const int achievement_platform_1 = 5;
    public const int achievement_platform_2 = 15;
    public const int achievement_platform_3 = 30;
    public const int achievement_platform_4 = 40;
    public const int achievement_oxygen_1 = 50;
    public const int achievement_oxygen_2 = 200;
    public const int achievement_oxygen_3 = 500;
    public const int achievement_oxygen_4 = 1300;
    public const int achievement_rovuv_exchanger_1 = 10;
    public const int achievement_rovuv_exchanger_2 = 50;
    public const int achievement_rovuv_exchanger_3 = 200;
    public const int achievement_rovuv_exchanger_4 = 1000;
    public const int achievement_order_1 = 20;
    public const int achievement_order_2 = 200;
    public const int achievement_order_3 = 2000;
    public const int achievement_order_4 = 10000;
    /// <summary>
    /// Compared with total income, which spending does not lower.
    /// </summary>
    public const int achievement_money_maker_1 = 10000;
    public const int achievement_money_maker_2 = 100000;
    public const int achievement_money_maker_3 = 10_000_000;
    public const int achievement_money_maker_4 = 100_000_000;
    public const int achievement_rate_1 = 1;
    /// <summary>
    /// Set to 1 when the player's loaded data is verified.
    /// </summary>
    public const int achievement_email_1 = 1;
}
