using static Pellorin.Quests.Quest;

namespace Pellorin.EndToEnd;

// Random actions of a player who follows quests and collects rewards. The daily present is collected at the start of each session.
public sealed partial class NothingIsLostTests
{
    /// <summary>
    /// Actions that advance or collect rewards. The first quests in this city ask the player to collect 4 algae, serve 8 customers and load
    /// 3 wagons.
    /// </summary>
    Action[] Rewards =>
    [
        () => Do("OnCollect", 2, ("product", "algae")),
        () => Do("OnCompleteOrder", 5),
        () => Do("OnLoadCargo", 2),
        CollectQuest,
        CollectQuest,
        CollectAchievement,
        BeginTournament,
        SwitchMusic,
    ];

    /// <summary>Collects the reward of a random finished quest twice at the same time, as two quick taps do.</summary>
    void CollectQuest()
    {
        var ready = Ask(QuestController.instance!.GetAllQuestIdsWithState(QuestState.RewardReady));
        if (ready.Count > 0 && ready[random.Next(ready.Count)] is var id)
            Ask(Task.WhenAll(QuestController.instance.QuestRewardCollect(id, default),
                QuestController.instance.QuestRewardCollect(id, default)));
    }

    /// <summary>Collects the first achievement that is ready. The list scrolls to it when the popup opens.</summary>
    void CollectAchievement()
    {
        var popup = PopupManager.instance!.Add(PopupManager.PopupType.achievement);
        Pass(1);
        popup.SceneObject.GetAllInChildren<TextLocalization>().FirstOrDefault(text => text.localizationKey == "achievement_collect_button")
            ?.SceneObject.GetInParents<Button>()!.Click();
        PopupManager.instance.Remove(popup);
    }

    void SwitchMusic()
    {
        IsOnline = true;
        SoundManager.instance!.backgroundMusicEnabled = 1 - SoundManager.instance.backgroundMusicEnabled;
        Pass(1);
    }

    void BeginTournament()
    {
        foreach (var quest in Ask(QuestController.instance!.GetAllQuests()).OfType<TimedQuest>())
            if (Ask(quest.GetState()) == QuestState.Locked && Ask(quest.GetCanBeUnlocked()))
                Ask(QuestController.instance.UnlockQuest(quest.Id));
    }
}
