namespace Pellorin.Core;

/// <summary>
/// Tells the player that his city cannot be saved, once in each session, and when it is saved again: only he can make room on
/// his disk.
/// </summary>
public static class SavingWatch
{
    /// <param name="findUnwritableFolder">None while all is saved. Asked again and again, so that no change is missed between two sessions.</param>
    public static async Task Run(Func<string?> findUnwritableFolder)
    {
        AppController? told = null; // the session that has heard of a folder
        while (true)
        {
            await Task.Delay(TimeSpan.FromSeconds(1), App.Clock);
            var folder = findUnwritableFolder();
            var session = AppController.instance;
            if (told == (folder == null ? null : session) || session is not { loadingState: AppController.LoadingStates.loaderKilled }
                || !FullScreenStoryContainer.isFinished || ScreenController.instance is not { IsScreenFree: true })
                continue;
            PopupManager.instance!.Add(PopupManager.PopupType.confirmList, new Dictionary<string, object>
            {
                ["title"] = "",
                ["message"] = folder == null ? "city_saved_again_message" : "city_not_saved_message",
                ["messageArgs"] = (folder ?? "").AsTyped(),
                ["buttons"] = new List<string> { "ok_button" },
            });
            told = folder == null ? null : session;
        }
    }
}
