using static Pellorin.Quests.Quest;

namespace Pellorin.LocalServer;

// He follows his quests, and takes what he has earned. The day's present comes with each session.
public sealed partial class NothingIsLostTests
{
    /// <summary>The city's first quests are "collect 4 algae, serve 8, load 3".</summary>
    Action[] Rewards =>
    [
        () => Do("OnCollect", 2, ("product", "algae")),
        () => Do("OnCompleteOrder", 5),
        () => Do("OnLoadCargo", 2),
        CollectQuest,
        CollectQuest,
        CollectAchievement,
        BeginTournament,
    ];

    List<(string Id, QuestState State, double Progress)> Quests() =>
        [.. Ask(QuestController.instance!.GetAllQuests()).Select(quest => (quest.Id, Ask(quest.GetState()), Ask(quest.GetProgress())))];

    /// <summary>But for the people, some of whom may still have been on their way to the counter.</summary>
    static string Achievements() => string.Join("\n", AchievementLoader.instance!.achievementsDataList.Values
        .Where(data => data.type != AchievementData.Type.achievement_oxygen)
        .Select(data => $"{data.type}: {data.progress}, {data.collectedRewards} collected"));

    /// <summary>They may stand higher: the server has a new level before the player has seen it.</summary>
    void AssertNoneIsLower(List<(string Id, QuestState State, double Progress)> before)
    {
        foreach (var (id, state, progress) in before)
        {
            var quest = Ask(QuestController.instance!.GetQuest(id));
            var now = Ask(quest.GetState());
            Assert.True(now > state || now == state && Ask(quest.GetProgress()) >= progress, $"{id} was {state} at {progress}, and is {now}");
        }
    }

    /// <summary>With two quick taps.</summary>
    void CollectQuest()
    {
        var ready = Ask(QuestController.instance!.GetAllQuestIdsWithState(QuestState.RewardReady));
        if (ready.Count > 0 && ready[random.Next(ready.Count)] is var id)
            Ask(Task.WhenAll(QuestController.instance.QuestRewardCollect(id, default), QuestController.instance.QuestRewardCollect(id, default)));
    }

    /// <summary>The list moves to the first one that waits for him.</summary>
    void CollectAchievement()
    {
        var popup = PopupManager.instance!.Add(PopupManager.PopupType.achievement);
        Pass(1);
        popup.SceneObject.GetAllInChildren<TextLocalization>().FirstOrDefault(text => text.localizationKey == "achievement_collect_button")
            ?.SceneObject.GetInParents<Button>()!.Click();
        PopupManager.instance.Remove(popup);
    }

    void BeginTournament()
    {
        foreach (var quest in Ask(QuestController.instance!.GetAllQuests()).OfType<TimedQuest>())
            if (Ask(quest.GetState()) == QuestState.Locked && Ask(quest.GetCanBeUnlocked()))
                Ask(QuestController.instance.UnlockQuest(quest.Id));
    }
}
