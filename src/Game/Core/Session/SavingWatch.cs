namespace Pellorin.Core;

/// <summary>
/// Tells the player that his city cannot be saved, once in each session, and when it is saved again: only he can make room on
/// his disk.
/// </summary>
public static class SavingWatch
{
    /// <summary>
    /// In seconds. By then the daily present is there, which goes first, and a file that another program held for a moment is
    /// written.
    /// </summary>
    const int Patience = 4;

    /// <summary>So short that no offer is shown before.</summary>
    static readonly TimeSpan pause = TimeSpan.FromSeconds(0.5);

    static bool IsPlaying =>
        AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled } && FullScreenStoryContainer.isFinished;

    /// <param name="findUnwritableFolder">None while all is saved. It is asked all the time, so that no news is lost between two sessions.</param>
    public static async Task Run(Func<string?> findUnwritableFolder)
    {
        string? folder = null;
        AppController? told = null; // the session that has heard of it
        var since = App.Time;
        while (true)
        {
            await Task.Delay(pause, App.Clock);
            var before = folder;
            folder = findUnwritableFolder();
            if (folder != before || !IsPlaying)
                since = App.Time;
            var session = folder == null ? null : AppController.instance;
            if (told == session || App.Time - since < Patience || ScreenController.instance is not { IsScreenFree: true })
                continue;
            PopupManager.instance!.AddNotice(
                "", folder == null ? "city_saved_again_message" : "city_not_saved_message", "ok_button", (folder ?? "").AsTyped());
            told = session;
        }
    }
}
