namespace Pellorin.Core;

/// <summary>
/// Tells the player that his city cannot be saved, once in each session, and when it is saved again: only he can make room on
/// his disk.
/// </summary>
public static class SavingWatch
{
    /// <summary>
    /// In seconds. What a session begins with comes first, such as the daily present, and a file that another program holds for a
    /// moment is no news.
    /// </summary>
    const int Patience = 4;

    /// <param name="findUnwritableFolder">None while all is saved. It is asked every second, so that no news is lost between two sessions.</param>
    public static async Task Run(Func<string?> findUnwritableFolder)
    {
        string? folder = null;
        AppController? told = null; // the session that has heard of it
        for (var quiet = 0; ; quiet++)
        {
            await Task.Delay(TimeSpan.FromSeconds(1), App.Clock);
            var before = folder;
            folder = findUnwritableFolder();
            if (folder != before || !IsScreenFree)
                quiet = 0;
            var session = folder == null ? null : AppController.instance;
            if (quiet < Patience || told == session)
                continue;
            PopupManager.instance!.Add(PopupManager.PopupType.confirmList, new Dictionary<string, object>
            {
                ["title"] = "",
                ["message"] = folder == null ? "city_saved_again_message" : "city_not_saved_message",
                ["messageArgs"] = (folder ?? "").AsTyped(),
                ["buttons"] = new List<string> { "ok_button" },
            });
            told = session;
        }
    }

    static bool IsScreenFree => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled }
        && FullScreenStoryContainer.isFinished && ScreenController.instance is { IsScreenFree: true };
}
