namespace Pellorin.Core;

/// <summary>
/// Notifies the player when the city cannot be saved, for example because the disk is full, and when it can be saved again.
/// </summary>
/// <remarks>While the problem lasts, the message appears once in each session.</remarks>
public static class SavingMonitor
{
    /// <summary>The number of seconds for which saving must fail before the player is notified.</summary>
    /// <remarks>
    /// A file that another program locks for a moment causes no message. The daily present opens within this time, so it appears before the
    /// message.
    /// </remarks>
    const int SecondsBeforeMessage = 4;

    /// <summary>The time between two checks whether the city can be saved.</summary>
    /// <remarks>It is short, so that the message appears before adverts and offers.</remarks>
    static readonly TimeSpan pause = TimeSpan.FromSeconds(0.5);

    static bool IsPlaying =>
        AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled } && FullScreenStoryContainer.isFinished;

    /// <summary>Checks continuously whether the city can be saved, and notifies the player when this changes.</summary>
    /// <param name="findUnwritableFolder">
    /// Returns the folder that cannot be written to, or null if everything is saved. Also called between two sessions, so that no change is
    /// missed.
    /// </param>
    public static async Task Run(Func<string?> findUnwritableFolder)
    {
        string? folder = null;
        AppController? told = null; // The session in which the player was notified of a problem. Null if the player knows of none.
        var since = App.Time;
        while (true)
        {
            await Task.Delay(pause, App.Clock);
            var before = folder;
            folder = findUnwritableFolder();
            if (folder != before || !IsPlaying)
                since = App.Time;
            var session = folder == null ? null : AppController.instance;
            if (told == session || App.Time - since < SecondsBeforeMessage || ScreenController.instance is not { IsScreenFree: true })
                continue;
            PopupManager.instance!.AddNotice(
                "", folder == null ? "city_saved_again_message" : "city_not_saved_message", "ok_button", (folder ?? "").AsTyped());
            told = session;
        }
    }
}
