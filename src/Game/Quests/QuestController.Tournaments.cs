namespace Pellorin.Quests;

// This part runs quests with a time limit. Cafe Bazaar, an app store, holds tournaments with them: a match starts with the quest, and ends
// with its result.
public sealed partial class QuestController
{
    string? unlocking;

    /// <summary>Starts the quest with the given id, and with it a match in the app store's tournament.</summary>
    /// <remarks>The quest has a time limit. The player sees an alert if the quest or the match cannot be started.</remarks>
    public async Task UnlockQuest(string questId)
    {
        if (unlocking == questId)
            return; // The match is already being started, and a second match would replace it.
        unlocking = questId;
        try
        {
            if (await GetQuest(questId) is not TimedQuest quest || await quest.GetState() != Quest.QuestState.Locked
                || !await quest.GetCanBeUnlocked())
            {
                LogManager.Refuse("quest_can_not_unlock");
                return;
            }
            if (!await BazaarGameHub.instance!.Connect())
            {
                Qeltlogger.LogWarning("UnlockQuest: BazaarGameHub.instance.Connect() failed");
                LogManager.Refuse("quest_cafebazaar_can_not_connect_error");
                return;
            }
            if (!await BazaarGameHub.instance!.StartTournamentMatch())
            {
                Qeltlogger.LogWarning("UnlockQuest: BazaarGameHub.instance.StartTournamentMatch() failed");
                LogManager.Refuse("quest_cafebazaar_can_not_start_error");
                return;
            }
            Qeltlogger.LogInfo("StartTournamentMatch done");
            AnalyticController.Instance.LogEvent("Quest:Cafebazaar:StartTournamentMatch");
            await quest.UnlockQuest();
        }
        finally
        {
            unlocking = null;
        }
    }

    void TimeManager_SecondPulse(TimeManager sender, Events.TimeChangeEventArgs args)
    {
        if (isAnyActiveTimedQuestsPresent)
            this.Begin(JsScript.QuestController.checkExpiryAsync);
    }

    void CafebazaarQuestStateMonitor(object? sender, Dictionary<string, object?> data) => this.Begin(async () =>
    {
        var id = data["id"]!.ToString()!;
        Qeltlogger.LogInfo("CafebazaarQuestStateMonitor: " + id);
        var quest = await GetQuest(id);
        var state = await quest.GetState();
        if (state == Quest.QuestState.Locked)
            Warn($"quest {id} is locked");
        else if (quest is not TimedQuest)
            Warn($"quest {id} is not a TimedQuest");
        else if (!await BazaarGameHub.instance!.Connect())
            Warn("BazaarGameHub.instance.Connect() failed");
        else if (state is Quest.QuestState.Expired or Quest.QuestState.RewardReady)
            await EndMatch(state == Quest.QuestState.RewardReady ? 1 : 0);

        static void Warn(string reason) => Qeltlogger.LogWarning("QuestController.CafebazaarQuestStateMonitor: " + reason);
    });

    static async Task EndMatch(int score)
    {
        var hasEnded = await BazaarGameHub.instance!.EndTournamentMatch(score);
        AnalyticController.Instance.LogEvent($"Quest:Cafebazaar:EndTournamentMatch:Score{score}:{(hasEnded ? "OK" : "FAIL")}");
        if (hasEnded)
            Qeltlogger.LogInfo($"END TournamentMatch score {score}");
        else
            Qeltlogger.LogWarning("EndTournamentMatch failed");
    }
}
