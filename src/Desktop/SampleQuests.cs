/*
 * Writes sample values into the shared achievements or the shared player, and only then adds the
 * popup that belongs to them.
 */
using Pellorin.Players;
using Pellorin.Quests;
using Pellorin.Ui;

namespace Pellorin.Desktop;

/// <summary>What there is to win, for a player who has done a lot already.</summary>
static class SampleQuests
{
    public static void OpenAchievements()
    {
        var steps = 0;
        foreach (var data in AchievementLoader.instance!.achievementsDataList.Values)
        {
            // With three steps each, achievement 2 gets its last step in full and 3 collected
            // rewards, and achievement 3 gets two thirds of the first step and 0.
            var next = data.SubAchievements.Values.ElementAt(steps % data.SubAchievements.Count);
            data.progress = steps % 2 == 0 ? next.stepCount : next.stepCount * 2 / 3;
            data.collectedRewards = steps % data.SubAchievements.Count + (steps % 4 == 2 ? 1 : 0);
            steps++;
        }
        PopupManager.instance!.Add(PopupManager.PopupType.achievement);
    }

    public static void OpenDay(int day)
    {
        Player.instance!.dailyRewardIteration = day;
        PopupManager.instance!.Add(PopupManager.PopupType.dailyReward);
    }
}
