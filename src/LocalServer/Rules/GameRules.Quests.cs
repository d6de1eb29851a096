/*
 * Stores each row's reward in an attribute whose name ends with the row's step or day. The rules
 * build the same name when they run, and the events pay the reward through Give. So the day cells
 * must count up from 1 without gaps.
 */
using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

// Rewards for achievements, daily presents and gifts from friends.
static partial class GameRules
{
    static void AddRewards(Script rules, Table achievements, Table days, Table gifts)
    {
        var achievement = FindOrAdd(rules, "achievement");
        foreach (var row in achievements.Rows)
            SetAttribute(achievement, row, $"reward_{row["step"]}[]", row["reward[]"]);
        achievement.Set("achievements", ListOf([.. achievements.Rows
            .Select(row => MapOf(("type", row["step"]), ("reward", Var("@reward_" + row["step"]))))]));
        achievement.Event("OnAchievementRewardCollect", Give("@reward_[type]", "RewardCollect"));

        // An iteration of 0 gives day 1, and one beyond the last row keeps giving the last day.
        AddDays("player", "dailyRewards", days, day: Max(Min(Var("_player.dailyRewardIteration"), days.Rows.Count), 1));
        FindOrAdd(rules, "player").Event("OnDailyRewardCollect", Give("@dailyRewards", "RewardCollect"));
        // The gifts repeat in a cycle: with 7 rows, a quotient of 10 gives 10 % 7 + 1 = 4.
        AddDays("gift", "giftRewards", gifts, day: Floor(Var("_timestamp") / Day) % gifts.Rows.Count + 1);
        FindOrAdd(rules, "gift").Event("OnGiftCollect", Give("@giftRewards", "Gift"));

        void AddDays(string name, string attribute, Table table, Expression day)
        {
            var instance = FindOrAdd(rules, name);
            foreach (var row in table.Rows)
                SetAttribute(instance, row, $"{attribute}{row["day"]}[]", row["reward[]"]);
            instance.Set(attribute, Let("day", day), Return(Var($"@{attribute}[day]")));
        }
    }
}
