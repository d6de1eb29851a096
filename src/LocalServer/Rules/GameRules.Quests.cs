using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

// What achievements and the days bring.
static partial class GameRules
{
    static void AddRewards(Script rules, Table achievements, Table days)
    {
        var achievement = FindOrAdd(rules, "achievement");
        foreach (var row in achievements.Rows)
            SetAttribute(achievement, row, $"reward_{row["step"]}[]", row["reward[]"]);
        achievement.Set("achievements", ListOf([.. achievements.Rows
            .Select(row => MapOf(("type", row["step"]), ("reward", Var("@reward_" + row["step"]))))]));
        achievement.Event("OnAchievementRewardCollect", Give("@reward_[type]", "RewardCollect"));

        var player = FindOrAdd(rules, "player");
        foreach (var row in days.Rows)
            SetAttribute(player, row, $"dailyRewards{row["day"]}[]", row["reward[]"]);
        player.Set("dailyRewards",
            Let("day", Max(Min(Var("_player.dailyRewardIteration"), days.Rows.Count), 1)), Return(Var("@dailyRewards[day]")));
        player.Event("OnDailyRewardCollect", Give("@dailyRewards", "RewardCollect"));
    }
}
