namespace Pellorin.Desktop;

/// <summary>Opens the screens for achievements, quests and the daily present, for a player who has already made progress.</summary>
static class SampleQuests
{
    public static void OpenAchievements()
    {
        var steps = 0;
        foreach (var data in AchievementLoader.instance!.achievementsDataList.Values)
        {
            var next = data.SubAchievements.Values.ElementAt(steps % data.SubAchievements.Count);
            data.progress = steps % 2 == 0 ? next.stepCount : next.stepCount * 2 / 3;
            data.collectedRewards = steps % data.SubAchievements.Count + (steps % 4 == 2 ? 1 : 0);
            steps++;
        }
        PopupManager.instance!.Add(PopupManager.PopupType.achievement);
    }

    /// <summary>
    /// Opens the quest screen with a completed goal, a goal in progress, a chapter reward, and a tournament, which may already be running.
    /// </summary>
    public static void OpenQuests(bool isRunning) => Prepare(isRunning).LogFailure(nameof(SampleQuests));

    /// <summary>Displays a notice at the quest button that the player can collect a reward.</summary>
    public static void ShowBanner() => JsScriptClientEvents.EmitEvent("QuestStateUpdated",
        new() { ["id"] = "chapter" + Player.instance!.level, ["newState"] = "RewardReady" });

    /// <summary>Opens the popup that explains the tournament before the player starts the first one.</summary>
    public static void OfferTournament() => PopupManager.instance!.Add(PopupManager.PopupType.cafebazaarYalda, new Dictionary<string, object>
    {
        ["quest"] = "", ["description"] = Localization.instance!.GetString("quest_tournament_locked", "10", "24", "15"),
    });

    static async Task Prepare(bool isRunning)
    {
        await JsScriptEngine.instance!.ExecuteRawJsAsync("QuestController.progress.chapters[_player.level].counts = [4, 2, 0]");
        if (isRunning)
            await JsScriptEngine.instance!.ExecuteRawJsAsync("Tournament.current()[0].unlockQuest()");
        Navigator.instance!.Push(Navigator.ScreenType.quest);
    }

    public static void OpenDay(int day)
    {
        (Player.instance!.dailyRewardIteration, Player.instance.dailyRewardLastCollected) = (day, 0);
        PopupManager.instance!.Add(PopupManager.PopupType.dailyReward);
    }
}
